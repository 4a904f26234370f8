mergeInto(LibraryManager.library, {
  WebEncodePng: function(rgba, width, height, keepAlpha, size) {
    if (!width || !height) return 0;
    var canvas = document.createElement('canvas'), context = canvas.getContext('2d');
    canvas.width = width;
    canvas.height = height;
    var pixels = new Uint8ClampedArray(HEAPU8.slice(rgba, rgba + width * height * 4).buffer);
    if (!keepAlpha) for (var i = 3; i < pixels.length; i += 4) pixels[i] = 255;
    context.putImageData(new ImageData(pixels, width, height), 0, 0);
    var [kind, text] = canvas.toDataURL('image/png').split(',');
    if (kind != 'data:image/png;base64') return 0;  // the canvas was too large
    var bytes = Uint8Array.from(atob(text), each => each.charCodeAt(0)), place = _malloc(bytes.length);
    HEAPU8.set(bytes, place);
    HEAPU32[size >> 2] = bytes.length;
    return place;
  },
});

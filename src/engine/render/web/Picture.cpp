#include "engine/render/Picture.h"

#include <cstdlib>
#include <memory>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

// The bytes that it returns must be freed.
extern "C" char* WebEncodePng(const uint8_t* rgba, int width, int height, bool keepAlpha,
                              size_t* size);

bool SavePng(const Pixels& picture, const std::string& path, bool keepAlpha) {
  size_t size = 0;
  std::unique_ptr<char, decltype(&std::free)> bytes(
      WebEncodePng(picture.rgba.data(), picture.width, picture.height, keepAlpha, &size),
      std::free);
  if (!bytes) Log::Warning("picture not saved: the browser can't encode it");
  return bytes && Files::Write(path, {bytes.get(), size});
}

#include "engine/render/Picture.h"

#include <png.h>

#include <algorithm>

#include "engine/base/Log.h"

bool SavePng(const Pixels& picture, const std::string& path, bool keepAlpha) {
  std::vector<uint8_t> bytes = picture.rgba;
  for (size_t i = 0; !keepAlpha && i < bytes.size() / 4; ++i)
    std::copy_n(&picture.rgba[i * 4], 3, &bytes[i * 3]);
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = uint32_t(picture.width);
  image.height = uint32_t(picture.height);
  image.format = keepAlpha ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
  if (png_image_write_to_file(&image, path.c_str(), 0, bytes.data(), 0, nullptr)) return true;
  Log::Warning("picture not saved: {}", image.message);
  return false;
}

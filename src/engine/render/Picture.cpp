#include "engine/render/Picture.h"

#include <SDL_image.h>

#include "engine/base/Log.h"

namespace {
using SdlSurface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
}

Pixels DecodePicture(std::string_view bytes, std::string& error) {
  SdlSurface loaded(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1),
                    SDL_FreeSurface);
  SdlSurface rgba(
      loaded ? SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0) : nullptr,
      SDL_FreeSurface);
  if (!rgba) {
    error = SDL_GetError();
    return {};
  }
  Pixels picture{rgba->w, rgba->h, {}};
  picture.rgba.reserve(size_t(rgba->w) * rgba->h * 4);
  for (int y = 0; y < rgba->h; ++y) {
    auto* row = static_cast<uint8_t*>(rgba->pixels) + size_t(y) * rgba->pitch;
    picture.rgba.insert(picture.rgba.end(), row, row + size_t(rgba->w) * 4);
  }
  return picture;
}

void MultiplyAlpha(Pixels& picture) {
  for (size_t i = 0; i < picture.rgba.size(); i += 4) {
    uint8_t* pixel = &picture.rgba[i];
    for (int part = 0; part < 3; ++part)
      pixel[part] = uint8_t((pixel[part] * pixel[3] + 127) / 255);
  }
}

bool SavePng(const Pixels& picture, const std::string& path, bool keepAlpha) {
  SdlSurface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(picture.rgba.data()),
                                                        picture.width, picture.height, 32,
                                                        picture.width * 4, SDL_PIXELFORMAT_RGBA32),
                     SDL_FreeSurface);
  if (surface && !keepAlpha)
    surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGB24, 0));
  if (surface && IMG_SavePNG(surface.get(), path.c_str()) == 0) return true;
  Log::Warning("picture not saved: {}", SDL_GetError());
  return false;
}

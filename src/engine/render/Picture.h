#pragma once

#include <string>
#include <string_view>

#include "engine/render/Renderer.h"

// Decodes PNG, JPEG or WebP. On failure it returns an empty picture and sets `error`.
Pixels DecodePicture(std::string_view bytes, std::string& error);
// Premultiplies the colours, as textures need them.
void MultiplyAlpha(Pixels& picture);
// Without `keepAlpha` the file has 24 bits a pixel.
bool SavePng(const Pixels& picture, const std::string& path, bool keepAlpha = true);

#pragma once

#include <string>
#include <string_view>

#include "engine/render/Renderer.h"

// Decodes PNG, JPEG or WebP. On failure it returns an empty picture and sets `error`.
Pixels DecodePicture(std::string_view bytes, std::string& error);
// Premultiplies the colours, as textures need them.
void MultiplyAlpha(Pixels& picture);
bool SavePng(const Pixels& picture, const std::string& path);

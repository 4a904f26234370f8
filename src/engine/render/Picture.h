#pragma once

#include <string>
#include <string_view>

#include "engine/render/Renderer.h"

// From PNG, JPEG or WebP; without a size and with the reason in `error` when that fails.
Pixels DecodePicture(std::string_view bytes, std::string& error);
// What a texture takes.
void MultiplyAlpha(Pixels& picture);
bool SavePng(const Pixels& picture, const std::string& path);

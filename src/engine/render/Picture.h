#pragma once

#include <string>

#include "engine/render/Renderer.h"

// Without `keepAlpha` the file has 24 bits a pixel.
bool SavePng(const Pixels& picture, const std::string& path, bool keepAlpha = true);

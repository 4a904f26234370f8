#pragma once

#include <string>

// Short messages over everything else, which go by themselves.
namespace Toast {

void ShowToast(const std::string& text, float duration = 1);

}  // namespace Toast

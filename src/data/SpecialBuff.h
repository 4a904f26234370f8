#pragma once

#include <cstdint>

// Gives back the blow of a kill that the server hasn't counted.
void ReturnSpecialBuff(int32_t type);

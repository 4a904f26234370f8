#pragma once

#include <type_traits>
#include <utility>

// A value that converts to `Wanted` without loss: 32 bits fit into 64, but not the reverse.
template <class Given, class Wanted>
concept Lossless = std::is_convertible_v<Given, Wanted> &&
                   (!std::is_arithmetic_v<Wanted> || requires { Wanted{std::declval<Given>()}; });

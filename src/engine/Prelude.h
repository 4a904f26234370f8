#pragma once
// Precompiled: what nearly every file includes anyway.

#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/base/Reflect.h"

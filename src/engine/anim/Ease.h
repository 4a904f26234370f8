#pragma once

#include "engine/base/Reflect.h"

// How a change is spread over its time. "In" begins gently, "Out" ends gently.
// clang-format off
ENUM(Ease, Linear,
     InQuad, OutQuad, InOutQuad,
     InCubic, OutCubic, InOutCubic,
     InQuart, OutQuart, InOutQuart,
     InQuint, OutQuint, InOutQuint,
     InSine, OutSine, InOutSine,
     InExpo, OutExpo, InOutExpo,
     InBack, OutBack, InOutBack,
     InElastic, OutElastic, InOutElastic,
     InBounce, OutBounce, InOutBounce)
// clang-format on

// The share of the change that is done after the share `time` of its time, both from 0 to 1.
float Eased(Ease ease, float time);

#pragma once

#include "ui/common/ProgressBars.h"

#include "features/backpack/PlaceholderScreens.h"

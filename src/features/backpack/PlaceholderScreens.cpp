#include "features/backpack/PlaceholderScreens.h"

SCREEN_SOURCE(AttendantFosterUI)
SCREEN_SOURCE(SwornMainUI)

#include "engine/ui/TapMarks.h"

COMPONENT_SOURCE(AsksAboutFind)
COMPONENT_SOURCE(ShowsDefeat)
COMPONENT_SOURCE(ShowsResult)
COMPONENT_SOURCE(Shuffles)

/*
 * Backdrop adds no fields or behaviour of its own to Component.
 */
#include "engine/ui/Backdrop.h"

COMPONENT_SOURCE(Backdrop)

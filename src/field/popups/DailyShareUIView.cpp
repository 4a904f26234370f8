/*
 * Registers the sharing screen; the view has no code of its own here.
 */
#include "field/popups/DailyShareUIView.h"

SCREEN_SOURCE(DailyShareUI)

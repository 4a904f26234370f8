/*
 * Supplies the source half of a component without methods of its own.
 */
#include "ui/widgets/AppearanceUnlockBtn.h"

COMPONENT_SOURCE(AppearanceUnlockBtn)

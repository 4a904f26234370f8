/*
 * Supplies the source half of a marker without data or behaviour.
 */
#include "ui/widgets/ChosenMark.h"

COMPONENT_SOURCE(ChosenMark)

#include "engine/ui/StillPictureGroup.h"

COMPONENT_SOURCE(StillPictureGroup)

void StillPictureGroup::OnDrawSubtree(Painter& painter) { painter.DrawOnce(kept); }

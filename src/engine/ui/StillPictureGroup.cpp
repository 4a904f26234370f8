#include "engine/ui/StillPictureGroup.h"

void StillPictureGroup::OnDrawSubtree(Painter& painter) { painter.DrawOnce(kept); }

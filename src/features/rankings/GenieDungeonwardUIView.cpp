/*
 * Fills a list with the prizes of the requested ranking type.
 */
#include "features/rankings/GenieDungeonwardUIView.h"

SCREEN_SOURCE(GenieDungeonwardUI)

void GenieDungeonwardUIView::OnShow(int32_t rankType) { prizes.Show(RankPrizesOf(rankType)); }

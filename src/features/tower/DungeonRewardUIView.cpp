/*
 * Builds the milestones from a global setting and the level table, marks them against the best
 * level reached, and scrolls to the first one still ahead. The rows must be shown before the
 * scrolling, which looks up their records and nodes.
 */
#include "features/tower/DungeonRewardUIView.h"

#include <algorithm>

#include "data/DungeonData.h"
#include "engine/base/Utf8.h"
#include "foundation/config/Campaign.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Localize.h"
#include "records/Lookup.h"

SCREEN_SOURCE(DungeonRewardUI)

namespace {

std::vector<Milestone> TowerMilestones() {
  auto& best = DungeonData::Instance().MaxConfig;
  std::vector<Milestone> milestones;
  for (const std::string& text : GlobalTexts(GlobalSetting::TowerMilestones)) {
    int32_t id = 0;
    Utf8::ParseNumber(text, id);
    auto& level = Lookup<DungeonTowerConfig>(id);
    if (!level) continue;
    Milestone& milestone = milestones.emplace_back();
    milestone.id = id;
    milestone.title = Localize("Common/clear_level_des", level->Chapter);
    milestone.items = {level->MopupRewardItem, level->MopupItemCount};
    // Levels are compared by id, so a higher id counts as further up. Without a best level nothing
    // is reached.
    milestone.isReached = milestone.isClaimed = best && best->Id >= id;
  }
  return milestones;
}

}  // namespace

void DungeonRewardUIView::OnStart() {
  rows.Show(TowerMilestones());
  ScrollToNextMilestone();
}

// With all of them reached, the list stays at its beginning.
void DungeonRewardUIView::ScrollToNextMilestone() {
  auto next = std::ranges::find(rows.Records(), false, &Milestone::isReached);
  for (Node* row : ListContent->Children()) {
    if (rows->IndexOf(row) != next - rows.Records().begin()) continue;
    Rect content = ListContent->LocalRect();
    float y = (row->LocalPosition().y - content.y) / ListContent->Size().y;
    // Near either end the list snaps to it: 0.85 becomes 1, 0.1 becomes 0, and 0.5 stays.
    scrollView->SetPosition(1, y > 0.8f ? 1 : y < 0.2f ? 0 : y);
  }
}

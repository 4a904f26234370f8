/*
 * Gathers the prizes of a ranking type from the config table, and draws each as a row with a medal
 * or a number.
 */
#include "features/rankings/PvPRewardListItem.h"

#include <map>

#include "engine/base/Format.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Activities.h"

COMPONENT_SOURCE(PvPRewardListItem)

std::vector<RankPrize> RankPrizesOf(int32_t rankType) {
  // The map sorts by id, whatever order the table has.
  std::map<int32_t, Ptr<RankConfig>> rowsById;
  for (auto& row : ConfigManager::Instance().GetList<RankConfig>())
    if (row->RandType == rankType) rowsById[row->Id] = row;
  std::vector<RankPrize> prizes;
  for (auto& [id, row] : rowsById) prizes.push_back({row->Rank, row->Reward});
  return prizes;
}

void PvPRewardListItem::Show(const RankPrize& prize) {
  bool isRange = prize.ranks.size() > 1;
  // A range keeps place 0, so 4 and 10 light no medal and read "4-10".
  int32_t place = prize.ranks.size() == 1 ? prize.ranks[0] : 0;
  top1Bg->SetActive(place == 1);
  top2Bg->SetActive(place == 2);
  top3Bg->SetActive(place == 3);
  OtherBg->SetActive(isRange || (place > 3 && numbersSinglePlaces));
  rankText->SetText(isRange ? Format("{0}-{1}", prize.ranks[0], prize.ranks[1])
                            : std::to_string(place));
  rewardItem->Show(prize.rewards);
  if (title) title->Show(prize.title);
}

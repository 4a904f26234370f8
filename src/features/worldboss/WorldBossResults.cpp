/*
 * Turns rewards into the cells of two result screens, one for plain gains and one that also shows
 * the damage of a fight. ShowWorldBossResult starts from the record of a fight, converts its
 * rewards and opens the second screen, whose OnShow hands them to the shared base class and then
 * fills in the damage texts.
 */
#include "features/worldboss/WorldBossResults.h"

#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/Battle.h"
#include "records/Common.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(WorldBossGetRewardUI)
SCREEN_SOURCE(WorldBossBattleAccountUI)

void WorldBossGetRewardUIView::OnShow(List<Ptr<AssertUpdate>> rewards) {
  RewardUIView::OnShow({.rewards = RewardList(rewards)});
}

void WorldBossGetRewardUIView::FillCell(PropsUI& cell, const BattleReward& reward) const {
  cell.ShowItem(reward.itemId, reward.itemCount);
}

void WorldBossBattleAccountUIView::OnShow(List<Ptr<AssertUpdate>> rewards, int64_t damage,
                                          int64_t bestDamage) {
  RewardUIView::OnShow({.rewards = RewardList(rewards)});
  // The panel stands above the hint that a tap closes the screen.
  damagePanel->SetIndex(damagePanel->Index() - 1);
  txtDamage->SetText(Localize("WorldBoss/fight_damage", Utils::NumberToString(damage)));
  txtDamageHistory->SetText(Localize("WorldBoss/best_damage", Utils::NumberToString(bestDamage)));
}

void WorldBossBattleAccountUIView::FillCell(PropsUI& cell, const BattleReward& reward) const {
  cell.ShowItem(reward.itemId, reward.itemCount, true);
}

WorldBossBattleAccountUIContext* ShowWorldBossResult(const BattleData& fight) {
  List<Ptr<AssertUpdate>> rewards = kEmpty;
  // The record holds pairs of id and count, while the screen takes a list of update records.
  for (auto& [id, count] : fight.Rewards) rewards.push_back(New<AssertUpdate>(id, count));
  // Both damages are int64_t, so swapping them would compile and show the wrong texts. This
  // fight's comes first, then the best.
  return UIManager::Instance().Open<WorldBossBattleAccountUIContext>(rewards, fight.LeftTotalDamage,
                                                                     fight.HistoryDamage);
}

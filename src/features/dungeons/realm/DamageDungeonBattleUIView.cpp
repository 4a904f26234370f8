/*
 * Plays a recorded fight and turns its damage into progress through the reward boxes. OnStart
 * hosts the record and sets the callbacks. A reported hit goes to AddDamage, which adds it to the
 * total, finds the current box and restarts the bar's motion. At the end ShowResult adds what is
 * missing from the recorded total and opens the reward popup, and closing that popup closes this
 * screen too.
 */
#include "features/dungeons/realm/DamageDungeonBattleUIView.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "battle/results/UnionChallengeGetRewardUIView.h"
#include "foundation/utils/Numbers.h"
#include "records/Battle.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(DamageDungeonBattleUI)

DamageBox DamageBox::At(const List<int64_t>& thresholds, int64_t totalDamage) {
  if (thresholds.empty()) return {};
  // With boxes that end at 100 and 300, a total of 100 still belongs to box 0, with 100 of 100. A
  // total of 150 gives box 1 with 50 of 200, and 500 leaves box 1 at 200 of 200.
  size_t index = 0;
  while (index + 1 < thresholds.size() && thresholds[index] < totalDamage) ++index;
  int64_t start = index == 0 ? 0 : thresholds[index - 1];
  return {index, std::min(totalDamage, thresholds[index]) - start, thresholds[index] - start};
}

void DamageDungeonBattleUIView::OnShow(Ptr<BattleData> record) { battleData = std::move(record); }

void DamageDungeonBattleUIView::OnStart() {
  if (!battleData) return Close();
  HostFight({.record = battleData});
  battleUI->WinAction = nullptr;
  battleUI->LoseAction = nullptr;
  battleUI->BattleCallback = [this](int64_t damage) { AddDamage(damage); };
  battleUI->EndAction = [this] { ShowResult(); };

  box = DamageBox::At(battleData->DamageSize, 0);
  progressText->SetText(fmt::format("0/{}", box.size));
  healthBarUI->setMaxHealth(box.size);
  healthBarUI->setCurrentHealth(0, true);
}

void DamageDungeonBattleUIView::AddDamage(int64_t damage) {
  totalDamage += damage;
  size_t before = box.index;
  box = DamageBox::At(battleData->DamageSize, totalDamage);
  countText->SetText(int64_t(box.index + 1));
  progressText->SetText(Utils::NumberToString(box.filled) + "/" + Utils::NumberToString(box.size));
  // An earlier motion may still be waiting in MoveBar, and would empty the bar after the new
  // motion has begun.
  barMotion.Stop();
  barMotion = Start(MoveBar(box.index > before));
}

Routine DamageDungeonBattleUIView::MoveBar(bool hasPassedBox) {
  constexpr float kRunSeconds = 0.2f;
  healthBarUI->Stop();
  // A hit that passes several boxes at once still fills the bar just once.
  if (hasPassedBox) {
    healthBarUI->SetHealthPercent(1, kRunSeconds);
    co_await Seconds(kRunSeconds);
    healthBarUI->setCurrentHealth(0, false);
  }
  healthBarUI->SetHealthPercent(box.Ratio(), kRunSeconds);
}

void DamageDungeonBattleUIView::ShowResult() {
  // A skipped fight hasn't reported all of its hits.
  if (int64_t rest = battleData->LeftTotalDamage - totalDamage; rest > 0) AddDamage(rest);
  DamageNotice result{.rewards = RewardList(battleData->Rewards),
                      .damage = Utils::NumberToString(battleData->LeftTotalDamage),
                      .showTip = false};
  auto* popup = UIManager::Instance().Open<UnionChallengeGetRewardUIContext>(result);
  popup->CloseAction.Set(this, [this] { Close(); });
}

std::string DamageDungeonBattleUIView::FormatPercentage(double value) {
  return Utils::ShareText(value >= 1 ? value / 100 : value);
}

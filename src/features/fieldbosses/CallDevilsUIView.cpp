/*
 * Shows the player's stored pursuits, today's remainder and the progress to the next one, and
 * starts a fight with one. The numbers come straight from the player's record and are drawn again
 * on EVENT_BOSS_UPDATE. SummonBoss checks the limits, raises the challenge event and closes the
 * screen.
 */
#include "features/fieldbosses/CallDevilsUIView.h"

#include <fmt/format.h>

#include <algorithm>

#include "data/DataManager.h"
#include "engine/anim/Tween.h"
#include "engine/base/Format.h"
#include "engine/base/Utf8.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Lookups.h"
#include "records/CountLeft.h"
#include "records/Player.h"
#include "ui/common/Toast.h"
#include "ui/widgets/ButtonLook.h"

SCREEN_SOURCE(CallDevilsUI)

namespace {

constexpr int32_t kStorage = 10;  // pursuits that a player without a card can store

}  // namespace

void CallDevilsUIView::OnStart() {
  BattleBtn->OnClick([this] { SummonBoss(); });
  // Updates let the bar glide to its new length, while the first drawing below sets it at once.
  AddGlobalEvent(GameEventDef::EVENT_BOSS_UPDATE, [this] { ShowPursuits(true); });
  ShowGuaranteedDrop();
  ShowPursuits(false);
}

void CallDevilsUIView::ShowGuaranteedDrop() {
  auto& qualities = GlobalTexts(GlobalSetting::BossDropQualities);
  // Must come before the clamp, whose upper bound would otherwise be 0, below its lower bound of
  // 1.
  if (qualities.empty()) return;
  // The list holds one quality per device level, starting at level 1. With four entries, level 0
  // reads the first and level 6 the fourth.
  int32_t level = std::clamp(Player().GameData->BuildingDeviceLevel, 1, int32_t(qualities.size()));
  int32_t quality = 0;
  Utf8::ParseNumber(qualities[size_t(level - 1)], quality);
  auto look = Utils::GetQualityConfig(quality);
  if (!look) return;
  auto name = Utils::TextOf("DragonQuality", look->Id, "_dragon_quality_name");
  TextDrop->SetText(Localize("Field/demon_king_drop", look->ColorStr, name));
}

void CallDevilsUIView::ShowPursuits(bool animate) {
  auto& player = Player();
  // A storage of 15 shows "+5" and drops the hint about the card from today's text. A storage of
  // 10 shows no bonus and adds the hint.
  int32_t more = player.BossStorageMaxCount - kStorage;
  std::string today = Localize("Field/pursuits_left") +
                      std::to_string(CountLeft(player.BossMaxDayCount, player.BossTodayCount));
  TextStorage->SetText(Localize("Field/pursuits_stored") +
                       (more > 0 ? Localize("Common/in_brackets", fmt::format("+{}", more)) : ""));
  TextTodayCount->SetText(more > 0 ? today : today + Localize("Field/pursuits_by_card"));

  // The lower bound of 1 prevents a division by zero. 3 of 12 fills a quarter.
  float part = float(player.BossCurProgress) / float(std::max(1, player.BossMaxProgress));
  if (animate) {
    Tween::Fill(Progress.Get(), part, 0.3f);
  } else {
    Progress->SetFillAmount(part);
  }
  ProgressText->SetText(fmt::format("{}/{}", player.BossCurProgress, player.BossMaxProgress));
  BossCountText->SetText(player.BossStorageCurCount);
  // This changes the look and doesn't disable the button, so a tap without pursuits still reaches
  // SummonBoss, which says why nothing happens.
  BattleBtn->node->Get<ButtonLook>()->ShowChosen(player.BossStorageCurCount > 0);
}

void CallDevilsUIView::SummonBoss() {
  auto& player = Player();
  // The daily limit goes first, so it is the reason given when both checks fail.
  if (player.BossTodayCount >= player.BossMaxDayCount) return Toast::Show("Field/pursuits_used_up");
  if (player.BossStorageCurCount < 1) return Toast::Show("Field/no_pursuits");
  Events.Raise(GameEventDef::EVENT_BOSS_CHALLENGE);
  Close();
}

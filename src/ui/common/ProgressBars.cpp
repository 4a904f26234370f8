/*
 * Bars for the player's experience, level and power. On its events ExpBar computes a LevelProgress
 * from the player's data and hands the share to the virtual UpdateExpBar, where RoundExpBar
 * replaces the plain fill with a sweeping light. PowerBar counts along with the power event until
 * SetPowerCount gives it a number of its own. The player's data may be absent, and then the
 * updates leave the bars as they are.
 */
#include "ui/common/ProgressBars.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "data/DataManager.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Figures.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Levels.h"
#include "ui/common/PowerToast.h"

COMPONENT_SOURCE(ExpBar)
COMPONENT_SOURCE(RoundExpBar)
COMPONENT_SOURCE(PowerBar)

namespace {

using namespace GameEventDef;

// An effect is a figure or a node with an animator, and may be absent.
void ShowLoopingEffect(Node* effect, const char* animation, bool shown) {
  if (!effect) return;
  effect->SetActive(shown);
  if (!shown) return;
  if (auto* figure = effect->Get<Figure>()) figure->State().Play(0, animation, true);
  if (auto* animator = effect->Get<Animator>()) animator->Play(animation);
}

}  // namespace

// The table holds running totals, so both numbers are taken relative to the level's start. With
// PreviousExp 100, a row total of 250 and 180 gained overall, the bar reads 80/150.
std::optional<LevelProgress> LevelProgress::OfPlayer() {
  auto& player = DataManager::Instance().ServerData;
  auto row = player ? LookupLevel<GameLevelConfig>(player->GameData->Level) : nullptr;
  if (!row) return std::nullopt;
  return LevelProgress{.gained = player->GameData->TotalExp - row->PreviousExp,
                       .needed = row->TotalExp - row->PreviousExp};
}

// A level that only asks for a rise in rank has a full bar without numbers.
std::string LevelProgress::Print() const {
  return needed > 0 ? fmt::format("{}/{}", gained, needed) : "";
}

// Counts the level from the end of the rank before. If that rank's MaxLevel is 10, a player at
// level 13 is at 3. In the first rank nothing is subtracted.
int32_t LevelInRank() {
  int32_t rank = Player().UpgradeTask ? Player().UpgradeTask->LevelTaskId : 0;
  // A look-up by id would warn that nothing lies before the first rank.
  auto& ranks = ConfigManager::Instance().GetList<LevelTaskConfig>();
  auto before = std::ranges::find(ranks, rank - 1, &LevelTaskConfig::Id);
  return Player().GameData->Level - (before == ranks.end() ? 0 : (*before)->MaxLevel);
}

void ExpBar::OnStart() {
  UpdateExp(false);
  UpdateLevel();
  UpdateTitle();
  Events.Register(EVENT_GAME_EXP, this, [this] { UpdateExp(true); });
  Events.Register(EVENT_TITLE_MEN_CHANGED, this, [this] { UpdateTitle(); });
  Events.Register(EVENT_GAME_LEVEL, this, [this] {
    Events.Raise(EVENT_SHOW_LEVEL_UPGRADE_ANIM);
    UpdateLevel();
    // The new level has other bounds, so the share has to be computed again. It may fall, which
    // RoundExpBar shows as a passed level.
    UpdateExp(true);
    UpdateTitle();
  });
}

void ExpBar::UpdateExp(bool animate) {
  auto progress = LevelProgress::OfPlayer();
  if (!progress) return;
  float fill = progress->Fill();
  // The effects loop only at a share of exactly 1, so Fill has to return precisely that for a full
  // bar.
  ShowLoopingEffect(Fire, "animation", fill == 1);
  ShowLoopingEffect(ProSkel, "animation", fill == 1);
  UpdateExpBar(fill, animate);
  if (expText) expText->SetText(progress->Print());
}

void ExpBar::UpdateLevel() {
  auto& player = DataManager::Instance().ServerData;
  if (player && LevelNum) LevelNum->SetText(Utils::LevelText(player->GameData->Level));
}

void ExpBar::UpdateTitle() {
  auto& player = DataManager::Instance().ServerData;
  if (!player || !player->UpgradeTask) return;
  int32_t rank = player->UpgradeTask->LevelTaskId;
  if (TitleName) TitleName->SetText(Utils::TextOf("LevelTaskConfig", rank, "_level_task_desc"));
  if (LevelName) LevelName->SetText(Localize("Common/part", LevelInRank()));
}

void ExpBar::UpdateExpBar(float fill, bool animate) {
  if (animate) {
    Tween::Fill(expBar.Get(), fill, 0.2f);
  } else {
    expBar->SetFillAmount(fill);
  }
}

void RoundExpBar::UpdateExpBar(float fill, bool animate) {
  float before = expBar->FillAmount();
  if (before == fill) return;
  // An earlier sweep has to end first, or two sequences would write the same fill.
  growth.Stop();
  expLightAnim->SetActive(animate);
  // In an animated change the effect of a full bar waits for endSweep.
  ShowLoopingEffect(expSkeleton, "fallexp", !animate && fill == 1);
  if (!animate) return ShowFill(fill);

  expLightAnim->SetLocalRotation(0);
  auto endSweep = [this, fill] {
    expLightAnim->SetActive(false);
    ShowLoopingEffect(expSkeleton, "fallexp", fill == 1);
  };
  growth = Tween::Sequence(this);
  // The light first runs from zero to the present fill, at half a second per full turn: from 0.5
  // it turns by -180 degrees in 0.25 seconds. Only then does the fill move.
  growth.Then(Tween::Spin(expLightAnim.Get(), -360 * before, before / 2)
                  .Ease(Ease::Linear)
                  .OnComplete(endSweep));
  // The duration in seconds equals the share to cover, so 0.3 to 0.7 takes 0.4. A smaller share,
  // say 0.8 to 0.2, fills up in 0.1, drops to 0 at once and grows to 0.2 in 0.2 seconds.
  if (fill > before) {
    growth.Then(FillTo(fill, fill - before));
  } else {
    // A level has been passed.
    growth.Then(FillTo(1, 0.1f)).Then(FillTo(0, 0)).Then(FillTo(fill, fill));
  }
}

void RoundExpBar::ShowFill(float fill) {
  expBar->SetFillAmount(fill);
  expLightPoint->SetLocalRotation(-360 * fill);
}

// Each step is written through ShowFill, so the light point stays at the end of the fill.
Tween RoundExpBar::FillTo(float fill, float seconds) {
  auto read = [this] { return expBar->FillAmount(); };
  auto write = [this](float share) { ShowFill(share); };
  return Tween::To(expBar.Get(), read, write, fill, seconds).Ease(Ease::Linear);
}

void PowerBar::OnStart() {
  Events.Register(EVENT_POWER_COUNTS, this, [this](int64_t from, int64_t to) {
    auto show = [this](int64_t power) {
      // Checked at each step, not once at the start, so that a SetPowerCount during the count
      // isn't overwritten by the steps that remain.
      if (IsCurrServerData) text->SetText(Utils::FormatedBattle(power));
    };
    Tween::To(text.Get(), [from] { return from; }, show, to, Toast::kPowerCountSeconds);
  });
  ShowOwnPower();
}

// Detaches the bar from the player's own power: from here on both the power event and ShowOwnPower
// leave the text alone. This suits a bar that shows somebody else.
void PowerBar::SetPowerCount(int64_t power) {
  IsCurrServerData = false;
  text->SetText(Utils::FormatedBattle(power));
}

void PowerBar::ShowOwnPower() {
  auto& player = DataManager::Instance().ServerData;
  if (!IsCurrServerData || !player || !player->AttributeInfo) return;
  text->SetText(Utils::FormatedBattle(player->AttributeInfo->BattleValue));
}

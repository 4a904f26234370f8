#include "ui/common/ProgressBars.h"

#include <fmt/format.h>

#include <cmath>

#include "data/DataManager.h"
#include "engine/anim/Tween.h"
#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"

namespace {

using namespace GameEventDef;

constexpr int32_t kFirstLevelId = 10000;

}  // namespace

void ExpBar::OnStart() {
  UpdateExp(false);
  UpdateLevel();
  UpdateTitle();
  Events.Register(EVENT_GAME_EXP, this, [this] { UpdateExp(true); });
  Events.Register(EVENT_TITLE_MEN_CHANGED, this, [this] { UpdateTitle(); });
  Events.Register(EVENT_GAME_LEVEL, this, [this] {
    Events.Raise(EVENT_SHOW_LEVEL_UPGRADE_ANIM);
    UpdateLevel();
    UpdateExp(true);
    UpdateTitle();
  });
}

void ExpBar::UpdateExp(bool animate) {
  auto& player = DataManager::Instance().ServerData;
  auto row = player ? Lookup<GameLevelConfig>(kFirstLevelId + player->GameData->Level) : nullptr;
  if (!row) return;
  int64_t gained = player->GameData->TotalExp - row->PreviousExp;
  int64_t needed = row->TotalExp - row->PreviousExp;
  float fill = std::min(float(gained) / float(needed), 1.f);
  if (Fire) Fire->SetActive(fill == 1);
  UpdateExpBar(fill, animate);
  if (expText) expText->SetText(fmt::format("{}/{}", gained, needed));
}

void ExpBar::UpdateLevel() {
  auto& player = DataManager::Instance().ServerData;
  if (player && LevelNum) LevelNum->SetText(fmt::format("Lv{}", player->GameData->Level));
}

void ExpBar::UpdateTitle() {
  auto& player = DataManager::Instance().ServerData;
  if (!player || !player->UpgradeTask) return;
  int32_t rank = player->UpgradeTask->LevelTaskId;
  if (TitleName) TitleName->SetText(Utils::TextOf("LevelTaskConfig", rank, "_level_task_desc"));
  if (!LevelName) return;
  auto& before = Lookup<LevelTaskConfig>(rank - 1);
  int32_t level = player->GameData->Level - (before ? before->MaxLevel : 0);
  LevelName->SetText(Format(Texts::Get("Common", "part"), level));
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
  if (!animate) return expBar->SetFillAmount(fill);

  auto turn = [](float part) { return -360 * part; };
  auto grow = [&](float to, float seconds) {
    return Tween::To(
               expBar.Get(), [bar = expBar.Get()] { return bar->FillAmount(); },
               [bar = expBar.Get(), point = expLightPoint.Get(), turn](float part) {
                 bar->SetFillAmount(part);
                 point->SetLocalRotation(turn(part));
               },
               to, seconds)
        .Ease(Ease::Linear);
  };
  Node* light = expLightAnim;
  light->SetLocalRotation(0);
  light->SetActive(true);
  Tween all = Tween::Sequence(this);
  all.Then(Tween::Spin(light, turn(before), before / 2).Ease(Ease::Linear).OnComplete([light] {
    light->SetActive(false);
  }));
  if (fill > before) {
    all.Then(grow(fill, fill - before));
  } else {
    // A level has been passed.
    all.Then(grow(1, 0.1f)).Then(grow(0, 0)).Then(grow(fill, fill));
  }
}

void PowerBar::OnStart() {
  Events.Register(EVENT_ATTRIBUTE_INFO_UPDATE, this, [this] { Refresh(); });
  Refresh();
}

void PowerBar::SetPowerCount(int64_t power) {
  given = power;
  Refresh();
}

void PowerBar::Refresh() {
  auto& player = DataManager::Instance().ServerData;
  int64_t own = player && player->AttributeInfo ? player->AttributeInfo->BattleValue : 0;
  text->SetText(Utils::FormatedBattle(given.value_or(own)));
}

#include "features/mine/MinecavesUpgradeUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "features/mine/Mine.h"
#include "features/mine/MineRequests.h"
#include "features/souls/Souls.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/config/TreasureMine.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/Asker.h"
#include "net/commands/TreasureMine.h"
#include "ui/AudioManager.h"
#include "ui/widgets/ButtonLook.h"

COMPONENT_SOURCE(MinecavesUpgradeItem)
COMPONENT_SOURCE(MinecavesUpgradeAttribute)
SCREEN_SOURCE(MinecavesUpgradeUI)

using namespace GameEventDef;

namespace {

constexpr uint32_t kTooLittleSteelColor = 0xBF4E4E, kEnoughSteelColor = 0x5B3A20;
constexpr float kChanceRounding = 1e-6f;

constexpr struct {
  const char* name;
  int64_t TreasureQuaLevelConfig::* value;
} kHammerAttributes[] = {{"CharacterAttributes/attack", &TreasureQuaLevelConfig::BaseAttack},
                         {"CharacterAttributes/life", &TreasureQuaLevelConfig::BaseHp},
                         {"CharacterAttributes/defense", &TreasureQuaLevelConfig::BaseDefense}};

}  // namespace

void MinecavesUpgradeItem::SetData(int32_t quality, float curV, float newV) {
  imgQuality->SetSprite(Format("dargonsoul_bg_quality_0{0}", quality));
  txtQuality->SetText(Souls::QualityName(quality));
  Souls::PaintByQuality(txtQuality, quality);
  txtNext->SetText(FloatExtensions::ToPercentage(curV));
  bool rises = newV > curV + kChanceRounding;
  imgUp->SetActive(rises);
  txtNext->SetColor(GetValue<Color>(rises ? "color_0" : "color_1"));
}

void MinecavesUpgradeAttribute::SetData(size_t index, int32_t level) {
  auto& [name, value] = kHammerAttributes[index];
  auto current = TreasureData::HammerLevel(level), next = TreasureData::HammerLevel(level + 1);
  txtName->SetText(Localize(name));
  txtCurrent->SetText(current ? *current.*value : 0);
  txtNext->SetText(next ? std::to_string(*next.*value) : Localize("Mine/max_level"));
}

void MinecavesUpgradeUIView::OnStart() {
  btnStrong->OnClick([this] { UseBtnClick(); });
  AddGlobalEvent(EVENT_MINECAVES_SHOVEL_LEVEL_UPDATE, [this] { StrengthenArousal(); });
  StrengthenArousal();
  Asks(AsPoll([] { MineRequests::Instance().Reload(); }));
}

void MinecavesUpgradeUIView::StrengthenArousal() {
  auto& mine = Mine::Owned();
  auto row = TreasureData::HammerLevel(mine.QuaLevel);
  // The count also changes by digging, and a server may push it after its reply.
  if (int32_t material = row ? row->CostItem : Props::DarkSteel; material != _propsId) {
    _propsId = material;
    materialListener.Unregister();
    materialListener =
        AddGlobalEvent(EventOf(EVNET_UPDATE_PROPS, _propsId), [this] { StrengthenArousal(); });
  }
  _propsCount = DataManager::Instance().GetPropsCount(_propsId);
  _needCount = mine.MaterialNeeded();
  btnStrong->node->SetActive(_needCount > 0);
  btnStrong->node->Get<ButtonLook>()->ShowPayable(_propsCount > 0);
  price->SetActive(_needCount > 0);
  txtOwned->node->SetActive(_needCount > 0);
  txtOwned->SetText(Localize("Common/you_have", Utils::NumberToString(_propsCount)));

  int32_t total = row ? row->CostNum : 0;
  imgFill->SetFillAmount(total > 0 ? float(mine.QuaExp) / float(total) : 1);
  txtProgress->SetText(Format("{0}/{1}", mine.QuaExp, total));
  txtLevel->SetText(Utils::LevelText(mine.QuaLevel));
  // One is enough for a tap, which takes all that there is.
  txtStone->SetText(std::max<int64_t>(std::min<int64_t>(_propsCount, _needCount), 1));
  txtStone->SetColor(Color::Hex(_propsCount < 1 ? kTooLittleSteelColor : kEnoughSteelColor));
  UpdateCurProbality(std::min<int64_t>(_propsCount, _needCount));
  UpdateAttributes();
}

void MinecavesUpgradeUIView::UpdateCurProbality(int64_t material) {
  int32_t arousal = Mine::Owned().Arousal;
  auto now = TreasureData::ChancesAt(arousal);
  auto next = TreasureData::ChancesAt(arousal + material, kWeightScale);
  for (size_t i = 0; i < now.size(); ++i)
    node->Find(Format("minecavesUpgradeItem_{0}", i))
        ->Get<MinecavesUpgradeItem>()
        ->SetData(int32_t(i + 1), now[i], next[i]);
}

void MinecavesUpgradeUIView::UpdateAttributes() {
  for (size_t i = 0; i < std::size(kHammerAttributes); ++i)
    node->Find(Format("minecavesUpgradeAttribute_{0}", i))
        ->Get<MinecavesUpgradeAttribute>()
        ->SetData(i, Mine::Owned().QuaLevel);
}

void MinecavesUpgradeUIView::UseBtnClick() {
  if (!GetPropsCountIsMeet(_propsId, 1, true)) return;
  Commands::Strengthen(int32_t(std::min<int64_t>(_propsCount, _needCount)), [] {
    AudioManager::Instance().PlaySound(Sound::LevelUp);
    // The reply doesn't tell the mine's new attributes.
    MineRequests::Instance().Reload();
  });
}

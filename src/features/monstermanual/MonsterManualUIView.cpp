#include "features/monstermanual/MonsterManualUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "engine/anim/Tween.h"
#include "features/monstermanual/ManualDots.h"
#include "features/monstermanual/ThemeDetailUIView.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "records/fights/Attributes.h"
#include "records/growth/MonsterCards.h"
#include "ui/UIManager.h"
#include "ui/attributes/AttributeDetailUIView.h"
#include "ui/lists/ScrollIntoView.h"

COMPONENT_SOURCE(MonsterManualTabButton)
COMPONENT_SOURCE(MonsterManualAttributesView)
SCREEN_SOURCE(MonsterManualUI)

namespace {

constexpr float kUpgradeEffectSeconds = 0.5f;
constexpr float kHopSeconds = 0.15f, kHopPeak = 30, kHopEnd = 20;

struct TotalText {
  const char* name;
  BonusTypeEnum type;
};
constexpr TotalText kFlatTotals[] = {{"Gongji", BonusTypeEnum::Attack},
                                     {"Fangyu", BonusTypeEnum::Defense},
                                     {"Shengming", BonusTypeEnum::Hp},
                                     {"Sudu", BonusTypeEnum::Speed}};
constexpr TotalText kRateTotals[] = {{"Baoji", BonusTypeEnum::Crit},
                                     {"Shanbi", BonusTypeEnum::Miss},
                                     {"Fanji", BonusTypeEnum::Counter},
                                     {"Xixue", BonusTypeEnum::SuckBlood}};

}  // namespace

void MonsterManualTabButton::OnBind() {
  TabButton::OnBind();
  restHeight = Icon->LocalPosition().y;
  OnChange([this](bool isSelected) { MoveIcon(isSelected); });
}

void MonsterManualTabButton::MoveIcon(bool isSelected) {
  Tweens::StopAll(this);
  Tween move = Tween::Sequence(this);
  if (isSelected) move.Then(Tween::LocalY(Icon, restHeight + kHopPeak, kHopSeconds));
  move.Then(Tween::LocalY(Icon, restHeight + (isSelected ? kHopEnd : 0), kHopSeconds));
}

void MonsterManualAttributesView::OnBind() {
  ElementHost::OnBind();
  DetailBtn->OnClick(
      [this] { UIManager::Instance().Open<AttributeDetailUIContext>(detailSource); });
}

void MonsterManualAttributesView::Show(const std::map<BonusTypeEnum, float>& totals) {
  for (auto [name, type] : kFlatTotals)
    node->Find(name)->Get<Text>()->SetText("+" + Utils::NumberToString(WholePart(totals.at(type))));
  for (auto [name, type] : kRateTotals)
    node->Find(name)->Get<Text>()->SetText("+" + FloatExtensions::ToPercentage(totals.at(type)));
}

void MonsterManualUIView::OnStart() {
  themes.OnTap("DetailBtn", [](const Ptr<CardCollectionConfig>& row) {
    UIManager::Instance().Open<ThemeDetailUIContext>(std::to_string(row->Id));
  });
  // Fragments drop while the manual is open, and those that were spent may be pushed late.
  for (auto& row : ConfigManager::Instance().GetList<CardConfig>())
    AddGlobalEvent(EventOf(GameEventDef::EVNET_UPDATE_PROPS, row->FragmentId),
                   [this] { Rebuild(); });
  TabBtns->SetSelectedIndex(0);
  Shows(GameEventDef::EVENT_PLAYERDATA_INIT, [this] { Rebuild(); });
  if (Node* dot = node->Find("CanRise", true)) ScrollIntoView(*dot);
}

void MonsterManualUIView::RebuildAfter(Ref<Node> effect) {
  Utils::DelayInvoke(this, kUpgradeEffectSeconds, [this, effect] {
    if (effect) effect->Destroy();
    Rebuild();
  });
}

void MonsterManualUIView::Rebuild() {
  auto& cards = MonsterCardsAllData::Of(Player());
  ShowMonsters();
  monsterTotals->Show(cards.GetCardsBonusTypeSumValues());
  themes.Show(ConfigManager::Instance().GetList<CardCollectionConfig>());
  themeTotals->Show(cards.GetCollectionsBonusTypeSumValues());
  MonsterManualLogic::Count();
}

void MonsterManualUIView::ShowMonsters() {
  std::vector<Ptr<CardConfig>> rows;
  for (auto& row : ConfigManager::Instance().GetList<CardConfig>())
    if (CardType(row->Type) == CardType::Monster) rows.push_back(row);
  std::ranges::sort(rows, {}, [](auto& row) { return std::pair(-row->Quality, row->Id); });
  monsters.Show(rows);
  auto collected = std::ranges::count_if(rows, [](auto& row) {
    return MonsterCardsAllData::Of(Player()).GetMonsterLevel(row->Id) > 0;
  });
  CollectionText->SetText(Localize("Manual/collected", collected, rows.size()));
}

#include "ui/attributes/AttributeDetailUIView.h"

#include <iterator>

#include "data/DataManager.h"
#include "data/TalentData.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/TableTexts.h"
#include "foundation/utils/Trace.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/fights/Attributes.h"
#include "records/growth/MonsterCards.h"
#include "ui/attributes/AttributeRows.h"

SCREEN_SOURCE(AttributeDetailUI)
COMPONENT_SOURCE(AttributeValue)
COMPONENT_SOURCE(AbilityValue)

namespace {

using Bonus = BonusTypeEnum;
using Rates = std::map<Bonus, float>;

constexpr size_t kBaseRows = 4;

// Dodge stands before life steal here, and reduced healing has no row.
// clang-format off
constexpr Bonus kRowTypes[] = {
    Bonus::Attack, Bonus::Hp, Bonus::Defense, Bonus::Speed,
    Bonus::Crit, Bonus::Combo, Bonus::Counter, Bonus::Stun, Bonus::Miss, Bonus::SuckBlood,
    Bonus::AntCrit, Bonus::AntCombo, Bonus::AntCounter, Bonus::AntStun, Bonus::AntMiss,
    Bonus::AntSuckBlood,
    Bonus::IncreaseHeal, Bonus::IncreaseCritDemage, Bonus::ReduceCritDemage,
    Bonus::FinalIncreaseDemage, Bonus::FinalReduceDemage, Bonus::IncreaseSprite,
    Bonus::ReduceSprite, Bonus::FightAttr, Bonus::AntAttr};
// clang-format on

// The rates and resistances that heroes and monsters both have.
template <class Fighter>
Rates RatesOf(const Fighter& fighter) {
  return {{Bonus::Crit, fighter.Crit},
          {Bonus::Combo, fighter.Combo},
          {Bonus::Counter, fighter.Counter},
          {Bonus::Stun, fighter.Stun},
          {Bonus::Miss, fighter.Miss},
          {Bonus::SuckBlood, fighter.SuckBlood},
          {Bonus::AntCrit, fighter.AntCrit},
          {Bonus::AntCombo, fighter.AntCombo},
          {Bonus::AntCounter, fighter.AntCounter},
          {Bonus::AntStun, fighter.AntStun},
          {Bonus::AntMiss, fighter.AntMiss},
          {Bonus::AntSuckBlood, fighter.AntSuckBlood}};
}

Rates SumTalentBonuses() {
  Rates sums;
  for (auto& row : ConfigManager::Instance().GetList<TalentConfig>()) {
    if (auto talent = TalentData::GetTalentDetail(row->Id))
      for (auto& bonus : talent->GetBonus()) sums[bonus.type] += bonus.value;
  }
  for (Bonus type : kRowTypes) sums[type] += TalentData::GetCollectionBonus(type);
  return sums;
}

}  // namespace

void AttributeDetailUIView::OnShow(std::variant<int32_t, Ptr<AdventureLevelConfig>> source,
                                   Ptr<AttributeInfo> other) {
  attributeInfo = other;
  if (auto* level = std::get_if<Ptr<AdventureLevelConfig>>(&source)) {
    index = kMonster;
    adventureLevelConfig = *level;
  } else {
    index = std::get<int32_t>(source);
  }
}

void AttributeDetailUIView::OnStart() {
  switch (index) {
    case kHero: return ShowHero(Player().AttributeInfo);
    case kOtherPlayer: return ShowHero(attributeInfo);
    case kTalents: return ShowRates(SumTalentBonuses(), 0);
    case kCards:
    case kCollections: return ShowCardSums();
    case kMonster:
      if (adventureLevelConfig) ShowMonster(*adventureLevelConfig);
  }
}

Text* AttributeDetailUIView::ValueText(size_t row) const {
  return node->Find("BonusType" + std::to_string(row))->Get<Text>();
}

template <class Attributes>
void AttributeDetailUIView::ShowBaseValues(const Attributes& attributes) {
  size_t row = 0;
  for (int64_t value : {attributes.Attack, attributes.Hp, attributes.Defense, attributes.Speed})
    ValueText(row++)->SetText(Utils::NumberToString(value));
}

// A rate stays hidden while it is 0, and so does a group without any other.
void AttributeDetailUIView::ShowRates(const Rates& rates, size_t firstRow) {
  bool isAnyHidden = false;
  for (size_t row = firstRow; row < std::size(kRowTypes); ++row) {
    auto found = rates.find(kRowTypes[row]);
    float rate = found == rates.end() ? 0 : found->second;
    Text* value = ValueText(row);
    value->SetText(FloatExtensions::ToPercentage(rate));
    if (rate != 0)
      for (Node* part = value->node; part != node; part = part->Parent()) part->SetActive(true);
    else if (row >= kBaseRows)
      isAnyHidden = true;
  }
  node->Find("othersNote")->SetActive(isAnyHidden);
}

void AttributeDetailUIView::ShowHero(const Ptr<AttributeInfo>& hero) {
  if (!hero) return;
  Rates rates = RatesOf(*hero);
  rates[Bonus::IncreaseHeal] = hero->IncreaseHeal;
  rates[Bonus::IncreaseCritDemage] = hero->IncreaseCritDamage;
  rates[Bonus::ReduceCritDemage] = hero->ReduceCritDamage;
  rates[Bonus::FinalIncreaseDemage] = hero->FinalIncreaseDamage;
  rates[Bonus::FinalReduceDemage] = hero->FinalReduceDamage;
  rates[Bonus::IncreaseSprite] = hero->IncreaseSprite;
  rates[Bonus::ReduceSprite] = hero->ReduceSprite;
  rates[Bonus::FightAttr] = hero->FightAttr;
  rates[Bonus::AntAttr] = hero->AntAttr;
  ShowBaseValues(*hero);
  ShowRates(rates, kBaseRows);
}

void AttributeDetailUIView::ShowCardSums() {
  auto& cards = MonsterCardsAllData::Of(Player());
  Rates sums = index == kCards ? cards.GetCardsBonusTypeSumValues()
                               : cards.GetCollectionsBonusTypeSumValues();
  for (size_t row = 0; row < kBaseRows; ++row)
    ValueText(row)->SetText(Utils::NumberToString(WholePart(sums[kRowTypes[row]])));
  ShowRates(sums, kBaseRows);
}

// The monster's strongest rate and its strongest resistance are marked in red.
void AttributeDetailUIView::ShowMonster(const MonsterRow& monster) {
  constexpr Color kMarked = Color::Hex(0x8E2338);
  node->Find("txtTitle")->Get<Text>()->SetText(TranslateCell(monster.MonsterName));
  ShowBaseValues(monster);
  ShowRates(RatesOf(monster), kBaseRows);

  std::string rate = monster.GetMaxAttribute(), resistance = monster.GetMaxAttributeAnt();
  Utils::Log("MaxAttributeStr: " + rate + " MaxAntAttributeStr: " + resistance);
  for (size_t row = kBaseRows; row < std::size(kRowTypes); ++row) {
    std::string name = Utils::GetAttributeName2(kRowTypes[row]);
    if (name != rate && name != resistance) continue;
    Text* value = ValueText(row);
    for (Text* text : {value, value->node->Get<AttributeValue>()->TitleText.Get()})
      text->SetColor(kMarked);
  }
}

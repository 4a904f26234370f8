#pragma once

#include <map>
#include <variant>

#include "engine/ui/Text.h"
#include "foundation/config/Enums.h"
#include "ui/UIContext.h"

struct AdventureLevelConfig;
struct AttributeInfo;
struct MonsterRow;

// Lists all combat attributes of a hero or a monster, or what talents or cards add to them.
class AttributeDetailUIView : public UIView {
  COMPONENT(AttributeDetailUIView, UIView)
 public:
  enum Source : int32_t { kMonster = -1, kHero, kTalents, kOtherPlayer, kCards, kCollections };

 protected:
  // Takes a Source, or the campaign level whose monster is shown. `other` is for kOtherPlayer.
  void OnShow(std::variant<int32_t, Ptr<AdventureLevelConfig>> source,
              Ptr<AttributeInfo> other = {});
  void OnStart() override;
  void ShowMonster(const MonsterRow& monster);
  Text* ValueText(size_t row) const;

 private:
  template <class Attributes>
  void ShowBaseValues(const Attributes& attributes);
  void ShowRates(const std::map<BonusTypeEnum, float>& rates, size_t firstRow);
  void ShowHero(const Ptr<AttributeInfo>& hero);
  void ShowCardSums();

  Ptr<AdventureLevelConfig> adventureLevelConfig;
  Ptr<AttributeInfo> attributeInfo;
  int32_t index = kHero;
};

SCREEN(AttributeDetailUI, .Layer = UILayer::Top)

#pragma once

#include "engine/ui/Text.h"
#include "foundation/config/Companions.h"
#include "ui/lists/ListOf.h"

class FairyDetailTabContainer;
struct FairyDetail;

// A goddess's card in the collection.
class FairyItem : public ElementHost {
  COMPONENT(FairyItem, ElementHost)
 public:
  void Show(const Ptr<GoddessConfig>& row, int32_t index);

 private:
  void ShowWon(const GoddessConfig& row, const FairyDetail& goddess);
  void ShowLocked(const GoddessConfig& row, const FairyDetail& goddess);

  Element<Image> Icon{this, "Icon"}, QualityBorder{this, "QualityBorder"},
      QualityIcon0{this, "QualityIcon0"}, QualityIcon1{this, "QualityIcon1"},
      LockPropsIcon{this, "LockPropsIcon"};
  Element<Text> NameText{this, "NameText"}, HeartText{this, "HeartText"},
      QualityName{this, "QualityName"}, AttributeText{this, "AttributeText"},
      LockPropsText{this, "LockPropsText"};
  Element<Node> Heart{this, "Heart"}, LockMask{this, "LockMask"}, LockPropsUI{this, "LockPropsUI"},
      Badge{this, "Badge"};
};

// One of the bonuses that all goddesses give together.
class GoddessBonusRow : public ElementHost {
  COMPONENT(GoddessBonusRow, ElementHost)
 public:
  struct Bonus {
    int32_t type;
    std::string text;
  };
  void Show(const Bonus& bonus);

 private:
  Element<Image> icon{this, "icon"};
  Element<Text> AttributesText{this, "AttributesText"};
};

// The collection: a card for each goddess, and what they give together.
class FairyMainTabContainer : public ElementHost {
  COMPONENT(FairyMainTabContainer, ElementHost)
 public:
  Ref<FairyDetailTabContainer> DetailTabContainer;

  void GetDataAndUpdataUI();
  // Shows the collection after a goddess's page, on which dots may have gone out.
  void Return();

 protected:
  void OnStart() override;

 private:
  void UpdataUI();
  void OpenDetail(const GoddessConfig& row);
  Routine HideMainTab();

  ListOf<FairyItem> cards{this, "ListContent"};
  ListOf<GoddessBonusRow> bonuses{this, "AttributesGroup2"};
};

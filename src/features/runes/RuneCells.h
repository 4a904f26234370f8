#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "foundation/config/Runes.h"
#include "records/growth/Runes.h"
#include "ui/lists/RowList.h"

// The player's runes; an empty record when the server has sent none.
const Symbol::SymbolData& OwnRunes();
std::string RuneName(int32_t id);
// "Pearl Tide Lv26", or the name alone while the player doesn't own the rune.
std::string RuneNameWithLevel(int32_t id);
std::string InscriptionBonus(const InscriptConfig& row);  // "Attack +3.5%"
// Its name, and its bonus on a second line.
std::string DescribeInscription(const InscriptConfig& row);
// Fills a <RuneQuality/>.
void ShowQuality(Image* badge, const SymbolConfig& rune);

// A rune with its level or stars and its inscriptions, grey while it isn't owned. View files write
// <RuneCell/>.
class RuneStoneEquip : public ElementHost {
  COMPONENT(RuneStoneEquip, ElementHost, showStar)
 public:
  // `starAdded` previews a later star.
  void SetData(const SymbolConfig& row, int32_t starAdded = 0);

 private:
  bool showStar = false;
  Element<Image> imgIcon{this, "imgIcon"};
  Element<Text> txtLevel{this, "txtLevel"};
  Element<Image> imgSymbols[2] = {{this, "imgSymbol_1"}, {this, "imgSymbol_2"}};
};

// An inscription with its count and name. View files write <InscriptionCell/>.
class RuneInscriptItem : public LoopSelectableItem {
  COMPONENT(RuneInscriptItem, LoopSelectableItem, showAttribute)
 public:
  // The cell hides itself when there is no inscription, or its kind has no row.
  void SetData(int32_t id, int64_t count);
  void Show(const Ptr<Symbol::Inscript>& inscription);
  void ShowSelected(bool selected) override { imgSelect->SetEnabled(selected); }

 protected:
  void OnBind() override;

 private:
  bool showAttribute = false;
  Element<Image> imgBorder{this, "imgBorder"}, imgIcon{this, "imgIcon"},
      imgSelect{this, "imgSelect"};
  Element<Text> txtNum{this, "txtNum"}, txtName{this, "txtName"};
  Element<Button> btnMask{this, "btnMask", true};
};

/*
 * Declares two screens that work on one rune's config row: the detail screen can change its row
 * while open, and the breakout screen takes it from its opener. Prices on the detail screen form a
 * chain: LevelsPerTap tests ten levels with CanPay, and CostOfTap prices whatever number it
 * settles on. Both screens redraw through an UpdateUI of their own when the player's runes change.
 */
#pragma once

#include <functional>

#include "engine/anim/Figures.h"
#include "engine/ui/Toggle.h"
#include "features/runes/RuneInscriptions.h"
#include "foundation/config/Ids.h"
#include "records/growth/RuneRules.h"
#include "ui/widgets/PriceLabel.h"

// Unlocks, raises and wears one rune, and walks through the others.
class RuneStoneDetailUIView : public UIView {
  COMPONENT(RuneStoneDetailUIView, UIView)
 protected:
  // The screen walks through the runes of a type, or through all for type 0.
  void OnShow(int32_t id, int32_t type = 0);
  void OnStart() override;

 private:
  // Moves the screen to another rune, or closes it if the id has no row.
  void SetId(int32_t id);
  void UpdateUI();
  void ShowState();
  void ShowValues();
  void ShowFragments();
  void ShowLevelCost();
  void ShowPlaceInList();
  void Step(int32_t by);
  void UnlockOrBreakThrough();
  std::function<void()> CelebrationOfThisRune(Sound sound);
  void OfferReset();
  // Gives 1 for a rune that isn't owned, so that prices can be worked out for it as well.
  int32_t Level() const;
  // Depends on the star, so a breakthrough can make room for more levels.
  int32_t LevelCap() const;
  Symbol::LevelCost CostOfLevels(int32_t levels) const;
  static bool CanPay(const Symbol::LevelCost& cost);
  int32_t LevelsPerTap() const;
  Symbol::LevelCost CostOfTap() const { return CostOfLevels(LevelsPerTap()); }
  Color ColorOfCost(int32_t itemId, int64_t cost) const;

  Ptr<SymbolConfig> row;
  // dataIndex is the place of row in list, counted from 0.
  int32_t listType = 0, dataIndex = 0;
  List<Ptr<SymbolConfig>> list;
  // Listens for the fragments of the current row alone, so it is replaced whenever the row
  // changes.
  EventBus::Handle fragmentsChanged;
  Element<Button> btnReset{this, "btnReset"}, btnBreak{this, "btnBreak"}, btnUp{this, "btnUp"},
      btnDress{this, "btnDress"}, btnPrev{this, "btnPrev"}, btnNext{this, "btnNext"};
  Element<PriceLabel> breakPrice{this, "breakPrice"};
  Element<Toggle> tglTen{this, "tglTen"};
  Element<Text> txtChipCount{this, "txtChipCount"}, txtState{this, "txtState"},
      txtName{this, "txtName"}, txtBreak{this, "txtBreak"}, txtAttributes{this, "txtAttributes"},
      txtDesc{this, "txtDesc"}, txtAsseet1{this, "txtAsseet1"}, txtAsseet2{this, "txtAsseet2"},
      capNote{this, "capNote"};
  Element<Image> imgChip{this, "imgChip"}, imgGenie{this, "imgGenie"},
      imgStateBack{this, "imgStateBack"};
  Element<RuneStoneEquip> runeEquip{this, "runeEquip"};
  Element<SkeletonGraphic> flash{this, "flash"};
  Element<Node> nextStar{this, "nextStar"}, upGroup{this, "upGroup"},
      lockedNote{this, "lockedNote"};
  // The index is the socket number that SetData receives, 0 or 1.
  Element<RuneInscriptHole> holes[2] = {{this, "hole_1"}, {this, "hole_2"}};
  Element<RedPointDisplay> starRedPoint{this, "starRedPoint"},
      levelupRedPoint{this, "levelupRedPoint"};
};
SCREEN(RuneStoneDetailUI, .Layer = UILayer::Top)

// Compares a rune's star with the next one. It stays open until the rune has its last star.
class RuneBreakoutUIView : public UIView {
  COMPONENT(RuneBreakoutUIView, UIView)
 protected:
  // fragment is the item that pays for the stars; a symbolId without a row closes the screen.
  void OnShow(int32_t symbolId, int32_t fragment);
  void OnStart() override;

 private:
  void UpdateUI();
  // Called by UpdateUI once the star has reached its maximum.
  void CloseAfterFlash();

  Ptr<SymbolConfig> row;
  int32_t fragmentId = 0;
  Element<Button> btnBreakout{this, "btnBreakout"};
  Element<PriceLabel> txtCost{this, "txtCost"};
  Element<Text> txtName{this, "txtName"}, txtLevelNow{this, "txtLevelNow"},
      txtLevelNext{this, "txtLevelNext"}, txtSkillNow{this, "txtSkillNow"},
      txtSkillNext{this, "txtSkillNext"}, txtDesc{this, "txtDesc"};
  Element<RuneStoneEquip> runeNow{this, "runeEquip_1"}, runeNext{this, "runeEquip_2"};
  Element<SkeletonGraphic> flash{this, "flash"};
};
SCREEN(RuneBreakoutUI, .Layer = UILayer::Top, .HideDragonGrid = false)

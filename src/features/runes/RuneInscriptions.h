#pragma once

#include <variant>

#include "engine/ui/ScrollView.h"
#include "features/runes/RuneCells.h"
#include "progress/redpoints/RedPointDisplay.h"
#include "records/Common.h"
#include "ui/lists/ListOf.h"

// A rune's socket for an inscription.
class RuneInscriptHole : public ElementHost {
  COMPONENT(RuneInscriptHole, ElementHost)
 public:
  // `rune` is null while the player doesn't own it.
  void SetData(int32_t runeId, int32_t socket, int32_t inlayType,
               const Ptr<Symbol::SymbolDetail>& rune);

 protected:
  void OnStart() override;

 private:
  int32_t symbolId = 0, index = 0, type = 0;
  bool isLocked = true;
  Element<Button> btnOperate{this, "btnOperate"};
  Element<Image> imgLock{this, "imgLock"}, imgAdd{this, "imgAdd"};
  Element<Node> emptyGroup{this, "emptyGroup"};
  Element<Text> txtState{this, "txtState"};
  Element<RuneInscriptItem> runeInscriptItem{this, "runeInscriptItem"};
  Element<RedPointDisplay> redPoint{this, "redPoint"};
};

// The free inscriptions that fit a socket: sets, replaces, takes out and merges them.
class RuneInscriptUIView : public UIView {
  COMPONENT(RuneInscriptUIView, UIView)
 protected:
  void OnShow(int32_t socket, int32_t type, int32_t runeId);
  void OnStart() override;

 private:
  static bool SortInscriptCompare(const Ptr<Symbol::Inscript>& x, const Ptr<Symbol::Inscript>& y);
  void Rebuild();
  void Choose(int32_t row);
  void TakeOut();
  void SetChosen();

  int32_t symbolId = 0, inlayType = 0, index = 0;
  Ptr<Symbol::Inscript> current, chosen;
  ListOf<RuneInscriptItem> loopScroll{this, "loopScroll"};
  Element<RuneInscriptItem> engraveItemUsing{this, "engraveItemUsing"},
      engraveItemEngrave{this, "engraveItemEngrave"};
  Element<Button> btnUnload{this, "btnUnload"}, btnReplace{this, "btnReplace"},
      btnMerge{this, "btnMerge"}, btnFind{this, "btnFind"};
};
SCREEN(RuneInscriptUI, .Layer = UILayer::Top, .HideDragonGrid = false)

// Reveals new inscriptions one by one.
class RuneInscriptRewardUIView : public UIView {
  COMPONENT(RuneInscriptRewardUIView, UIView, delayTime)
 public:
  using Counted = List<Ptr<AssertUpdate>>;
  using Merged = List<Ptr<Symbol::Inscript>>;

 protected:
  // Kind 0 comes with the counts from a pack, kind 1 with the inscriptions of a merge.
  void OnShow(int32_t kind, std::variant<Counted, Merged> inscriptions);

 private:
  Routine Reveal(Counted entries);

  float delayTime = 0.28f;
  Element<ScrollView> scroll{this, "scroll"};
  Element<Node> band{this, "band"}, layerContent{this, "layerContent"}, cellTemplate{this, "cell"};
};
SCREEN(RuneInscriptRewardUI, .Layer = UILayer::Top, .HideDragonGrid = false, .Queues = true,
       .Kind = ScreenKind::Gain)

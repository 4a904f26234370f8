#pragma once

#include "engine/anim/Figures.h"
#include "features/talents/TalentItem.h"

struct AssertUpdate;

// What one summon brought. The cell keeps its place in the grid while it is still hidden.
class TalentGetItem : public ElementHost {
  COMPONENT(TalentGetItem, ElementHost)
 public:
  static constexpr float kRevealInterval = 0.28f;
  using Cells = std::vector<Ref<TalentGetItem>>;

  // Replaces the grid's children with hidden cells. Entries without a talent are left out.
  static Cells MakeCells(Node* grid, const List<Ptr<AssertUpdate>>& reply);
  // Returns whether the entry is a whole talent of one of the two best qualities.
  static bool IsRare(const AssertUpdate& entry);

  struct Entrance {
    bool grows = false;   // from nothing, and shows its count afterwards
    bool bursts = false;  // with the effect "boxeffect"
  };
  void Reveal(Entrance entrance);

 private:
  void Fill(const AssertUpdate& entry, const TalentConfig& row);

  bool isRare = false;
  Element<Node> card{this, "card"}, rareRays{this, "rareRays"};
  Element<TalentItem> talentItem{this, "talentItem"};
  Element<Text> countText{this, "countText"};
  Element<Image> teamIcon{this, "teamIcon"}, bgIcon{this, "bgIcon"};
  Element<SkeletonGraphic> boxEffect{this, "boxEffect"};
};

#pragma once

#include "features/talents/TalentItem.h"
#include "ui/lists/ListOf.h"

// Chooses the talents of all battle slots at once.
class TalentPickUIView : public UIView {
  COMPONENT(TalentPickUIView, UIView)
 protected:
  void OnStart() override;

 private:
  bool IsPicked(int32_t id) const;
  void TogglePick(int32_t id);
  void UpdateSeats();
  void Confirm();

  std::vector<int32_t> pickingTalents;  // in the order of ticking
  Element<Button> OkBtn{this, "OkBtn"};
  Element<Text> seatsText{this, "seatsText"};
  ListOf<TalentItem> ListContent{this, "ListContent"};
};

SCREEN(TalentPickUI)

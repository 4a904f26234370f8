#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "foundation/config/Props.h"

// How much the player has of an item, kept up to date. A tap leads to where there is more. View
// files write <ResourceBar resId="10001"/>.
class GeneralAssetBar : public ElementHost {
  COMPONENT(GeneralAssetBar, ElementHost, resId)
 public:
  // What something costs, to be shown after the count.
  void SetCost(const std::string& text);
  bool Invoke(std::string_view operation, std::string_view argument) override;

 protected:
  void OnActivate() override { Refresh(); }
  void OnStart() override;
  virtual std::string Count() const;
  virtual void ShowMore();

  void Refresh();
  int32_t resId = 0;

 private:
  std::string cost;
  Element<Text> countText{this, "countText"};
  Element<Image> icon{this, "icon"};
};

// Tickets of the ranked arena, of the most that the player can have.
class PvPTicketBar : public GeneralAssetBar {
  COMPONENT(PvPTicketBar, GeneralAssetBar)
 public:
  PvPTicketBar() { resId = Props::ArenaTicket; }

 protected:
  std::string Count() const override;
};

// Tickets of the peak arena. A tap buys some.
class TopBattleTicketBar : public GeneralAssetBar {
  COMPONENT(TopBattleTicketBar, GeneralAssetBar)
 public:
  TopBattleTicketBar() { resId = Props::PeakTicket; }

 protected:
  std::string Count() const override;
  void ShowMore() override;
};

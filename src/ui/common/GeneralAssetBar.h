#pragma once

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "foundation/config/Props.h"

// Shows how many of an item the player has, and keeps that up to date. A tap opens the guide to the
// item's sources. View files write <ResourceBar resId="10001"/>.
class GeneralAssetBar : public ElementHost {
  COMPONENT(GeneralAssetBar, ElementHost, resId)
 public:
  // What something costs, shown after the count and the separator: "120/40".
  void SetCost(const std::string& text);
  void SetSplite(const std::string& separator);

 protected:
  void OnActivate() override { Refresh(); }
  void OnStart() override;
  virtual std::string CountText() const;
  virtual void ShowMore();

  void Refresh();
  int32_t resId = 0;

 private:
  std::string cost, splite = "/";
  Element<Text> countText{this, "countText"};
  Element<Image> icon{this, "icon"};
};

// A currency that the shop sells. A tap opens the shop, at `page` if there is one.
class ShopAssetBar : public GeneralAssetBar {
  COMPONENT(ShopAssetBar, GeneralAssetBar, page)
 protected:
  void ShowMore() override;

  std::string page;
};

// Tickets of the ranked arena, and the most that the player can have: "3/5".
class PvPTicketBar : public GeneralAssetBar {
  COMPONENT(PvPTicketBar, GeneralAssetBar)
 public:
  PvPTicketBar() { resId = Props::ArenaTicket; }

 protected:
  std::string CountText() const override;
};

// Tickets of the peak arena. A tap buys some.
class TopBattleTicketBar : public GeneralAssetBar {
  COMPONENT(TopBattleTicketBar, GeneralAssetBar, dialog)
 public:
  TopBattleTicketBar() { resId = Props::PeakTicket; }

 protected:
  std::string CountText() const override;
  void ShowMore() override;

 private:
  std::string dialog = "StoreConfirmDialogUIContext";  // its view is a BuyConfirmView
};

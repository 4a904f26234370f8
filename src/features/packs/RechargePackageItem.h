#pragma once

#include <array>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "features/packs/PackPrice.h"
#include "ui/common/PropsCells.h"
#include "ui/common/RewardCells.h"

struct DailyRechargeItemData;
struct RechargeConfig;

// The card of a pack with a daily limit: the view "RechargePackageItem", or with slots for the
// player's choices "RechargeSelectPackageItem". Its owner decides what BuyBtn does.
class RechargePackageItem : public ElementHost {
  COMPONENT(RechargePackageItem, ElementHost)
 public:
  static constexpr const char* kFree = "Free";

  Element<Text> TitleText{this, "TitleText"}, LimitedTimeText{this, "LimitedTimeText"};
  Element<Text> DiscountText{this, "DiscountText"};
  Element<PackPriceLabel> PriceText{this, "PriceText"};
  Element<Text> OriginalPriceText{this, "OriginalPriceText"};
  Element<Button> BuyBtn{this, "BuyBtn"};
  Element<Node> SoldoutContainer{this, "SoldoutContainer"};
  Element<Node> AvailableContainer{this, "AvailableContainer"};
  Element<Node> RedPoint{this, "RedPoint"};
  Element<Node> AdIcon{this, "AdIcon", true};  // for the owner to show, where a video is the price

  Ptr<RechargeConfig> config;
  Ptr<DailyRechargeItemData> entry;
  // The chosen items, joined by commas. Before a choice the ids are kFree for a free pack, and
  // otherwise empty.
  std::string SelectedIds, SelectedCounts;

  // Forgets the choice. A pack without a row is hidden.
  void SetData(const Ptr<DailyRechargeItemData>& data);
  void SetProps(const List<std::string>& dropItem) { PropContainer->Show(dropItem); }
  // Each is "id,count"; the second is empty for a pack with one choice.
  void RefreshSelectProps(const std::string& id1, const std::string& id2);
  bool IsSoldOut() const { return SoldoutContainer->ActiveSelf(); }
  // Whether the player has yet to choose what the pack holds.
  bool NeedsChoice() const { return !propsGroup.empty() && SelectedCounts.empty(); }
  void Choose();

 protected:
  void OnBind() override;

 private:
  void ShowChoiceSlots();

  Element<RewardCells> PropContainer{this, "PropContainer"};
  Element<Node> AddIcon{this, "AddIcon", true};
  std::array<Element<PropsWithAnim>, 2> slots{{{this, "Slot1", true}, {this, "Slot2", true}}};
  std::vector<List<std::string>> propsGroup;  // the options of each slot
};

// Returns whether the same packs are on offer, bought as often. Then their cards stay, and with
// them the player's choices and the purchase that is on its way.
bool AreCardsTrue(const std::vector<Ptr<DailyRechargeItemData>>& shown,
                  const std::vector<Ptr<DailyRechargeItemData>>& now);

// Cards one below the other, by id, with those that are sold out at the end: the view <PackCards/>.
class PackCardList : public ElementHost {
  COMPONENT(PackCardList, ElementHost, card)
 public:
  std::function<void(RechargePackageItem&)> OnBuy;

  void Show(const List<Ptr<DailyRechargeItemData>>& entries);
  // Counts a purchase and fills that card again. The other cards keep their choices.
  void CountPurchase(int32_t packId);
  // Returns none for a pack that isn't listed.
  RechargePackageItem* FindCard(int32_t packId) const;
  bool HasFreePack() const;

 private:
  void RearrangeList();
  Routine RearrangeAtRest();

  std::string card;  // the cards' view
  std::vector<Ptr<DailyRechargeItemData>> packs;
  RoutineHandle rearranging;
  Element<Node> cards{this, "cards"}, emptyState{this, "emptyState"};
};

/*
 * Sells packs whose contents the player picks, tracks which daily gifts are taken and lights the
 * dots for free ones. Each kind of pack registers its steps for a purchase: a check may refuse or
 * fill in the goods, and an apply records the sale. `DailyRechargePack` is laid out on arrival and
 * on a new day, and the other functions use it without a null test, so it has to exist before they
 * run.
 */
#include <algorithm>

#include "foundation/config/Enums.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Words.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "sandbox/Handler.h"
#include "sandbox/handlers/packs/Packs.h"
#include "sandbox/world/Purchases.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Unlocks.h"

// The daily pack shop with its selectable packs, and the daily gifts.
namespace Sandbox {
namespace {

struct PackChoices {
  Map<int32_t, List<Ptr<AlreadyPurchasedItemData>>> byPack;
  FIELDS(byPack)
};

PackChoices& ChoicesOf(Player& player) { return player.Own<PackChoices>("PackChoices"); }

// A free pack that is taken without a choice gives the first option of each slot.
Items ReadChoices(const PackPurchase& sale) {
  auto& slots = sale.row.Value;
  // Any other sale, paid or free, has to bring exactly one choice for each slot.
  bool takesFirst = sale.choices.empty() && sale.row.NowPrice == 0;
  if (!takesFirst && sale.choices.size() != slots.size())
    throw Refusal("Choose one item for each slot");
  Items chosen;
  for (size_t i = 0; i < slots.size(); ++i) {
    Items options = ItemsOf(Utils::SplitStringIntoList('|', slots[i]));
    // Choices go by the order of the slots: the second must be among the options of the second
    // slot.
    auto option = takesFirst ? options.begin()
                             : std::ranges::find(options, sale.choices[i], &AssertUpdate::Id);
    // This also catches a slot without options when the first would be taken.
    if (option == options.end()) throw Refusal("This item isn't on offer");
    chosen.push_back(*option);
  }
  return chosen;
}

void AddChosenGoods(PackPurchase& sale) {
  for (auto& item : ReadChoices(sale)) sale.goods.push_back(item);
}

void RememberChoices(const PackPurchase& sale) {
  // Emptied first, so a repeated purchase replaces the former choice. ReadChoices draws nothing at
  // random and changes nothing, so it gives the same items as in AddChosenGoods.
  auto& items = ChoicesOf(sale.player).byPack[sale.row.Id] = kEmpty;
  for (auto& item : ReadChoices(sale))
    items.push_back(New<AlreadyPurchasedItemData>(item.Id, int32_t(item.Count)));
}

PackStep selectablePacks({PackType::Selectable},
                         {.check = AddChosenGoods, .apply = RememberChoices});

bool HasFreePack(Player& player, PackType type) {
  return std::ranges::any_of(PacksOfType(type), [&](auto& row) {
    // With a BuyNum of 2, a free pack counts until it has been taken twice.
    return row->NowPrice == 0 && TimesBought(player, *row) < row->BuyNum;
  });
}

void RemindOfFreePacks(Player& player) {
  if (!IsShopOpen(player)) return;
  std::vector<int32_t> points;
  if (HasFreePack(player, PackType::Daily))
    points.push_back(int32_t(EBadgeIDEnum::STORE_GIFT_DAILY));
  if (HasFreePack(player, PackType::Selectable))
    points.push_back(int32_t(EBadgeIDEnum::STORE_GIFT_BUFFET));
  if (!player.data.DailyRechargePack->DailyFreeReward)
    points.push_back(int32_t(EBadgeIDEnum::DailyCharge_Free));
  LightDots(player, points);
}

// Once what else runs at this moment has settled the counts.
void RemindOfFreePacksSoon(Player& player) {
  player.server.After(0, [&player] { RemindOfFreePacks(player); });
}

void PushDailyGifts(Player& player) {
  player.Push("DailyRechargeGiftPackUpdate", player.data.DailyRechargePack);
}

void LayOutDailyGifts(Player& player) {
  auto gifts = New<DailyRechargePack>();
  // The flags are rebuilt from the purchase counts, so a gift already bought stays marked.
  for (auto& row : PacksOfType(PackType::DailyGift))
    gifts->DailyGiftPack[row->Id] = TimesBought(player, *row) > 0;
  player.data.DailyRechargePack = gifts;
}

Arrival firstDailyGifts([](Player& player) {
  // Kept before the layout replaces the record, or the free gift could be claimed again after each
  // arrival. It is null when no record exists yet, and the gift then counts as unclaimed.
  auto before = player.data.DailyRechargePack;
  LayOutDailyGifts(player);
  player.data.DailyRechargePack->DailyFreeReward = before && before->DailyFreeReward;
  RemindOfFreePacksSoon(player);
});

NewDay freshDailyGifts([](Player& player) {
  // Unlike on arrival, the old claim isn't carried over, so the new day brings a new free gift.
  LayOutDailyGifts(player);
  PushDailyGifts(player);
  RemindOfFreePacksSoon(player);
});

Unlocked firstFreePacks(Feature::Shop, RemindOfFreePacksSoon);

void MarkDailyGift(const PackPurchase& sale) {
  sale.player.data.DailyRechargePack->DailyGiftPack[sale.row.Id] = true;
}
PackStep dailyGifts({PackType::DailyGift}, {.apply = MarkDailyGift});

Command getFreeDailyGift("GetDailyRechargeFreeReward", [](Player& player) {
  bool& isTaken = player.data.DailyRechargePack->DailyFreeReward;
  if (isTaken) {
    PushDailyGifts(player);  // the client has missed the reply to the claim
    throw Refusal("Today's gift is claimed");
  }
  // `isTaken` refers to the record itself, so the claim is marked before anything is granted.
  isTaken = true;
  GrantAndShow(player, ItemsOf(GlobalTexts(GlobalSetting::DailyPackGift)));
  return true;
});

}  // namespace

List<Ptr<AlreadyPurchasedItemData>> ChosenItemsOf(Player& player, const RechargeConfig& row) {
  // Choices aren't erased when the count returns to 0, so the count decides whether they still
  // apply.
  return TimesBought(player, row) > 0 ? ChoicesOf(player).byPack.Get(row.Id) : nullptr;
}

}  // namespace Sandbox

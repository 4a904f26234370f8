/*
 * Offers three dragons at a time and sells them into the player's bag. Both refresh commands
 * charge first, one in lures and the other from a daily quota, and then share DrawOffers. The bag
 * keeps the offers and the counts that decide when a best-quality dragon or the wished one is due,
 * so the order of counting and drawing matters.
 */
#include "foundation/config/Dragons.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/Dragon.h"
#include "sandbox/Handler.h"
#include "sandbox/world/Chance.h"
#include "sandbox/world/Chat.h"
#include "sandbox/world/Dragons.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Items.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Unlocks.h"

// The three offers, the wish, and the two ways to get new offers.
namespace Sandbox {
namespace {

constexpr int32_t kOfferCount = 3, kMiddleOffer = 1, kDailyVideos = 3;
constexpr int32_t kFirstOffers[kOfferCount] = {10001, 10003, 10002};
constexpr int64_t kWelcomeLures = 100;

// The row's id is itself the quality, and Probability is its weight in the draw.
int32_t DrawDragonQuality() {
  auto& rows = ConfigManager::Instance().GetList<DragonRandomQualityConfig>();
  return DrawByChance(rows, [](auto& row) { return row->Probability; })->Id;
}

int32_t DrawDragonKind(const DragonGenieData& bag, int32_t quality) {
  // The wish comes true only when its count is full and the draw has given the best quality.
  // Otherwise the kind is drawn from those of the quality that may be captured.
  bool isWishDue = bag.WishDragon > 0 && bag.WishCurrentTime >= bag.WishMaxTime;
  if (quality == Dragons::kBestQuality && isWishDue) return bag.WishDragon;
  std::vector<int32_t> kinds;
  for (auto& row : ConfigManager::Instance().GetList<DragonGenieConfig>())
    if (row->Quality == quality && !row->ignoreCapture) kinds.push_back(row->Id);
  return DrawAny(kinds);
}

List<Ptr<DragonDetail>> DrawOffers(Player& player) {
  auto& bag = DragonBagOf(player);
  bool hasCard = player.data.GotLifelongCard;
  // Counted before the test below: a count of zero after this step means that the refresh closes a
  // cycle, and the middle offer then gets the best quality. Players without the card have no such
  // cycle.
  if (hasCard) bag.CountCardRefresh();
  bool endsCycle = hasCard && bag.DragonRefreshTimes == 0;
  bag.CatchList = kEmpty;
  for (int32_t place = 0; place < kOfferCount; ++place) {
    int32_t quality =
        endsCycle && place == kMiddleOffer ? Dragons::kBestQuality : DrawDragonQuality();
    auto offer = MakeDragon(DrawDragonKind(bag, quality));
    // Counts each offer before the next is drawn, so a later place in the same three already sees
    // the changed wish count.
    bag.CountOffer(*offer);
    bag.CatchList.push_back(offer);
  }
  return bag.CatchList;
}

Arrival firstOffers([](Player& player) {
  // Sets the limit only while it is zero. The videos used are counted in AdRefreshTimes, which is
  // what a new day resets.
  if (player.data.DragonAdTimes == 0) player.data.DragonAdTimes = kDailyVideos;
  auto& bag = DragonBagOf(player);
  // Offers from an earlier visit stay, sold ones included. The first three are fixed and don't go
  // through CountOffer, so they don't move the counts.
  if (!bag.CatchList.empty()) return;
  for (int32_t kind : kFirstOffers) bag.CatchList.push_back(MakeDragon(kind));
});

NewDay renewDragonVideos([](Player& player) { DragonBagOf(player).AdRefreshTimes = 0; });

Unlocked luresForFirstDragon(Feature::Dragons, [](Player& player) {
  Grant(player, {{Props::DragonLure, kWelcomeLures}});
});

Command getDragonData("GetDragonData", [](Player& player) { return player.data.DragonData; });

Command refreshOffers("UpdateDragonBuyList", [](Player& player) {
  Pay(player, {{Props::DragonLure, Dragons::kRefreshLures}});
  return DrawOffers(player);
});

Command refreshOffersByVideo("UpdateDragonBuyListByAd", [](Player& player) {
  UseQuota(DragonBagOf(player).AdRefreshTimes, player.data.DragonAdTimes,
           "No free refresh is left today");
  return DrawOffers(player);
});

Command buyDragon("BuyDragon", [](Player& player, int32_t index) {
  // The index comes from the client; one outside the list is refused like a sold dragon.
  auto offer = Utils::TryGetValue(DragonBagOf(player).CatchList, index);
  if (!offer || offer->IsSold) throw Refusal("This dragon isn't on offer");
  // Checked before the payment, so that a full bag costs the player nothing.
  RequireBagRoom(player);
  Pay(player, {{offer->BuyCostPropsId, offer->BuyCostCount}});
  // The copy through JSON gives the bag a dragon of its own, apart from the offer that stays in
  // the list. It is made before IsSold is set, so the owned dragon doesn't carry the mark.
  auto dragon = Utils::ToJson<DragonDetail>(Json::Write(offer));
  offer->IsSold = true;
  PutIntoBag(player, dragon);
  UpdatePower(player);
  CountProgress(player, TaskTypeEnum::GenieCatchTimes);
  if (Lookup<DragonGenieConfig>(dragon->ConfigId)->Quality == Dragons::kBestQuality)
    Announce(player, ChatMessageType::DragonCaptured, std::to_string(dragon->ConfigId));
  return dragon;
});

Command setWishDragon("SetWishDragon", [](Player& player, int32_t configId) {
  auto& kind = Lookup<DragonGenieConfig>(configId);
  if (!kind || kind->Quality != Dragons::kBestQuality || kind->ignoreCapture)
    throw Refusal("This dragon can't be wished for");
  // Changes just the kind. The count towards the wish is kept, so switching the wish loses no
  // progress.
  return DragonBagOf(player).WishDragon = configId;
});

}  // namespace
}  // namespace Sandbox

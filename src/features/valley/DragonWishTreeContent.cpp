/*
 * Runs the wish tree: it shows the prizes, takes wishes of one or ten and reveals what was won.
 * The lottery arrives from the server and SetUp then builds the cells and wires the wish buttons,
 * so no wish can be made earlier. Results come in through an event and wait in wishResultList
 * until the blossom animation has played long enough or the page is hidden. Then they move to the
 * window that reveals them.
 */
#include "features/valley/DragonWishTreeContent.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/replies/DragonValley.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "features/valley/DragonWishGainUIView.h"
#include "features/valley/LuckyRewardDetailUIView.h"
#include "features/valley/ValleyRules.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/DragonValley.h"
#include "records/Common.h"
#include "records/CountLeft.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/ShowRewardsThen.h"
#include "ui/support/SettingSwitch.h"

COMPONENT_SOURCE(DragonWishTreeItem)
COMPONENT_SOURCE(DragonWishTreeContent)

namespace {

constexpr int32_t kWishTreeLottery = 1;

// Reads the number before the colon of a text such as "10123:1"; 0 if there is none.
int32_t LeadingNumber(std::string_view text) {
  // Without a colon the whole text is parsed, so "10123" also gives 10123.
  int32_t number = 0;
  return Utf8::ParseNumber(text.substr(0, text.find(':')), number) ? number : 0;
}

void RevealPrizes(const List<Ptr<AssertUpdate>>& won) {
  UIManager::Instance().Open<DragonWishGainUIContext>(won);
}

}  // namespace

void DragonWishTreeItem::Init(const DragonExploringLuckyTree& lottery, int32_t index) {
  // A cell beyond the end of the prize list stays unset. Its rareLimit remains 0, so it never
  // counts as having a rare prize.
  if (size_t(index) >= lottery.LotteryItem.size()) return;
  itemId = lottery.LotteryItem[size_t(index)];
  rareLimit = ConfigExtensions::GetRareRewardLimit(lottery.RareRewards, lottery.RareLimit, itemId);
  popUI->node->SetActive(true);
  popUI->ShowItem(itemId, Utils::TryGetValue(lottery.ItemCount, index), true);
  ShowRemaining();
}

void DragonWishTreeItem::ShowRemaining() {
  auto& valley = Player().dragonExploringData;
  remaining = CountLeft(rareLimit, valley ? valley->TreeLimit.Get(itemId) : 0);
  txtRemain->SetText(rareLimit > 0 ? Localize("Common/left", remaining) : "");
}

void DragonWishTreeContent::OnStart() {
  using namespace GameEventDef;
  AddGlobalEvent(EVENT_DRAGONEXPLORING_DATA, [this] { ShowStage(); });
  AddGlobalEvent(EVNET_UPDATE_ASSETS, [this] { ShowTokens(); });
  AddGlobalEvent(EVENT_DRAGONEXPLORING_WISHTREE_RESULT, [this](const List<Ptr<AssertUpdate>>& won) {
    // A second wish may be answered before the prizes of the first one show.
    for (auto& prize : won) wishResultList.push_back(prize);
    // The prizes may be revealed later, so the cause of the wish is kept for OnHide to restore.
    // DoUpdate then shows them right away if no animation is holding them back.
    wish = Acting::Now();
    DoUpdate();
  });
  KeepTick(*tglSkipAnim, "ValleySkip");
  ShowStage();
  Asks(Commands::GetTreeItems, [this](const Ptr<DragonExploringLuckyTree>& lottery) {
    // A second answer must not add the cells and click handlers again.
    if (lottery && cells.empty()) SetUp(*lottery);
  });
}

void DragonWishTreeContent::SetUp(const DragonExploringLuckyTree& lottery) {
  lotteryCost1Id = LeadingNumber(TextAt(lottery.LotteryCost, 1));
  priceOne->ShowCost(lotteryCost1Id, 1);
  priceTen->ShowCost(lotteryCost1Id, 10);
  btnWishOne->OnClick([this] { Wish(1); });
  btnWishTen->OnClick([this] { Wish(10); });
  btnWishProb->OnClick(
      [] { UIManager::Instance().Open<LuckyRewardDetailUIContext>(kWishTreeLottery, true); });
  for (int32_t index = 0; index < MAX_TREE_COUNT; ++index) {
    cells.push_back(
        node->Find(Format("dragonWishTreeItem_{0}", index + 1))->Get<DragonWishTreeItem>());
    cells.back()->Init(lottery, index);
  }
  // Both may have run before the lottery came, without cells or the token's id, so they are
  // repeated.
  ShowStage();
  ShowTokens();
}

void DragonWishTreeContent::ShowStage() {
  auto& valley = Player().dragonExploringData;
  if (!valley) return;
  int32_t wishesLeft = CountToNext(valley->TreeNum, GlobalNumber(GlobalSetting::WishesPerStage));
  // The cells are brought up to date first, since HasRarePrize relies on the remaining count set
  // here.
  for (auto& cell : cells) cell->ShowRemaining();
  // With no cells none_of is true, so without the first test the page would say that the rare
  // prizes are gone before the lottery has arrived.
  bool isOver = !cells.empty() && std::ranges::none_of(cells, &DragonWishTreeItem::HasRarePrize);
  txtNextWishStage->SetText(isOver ? Localize("DragonExploring/no_rare_prizes")
                                   : Localize("Common/special_summon_des", wishesLeft));
}

void DragonWishTreeContent::ShowTokens() {
  txtWishCount->SetText(Player().GetPropsCount(lotteryCost1Id));
}

void DragonWishTreeContent::Wish(int32_t count) {
  // Read before the request, so that the log has the tokens owned before this wish.
  int64_t keyItemCount = Player().GetPropsCount(lotteryCost1Id);
  // A wish costs one token, so the count is also the price. Too few tokens end it before anything
  // is sent or played.
  if (!GetPropsCountIsMeet(lotteryCost1Id, count, true)) return;
  Commands::GetTreeRewards(count, UnlessOpen("DragonExploringUIContext", RevealPrizes));
  if (!tglSkipAnim->IsOn()) {
    // Only a played animation moves the clock. With the animation skipped, the result is shown as
    // soon as it arrives, unless an earlier one is still playing.
    playTime = Time::Game();
    blossoms->State().Clear(0);
    blossoms->State().Play(0, "rewardcome", false);
  }
  LogValleyAnalytics("use_token_water", {{"amount", count}, {"total", keyItemCount}});
}

void DragonWishTreeContent::DoUpdate() {
  // A result that comes 0.3 seconds after the start waits until 0.5; one that comes after 0.8 is
  // shown at once. The starting value of playTime lets the first result pass without an animation.
  if (Time::Game() - playTime >= playDelay) OnHide();
}

// A player who doesn't wait for the blossoms sees the prizes at once.
void DragonWishTreeContent::OnHide() {
  if (wishResultList.empty()) return;
  Acting acting(wish);
  // The list is emptied as it is handed over, so the next update finds nothing and the same prizes
  // aren't shown twice.
  RevealPrizes(std::exchange(wishResultList, {}));
}

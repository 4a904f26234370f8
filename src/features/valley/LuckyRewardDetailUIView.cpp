/*
 * Lists the prizes of a lottery in three tiers, with the chance of each tier and how many limited
 * prizes remain. OnShow chooses the source: a config row, or the wish tree that the server sends.
 * Both end in ShowLottery, which fills the tiers through ShowPrizes. The copies already won come
 * from the player's data.
 */
#include "features/valley/LuckyRewardDetailUIView.h"

#include "data/DataManager.h"
#include "foundation/config/Activities.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/DragonValley.h"
#include "records/CountLeft.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/DragonValley.h"
#include "records/modes/WorldBoss.h"
#include "ui/common/RewardList.h"

COMPONENT_SOURCE(LuckyRewardItem)
SCREEN_SOURCE(LuckyRewardDetailUI)

void LuckyRewardItem::Init(int32_t id, int64_t count, int32_t rareLimit, int32_t won,
                           bool canShowDetail) {
  popUI->ShowItem(id, count, canShowDetail);
  // A limit below 1 means that the prize has none, so no remaining count is shown.
  if (rareLimit < 1) return txtRemain->SetText("");
  txtRemain->SetText(Localize("Popups/remaining", CountLeft(rareLimit, won)));
}

void LuckyRewardDetailUIView::OnShow(int32_t luckyId, bool isWishTree) {
  _luckyId = luckyId;
  if (isWishTree) {
    UpdateUIForDragonExploring();
  } else {
    UpdateUI();
  }
}

void LuckyRewardDetailUIView::UpdateUI() {
  if (auto& row = Lookup<LuckyConfig>(_luckyId)) ShowLottery(*row);
}

void LuckyRewardDetailUIView::UpdateUIForDragonExploring() {
  // The tiers are filled when the tree arrives; a null one leaves them untouched.
  Asks(Commands::GetTreeItems, [this](const Ptr<DragonExploringLuckyTree>& tree) {
    if (tree) ShowLottery(*tree);
  });
}

// A template, because the config row and the wish tree are different types that offer the same
// field names.
template <class Lottery>
void LuckyRewardDetailUIView::ShowLottery(const Lottery& lottery) {
  auto showChance = [](Text* text, std::string_view key, float chance) {
    text->SetText(Localize(key, FloatExtensions::ToPercentage(chance)));
  };
  // The rare tier goes first because its result decides the chance shown for it: once each rare
  // prize is used up, the text says 0 instead of the configured chance.
  bool isRareLeft = ShowPrizes(rareRewards, lottery.RareRewards, lottery.RareLimit);
  showChance(txtRareProbability, "Common/rare_reward_des",
             isRareLeft ? lottery.RareProbability : 0);
  showChance(txtHighProbability, "Common/advance_reward_des", lottery.HighProbability);
  showChance(txtLowerProbability, "Common/ordinary_reward_des", lottery.LowerProbability);
  // These tiers pass no limits, and their result isn't needed because their chances are shown as
  // configured.
  ShowPrizes(highRewards, lottery.HighRewards);
  ShowPrizes(lowerRewards, lottery.LowerRewards);
}

bool LuckyRewardDetailUIView::ShowPrizes(Node* tier, const List<std::string>& prizes,
                                         const List<int32_t>& limits) {
  while (tier->ChildCount() > 1) tier->Child(1)->Destroy();  // the first is the ground
  int32_t place = 0;
  bool isAnyLeft = false;
  for (auto& prize : RewardList(prizes)) {
    Node* cell = propsItem->Clone(tier);
    cell->SetActive(true);
    // The limits run parallel to the prizes, so place must advance with each prize.
    int32_t limit = Utils::TryGetValue(limits, place++), won = CopiesWon(prize->itemId);
    cell->Get<LuckyRewardItem>()->Init(prize->itemId, prize->itemCount, limit, won, true);
    // With a limit of 3, two copies won leave the prize open and three don't. A prize without a
    // limit is always open, while an empty tier has nothing left.
    isAnyLeft |= limit < 1 || won < limit;
  }
  return isAnyLeft;
}

// The world boss wheel has its own counter; every other lottery id reads the wish tree's. Without
// data nothing counts as won, so the full limit is shown.
int32_t LuckyRewardDetailUIView::CopiesWon(int32_t itemId) const {
  if (_luckyId == WorldBoss::kWheelLottery) {
    auto& boss = DataManager::Instance().worldBossData;
    return boss ? boss->CarouselLimit.Get(itemId) : 0;
  }
  auto& valley = Player().dragonExploringData;
  return valley ? valley->TreeLimit.Get(itemId) : 0;
}

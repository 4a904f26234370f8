#include "features/privileges/Right2TabContainer.h"

#include <algorithm>

#include "data/DataManager.h"
#include "features/shop/Spending.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "net/commands/Shop.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Privileges.h"
#include "ui/OpenScreen.h"

COMPONENT_SOURCE(Right2TabContainer)
SCREEN_SOURCE(RightUpgradeUI)

using namespace GameEventDef;

namespace {

constexpr size_t kDailyCells = 4;
constexpr size_t kFirstGrowingPrivilege = 4;  // those before it are the same at every level

void BuyLifelongLevel(int32_t level) {
  auto& pack = Lookup<RechargeConfig>(level);
  if (!pack) return;
  SpendStarDiamonds(pack, PackName(*pack), [level] { Commands::BuyLifelongCard(1, level); });
}

int64_t GemsOfPack(const RechargeConfig& pack) {
  RewardList goods(pack.DropItem);
  for (auto& each : goods)
    if (each->itemId == Props::Gems) return each->itemCount;
  return 0;
}

// The name of the view's value that holds the level's picture.
std::string PictureOfLevel(int32_t level) {
  return "card" + std::to_string(level - Cards::kFirstLifelong + 1);
}

}  // namespace

void Right2TabContainer::OnStart() {
  payBtn->OnClick([] { BuyLifelongLevel(Cards::CurrentLifelong(Player())); });
  rewardBtn->OnClick([] { Commands::GetLifelongCardDailyReward(); });
  upgradeBtn->OnClick(OpenScreen<RightUpgradeUIContext>);
  for (auto event : {EVENT_PURCHASE_RIGHT_CARD_FOREVER_BUY,
                     EVENT_PURCHASE_RIGHT_CARD_FOREVER_REWARD, EVENT_PLAYERDATA_INIT})
    AddGlobalEvent(event, [this] { ShowPage(); });
  ShowPage();
}

void Right2TabContainer::ShowPage() {
  auto& player = Player();
  int32_t level = Cards::CurrentLifelong(player);
  payBtn->node->SetActive(!player.GotLifelongCard);
  objFirstGet->SetActive(!player.GotLifelongCard);
  objGotRoot->SetActive(player.GotLifelongCard);
  rewardBtn->node->SetActive(!player.LifelongDailyReward);
  gotBtn->SetActive(player.LifelongDailyReward);
  upgradeBtn->node->SetActive(level != Cards::kLastLifelong);

  auto& pack = Lookup<RechargeConfig>(level);
  if (!pack) return;
  title->SetText(PackName(*pack));
  imgCard->SetSprite(GetValue<std::string>(PictureOfLevel(level)));
  txtFirstGetDiamond->SetText(GemsOfPack(*pack));
  txtPayAmount->ShowCost(Props::StarDiamonds, pack->NowPrice);
  contentDailyProps->Show(Cards::DailyRewardOf(level), {}, kDailyCells);
  contentPrivilege.Show(DescribePrivileges(level));
}

void RightUpgradeUIView::OnStart() {
  int32_t owned = Cards::CurrentLifelong(Player());
  int32_t target = std::min(owned + 1, Cards::kLastLifelong);
  auto& pack = Lookup<RechargeConfig>(target);
  if (!pack) return;
  btnPay->OnClick([target] { BuyLifelongLevel(target); });
  AddGlobalEvent(EVENT_PURCHASE_RIGHT_CARD_FOREVER_BUY, [this] { Close(); });

  bool isLast = target == Cards::kLastLifelong;
  title->SetText(PackName(*pack));
  imgCard->SetSprite(GetValue<std::string>(PictureOfLevel(target)));
  txtPay->ShowCost(Props::StarDiamonds, pack->NowPrice);
  txtGetNowProps1->SetText(
      Localize(isLast ? "Common/choose_utr_dragon" : "Common/random_utr_dragon"));
  txtGetNowProps2->SetText(Format("×{0}", GemsOfPack(*pack)));
  contentDailyProps->Show(Cards::DailyRewardOf(target), {}, kDailyCells);
  auto sentences = DescribePrivileges(target, kFirstGrowingPrivilege, owned);
  sentences.insert(sentences.begin(), Localize("Privileges/keeps_all"));
  contentPrivilege.Show(sentences);
}

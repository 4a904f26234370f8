/*
 * Sells the three first packs one after another and hands out their gifts over three days.
 * UpdatePriceTabBtns decides which packs have a tab and which is selected, UpdateUI draws the pack
 * behind a tab, and ShowClaims redraws only what depends on purchases and claims. Cur_Index ties
 * them together: PackId adds it to kFirstPackId, so it must be set before anything asks for the
 * current pack. Replies to Buy and Revice may come after the window has closed, so whatever
 * touches the window goes through WhileOpen.
 */
#include "features/packs/BusinessFirstRechargeUIView.h"

#include <utility>

#include "data/AppearanceHandler.h"
#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "features/avatars/MainRoleSkeleton.h"
#include "features/avatars/RoleLooks.h"
#include "features/packs/FirstChargePackageUIView.h"
#include "features/packs/PackContents.h"
#include "features/shop/Spending.h"
#include "foundation/ConfigManager.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Shop.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Offers.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/RewardList.h"

COMPONENT_SOURCE(FirstRechargePropsItem)
SCREEN_SOURCE(BusinessFirstRechargeUI)
SCREEN_SOURCE(BusinessFirstRecharge2UI)

using namespace GameEventDef;
using Offers::kFirstPackCount, Offers::kFirstPackId;

namespace {

// Returns -1 when none of the three packs is on offer.
int32_t IndexOfFirstPackOnOffer() {
  // The id after the last pack gives index 3, which is out of range and so means that nothing is
  // on offer.
  int32_t id = Player().FirstPackId, index = id - kFirstPackId;
  return index >= 0 && index < kFirstPackCount && Lookup<RechargeConfig>(id) ? index : -1;
}

void ShowTabBadge(const TabBarGroup& tabs, int32_t index, bool isShown) {
  tabs.node->Child(index)->Find("Badge")->SetActive(isShown);
}

// Returns what a purchase has granted, with the pack's weapon first. After a lost reply that is
// nothing, and the hero already carries the weapon.
RewardList RewardsOf(int32_t packId, const RewardList& granted) {
  auto& weapon = Lookup<AppearanceConfig>(Offers::WeaponOfFirstPack(packId));
  // Nothing is added to an empty grant, nor when the weapon has no row.
  if (granted.empty() || !weapon) return granted;
  auto reward = New<BattleReward>();
  reward->itemIcon = ForRole(weapon->Icon, Player().RoleType);
  reward->itemBg = ForRole(weapon->Border, Player().RoleType);
  reward->itemCount = 1;
  reward->name = AppearanceHandler::GetName(*weapon);
  auto& qualities = ConfigManager::Instance().GetList<DragonQualityConfig>();
  // The colour of the name comes from the quality whose icon name equals the weapon's border;
  // without a match it keeps its default.
  if (auto quality = FirstWith(&DragonQualityConfig::IconName, reward->itemBg, qualities))
    reward->nameColor = quality->ColorStr;
  RewardList rewards;
  rewards.push_back(reward);
  for (auto& each : granted) rewards.push_back(each);
  return rewards;
}

// The patron's packs follow the last of the three.
void LeadOn(int32_t boughtId) {
  // With three packs this is the one at index 2.
  if (boughtId == kFirstPackId + kFirstPackCount - 1)
    UIManager::Instance().Open<FirstChargePackageUIContext>();
  Events.Raise(EVENT_FIRST_RECHARGE);
}

}  // namespace

void FirstRechargeWindow::OnStart() {
  if (!DataManager::Instance().ShowPurchaseEntrance) return Close();
  PriceTabBtns->OnChange([this](int32_t index) { UpdateUI(index); });
  DayBtns->OnChange([this](int32_t index) { UpdateDaysProps(index); });
  BuyBtn->OnClick([this] { Buy(); });
  // Day 1 comes with the purchase itself, so only days 2 and 3 get a claim handler.
  for (int32_t day : {2, 3})
    dayPages[size_t(day - 1)]->ReviceBtn->Get<Button>()->OnClick([this, day] { Revice(day); });
  ArmsBtn->OnClick([this] { ShowArmsObject(); });
  ArmsShowObject->OnClick([this] { ArmsShowObject->node->SetActive(false); });
  Shows(EVENT_PLAYERDATA_INIT, [this] { UpdatePriceTabBtns(); });
}

int32_t FirstRechargeWindow::PackId() const { return kFirstPackId + Cur_Index; }

void FirstRechargeWindow::UpdatePriceTabBtns() {
  auto& player = Player();
  int32_t onOffer = IndexOfFirstPackOnOffer(), selected = onOffer;
  // Having no pack on offer is normal once packs were bought, as their gifts may still be due.
  // Only a player without any bought pack has nothing to see here.
  if (onOffer < 0 && player.FirstPack.empty()) {
    Log::Debug("Invalid package id:{}", player.FirstPackId);
    return Close();
  }
  for (int32_t index = 0; index < kFirstPackCount; ++index) {
    int32_t id = kFirstPackId + index;
    // The packs are sold in order, so those before the one on offer count as bought.
    bool isBought = index < onOffer || Offers::IsBuy(player, id);
    bool isShown = isBought && !Offers::IsFinished(player, id);
    // The very first pack stands alone and needs no tab.
    if (onOffer >= 0 && index >= onOffer) isShown = index == onOffer && onOffer > 0;
    Node* tab = PriceTabBtns->node->Child(index);
    tab->SetActive(isShown);
    if (!isShown) continue;
    // With nothing on offer, the first pack with unfinished gifts is selected. If there is none,
    // selected stays -1 and AllClaimed is shown.
    if (selected < 0) selected = index;
    for (auto name : {"LabelOn", "LabelOff"}) {
      auto* label = tab->Find(name)->Get<PackPriceLabel>();
      isBought ? label->ShowWord(Localize("Common/purchased"))
               : label->Show(*Lookup<RechargeConfig>(id));
    }
  }
  SinglePackName->node->SetActive(onOffer == 0);
  Offer->SetActive(selected >= 0);
  AllClaimed->SetActive(selected < 0);
  // The player's tab stays until another pack is on offer.
  int32_t shown = std::exchange(offered, onOffer) == onOffer ? PriceTabBtns->SelectedIndex() : -1;
  // The first test is needed for the very first pack, which is selected although its tab is
  // hidden. Redrawing only the claims leaves the player on the day they were looking at.
  if (shown >= 0 && (shown == selected || PriceTabBtns->node->Child(shown)->ActiveSelf())) {
    ShowClaims();
  } else if (selected >= 0) {
    PriceTabBtns->SetSelectedIndex(selected);
  }
}

void FirstRechargeWindow::UpdateUI(int32_t index) {
  Cur_Index = index;
  ArmsShowObject->node->SetActive(false);
  ShowClaims();
  auto& row = Lookup<RechargeConfig>(PackId());
  if (!row) return;

  // Index 0 takes picture 02 here but 01 for the skin, which is only drawn if the window has a
  // SkinBg.
  RebateIcon->SetSprite(Format("firstrecharge_text_0{0}", index + 2));
  if (SkinBg) SkinBg->SetSprite(Format("firstrecharge_skin_0{0}", index + 1));
  WorthText->SetText(PackWorthText(*row));
  SinglePackName->SetText(PackName(*row));
  ShowWeapon();
  BuyBtnText->Show(*row);

  int32_t firstDue = 1;
  // Counting down lets the earliest day win: if 3 and 2 are both due, 2 is written last. With
  // neither due, day 1 is opened.
  for (int32_t day : {3, 2})
    if (Offers::IsCanRevice(Player(), row->Id, day)) firstDue = day;
  DayBtns->SetSelectedIndex(firstDue - 1);
}

void FirstRechargeWindow::ShowClaims() {
  auto& player = Player();
  for (int32_t i = 0; i < kFirstPackCount; ++i)
    ShowTabBadge(*PriceTabBtns, i, Offers::IsCanReviceAny(player, kFirstPackId + i));
  bool isBought = Offers::IsBuy(player, PackId());
  BuyBtn->node->SetActive(!isBought);
  for (int32_t day = 1; day <= 3; ++day) {
    FirstRechargePropsItem& page = *dayPages[size_t(day - 1)];
    // Day 1 is got as soon as the pack is bought and due until then. The later days ask for their
    // own claims, and a day that is neither got nor due is waiting.
    bool isGot = isBought && (day == 1 || Offers::IsRevice(player, PackId(), day));
    bool isDue = day == 1 ? !isBought : Offers::IsCanRevice(player, PackId(), day);
    if (day > 1) ShowTabBadge(*DayBtns, day - 1, isDue);
    page.Got->SetActive(isGot);
    page.ReviceBtn->SetActive(isDue);
    if (page.Waiting) page.Waiting->SetActive(!isGot && !isDue);
  }
}

void FirstRechargeWindow::ShowWeapon() {
  // Without a row the skeleton keeps the attachment it had, and the animation plays all the same.
  if (auto& weapon = Lookup<AppearanceConfig>(Offers::WeaponOfFirstPack(PackId())))
    ArmsSkeleton->State().SetAttachment("wuqi_no_02", "effect/" + weapon->WeaponName);
  ArmsSkeleton->State().Play(0, "firstrechaarge", true);
}

void FirstRechargeWindow::UpdateDaysProps(int32_t dayIndex) {
  auto& row = Lookup<RechargeConfig>(PackId());
  if (!row) return;
  FirstRechargePropsItem& page = *dayPages[size_t(dayIndex)];
  // The order is that of the days: DropItem for day 1, Value for day 2 and Value2 for day 3.
  const List<std::string> rewards[] = {row->DropItem, row->Value, row->Value2};
  ShowPackContents(page.PropsContainer, rewards[dayIndex], PackCellLook::Nameless);
}

void FirstRechargeWindow::Buy() {
  auto& row = Lookup<RechargeConfig>(PackId());
  if (!row) return;
  // The player sees what was bought even if the window has closed meanwhile.
  auto onReply =
      [id = row->Id, title = RewardTitle(), leadsOn = LeadsOn(),
       close = WhileOpen([this] { Close(); })](const List<Ptr<AssertUpdate>>& granted) mutable {
        ShowPackRewards(title, RewardsOf(id, granted));
        if (leadsOn) LeadOn(id);
        close();
      };
  auto send = [id = row->Id, onReply] { Commands::BuyFirstChargePack(id, 1, onReply); };
  SpendStarDiamonds(row, PackName(*row), send);
}

void FirstRechargeWindow::Revice(int32_t day) {
  // On a pack that isn't bought yet, the claim button starts the purchase instead.
  if (!Offers::IsBuy(Player(), PackId())) return Buy();
  // Cur_Index is read when the reply arrives, so the tab open at that time is redrawn.
  auto redraw = WhileOpen([this] { UpdateUI(Cur_Index); });
  Commands::ReceiveFirstChargePack(PackId(), day, [redraw]() mutable {
    // Raised outside the guarded redraw, so that listeners hear of the claim even after the window
    // has closed.
    Events.Raise(EVENT_FIRST_RECHARGE);
    redraw();
  });
}

void FirstRechargeWindow::ShowArmsObject() {
  ArmsShowObject->node->SetActive(true);
  auto& weapon = Lookup<AppearanceConfig>(Offers::WeaponOfFirstPack(PackId()));
  // The panel is already open at this point, so without a row it keeps its former weapon and name.
  if (!weapon) return;
  role->node->Get<MainRoleSkeleton>()->UpdateWeapon(weapon->WeaponName, Player().RoleType);
  ArmsName->SetText(weapon->Name.empty() ? "" : TranslateCell(weapon->Name[0]));
}

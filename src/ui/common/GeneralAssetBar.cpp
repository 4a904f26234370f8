/*
 * Counters for items that the player owns, redrawn when the item's update event arrives. Refresh
 * alone writes the text: it asks the virtual CountText for the number and, if a cost is set,
 * appends the separator and the cost. Taps go to the virtual ShowMore, so a derived bar changes
 * its text or its destination by overriding one of the two and leaves the wiring in OnStart alone.
 * resId has to be set before OnStart, which picks the icon and the event by it.
 */
#include "ui/common/GeneralAssetBar.h"

#include "data/DataManager.h"
#include "data/PeakLadder.h"
#include "engine/base/Format.h"
#include "engine/ui/Button.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/utils/GlobalNumber.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Arena.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "records/modes/PeakRules.h"
#include "ui/UIManager.h"
#include "ui/common/BuyConfirmView.h"
#include "ui/common/LimitText.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(GeneralAssetBar)
COMPONENT_SOURCE(ShopAssetBar)
COMPONENT_SOURCE(PvPTicketBar)
COMPONENT_SOURCE(TopBattleTicketBar)

namespace {

void BuyPeakTickets(int32_t /*configId*/, int64_t count) {
  Commands::BuyPeakTicket(int32_t(count));
}

}  // namespace

void GeneralAssetBar::OnStart() {
  if (auto* button = node->Get<Button>()) button->OnClick([this] { ShowMore(); });
  if (auto& item = Lookup<PropsConfig>(resId)) icon->SetSprite(item->Icon);
  // The event is keyed by resId as it stands here. A later change of resId would leave the bar
  // listening for the old item.
  Events.Register(EventOf(GameEventDef::EVNET_UPDATE_PROPS, resId), this, [this] { Refresh(); });
  Refresh();
}

void GeneralAssetBar::SetCost(const std::string& text) {
  cost = text;
  Refresh();
}

void GeneralAssetBar::SetSplite(const std::string& separator) {
  splite = separator;
  Refresh();
}

void GeneralAssetBar::Refresh() {
  countText->SetText(cost.empty() ? CountText() : CountText() + splite + cost);
}

std::string GeneralAssetBar::CountText() const {
  return Utils::NumberToString(DataManager::Instance().GetPropsCount(resId));
}

void GeneralAssetBar::ShowMore() {
  UIManager::Instance().OpenScreen("BackpackPropsGuideUIContext",
                                   Arguments::Of(std::to_string(resId), "0"));
}

void ShopAssetBar::ShowMore() {
  if (!DataManager::Instance().IsUnlock(Feature::Shop)) return Toast::Show("Common/store_locked");
  UIManager::Instance().OpenScreen("BusinessMainUIContext",
                                   page.empty() ? Arguments() : Arguments::Of(page));
}

std::string PvPTicketBar::CountText() const {
  auto& data = DataManager::Instance();
  // Until the player's data is there, the maximum reads 0.
  return Format("{0}/{1}", data.GetPropsCount(resId),
                data.ServerData ? data.ServerData->PvPTicketMaxCount : 0);
}

std::string TopBattleTicketBar::CountText() const {
  return Format("{0}/{1}", GeneralAssetBar::CountText(), Peak::TicketCap());
}

void TopBattleTicketBar::ShowMore() {
  auto& peak = PeakLadder::Current();
  // With 5 purchases a day of which 2 are used, 3 are left. Without a peak record nothing is left,
  // and the tap ends in the toast.
  int32_t left = peak ? Peak::TicketPurchasesADay() - peak->PeakTicketTimes : 0;
  if (left < 1) return Toast::Show("Common/no_purchases_now");
  // The dialog takes shop goods, so the ticket is presented as one: a single ticket at the peak
  // price, limited to what is left today. LimitType 1 is LimitPeriod::Day, in agreement with the
  // limit text passed below.
  auto offer = New<UnionDailyShop>();
  offer->AssetId = resId;
  offer->AssetCount = 1;
  offer->BuyCostId = Peak::TicketPrice().Id;
  offer->BuyCostCount = int32_t(Peak::TicketPrice().Count);
  offer->LimitCount = left;
  offer->LimitType = 1;
  offer->IsUnlock = true;
  UIContext* opened = UIManager::Instance().OpenScreen(
      dialog, Arguments::Of(offer, Lookup<PropsConfig>(resId), LimitText(LimitPeriod::Day, left)));
  BuyConfirmView::WhenChosen(opened, this, BuyPeakTickets);
}

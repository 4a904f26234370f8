#include "features/shop/PayTabContainer.h"

#include "engine/base/Utf8.h"
#include "features/shop/Spending.h"
#include "features/shop/StoreItem.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Shop.h"
#include "records/Lookup.h"

COMPONENT_SOURCE(PayItem)
COMPONENT_SOURCE(PayTabContainer)

namespace {

constexpr int32_t kLastOfferId = 99;

// Returns the amount of the first entry, or an empty text.
std::string GetCount(const List<std::string>& dropItem) {
  std::string first = TextAt(dropItem, 1);
  size_t colon = first.find(':');
  return colon == first.npos ? "" : first.substr(colon + 1);
}

// Names all that the purchase brings. The first one's bonus is as much again.
std::string OfferName(const RechargeConfig& offer, bool isFirstPurchase) {
  std::string first = TextAt(offer.DropItem, 1);
  int32_t itemId = 0;
  int64_t count = 0;
  if (!Utf8::ParseNumber(first.substr(0, first.find(':')), itemId) ||
      !Utf8::ParseNumber(GetCount(offer.DropItem), count))
    return "";
  if (isFirstPurchase && !offer.Value.empty()) count *= 2;
  return Localize("Shop/amount_of", count, ItemNameOf(itemId));
}

}  // namespace

void PayItem::Show(const Ptr<RechargeConfig>& offer, int32_t index) {
  std::string amount = GetCount(offer->DropItem);
  GetText->SetText(amount);
  MessageText->SetText(offer->Value.empty() ? "" : Localize("Common/bonus_diamond_des", amount));
  PayText->ShowCost(Props::StarDiamonds, offer->NowPrice);
  Icon->SetSprite(offer->Imgs.empty() ? "gem" : offer->Imgs[0]);
  Icon->SetNativeSize();
  shelf->SetActive(index % kCardsOnShelf == 0);
}

void PayItem::ShowFirstTips(bool isFirstPurchase) {
  Tips->SetActive(isFirstPurchase);
  MessageText->node->SetActive(isFirstPurchase);
}

void PayTabContainer::OnStart() {
  DiamondList.OnFill([this](PayItem& card, const Ptr<RechargeConfig>& offer) {
    card.ShowFirstTips(IsShowFirstTips(offer->Id));
  });
  DiamondList.OnTap([this](const Ptr<RechargeConfig>& offer) { PayAction(offer); });
  Asks(Commands::GetFirstPay, PackType::Gems, [this](const List<int32_t>& paid) {
    DiamondPaidList.insert(paid.begin(), paid.end());
    UpdateDiamondUI();
  });
}

void PayTabContainer::UpdateDiamondUI() {
  std::vector<Ptr<RechargeConfig>> offers;
  for (auto& row : ConfigManager::Instance().GetList<RechargeConfig>())
    if (row->Id <= kLastOfferId) offers.push_back(row);
  DiamondList.Show(offers);
}

void PayTabContainer::PayAction(const Ptr<RechargeConfig>& offer) {
  int32_t id = offer->Id;
  auto onPaid = WhileOpen([this, id] { HandleDiamondPaySuccess(id); });
  SpendStarDiamonds(offer, OfferName(*offer, IsShowFirstTips(id)),
                    [id, onPaid] { Commands::DragonCrystalPay(id, {}, onPaid); });
}

void PayTabContainer::HandleDiamondPaySuccess(int32_t rechargeId) {
  DiamondPaidList.insert(rechargeId);
  UpdateDiamondUI();
}

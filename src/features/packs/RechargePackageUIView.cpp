#include "features/packs/RechargePackageUIView.h"

#include "engine/base/Utf8.h"
#include "features/shop/Spending.h"
#include "foundation/config/Shop.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Shop.h"

COMPONENT_SOURCE(RechargePackageTabView)
SCREEN_SOURCE(RechargePackageUI)

namespace {

List<int32_t> NumbersIn(std::string_view joined) {
  List<int32_t> numbers;
  for (auto part : Utf8::Split(joined, ','))
    if (int32_t number = 0; Utf8::ParseNumber(part, number)) numbers.push_back(number);
  return numbers;
}

}  // namespace

void RechargePackageTabView::OnStart() {
  normal.cards->OnBuy = [this](RechargePackageItem& card) {
    BuyPack(card.config, OnBought(normal, *card.config));
  };
  selectable.cards->OnBuy = [this](RechargePackageItem& card) { BuyWithChoice(card); };
  for (Page* page : {&normal, &selectable})
    page->tab->OnChange([this, page](bool isOn) {
      if (isOn) Load(*page);
    });
  Asks([this] { Load(selectable.tab->IsOn() ? selectable : normal); });
}

void RechargePackageTabView::Load(Page& page) {
  auto onReply = [this, &page](const Ptr<DailyRechargeData>& today) {
    page.cards->Show(today ? today->List : nullptr);
    if (!today) return;
    page.refreshTime->RunFor(today->Countdown, Pages::Outdate);
    RedPointSystem::Instance().SetRedPointNum(page.freePackPoint, page.cards->HasFreePack());
  };
  Commands::GetDailyPurchase(page.listType, WhileOpen(onReply));
}

void RechargePackageTabView::BuyWithChoice(RechargePackageItem& card) {
  if (card.NeedsChoice()) return card.Choose();
  auto onBought = OnBought(selectable, *card.config);
  if (card.SelectedCounts.empty()) return BuyPack(card.config, onBought);

  auto ids = NumbersIn(card.SelectedIds), counts = NumbersIn(card.SelectedCounts);
  List<Ptr<AlreadyPurchasedItemData>> chosen;
  for (size_t i = 0; i < ids.size(); ++i)
    chosen.push_back(New<AlreadyPurchasedItemData>(ids[i], counts[i]));
  auto onReply = [entry = card.entry, chosen, onBought] {
    entry->Items = chosen;
    onBought();
  };
  SpendStarDiamonds(card.config, PackName(*card.config), [id = card.config->Id, ids, onReply] {
    Commands::DragonCrystalPay(id, ids, onReply);
  });
}

std::function<void()> RechargePackageTabView::OnBought(Page& page, const RechargeConfig& row) {
  auto count = WhileOpen([&page, id = row.Id] { page.cards->CountPurchase(id); });
  // The red point outlives this screen, so it follows a late reply too.
  return [count, point = page.freePackPoint, isFree = row.NowPrice == 0]() mutable {
    if (isFree) RedPointSystem::Instance().SetRedPointNum(point, 0);
    count();
  };
}

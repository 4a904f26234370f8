/*
 * Runs the two pages of daily packs. Load asks the server for a page's purchases, then shows the
 * sorted packs, the countdown and the red point for free packs. A tap on BuyBtn buys a normal pack
 * directly, while a selectable one first needs an entry in choices, which the dialog fills. Both
 * ways of buying end in the callback from OnBought, which drops the choice and counts the
 * purchase.
 */
#include "features/packs/RechargePackageUIView.h"

#include <algorithm>

#include "features/packs/PackContents.h"
#include "features/packs/RechargeItemSelectDialogUIView.h"
#include "features/shop/Spending.h"
#include "foundation/config/Shop.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Lookup.h"
#include "records/Shop.h"
#include "ui/UIManager.h"

COMPONENT_SOURCE(RechargePackageTabView)
SCREEN_SOURCE(RechargePackageUI)

void RechargePackageTabView::OnStart() {
  normal.packs.OnTap("BuyBtn", [this](const Ptr<DailyRechargeItemData>& pack) {
    auto& row = Lookup<RechargeConfig>(pack->Id);
    BuyPack(row, OnBought(normal, *row));
  });
  // Indexing adds an empty choice for a pack that has none yet. ShowChoice draws that as slots to
  // fill, and BuyWithChoice takes it as nothing chosen.
  selectable.packs.OnFill(
      [this](RechargePackageItem& card, auto& pack) { card.ShowChoice(*pack, choices[pack->Id]); });
  selectable.packs.OnTap("BuyBtn", [this](auto& pack) { BuyWithChoice(pack); });
  for (const char* slot : {"Slot1/ChooseBtn", "Slot2/ChooseBtn"})
    selectable.packs.OnTap(slot, [this](auto& pack) { Choose(pack->Id); });
  for (Page* page : {&normal, &selectable})
    page->tab->OnChange([this, page](bool isOn) {
      if (isOn) Load(*page);
    });
  Asks([this] { Load(selectable.tab->IsOn() ? selectable : normal); });
}

void RechargePackageTabView::Load(Page& page) {
  auto onReply = [this, &page](const Ptr<DailyRechargeData>& today) {
    // Without a reply the list becomes empty, while the countdown and the red point stay as they
    // were.
    page.packs.Show(SortedPacks(today ? today->List : kEmpty));
    if (!today) return;
    page.refreshTime->RunFor(today->Countdown, Pages::Outdate);
    // Looks at the records just shown, which SortedPacks has limited to packs with a config row.
    bool hasFreePack = std::ranges::any_of(page.packs.Records(), [](auto& pack) {
      return Lookup<RechargeConfig>(pack->Id)->NowPrice == 0 && !IsSoldOut(*pack);
    });
    RedPointSystem::Instance().SetRedPointNum(page.freePackPoint, hasFreePack);
  };
  Commands::GetDailyPurchase(page.listType, WhileOpen(onReply));
}

void RechargePackageTabView::Choose(int32_t packId) {
  auto options = PackOptions(*Lookup<RechargeConfig>(packId));
  // Needs at least one group of options. BuyWithChoice tests for that, and ShowChoice hides the
  // slots of a pack without any.
  auto* dialog = UIManager::Instance().Open<RechargeItemSelectDialogUIContext>(
      options[0], options.size() > 1 ? options[1] : List<std::string>());
  dialog->OnViewCreated(this, [this, packId](RechargeItemSelectDialogUIView* view) {
    view->OnConfirm = WhileOpen([this, packId](const PackChoice& chosen) {
      choices[packId] = chosen;
      selectable.packs.Refresh();
    });
  });
}

void RechargePackageTabView::BuyWithChoice(const Ptr<DailyRechargeItemData>& pack) {
  auto& row = Lookup<RechargeConfig>(pack->Id);
  auto onBought = OnBought(selectable, *row);
  if (PackOptions(*row).empty()) return BuyPack(row, onBought);
  // A copy, because the entry in choices can change or be erased before the reply comes. The ids
  // sent and the items recorded must be the same choice.
  const PackChoice chosen = choices[pack->Id];
  if (chosen.empty()) return Choose(pack->Id);

  List<int32_t> ids;
  for (auto& item : chosen) ids.push_back(item->Id);
  auto onReply = [pack, chosen, onBought] {
    // Must come before onBought, which refreshes the cards: if this purchase sells the pack out,
    // its card draws pack.Items.
    pack->Items = chosen;
    onBought();
  };
  SpendStarDiamonds(row, PackName(*row),
                    [id = row->Id, ids, onReply] { Commands::DragonCrystalPay(id, ids, onReply); });
}

std::function<void()> RechargePackageTabView::OnBought(Page& page, const RechargeConfig& row) {
  auto count = WhileOpen([this, &page, id = row.Id] {
    // The next purchase of this pack has to start with a new choice.
    choices.erase(id);
    CountPurchase(page.packs, id);
  });
  // The red point outlives this screen, so it follows a late reply too.
  return [count, point = page.freePackPoint, isFree = row.NowPrice == 0]() mutable {
    if (isFree) RedPointSystem::Instance().SetRedPointNum(point, 0);
    count();
  };
}

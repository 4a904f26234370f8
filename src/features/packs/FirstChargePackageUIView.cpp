/*
 * Lists the patron's packs with what is left of each, those sold out at the end. GetData asks the
 * server for the purchase counts, and UpdateUI joins them with the configured rows and fills the
 * list. A purchase ends in GetData again, so the counts shown come from the server rather than
 * from local sums.
 */
#include "features/packs/FirstChargePackageUIView.h"

#include <algorithm>

#include "features/shop/Spending.h"
#include "foundation/config/Items.h"
#include "foundation/config/Shop.h"
#include "net/commands/Shop.h"
#include "progress/redpoints/ClaimDots.h"
#include "records/CountLeft.h"
#include "records/Lookup.h"
#include "records/Shop.h"
#include "ui/common/LimitText.h"
#include "ui/common/RewardList.h"

COMPONENT_SOURCE(FirstChargePackageItem)
SCREEN_SOURCE(FirstChargePackageUI)

int32_t FirstChargePackage::RowId() const { return config->Id; }

void FirstChargePackageItem::Show(const FirstChargePackage& package) {
  const RechargeConfig& row = *package.config;
  Sold->SetActive(package.left == 0);
  BuyBtn->SetActive(package.left > 0);
  TipsText->SetText(LimitText(LimitPeriod::None, package.left));
  PriceText->Show(row);
  NameText->SetText(PackName(row));
  RewardList contents(row.DropItem);
  // The cells are fixed in the view. Those beyond the contents are hidden, and contents beyond the
  // last cell aren't shown.
  for (Node* cell : props->Children()) {
    size_t index = size_t(cell->Index());
    cell->SetActive(index < contents.size());
    if (index >= contents.size()) continue;
    cell->Get<BackpackGoodsItem>()->SetGoods(Lookup<PropsConfig>(contents[index]->itemId),
                                             contents[index]->itemCount);
  }
}

void FirstChargePackageUIView::OnStart() {
  packages.OnTap("BuyBtn", [this](const FirstChargePackage& package) {
    std::function<void()> reload = WhileOpen([this] { GetData(); });
    bool isFree = package.config->NowPrice < 1;
    // The free pack is the one that raises the PatronGift dot, so only its purchase goes through
    // ClearingDot, which is handed the reload as well.
    BuyPack(package.config, isFree ? ClearingDot(RedPointConst::PatronGift, reload) : reload);
  });
  Asks([this] { GetData(); });
}

void FirstChargePackageUIView::GetData() {
  Commands::GetComGiftReq(
      WhileOpen([this](const List<Ptr<ComGiftLimitData>>& bought) { UpdateUI(bought); }));
}

void FirstChargePackageUIView::UpdateUI(const List<Ptr<ComGiftLimitData>>& bought) {
  std::vector<FirstChargePackage> rows;
  for (auto& row : ConfigManager::Instance().GetList<RechargeConfig>()) {
    if (row->RechargeType != PackType::Patron) continue;
    auto record = FirstWith(&ComGiftLimitData::Id, row->Id, bought);
    // The server's list may lack a pack, which then counts as bought 0 times.
    rows.push_back({row, CountLeft(row->BuyNum, record ? record->Num : 0)});
  }
  // False sorts before true, so packs that can still be bought come first, and each group goes by
  // Id. If pack 5 is sold out and pack 7 is not, 7 precedes 5.
  std::ranges::sort(rows, {},
                    [](auto& each) { return std::pair(each.left == 0, each.config->Id); });
  packages.Show(rows);
}

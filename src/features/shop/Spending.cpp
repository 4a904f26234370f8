#include "features/shop/Spending.h"

#include "data/DataManager.h"
#include "data/StarDiamonds.h"
#include "features/shop/BusinessTipsUIView.h"
#include "features/shop/NoticePurchaseUIView.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Shop.h"
#include "ui/UIManager.h"
#include "ui/common/NetLoadingUI.h"

void SpendStarDiamonds(const Ptr<RechargeConfig>& row, const std::string& name,
                       std::function<void()> purchase) {
  if (!row) return;
  auto& ui = UIManager::Instance();
  if (DataManager::Instance().GetPropsCount(Props::StarDiamonds) < row->NowPrice) {
    ui.Open<NoticePurchaseUIContext>(row);
    return;
  }
  if (row->NowPrice < 1 || IsUsedStarDefault()) return purchase();
  SpendActions actions;
  actions.ConfirmAction = [opener = Ref<Button>(Button::Tapped()), purchase] {
    NetLoadingUI::RunFor(opener, purchase);
  };
  ui.Open<BusinessTipsUIContext>(std::to_string(row->NowPrice), name, actions);
}

void BuyPack(const Ptr<RechargeConfig>& row, std::function<void()> onBought) {
  if (!row) return;
  auto pay = [id = row->Id, onBought] {
    Commands::DragonCrystalPay(id, {}, [onBought] {
      if (onBought) onBought();
    });
  };
  SpendStarDiamonds(row, PackName(*row), pay);
}

std::string PackName(const RechargeConfig& row) {
  return Utils::TextOf("RechargConfig", row.Id, "_recharge_name");
}

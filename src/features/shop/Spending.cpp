#include "features/shop/Spending.h"

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "features/shop/NoticePurchaseUIView.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "net/commands/Shop.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"

void SpendStarDiamonds(const Ptr<RechargeConfig>& row, const std::string& name,
                       std::function<void()> purchase) {
  if (!row) return;
  auto& ui = UIManager::Instance();
  if (DataManager::Instance().GetPropsCount(Props::StarDiamonds) < row->NowPrice) {
    ui.Open<NoticePurchaseUIContext>(row);
    return;
  }
  if (row->NowPrice < 1) return purchase();
  // The name belongs to it, since the first purchase of a pack may bring twice as much.
  AskUnlessSilenced({.saveKey = Format("Pack {0}: {1}", row->Id, name),
                     .content = Localize("Common/diamond_spend_des", row->NowPrice, name),
                     .title = Localize("Shop/confirm_title"),
                     .confirm = Localize("Shop/buy"),
                     .costId = Props::StarDiamonds,
                     .cost = row->NowPrice,
                     .onConfirm = std::move(purchase),
                     .box = Localize("Shop/no_reminder")});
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

#include "ui/common/GeneralAssetBar.h"

#include "data/DataManager.h"
#include "engine/base/Format.h"
#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Items.h"
#include "foundation/config/Progress.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/Arena.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "records/modes/PeakArena.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

namespace {

constexpr int32_t kShop = 10026;  // its unlock id

// Currencies that the shop has, with its page for them.
const char* ShopPageOf(int32_t item) {
  switch (item) {
    case Props::Gold:
    case Props::WarMedal: return "";
    case Props::Gems: return "Top up";
    case Props::StarDiamonds: return "Star Diamond";
    default: return nullptr;
  }
}

// Global values of the peak arena: 41 the most tickets, 44 how many can be bought, 45 the price as
// item:count.
int32_t GlobalNumber(int32_t row, size_t part = 0) {
  auto& values = Lookup<GameGlobalConfig>(row);
  std::string text = values ? TextAt(values->Value, 1) : "";
  auto parts = Utf8::Split(text, ':');
  int32_t number = 0;
  if (part < parts.size()) Utf8::ParseNumber(parts[part], number);
  return number;
}

Ptr<TopBattlePeakData> Peak() {
  auto& player = DataManager::Instance().ServerData;
  return player && player->topBattleData ? player->topBattleData->topBattlePeakData : nullptr;
}

}  // namespace

void GeneralAssetBar::OnStart() {
  if (auto& item = Lookup<PropsConfig>(resId)) icon->SetSprite(item->Icon);
  Events.Register(EventOf(GameEventDef::EVNET_UPDATE_PROPS, resId), this, [this] { Refresh(); });
  Refresh();
}

void GeneralAssetBar::SetCost(const std::string& text) {
  cost = text;
  Refresh();
}

void GeneralAssetBar::Refresh() {
  countText->SetText(cost.empty() ? Count() : Count() + "/" + cost);
}

std::string GeneralAssetBar::Count() const {
  return Utils::NumberToString(DataManager::Instance().GetPropsCount(resId));
}

bool GeneralAssetBar::Invoke(std::string_view operation, std::string_view) {
  if (operation != "ShowMore") return false;
  ShowMore();
  return true;
}

void GeneralAssetBar::ShowMore() {
  auto& screens = UIManager::Instance();
  const char* page = ShopPageOf(resId);
  if (!page) {
    screens.OpenScreen("BackpackPropsGuideUIContext", Arguments::Of(std::to_string(resId), "0"));
  } else if (!DataManager::Instance().IsUnlock(kShop)) {
    Toast::ShowNotOpen();
  } else {
    screens.OpenScreen("BusinessMainUIContext", *page ? Arguments::Of(page) : Arguments());
  }
}

std::string PvPTicketBar::Count() const {
  auto& data = DataManager::Instance();
  return Format("{0}/{1}", data.GetPropsCount(resId),
                data.ServerData ? data.ServerData->PvPTicketMaxCount : 0);
}

std::string TopBattleTicketBar::Count() const {
  return Format("{0}/{1}", GeneralAssetBar::Count(), GlobalNumber(41));
}

void TopBattleTicketBar::ShowMore() {
  auto peak = Peak();
  int32_t left = peak ? GlobalNumber(44) - peak->PeakTicketTimes : 0;
  if (left < 1) return Toast::ShowToast(Texts::Get("Common", "out_of_purchase"));
  auto offer = New<UnionDailyShop>();
  offer->AssetId = resId;
  offer->AssetCount = 1;
  offer->BuyCostId = GlobalNumber(45);
  offer->BuyCostCount = GlobalNumber(45, 1);
  offer->LimitCount = left;
  offer->LimitType = 1;
  offer->IsUnlock = true;
  std::function<void(int32_t, int64_t)> buy = [](int32_t, int64_t count) {
    Commands::BuyPeakTicket(int32_t(count), [count] {
      if (auto peak = Peak()) peak->PeakTicketTimes += int32_t(count);
    });
  };
  UIManager::Instance().OpenScreen(
      "StoreConfirmDialogUIContext",
      Arguments::Of(offer, Lookup<PropsConfig>(resId),
                    Format(Texts::Get("Common", "purchase_remain_des"), left), buy));
}

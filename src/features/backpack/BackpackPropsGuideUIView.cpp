#include "features/backpack/BackpackPropsGuideUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "features/shop/BusinessMainUIView.h"
#include "features/shop/StoreConfirmDialogUIView.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Items.h"
#include "foundation/config/Props.h"
#include "foundation/config/Shop.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/TableTexts.h"
#include "net/commands/Shop.h"
#include "progress/EntryLocks.h"
#include "progress/UnlockManager.h"
#include "progress/quests/GoToTask.h"
#include "progress/quests/IdleHint.h"
#include "progress/quests/TaskManager.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/UIManager.h"
#include "ui/common/ShowRewardsThen.h"
#include "ui/common/Toast.h"

SCREEN_SOURCE(BackpackPropsGuideUI)

namespace {

enum SourceId : int32_t {
  kMainQuests = 1,
  kTopUp = 12,
  kPackages = 13,
  kPrivileges = 14,
  kValleyMissions = 2252,
  kGuildBossPacks = 2811,
  kWarPacks = 3402,
  kBlackMarket = 3403,
};
constexpr int32_t kDiamondShop = 0;

// These shops open over the place that needs the item, which may be a running battle.
bool OpensAbove(const PropsGuideConfig& source) {
  return source.Id == kGuildBossPacks || source.Id == kWarPacks || source.Id == kBlackMarket;
}

void OpenScreenOf(const PropsGuideConfig& source) {
  auto& screens = UIManager::Instance();
  switch (source.Id) {
    case kTopUp: screens.Open<BusinessMainUIContext>("Top up"); break;
    case kPackages: screens.Open<BusinessMainUIContext>("Packages"); break;
    case kPrivileges: screens.OpenScreen(source.ViewName, Arguments::Of("Weekly Card")); break;
    case kValleyMissions: screens.OpenScreen(source.ViewName, Arguments::Of("0")); break;
    default: screens.OpenScreen(source.ViewName);
  }
}

// Says why a source can't be visited now, and returns whether that is so.
bool TellIfShut(const PropsGuideConfig& source) {
  if (source.Type == kQuestSource) return TellIfLocked(source.TaskType);
  Feature feature{source.UnlockId};
  if (IsLocked(source)) {
    Toast::ShowUnlockToast(feature);
  } else if (NeedsGuild(source)) {
    Toast::Show("Common/prop_unlock_des",
                Utils::TextOf("PropsGuide", source.Id, "_props_guide_name"));
  } else {
    return source.ActivityId > 0 ? ::TellIfShut(Activity(source.ActivityId))
                                 : ::TellIfShut(source.ViewName);
  }
  return true;
}

// A quest that is done by striking takes drumsticks before it brings any, and one for the forge's
// level leads back to the upgrade that the hourglasses are for.
bool NeedsItsOwnItem(const PropsGuideConfig& source, int32_t propsId) {
  auto& quest = TaskManager::Instance().CurrentTaskHandler;
  if (source.Id != kMainQuests || !quest || quest->IsTaskCompleted()) return false;
  if (propsId == Props::Hourglass)
    return quest->HandleTaskType() == TaskTypeEnum::BuildEquipmentLevel;
  return propsId == Props::Stamina && quest->LeadsToStrike();
}

Ptr<ShopConfig> GetShopConfigById(int32_t propsId) {
  for (auto& row : ConfigManager::Instance().GetList<ShopConfig>())
    if (row->AssetId == propsId && row->ShopType == kDiamondShop) return row;
  return nullptr;
}

void purchaseClick(int32_t configId, int64_t count) {
  Commands::BuyDiamondShopItem(configId, count, ShowRewardsThen([] {}));
}

}  // namespace

void BackpackPropsGuideUIView::OnShow(int32_t propsId, int64_t needed) {
  PropsId = propsId;
  TargetNum = needed;
}

void BackpackPropsGuideUIView::OnStart() {
  header->Show(Lookup<PropsConfig>(PropsId), 0);
  header->ShowOwnedLine(PropsId);
  InitGuide();
}

void BackpackPropsGuideUIView::InitGuide() {
  if (TargetNum > 0) Toast::ShowToast(Localize("Common/out_of_props", ItemNameOf(PropsId)));
  sources.OnTap("ClickPropBtn", [this](const Ptr<PropsGuideConfig>& row) { OnClickItem(*row); });
  sources.Show(GetGuideConfigs(PropsId));
}

std::vector<Ptr<PropsGuideConfig>> BackpackPropsGuideUIView::GetGuideConfigs(int32_t propsId) {
  std::vector<Ptr<PropsGuideConfig>> found;
  for (auto& row : ConfigManager::Instance().GetList<PropsGuideConfig>())
    if (std::ranges::count(row->PropsId, propsId) > 0 && !NeedsItsOwnItem(*row, propsId))
      found.push_back(row);
  std::ranges::sort(found, {}, [](const Ptr<PropsGuideConfig>& row) {
    return std::tuple(IsLocked(*row), int32_t(row->Rand * 10.f), row->Id);
  });
  return found;
}

void BackpackPropsGuideUIView::OnClickItem(const PropsGuideConfig& config) {
  if (config.Type == kShopSource) return OfferFromShop();
  if (config.Type != kQuestSource) return OnOpenUIView(config, true);
  if (TellIfShut(config)) return;
  UIManager::Instance().ClearUIAll();
  if (config.Id == kMainQuests && IdleHint::PointAtQuestBar()) return;
  if (auto handler = TaskManager::Instance().GetTaskHandler(config.TaskType))
    handler->ActionToTask();
}

void BackpackPropsGuideUIView::OfferFromShop() {
  auto row = GetShopConfigById(PropsId);
  if (!row) return;
  auto askQuantity = [this](const Ptr<UnionDailyShop>& offer) {
    if (!offer) return;
    auto* dialog = UIManager::Instance().Open<StoreConfirmDialogUIContext>(
        offer, Lookup<PropsConfig>(PropsId));
    dialog->OnViewCreated(
        this, [](StoreConfirmDialogUIView* view) { view->BuyConfirmCallback.Add(purchaseClick); });
  };
  Commands::GetDiamondShopDataById(row->Id, WhileOpen(askQuantity));
}

void BackpackPropsGuideUIView::OnOpenUIView(const PropsGuideConfig& config, bool clearUI) {
  if (config.Type != kScreenSource || TellIfShut(config)) return;
  auto& screens = UIManager::Instance();
  if (OpensAbove(config)) {
    screens.Close<BackpackPropsGuideUIContext>();
  } else if (clearUI) {
    screens.ClearUIAll();
  }
  OpenScreenOf(config);
}

void BackpackPropsGuideUIView::OpenPrivileges(const std::string& page) {
  constexpr const char* kScreen = "BusinessRightUIContext";
  if (!TellIfShut(kScreen)) UIManager::Instance().OpenScreen(kScreen, Arguments::Of(page));
}

#include "data/Hooks.h"

#include "data/DataManager.h"
#include "foundation/config/Items.h"
#include "net/Hooks.h"
#include "records/ItemUsage.h"
#include "records/Lookup.h"
#include "ui/LostCommands.h"
#include "ui/UIManager.h"
#include "ui/common/NetLoadingUI.h"
#include "ui/common/TipsUIView.h"
#include "ui/common/Toast.h"

// What the connection and the player's state ask of the screens.

namespace {

// The overlay comes a second after a command was sent and leaves two seconds later.
constexpr float kOverlayDelay = 1, kOverlaySeconds = 2;

void ShowPlainToast(const std::string& text) { Toast::ShowToast(text); }

void ShowNotice(const std::string& text, const std::function<void()>& onOk) {
  auto& screens = UIManager::Instance();
  if (screens.Has<TipsUIContext>()) return;
  screens.Open<TipsUIContext>(text)->OnViewCreated(
      nullptr, [onOk](TipsUIView* view) { view->OKAction = onOk; });
}

// Offers to merge the item from what the player has. Returns whether that is possible.
bool OfferMerge(int32_t propsId) {
  auto& item = Lookup<PropsConfig>(propsId);
  if (!item) return false;
  auto recipe = RecipeOf(*item);
  auto& game = DataManager::Instance();
  int64_t material = game.GetPropsCount(recipe.materialId);
  if (recipe.ProductsOf(material) < 1) return false;
  UIManager::Instance().OpenScreen("BackpackItemDetailDialogUIContext",
                                   Arguments::Of(item, game.GetPropsCount(propsId), material));
  return true;
}

// What the guide offers may cost something that is missing too. An open screen keeps its arguments,
// so a new guide takes its place.
void ShowPropsGuide(int32_t propsId, int64_t neededCount) {
  if (OfferMerge(propsId)) return;
  constexpr const char* kGuide = "BackpackPropsGuideUIContext";
  auto& screens = UIManager::Instance();
  if (UIContext* earlier = screens.Find(kGuide)) screens.Close(earlier);
  screens.OpenScreen(kGuide, Arguments::Of(std::to_string(propsId), std::to_string(neededCount)));
}

void ShowWorldBossRewards(const List<Ptr<AssertUpdate>>& rewards) {
  UIManager::Instance().OpenScreen("WorldBossGetRewardUIContext", Arguments::Of(rewards));
}

const OnHook screenHooks[] = {
    {NetHooks::BeginWait,
     [](const std::string& id) { NetLoadingUI::ShowLoading(id, kOverlayDelay, kOverlaySeconds); }},
    {NetHooks::EndWait, NetLoadingUI::HideLoading},
    {NetHooks::BeginReconnectWait,
     [] { NetLoadingUI::ShowLoading(NetLoadingUI::kReconnect, kOverlayDelay); }},
    {NetHooks::EndReconnectWait, [] { NetLoadingUI::HideLoading(NetLoadingUI::kReconnect); }},
    {NetHooks::EndAllWaits,
     [] {
       NetLoadingUI::Clear();
       LostCommands::Forget();
     }},
    {NetHooks::ShowRefusal, ShowPlainToast},
    {NetHooks::BeginCommand, LostCommands::Begin},
    {NetHooks::FollowGains, LostCommands::FollowGains},
    {NetHooks::EndCommand, LostCommands::End},
    {NetHooks::LoseCommand, LostCommands::Lose},
    {NetHooks::ReplacesLateAnswer, LostCommands::ReplacesLateAnswer},
    {NetHooks::OutdateAllPages, Pages::OutdateAll},
    {DataHooks::OutdatePages, Pages::Outdate},
    {DataHooks::ShowToast, ShowPlainToast},
    {DataHooks::ShowNotice, ShowNotice},
    {DataHooks::CloseAllScreens, [] { UIManager::Instance().DropAll(); }},
    {DataHooks::ShowPropsGuide, ShowPropsGuide},
    {DataHooks::ShowWorldBossRewards, ShowWorldBossRewards},
};

}  // namespace

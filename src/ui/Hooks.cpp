#include "data/Hooks.h"

#include "net/Hooks.h"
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

// What the guide offers may cost something that is missing too. An open screen keeps its arguments,
// so a new guide takes its place.
void ShowPropsGuide(int32_t propsId, int64_t neededCount) {
  constexpr const char* kGuide = "BackpackPropsGuideUIContext";
  auto& screens = UIManager::Instance();
  if (UIContext* earlier = screens.Find(kGuide)) screens.Close(earlier);
  screens.OpenScreen(kGuide, Arguments::Of(std::to_string(propsId), std::to_string(neededCount)));
}

void ShowWorldBossRewards(const List<Ptr<AssertUpdate>>& rewards) {
  UIManager::Instance().OpenScreen("WorldBossGetRewardUIContext", Arguments::Of(rewards));
}

void ShowInscriptRewards(const List<Ptr<Symbol::Inscript>>& inscripts) {
  UIManager::Instance().OpenScreen("RuneInscriptRewardUIContext",
                                   Arguments::Of(int32_t(1), inscripts));
}

const OnHook screenHooks[] = {
    {NetHooks::BeginWait,
     [](const std::string& id) { NetLoadingUI::ShowLoading(id, kOverlayDelay, kOverlaySeconds); }},
    {NetHooks::EndWait, NetLoadingUI::HideLoading},
    {NetHooks::BeginReconnectWait,
     [] { NetLoadingUI::ShowLoading(NetLoadingUI::kReconnect, kOverlayDelay); }},
    {NetHooks::EndReconnectWait, [] { NetLoadingUI::HideLoading(NetLoadingUI::kReconnect); }},
    {NetHooks::EndAllWaits, NetLoadingUI::Clear},
    {NetHooks::ShowRefusal, ShowPlainToast},
    {NetHooks::OutdatePages, Pages::Outdate},
    {DataHooks::ShowToast, ShowPlainToast},
    {DataHooks::ShowNotice, ShowNotice},
    {DataHooks::CloseAllScreens, [] { UIManager::Instance().ClearUIAll(); }},
    {DataHooks::ShowPropsGuide, ShowPropsGuide},
    {DataHooks::ShowWorldBossRewards, ShowWorldBossRewards},
    {DataHooks::ShowInscriptRewards, ShowInscriptRewards},
};

}  // namespace

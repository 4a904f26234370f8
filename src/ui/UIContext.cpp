#include "ui/UIContext.h"

#include <stdexcept>

#include "engine/assets/Delivery.h"
#include "engine/base/Guard.h"
#include "engine/base/Time.h"
#include "engine/ui/Camera.h"
#include "engine/ui/StrayTaps.h"
#include "engine/ui/Views.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

namespace {

class ViewValue : public Component {
  COMPONENT(ViewValue, Component, name, is, dataValue)
 public:
  std::string name, is, dataValue;
};
COMPONENT_SOURCE(ViewValue)

// A dialog that was opened from another is about the same thing.
void CloseWithItsDialogs(UIContext* screen) {
  auto& screens = UIManager::Instance();
  std::vector<Ref<UIContext>> dialogs;
  for (auto& each : screens.Contexts()) {
    Button* opener = each ? Button::Of(each->Why()) : nullptr;
    if (!opener || !opener->node->IsUnder(screen->node)) continue;
    const ScreenRow& row = each->Row();
    bool isDialog = row.Kind == ScreenKind::Plain && !row.IsFull();
    if (isDialog) dialogs.push_back(each);
  }
  screens.Close(screen);
  for (auto& dialog : dialogs)
    if (dialog) CloseWithItsDialogs(dialog.Get());
}

}  // namespace

UIView::ValueTexts UIView::FindValue(std::string_view name) const {
  const ViewValue* found = nullptr;
  node->EachInChildren<ViewValue>([&](ViewValue* each) {
    if (!found && each->name == name) found = each;
  });
  return found ? ValueTexts{found->is, found->dataValue} : ValueTexts{};
}

void UIView::Close() {
  if (Context) UIManager::Instance().Close(Context.Get());
}

void UIView::CloseThen(std::function<void()> action) {
  Ref<Object> opener = Context ? Context->Why().control : nullptr;
  Close();
  Acting acting(opener ? Acting::Now().HoldingButton(opener) : Acting::Now());
  if (action) action();
}

void UIView::CloseAsGone(std::string_view message) {
  // The server may have carried out what was lost here a moment ago. That is the player's own
  // doing, and needs no word.
  constexpr int64_t kSecondsUntilState = 15;
  auto lostAt = Context ? Context->lostCommandAt : std::nullopt;
  bool isOwnDoing = lostAt && Time::UnixSeconds() - *lostAt <= kSecondsUntilState;
  if (!isOwnDoing) Toast::Show(message);
  if (Context) CloseWithItsDialogs(Context.Get());
}

int UIView::SortingOrder() const {
  return Context ? UIManager::Instance().GetSortingOrderByLayer(Context->Row().Layer) : 0;
}

bool UIView::OnCloseTap() {
  if (!Context) return false;  // a page leaves it to its screen
  Close();
  return true;
}

bool UIView::OnOpenScreenTap(std::string_view name) {
  UIManager::Instance().OpenScreen(name);
  return true;
}

// Whoever has opened a dropped screen still sets its callbacks in that frame, and hears of its end.
Routine UIContext::EndUnopened() {
  co_await NextFrame();
  Guarded("close", [this] { OnClose(); });
  if (!Retired()) node->DisposeAndDestroy();
}

Routine UIContext::Init(Arguments arguments) {
  // Waits a frame, so that the opener can set its callbacks on this controller. A screen that opens
  // another as soon as it is there isn't seen before that covers it.
  if (Row().IsFull()) Display::KeepPicture();
  co_await NextFrame();
  state = State::Waiting;
  co_await UIManager::Instance().AwaitShowing(this);
  // A screen that fails to open is closed, so that it blocks nothing and can be opened again.
  if (!Guarded(ViewClass(), [&] { OpenView(arguments); })) UIManager::Instance().Close(this);
}

// Each hook may close the screen, which clears `view`.
void UIContext::OpenView(const Arguments& arguments) {
  Node* root = Views::Make(NewAssetKey.empty() ? Row().AssetKey : NewAssetKey, node);
  if (!root) throw std::runtime_error("the screen has no view");
  root->SetName(ViewClass());
  view = AttachView(root);
  if (Retired()) return;
  state = State::Starting;
  view->Context = this;
  view->OnInitCompleted();
  if (view) OnViewCreatedCallback(view.Get());
  if (!view) return;
  SetLayer();
  UIManager::Instance().OptimizedDisplay();
  if (view && !ShowView(arguments)) UIManager::Instance().Close(this);
  if (!view) return;
  state = State::Shown;
  HoldOffTouches();
  if (Row().Kind == ScreenKind::Gain) node->GetOrAdd<ShowsResult>();
  Assets::AwaitPictures();
}

// What follows a tap at once waits only for its first picture.
void UIContext::HoldOffTouches() {
  StrayTaps::HoldOff(node, StrayTaps::IsExpected(cause) ? 0 : StrayTaps::kReadingTime);
}

void UIContext::SetLayer() {
  const ScreenRow& row = Row();
  auto& binder = UIManager::Instance().UIBinder;
  if (binder && binder->Of(row.Layer))
    node->SetParent(binder->Of(row.Layer).Get(), row.Layer == UILayer::U3D);
  // The canvas is added only now, because one without a parent would size itself to the screen.
  node->GetOrAdd<Canvas>()->SetSorting(row.OverrideSorting, row.SortingOrder);
}

void UIContext::OnClose() {
  if (auto action = std::exchange(CloseAction, nullptr)) action();
}

void UIContext::OnHide() {
  if (!view) return;
  view->node->EachInChildren<UIView>([](UIView* page) { page->OnHide(); });
}

void UIContext::SetSeen(bool isSeen) {
  if (isSeen == (canvasGroup->Alpha() > 0)) return;
  canvasGroup->SetAlpha(isSeen ? 1 : 0);
  NotifyVisible(isSeen);
}

void UIContext::DoUpdate() {
  if (view) view->DoUpdate();
}

void UIContext::NotifyVisible(bool visible) {
  if (view) view->NotifyVisible(visible);
}

void UIContext::Dispose() {
  state = State::Closing;
  OnViewCreatedCallback = nullptr;
  CloseAction = nullptr;
  canvasGroup = nullptr;
  view = nullptr;
}

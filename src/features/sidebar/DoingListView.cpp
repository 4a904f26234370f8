#include "features/sidebar/DoingListView.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/base/Time.h"
#include "engine/ui/Button.h"
#include "engine/ui/StrayTaps.h"
#include "engine/ui/Views.h"
#include "features/sidebar/DoingItemBase.h"
#include "features/sidebar/SidebarRows.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Activities.h"
#include "net/Asker.h"

COMPONENT_SOURCE(DoingListView)
COMPONENT_SOURCE(DoingListScrollView)

namespace {

constexpr int32_t kMostEntriesWithoutFolding = 2;
constexpr float kFrameAllowance = 40, kMaskAllowance = 25;

}  // namespace

void DoingListView::OnStart() {
  HidingBtn->Get<Button>()->OnClick([this] { FunctionHidingBtnClick(); });
  Events.Register(GameEventDef::EVENT_DOING_CHANGE, this, [this] { OnEntriesChange(); });
  Asks(AsPoll([this] { RefreshEntries(); }));
  Start(updateDoingList());
}

void DoingListView::RefreshEntries() {
  for (Node* child : content->Children())
    if (auto* item = child->Get<DoingItemBase>()) item->Refresh();
}

// All templates are requested at once, so that the entries appear together.
Routine DoingListView::updateDoingList() {
  auto rows = Sidebar::GetListByType(DoingType);
  std::vector<AssetHandle> templates(rows.size());
  for (size_t i = 0; i < rows.size(); ++i)
    if (!rows[i]->PrefabName.empty()) templates[i] = Assets::Load(rows[i]->PrefabName);

  for (size_t i = 0; i < rows.size(); ++i) {
    while (templates[i] && !templates[i]->done) co_await NextFrame();
    AskedBy poll(Asker::Poll, Pages::Outdate);  // nobody waits for what an entry asks
    Node* entry = MakeEntry(rows[i]->PrefabName);
    if (!entry) continue;
    entry->SetName("DoingItem" + std::to_string(rows[i]->Id));
    entry->SetLocalScale(1);
    entry->SetIndex(HidingBtn->Index());
    if (auto* item = entry->Get<DoingItemBase>()) item->UpdateView(rows[i]);
  }
  updateHidingBtn();
  shown = ShownEntries();
  openSince = Time::Real();
}

// Entries that the server is asked about belong to the opening if the answer comes at once.
void DoingListView::OnEntriesChange() {
  updateHidingBtn();
  std::vector<Node*> before = std::exchange(shown, ShownEntries());
  constexpr double kGlance = 0.2;
  bool isOpening = openSince == 0 || Time::Real() - openSince <= kGlance;
  if (isOpening || shown == before) return;
  for (Node* entry : shown)
    if (std::ranges::find(before, entry) == before.end()) entry->SetLast();
  HidingBtn->SetLast();
  shown = ShownEntries();
  StrayTaps::Replace(node);
}

std::vector<Node*> DoingListView::ShownEntries() const {
  std::vector<Node*> entries = content->Children();
  std::erase_if(entries,
                [this](Node* each) { return !each->ActiveSelf() || each == HidingBtn.Get(); });
  return entries;
}

Node* DoingListView::MakeEntry(const std::string& prefabName) {
  if (!prefabName.empty()) return Views::Make(prefabName, content);
  Node* entry = DoingItemObj->Clone(content);
  entry->SetActive(true);
  return entry;
}

int32_t DoingListView::GetListShowNum() const {
  return int32_t(std::ranges::count_if(content->Children(), [](Node* child) {
    auto* item = child->Get<DoingItemBase>();
    return item && item->GetItemActive();
  }));
}

void DoingListView::updateHidingBtn() {
  HidingBtn->SetActive(GetListShowNum() > kMostEntriesWithoutFolding);
  if (Background)
    Background->SetActive(std::ranges::any_of(content->Children(), &Node::ActiveSelf));
}

void DoingListView::FunctionHidingBtnClick() {
  IsHide = !IsHide;
  TurnHidingBtn();
  for (Node* child : content->Children())
    if (auto* item = child->Get<DoingItemBase>()) item->updateHide(IsHide);
  shown = ShownEntries();
}

void DoingListView::TurnHidingBtn() { HidingBtn->SetLocalRotation(IsHide ? 180.f : 0.f); }

void DoingListScrollView::OnStart() {
  DoingListView::OnStart();
  MaxHeight = BgTransForm->SizeDelta().y;
  MaxMaskHeight = MaskTransForm->SizeDelta().y;
  FitFrame();
}

void DoingListScrollView::updateHidingBtn() {
  DoingListView::updateHidingBtn();
  ScheduleRefresh();
}

void DoingListScrollView::FunctionHidingBtnClick() {
  DoingListView::FunctionHidingBtnClick();
  ScheduleRefresh();
}

void DoingListScrollView::TurnHidingBtn() { HidingBtn->SetLocalScale({IsHide ? -1.f : 1.f, 1}); }

void DoingListScrollView::ScheduleRefresh() {
  if (Active() && !refresh.Running()) refresh = Start(DelayRefresh());
}

// Waits a frame, so that several changes cause one resize.
Routine DoingListScrollView::DelayRefresh() {
  co_await NextFrame();
  FitFrame();
}

// The fold button takes no cell of the grid: it stands in the padding below the entries.
void DoingListScrollView::FitFrame() {
  Padding padding = VerticalLayout->GetPadding();
  padding.bottom = HidingBtn->ActiveSelf() ? HidingBtn->Size().y : 0;
  VerticalLayout->SetPadding(padding);
  float height = content->Size().y;
  BgTransForm->SetSize(1, std::min(height + DoingItemObj->Size().y + kFrameAllowance, MaxHeight));
  MaskTransForm->SetSize(1, std::min(height + kMaskAllowance, MaxMaskHeight));
}

/*
 * Adds a line for each action event to the panel in use, and scrolls to it once it has been laid
 * out. The subscription lasts from activation to deactivation, and each activation starts with an
 * empty log. Both panels share one set of lines: TypeEnum decides through CurrentScrollView where
 * they belong, and OnClickTypeBtn moves them across.
 */
#include "features/campaign/AdventureLogView.h"

#include <algorithm>
#include <ranges>

#include "data/DataManager.h"
#include "engine/ui/LayoutGroups.h"
#include "features/campaign/AdventureLogText.h"
#include "foundation/GameEventDef.h"
#include "foundation/utils/Localize.h"
#include "records/Battle.h"
#include "records/Player.h"

COMPONENT_SOURCE(AdventureLogView)

namespace {

constexpr float kLeastLinesHeight = 40, kMostLinesHeight = 320;

}  // namespace

void AdventureLogView::OnActivate() {
  subscription = Events.Register(GameEventDef::EVENT_ADVENTURE_LOG_CHANG, this,
                                 [this](const Ptr<BattleDetail>& action) { updateLog(*action); });
  ClearView();
}

void AdventureLogView::OnDeactivate() { subscription.Unregister(); }

void AdventureLogView::OnStart() {
  for (auto& each : {LogExtendBtn, LogShrinkBtn}) each->OnClick([this] { OnClickTypeBtn(); });
}

void AdventureLogView::ClearView() {
  ShowRound(1);
  // Zero differs from the round on display, so that the first action of round 1 still counts as a
  // new round.
  currRound = 0;
  // Clearing one panel is enough, because the lines move along whenever the mode changes.
  CurrentScrollView().Content()->DestroyChildren();
  CurrentScrollView().Content()->SetAnchoredPosition({0, 0});
  FitExtendedPanel(0);
  ShowMode();
}

void AdventureLogView::updateLog(const BattleDetail& action) {
  if (action.round != currRound) ShowRound(currRound = action.round);
  // AdventureLogText inserts names as they are, so the player's is made literal first. Without a
  // TargetName label the opponent's name stays empty.
  AdventureLogText words(Texts::Literal(Player().Name), TargetName ? TargetName->GetText() : "");
  std::string text = words.GetTextToString(action);
  Node* line = AdventureLogItem->Clone(CurrentScrollView().Content());
  line->Get<Text>()->SetText(text);
  line->SetActive(!text.empty());  // an empty line takes no room
  Start(ScrollToNewest());
}

void AdventureLogView::OnClickTypeBtn() {
  using enum AdventureLogTypeEnum;
  // The lines must be fetched before TypeEnum changes, since CurrentScrollView then returns the
  // other panel.
  auto lines = CurrentScrollView().Content()->Children();
  TypeEnum = TypeEnum == Default ? Extend : Default;
  for (Node* line : lines) line->SetParent(CurrentScrollView().Content());
  ShowMode();
  Start(ScrollToNewest());
}

void AdventureLogView::ShowRound(int32_t round) {
  std::string title = Localize("Common/round", round);
  DefaultTitleText->SetText(title);
  ExtendTitleText->SetText(title);
}

void AdventureLogView::ShowMode() {
  DefaultNode->SetActive(TypeEnum == AdventureLogTypeEnum::Default);
  ExtendNode->SetActive(TypeEnum == AdventureLogTypeEnum::Extend);
}

ScrollView& AdventureLogView::CurrentScrollView() const {
  return TypeEnum == AdventureLogTypeEnum::Extend ? *ExtendScrollView : *DefaultScrollView;
}

// The panel grows with its lines, so that it hides no more of the fight than it must.
void AdventureLogView::FitExtendedPanel(float linesHeight) {
  // The frame is what the panel needs around its scroll view. With a panel of 200 and a view of
  // 150 it is 50, so lines of 500 are capped at 320 and give a panel of 370.
  float frame = ExtendNode->Size().y - ExtendScrollView->node->Size().y;
  ExtendNode->SetSize(1, frame + std::clamp(linesHeight, kLeastLinesHeight, kMostLinesHeight));
}

// The compact panel has room for two lines, and an entry may take both. Space below the newest
// entries moves an older one out of view when it doesn't fit whole.
void AdventureLogView::KeepCompactEntriesWhole() {
  Node* content = DefaultScrollView->Content();
  float room = DefaultScrollView->node->Size().y, filled = 0;
  for (Node* entry : std::views::reverse(content->Children())) {
    if (!entry->ActiveSelf()) continue;
    // With room for 60 and entries of 20, 30 and 20 from the newest back, the third would reach
    // 70, so the loop stops at 50 and the padding becomes 10. If even the newest is too tall, no
    // padding is added.
    if (filled + entry->Size().y > room) break;
    filled += entry->Size().y;
  }
  content->Get<LayoutGroup>()->SetPadding({.bottom = filled > 0 ? room - filled : 0});
}

Routine AdventureLogView::ScrollToNewest() {
  // A new or moved line gets its size in the next layout, so measuring it in this frame would be
  // too early.
  co_await NextFrame();
  if (TypeEnum == AdventureLogTypeEnum::Extend) {
    FitExtendedPanel(ExtendScrollView->Content()->Size().y);
  } else {
    KeepCompactEntriesWhole();
    // The new padding changes the content's height once more, and the scroll position depends on
    // that.
    co_await NextFrame();
  }
  CurrentScrollView().Stop();
  CurrentScrollView().SetPosition(1, 0);
}

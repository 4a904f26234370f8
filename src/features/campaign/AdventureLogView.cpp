#include "features/campaign/AdventureLogView.h"

#include <algorithm>

#include "data/DataManager.h"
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
  currRound = 0;
  CurrentScrollView().Content()->DestroyChildren();
  CurrentScrollView().Content()->SetAnchoredPosition({0, 0});
  FitExtendedPanel(0);
  ShowMode();
}

void AdventureLogView::updateLog(const BattleDetail& action) {
  if (action.round != currRound) ShowRound(currRound = action.round);
  AdventureLogText words(Texts::Literal(Player().Name), TargetName ? TargetName->GetText() : "");
  std::string text = words.GetTextToString(action);
  Node* line = AdventureLogItem->Clone(CurrentScrollView().Content());
  line->Get<Text>()->SetText(text);
  line->SetActive(!text.empty());  // an empty line takes no room
  Start(ScrollToNewest());
}

void AdventureLogView::OnClickTypeBtn() {
  using enum AdventureLogTypeEnum;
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
  float frame = ExtendNode->Size().y - ExtendScrollView->node->Size().y;
  ExtendNode->SetSize(1, frame + std::clamp(linesHeight, kLeastLinesHeight, kMostLinesHeight));
}

Routine AdventureLogView::ScrollToNewest() {
  co_await NextFrame();
  if (TypeEnum == AdventureLogTypeEnum::Extend)
    FitExtendedPanel(ExtendScrollView->Content()->Size().y);
  CurrentScrollView().Stop();
  CurrentScrollView().SetPosition(1, 0);
}

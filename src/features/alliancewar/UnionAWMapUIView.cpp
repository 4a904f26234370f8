/*
 * Fits the map to the phase of the war. The frame loads the state and passes its phase to
 * ShowPhase, which sets the texts, lanes and signs or hands over to the treasure screen, while the
 * lanes of both sides are fetched again every five seconds.
 */
#include "features/alliancewar/UnionAWMapUIView.h"

#include "features/alliancewar/lanes/CombatSign.h"
#include "features/alliancewar/lanes/LanePanel.h"
#include "features/alliancewar/season/Summaries.h"
#include "features/alliancewar/treasure/UnionAWTreasureCollectView.h"
#include "features/guild/AllianceWarController.h"
#include "foundation/utils/Localize.h"
#include "ui/Turns.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(UnionAWMapUI)

void UnionAWMapUIView::OnStart() {
  constexpr float kOthersChooseSeconds = 5;
  Asks([this] {
    frame->Load(this, [this](const UnionAWPhaseData& state) { ShowPhase(state.currentPhase); });
  });
  AsksEvery(kOthersChooseSeconds, [] { AllianceWarController::Instance().FetchLanesOfBoth(); });
}

void UnionAWMapUIView::ShowPhase(AllianceWarPhaseType phase) {
  using Phase = AllianceWarPhaseType;
  // Relies on the order of the enum's values: a phase outside this range leaves the screen as it
  // is.
  if (phase < Phase::Register || phase > Phase::Reward) return;
  bool hasOpponent = !AllianceWarController::Instance().opponentUnionId.empty();
  // Without an opponent the map stays open during the treasure phases too.
  if (hasOpponent && (phase == Phase::TreasureCollectPrepare || phase == Phase::TreasureCollect)) {
    Close();
    UIManager::Instance().Open<UnionAWTreasureCollectContext>();
    return;
  }
  phaseTxt->SetText(Localize(Format("Guild/war_phase_{0}", int32_t(phase))));
  node->EachInChildren<LaneButton>([phase](LaneButton* button) { button->ShowInPhase(phase); });
  if (phase == Phase::Combat || phase == Phase::Reward)
    node->EachInChildren<AWCombatSign>([hasOpponent](AWCombatSign* sign) {
      // With no opponent there is no combat to follow, so the sign shows a win and never polls.
      if (!hasOpponent) return sign->ShowWon();
      sign->BeginPolling();
    });
  conditionWin->SetActive(hasOpponent && phase == Phase::Combat);
  conditionSeeInfor->SetActive(hasOpponent && phase == Phase::Combat);
  auto whatToDo = Texts::Find("AllianceWar", Format("advice_{0}", int32_t(phase)));
  advice->node->SetActive(whatToDo.has_value());
  advice->SetText(whatToDo.value_or(""));
  // The exchange comes last, so the flag is set only when the summary is really due, and later
  // calls don't open it again.
  if (hasOpponent && phase == Phase::Reward && !std::exchange(hasSummary, true))
    Start(OpenSummary());
}

Routine UnionAWMapUIView::OpenSummary() {
  co_await AwaitTurn(this, Turn::News);
  UIManager::Instance().Open<UnionAWSummaryDailyUIContext>();
}

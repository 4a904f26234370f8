/*
 * Chooses the screen for the war's present phase and draws the button that shows this phase.
 * EnterAllianceWar answers a tap and explains why nothing opens, while FollowAllianceWar does
 * nothing without an opponent. Both end in OpenScreenOfPhase, which reads the opponent from the
 * controller, so that has to be refreshed beforehand. The button asks for the phase itself and
 * sets a timer for the next change.
 */
#include "features/guild/AllianceWarEntry.h"

#include "data/EventManager.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "features/guild/AllianceWarController.h"
#include "foundation/utils/Delays.h"
#include "foundation/utils/Times.h"
#include "net/commands/AllianceWar.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

COMPONENT_SOURCE(AllianceWarBtn)

namespace {

using Phase = AllianceWarPhaseType;

// Relies on the order of the phases and includes both ends.
bool IsWarPhase(Phase phase) { return phase >= Phase::Register && phase <= Phase::Reward; }

// The server's schedule may tell more than the text.
void ExplainAbsence(const char* text) {
  // The text is kept as a bare pointer until the reply, so callers have to pass a literal.
  auto explain = [text](const Ptr<UnionAWSignUpPhaseData>& signUp) {
    auto guild = signUp ? signUp->UnionInfo : nullptr;
    // Comes before the start time: a guild of 15 that needs 20 reads both numbers even if the war
    // has yet to begin. The given text is left for when neither reason holds or the reply is
    // empty.
    if (guild && guild->NumMember < signUp->MembersForServerWar)
      return Toast::Show("Guild/war_too_few", signUp->MembersForServerWar, guild->NumMember);
    if (signUp && signUp->StartTime > Time::UnixSeconds())
      return Toast::Show("Guild/war_begins",
                         Utils::DayAndClockText(Utils::ConvertToDateTime(signUp->StartTime)));
    Toast::Show(text);
  };
  Commands::ServerWarGetCurrentSeasonInfo(explain);
}

void OpenWarMap() { UIManager::Instance().OpenScreen("UnionAWMapUIContext"); }

void OpenScreenOfPhase(Phase phase) {
  switch (phase) {
    case Phase::Register: UIManager::Instance().OpenScreen("UnionAllianceWarUIContext"); return;
    case Phase::Matching: return Toast::Show("Guild/war_matching");
    case Phase::TreasureCollectPrepare:
    case Phase::TreasureCollect:
      // Both treasure phases need an opponent. Without one the player gets a message and the war
      // map.
      if (!AllianceWarController::Instance().opponentUnionId.empty()) {
        UIManager::Instance().OpenScreen("UnionAWTreasureCollectContext");
        return;
      }
      Toast::Show("Guild/war_no_match");
      return OpenWarMap();
    // Both callers let only war phases through, so no phase outside the war opens the map here.
    default:
      OpenWarMap();
      Log::Debug("{} phase", phase == Phase::Waiting  ? "waiting"
                             : phase == Phase::Combat ? "combat"
                                                      : "4");
  }
}

}  // namespace

void Guild::EnterAllianceWar(const UnionAWPhaseData& state) {
  // Tested before the phase, so that a guild which didn't register is told so at any time.
  if (!state.isRegistered) {
    ExplainAbsence("Guild/war_not_registered");
    return EventManager::PushEventClickAWbtn("fail");
  }
  Phase phase = state.currentPhase;
  if (!IsWarPhase(phase)) {
    EventManager::PushEventClickAWbtn("fail");
    return ExplainAbsence("Guild/war_not_in_time");
  }
  if (phase == Phase::Waiting) EventManager::PushEventWaitingPhase();
  if (phase == Phase::Combat) EventManager::PushEventCombatPhase();
  EventManager::PushEventClickAWbtn("success");
  OpenScreenOfPhase(phase);
}

void Guild::FollowAllianceWar(const UnionAWPhaseData& state) {
  // Refresh settles the opponent before it calls this, and clears it when there is no match.
  bool hasOpponent = !AllianceWarController::Instance().opponentUnionId.empty();
  if (hasOpponent && IsWarPhase(state.currentPhase)) OpenScreenOfPhase(state.currentPhase);
}

void AllianceWarBtn::UpdateUI() {
  // The reply goes to ShowPhase, whose timer can lead back here, so the button goes on asking
  // while the server names no time.
  AllianceWarController::Instance().GetCurrentPhase(
      WhileOpen([this](const UnionAWPhaseData& phase) { ShowPhase(phase); }));
}

void AllianceWarBtn::ShowPhase(const UnionAWPhaseData& state) {
  Phase phase = state.currentPhase;
  bool takesPart = state.isRegistered && IsWarPhase(phase);
  phaseText->SetText(takesPart ? Localize(Format("Guild/war_phase_{0}", int32_t(phase)))
                               : Localize("Guild/war_not_in_time"));
  // Shown during the collection itself, not while it is being prepared.
  treasureImage->SetActive(takesPart && phase == Phase::TreasureCollect);
  storeDot->SetActive(takesPart && phase != Phase::Matching);
  // UpdateUI may run before the last timer has ended, and without this two timers would go on side
  // by side.
  nextPhase.Stop();
  // While no war runs, the server may name no time. Then only the phase is asked for again.
  constexpr float kRetrySeconds = 10;
  // The extra second lets the phase run out first: with 30 seconds left the timer fires after 31.
  nextPhase = state.timeRemain > 0
                  ? Utils::DelayInvoke(this, float(state.timeRemain) + 1, Pages::Outdate)
                  : Utils::DelayInvoke(this, kRetrySeconds, AsPoll([this] { UpdateUI(); }));
}

/*
 * Shows the sign-up for the alliance war and moves on once the match is set. Two requests fill the
 * page, one with the sign-up's times and members, the other with the season and medal. Meanwhile
 * FollowMatch asks for the phase every five seconds and replaces this screen when the war has
 * moved past matching.
 */
#include "features/alliancewar/UnionAllianceWarUIView.h"

#include <algorithm>

#include "features/alliancewar/WarFrame.h"
#include "features/guild/AllianceWarController.h"
#include "features/guild/AllianceWarEntry.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/commands/AllianceWar.h"
#include "ui/UIManager.h"

SCREEN_SOURCE(UnionAllianceWarUI)

void UnionAllianceWarUIView::OnStart() {
  constexpr float kPhaseSeconds = 5;
  AsksEvery(kPhaseSeconds, [this] { FollowMatch(); });
  Asks(Commands::ServerWarGetCurrentSeasonInfo, [this](const Ptr<UnionAWSignUpPhaseData>& signUp) {
    if (signUp) UpdateUI(*signUp);
  });
  Asks(Commands::ServerWarGetUnionSeasonInfo, [this](const Ptr<UnionAWAllianceSeasonData>& season) {
    // An empty reply leaves the season's name and medal as they are.
    if (!season) return;
    seasonName->SetText(Localize("AllianceWar/AW_SeasonName", Texts::Literal(season->SeasonName)));
    medalName->SetText(AllianceWar::MedalName(season->CurrentRank));
    AllianceWar::ShowMedal(medal, season->CurrentRank);
  });
}

// Leads on to the match once the guilds have been paired, and every other page has been closed.
void UnionAllianceWarUIView::FollowMatch() {
  auto follow = [this](const UnionAWPhaseData& state) {
    if (!state.isRegistered || state.currentPhase <= AllianceWarPhaseType::Matching) return;
    // While another screen is on top nothing happens, and the next poll tries again.
    if (UIManager::Instance().TopScreen() != Context.Get()) return;
    Close();
    Guild::EnterAllianceWar(state);
  };
  AllianceWarController::Instance().Refresh(WhileOpen(follow));
}

void UnionAllianceWarUIView::UpdateUI(const UnionAWSignUpPhaseData& signUp) {
  DateTime start = Utils::ConvertToDateTime(signUp.StartTime);
  DateTime end = Utils::ConvertToDateTime(signUp.EndTime);
  notifyText->SetText(
      Localize("AllianceWar/AW_register_timeofevent", Utils::DayAndClockText(start, end)));
  // A reply without guild data counts as zero members.
  int32_t members = signUp.UnionInfo ? signUp.UnionInfo->NumMember : 0;
  bool hasEnough = members >= signUp.MembersForServerWar;
  timeLeft->format = Utils::TimeToString;
  // Keeps the verdict of this reply: members who join during the countdown don't change the text
  // shown at its end.
  auto showMatching = [this, hasEnough] {
    timeLeft->SetText(Localize(hasEnough ? "AllianceWar/matching" : "AllianceWar/sign_up_over"));
  };
  if (signUp.CountdownTimeSignUp > 0) {
    // A countdown of 60 runs for 59, and one of 1 runs for 0 before the closing text appears.
    timeLeft->RunFor(signUp.CountdownTimeSignUp - 1, showMatching);
  } else {
    showMatching();
  }

  std::string count = Format("<color={0}>{1}</color>", hasEnough ? "green" : "red", members);
  memberText->SetText(
      Localize("AllianceWar/AW_register_member", count, signUp.MembersForServerWar));
  // The first two children are alternatives, one for enough members and one for too few, so their
  // order in the layout matters.
  desc->Child(0)->SetActive(hasEnough);
  desc->Child(1)->SetActive(!hasEnough);
}

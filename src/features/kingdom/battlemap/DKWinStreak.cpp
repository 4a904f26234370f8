/*
 * Announces a new streak holder on a banner that hides again after about four seconds.
 * UpdateWinStreak has to be called repeatedly, because it both hides the old banner and takes up
 * the next holder. ShowWinStreak asks for the holder's profile and reveals the banner when it
 * arrives.
 */
#include "features/kingdom/battlemap/DKWinStreak.h"

#include "data/TileUtil.h"
#include "engine/base/Texts.h"
#include "net/Asker.h"
#include "net/commands/Profile.h"
#include "records/Profile.h"
#include "records/guild/GuildWarMap.h"

COMPONENT_SOURCE(DKWinStreak)

using DezariDozeror::DTO::ConsecutiveWinPlayer;

void DKWinStreak::UpdateWinStreak(const Ptr<ConsecutiveWinPlayer>& info) {
  constexpr int64_t kSecondsShown = 4;
  if (TileUtil::GetUnixSecond() - showWinStreakTimestamp < kSecondsShown) return;
  node->SetActive(false);
  // The same player isn't announced again, even if the streak has grown.
  if (!info || info->RoleId.empty() || (currentInfo && currentInfo->RoleId == info->RoleId)) return;
  currentInfo = info;
  ShowWinStreak(info);
}

void DKWinStreak::ShowWinStreak(const Ptr<ConsecutiveWinPlayer>& info) {
  showWinStreakTimestamp = TileUtil::GetUnixSecond();
  auto announce = [this, info](const Ptr<RoleDetailInfoData>& profile) {
    if (!profile || info != currentInfo) return;
    // The seconds start anew here, so a slow reply doesn't shorten the display.
    showWinStreakTimestamp = TileUtil::GetUnixSecond();
    playerName->SetText(Texts::Literal(profile->Name));
    playerUnion->SetText(Texts::Literal(profile->UnionName));
    winStreakCount->SetText(Localize("DezariDozeror/dk_battlemap_streak", info->ConsecutiveWin));
    node->SetActive(true);
  };
  AskedBy poll(Asker::Poll);
  Commands::GetCrossPlayerInFo(info->RoleId, info->ServerId, WhileOpen(announce));
}

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "engine/base/Acting.h"
#include "features/kingdom/battlemap/BattleMapRules.h"
#include "features/kingdom/battlemap/DKBattleResultUIViews.h"
#include "features/kingdom/battlemap/DezariDozerorGamePlayUIView.h"
#include "features/kingdom/hub/DezariDozerorMainUIView.h"
#include "features/kingdom/hub/HubState.h"
#include "features/kingdom/map/GuildWarWorld.h"
#include "features/kingdom/panels/DezariDozerorBattleUIView.h"
#include "features/kingdom/panels/DezariDozerorQueueUIView.h"
#include "foundation/utils/Localize.h"
#include "net/Asker.h"
#include "net/commands/GuildWar.h"
#include "net/commands/Profile.h"
#include "records/Player.h"
#include "records/Profile.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"

namespace {

constexpr int64_t kSecondsUntilRetry = 5;

void SpawnPopupResult(const DezariDozeror::DTO::MapStatus& status, Cell place) {
  if (!(status.LastTake || status.LastLost)) return;
  std::string dragonName = TileUtil::GetDragonName(place);
  std::string dragonType = TileUtil::GetDragonTypeString(place);
  if (status.LastTake) {
    UIManager::Instance().Open<DKBattleResultWinUIContext>(
        Localize("DezariDozeror/dk_battleresult_win_content", dragonName, dragonType));
    return;
  }
  auto showDefeatBy = [dragonName, dragonType,
                       isAutomatic = status.AutoMove](const std::string& name) {
    // The hero heals and sets out again by himself, so no window stops the player.
    if (isAutomatic) return Toast::Show("DezariDozeror/dk_auto_lost", name);
    UIManager::Instance().Open<DKBattleResultFailUIContext>(
        Localize("DezariDozeror/dk_battleresult_lose_content", name, dragonName, dragonType));
  };
  auto showDefeat = [showDefeatBy] { showDefeatBy(Localize("DezariDozeror/dk_enemy")); };
  auto& opponent = status.LastOpponent;
  if (!opponent) return showDefeat();
  // Neither robots nor guards have a profile.
  if (opponent->RoleId.find("bot") != std::string::npos || opponent->IsNpc())
    return showDefeatBy(Localize("DezariDozeror/dk_defenqueue_name2"));
  auto onProfile = [showDefeatBy, showDefeat](const Ptr<RoleDetailInfoData>& profile) {
    profile ? showDefeatBy(Texts::Literal(profile->Name)) : showDefeat();
  };
  // Code 0 reaches every pending request, whose own reply may still follow.
  auto onError = [showDefeat](int32_t code, const std::string&) {
    if (code != 0) showDefeat();
  };
  AskedBy poll(Asker::Poll);
  Commands::GetCrossPlayerInFo(opponent->RoleId, opponent->ServerId, onProfile, onError);
}

// Identifies the last fight that took or lost a building; empty without one.
std::string ResultOf(const DezariDozeror::DTO::MapStatus& status) {
  if (!status.LastTake && !status.LastLost) return "";
  std::string opponent = status.LastOpponent ? status.LastOpponent->RoleId : "";
  return (status.LastTake ? "taken from " : "lost to ") + opponent;
}

}  // namespace

void DezariDozerorGamePlayUIView::ChangeGroupId(const std::string& groupId) {
  currentGroupId = groupId;
  TileUtil::WatchGroup(groupId);
  knowsGroupUnions = false;
  OnDeselected();
  world->ChangeGroup();
  for (Node* each : {characterInfo->node, dominateIcon->node, autoAttackInfo.Get(),
                     showEnemiesObject.Get(), teamBtn.Get()})
    each->SetActive(ShowsOwnGroup());
  RestartPoll();
}

// What the last status told before the map was left isn't news.
void DezariDozerorGamePlayUIView::RememberLastResult() {
  auto& status = TileUtil::MapStatus();
  if (!status || !status->You) return;
  toldResult = ResultOf(*status);
  wasFighting = status->IsFighting;
  lastPosition = status->You->To;
}

void DezariDozerorGamePlayUIView::RestartPoll() {
  poll.Stop();
  isSend = false;
  poll = Start(UpdatePerSecond());
}

// Asks for the group's guilds until it has them, and then for the map's status.
Routine DezariDozerorGamePlayUIView::UpdatePerSecond() {
  while (!IsRoundOver()) {
    int64_t now = TileUtil::GetUnixSecond();
    if (!isSend || now - updateTimestamp >= kSecondsUntilRetry) {
      isSend = true;
      updateTimestamp = now;
      if (knowsGroupUnions) {
        RequestMapStatus();
      } else {
        RequestGroupUnions();
      }
    }
    co_await RealSeconds(1);
  }
  // The screen may still be opening, and can't be removed from within that.
  co_await NextFrame();
  UIManager::Instance().ClearUIAll();
  UIManager::Instance().Open<DezariDozerorMainUIContext>();
}

// A device that has slept may wake in a later round, which has other groups.
bool DezariDozerorGamePlayUIView::IsRoundOver() {
  auto round = GuildWar::BattlingRound(TileUtil::scheduleDetails(), TileUtil::GetUnixSecond());
  if (!round) return true;
  int64_t start = round->RoundTimeInfo->StageBattle->StartTimestamp;
  if (battleStart == 0) battleStart = start;
  return start != battleStart;
}

void DezariDozerorGamePlayUIView::RequestGroupUnions() {
  auto onUnions = [this, groupId = currentGroupId](const List<std::string>& unionIds) {
    if (groupId != currentGroupId || knowsGroupUnions || unionIds.IsNone()) return;
    knowsGroupUnions = true;
    RestartPoll();
  };
  AskedBy poll(Asker::Poll);
  Commands::DKGetGroupUnion(currentGroupId, WhileOpen(onUnions));
}

void DezariDozerorGamePlayUIView::RequestMapStatus() {
  auto onStatus = [this, groupId = currentGroupId](const Ptr<MapStatus>& status) {
    if (status) OnMapStatus(groupId, status);
  };
  AskedBy poll(Asker::Poll);
  Commands::DKGetMapStatus(currentGroupId, WhileOpen(onStatus));
}

void DezariDozerorGamePlayUIView::OnMapStatus(const std::string& groupId,
                                              const Ptr<MapStatus>& status) {
  if (status->You && status->You->IsEliminated) return TellFall();
  if (groupId != currentGroupId || !knowsGroupUnions) return;
  isSend = false;
  UpdateMapStatus(status);
  TellResult(*status);
  fightReport.Follow(*status);
  UpdateRemainingProtectionTime(*status);
  winStreak->UpdateWinStreak(status->ConsecutiveWinPlayer);
  if (!cameraFocused && status->You) InitCamera();
}

// A server may repeat a result until the next fight has ended, but the player hears of it once.
void DezariDozerorGamePlayUIView::TellResult(const MapStatus& status) {
  if (!status.You) return;
  bool hasFought = std::exchange(wasFighting, status.IsFighting) && !status.IsFighting;
  // The server may have sent a loser back to the base already.
  Cell before = std::exchange(lastPosition, status.You->To).value_or(status.You->From);
  // The player may wait for it on one of the panels on which he gives his orders.
  UIContext* place = UIManager::Instance().Get<DezariDozerorBattleUIContext>();
  if (!place) place = UIManager::Instance().Get<DezariDozerorQueueUIContext>();
  Acting acting(Cause{place ? place : Context.Get()});
  std::string result = ResultOf(status);
  if (std::exchange(toldResult, result) != result || hasFought)
    SpawnPopupResult(status, status.LastTake ? status.You->From : before);
}

// The map stays until the player has read why it closes.
void DezariDozerorGamePlayUIView::TellFall() {
  bool wasInBattle = cameraFocused && !Player().UnionId.empty();
  if (!wasInBattle) return ReturnToHub();
  if (std::exchange(hasFallen, true)) return;
  ClosePanels();
  auto next = GuildWar::NextStageAt(*TileUtil::scheduleDetails(), TileUtil::GetUnixSecond());
  Acting acting(Cause{Context.Get()});
  auto* notice = UIManager::Instance().Open<DKBaseFallenUIContext>(
      Localize(next.isBattle ? "DezariDozeror/dk_base_fallen" : "DezariDozeror/dk_base_fallen_last",
               GuildWar::MomentText(next.start)));
  notice->CloseAction.Set(this, [this] { ReturnToHub(); });
}

// The map stays until the hub has its view, so that the main screen doesn't flash between them.
void DezariDozerorGamePlayUIView::ReturnToHub() {
  poll.Stop();
  // The hub takes the place of a map that closes by itself, whatever lies over that.
  Acting acting(Acting::Now().IsTapNow() ? Acting::Now() : Cause{});
  UIManager::Instance().Open<DezariDozerorMainUIContext>();
  Start(DelayOneFrame());
}

Routine DezariDozerorGamePlayUIView::DelayOneFrame() {
  co_await NextFrame();
  Close();
}

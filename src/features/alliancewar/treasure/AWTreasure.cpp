/*
 * Draws one treasure marker and hands out its prize. Init places the marker, then UpdateUI redraws
 * the score and, at a countdown of exactly zero, tries the hand-out. A chest is claimed by a
 * routine that outlives the marker, while a buff flies to its target without a command to the
 * server. Opened chests are kept in Preferences, which IsOpened and the limit on claims both read.
 */
#include "features/alliancewar/treasure/AWTreasure.h"

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "engine/anim/Tween.h"
#include "engine/base/Preferences.h"
#include "features/guild/AllianceWarController.h"
#include "net/commands/AllianceWar.h"
#include "records/Player.h"
#include "records/guild/TreasureHunt.h"
#include "ui/UICanvasBinder.h"
#include "ui/UIManager.h"
#include "ui/common/Toast.h"
#include "ui/support/AwaitedReply.h"

COMPONENT_SOURCE(AWTreasure)

namespace {

// The chests of a treasure map that the player has opened, as this device remembers them.
class OpenedChests {
 public:
  // The counter's key holds the map and the player, the list's key only the player. On a new map
  // the count therefore starts at 0 while the list still holds the ids of the map before.
  explicit OpenedChests(const std::string& mapId)
      : counter(mapId + Player().RoleId), listOfMap(Player().RoleId + "_OpenedChests") {}

  int64_t Count() const { return Preferences::GetInt(counter); }
  // The id is looked up together with the line breaks around it, so that "12" isn't found inside
  // "112".
  bool Has(const std::string& id) const { return Ids().find(LineOf(id)) != std::string::npos; }
  void Add(const std::string& id) {
    if (Has(id)) return;
    // The list must be written before the counter. While the count is 0, Ids() yields nothing, so
    // the first chest of a new map replaces the old list; with the counter raised first, the old
    // ids would be carried over.
    Preferences::SetText(listOfMap, Ids() + LineOf(id));
    Preferences::SetInt(counter, Count() + 1);
  }

 private:
  // The device only keeps the ids of the latest map.
  std::string Ids() const { return Count() > 0 ? Preferences::GetText(listOfMap) : ""; }
  static std::string LineOf(const std::string& id) { return "\n" + id + "\n"; }

  std::string counter, listOfMap;
};

// Goes on also if the screen closes. A claim whose reply is lost is sent again, and the server then
// refuses a chest that it has handed out already.
Routine ClaimChest(std::string id, OpenedChests opened) {
  // The id and the record of opened chests are the routine's own copies, because the marker is
  // gone before a slow claim ends.
  co_await RealSeconds(1);
  // The limit is checked against this device's count before anything is sent, and a chest turned
  // down here isn't remembered as opened.
  if (opened.Count() >= kChestsOfTreasureMap) {
    Toast::Show("WarTreasure/enough_chests");
    EventManager::PushEventClaimTreasure("chest", "fail");
    co_return;
  }
  constexpr int kAttempts = 3;
  bool isClaimed = false;
  for (int attempt = 0; attempt < kAttempts && !isClaimed; ++attempt) {
    AwaitedReply<Ptr<MapInfor>> reply;
    auto onError = [onError = reply.OnError(), attempt](int32_t code, const std::string& message) {
      // The player is told of a failure once at most. A refusal speaks only at attempt 0 and
      // another error only at attempt 2, the last; the other attempts pass on an empty message.
      int toldAttempt = TcpNetworkClient::IsRefusal(code) ? 0 : kAttempts - 1;
      onError(code, attempt == toldAttempt ? message : "");
    };
    Commands::TreasureCollectGetReward(id, reply.OnData(), onError);
    co_await reply.Ended();
    // Refused at attempt 0, the chest isn't remembered. Refused at attempt 1 or 2, after a lost
    // reply, it counts as claimed.
    if (attempt == 0 && reply.WasRefused()) co_return;
    isClaimed = reply.Succeeded() || reply.WasRefused();
  }
  if (!isClaimed) co_return;
  opened.Add(id);
  EventManager::PushEventClaimTreasure("chest", "success");
}

}  // namespace

bool AWTreasure::IsOpened(const TreasureInfor& treasure) {
  return OpenedChests(treasure.TreasureMapId).Has(treasure.Id);
}

void AWTreasure::Init(const TreasureInfor& treasure) {
  node->SetAnchoredPosition({treasure.PosX, treasure.PosY});
  id = treasure.Id;
  mapId = treasure.TreasureMapId;
  if (type == TreasureType::buff) {
    Node* icons[] = {buffAtk, buffHp, buffDef};
    // BuffType 1, 2 and 3 show the attack, life and defense icon. Any other value leaves buff
    // null, and getBuff then skips the flight.
    if (treasure.BuffType >= 1 && treasure.BuffType <= 3) buff = icons[treasure.BuffType - 1];
    if (buff) buff->SetActive(true);
  }
  if (!treasure.CollectData.contains(Player().UnionId)) SetGrayCircle();
  ShowScore(treasure);
}

void AWTreasure::UpdateUI(const TreasureInfor& treasure) {
  ShowScore(treasure);
  if (treasure.EndCountdown == 0) GetTreasureReward(treasure);
}

void AWTreasure::ShowScore(const TreasureInfor& treasure) {
  const std::string& own = Player().UnionId;
  const std::string& opponent = AllianceWarController::Instance().opponentUnionId;
  bool isContested = treasure.CollectData.contains(own);
  int32_t ours = treasure.CollectData.Get(own);
  // The opponent's score is read only if the own guild has an entry and an opponent is known;
  // otherwise it shows as 0.
  int32_t theirs = isContested && !opponent.empty() ? treasure.CollectData.Get(opponent) : 0;
  ratioTxt->SetText(
      Format("<color=#4A8DFF>{0}</color> : <color=#FF5950>{1}</color>", ours, theirs));

  // Blue gains at 5 : 3, or once the own guild is named the winner; red gains once another guild
  // is named while the own one isn't ahead.
  bool isAhead = ours > theirs || treasure.WinnerUnionId == own;
  if (!isContested || (!isAhead && treasure.WinnerUnionId.empty())) return ShowEvenBars();
  ChangeFillAmount(isAhead, treasure.EndCountdown);
}

// Each poll closes a share of the gap, so that the bar is full when the countdown ends.
void AWTreasure::ChangeFillAmount(bool isBlueGaining, int64_t countdown) {
  constexpr float kSecondsOfPoll = 0.3f;
  if (countdown < 0) return ShowEvenBars();
  Image* gaining = isBlueGaining ? fillBlue.Get() : fillRed.Get();
  Image* losing = isBlueGaining ? fillRed.Get() : fillBlue.Get();
  // With the bar at 0.5 and 3 seconds left, a poll adds 0.5 / 3 * 0.3 = 0.05. At 0 the step of 1
  // avoids the division and fills the bar at once; the clamps below keep both bars between 0 and
  // 1.
  float step = countdown == 0 ? 1 : (1 - gaining->FillAmount()) / float(countdown) * kSecondsOfPoll;
  gaining->SetFillAmount(std::min(gaining->FillAmount() + step, 1.f));
  losing->SetFillAmount(std::max(losing->FillAmount() - step, 0.f));
}

void AWTreasure::ShowEvenBars() {
  fillBlue->SetFillAmount(0.5f);
  fillRed->SetFillAmount(0.5f);
}

void AWTreasure::SetGrayCircle() {
  circleGray->SetActive(true);
  circleBlue->SetActive(false);
  circleRed->SetActive(false);
}

void AWTreasure::GetTreasureReward(const TreasureInfor& treasure) {
  bool isThere = std::ranges::any_of(
      treasure.PlayerPositions, [](auto& player) { return player->RoleId == Player().RoleId; });
  // The poll can report a countdown of zero many times. The flag is set before the routine starts,
  // so that only the first report hands out the prize, and IsHandingOut then tells the map to
  // leave the marker alone.
  if (isReceive || !isThere || treasure.WinnerUnionId != Player().UnionId) return;
  isReceive = true;
  Start(type == TreasureType::buff ? getBuff() : OpenChest());
}

Routine AWTreasure::OpenChest() {
  chestShut->SetActive(false);
  chestOpen->SetActive(true);
  // Runs on the UI binder instead of this marker, whose node is destroyed two seconds later, when
  // the claim may still be waiting for a reply.
  Routines::Start(UIManager::Instance().UIBinder.Get(), ClaimChest(id, OpenedChests(mapId)));
  co_await RealSeconds(2);
  node->Destroy();
}

Routine AWTreasure::getBuff() {
  EventManager::PushEventClaimTreasure("buff", "success");
  // Without an icon or a target there is no flight, and the marker just goes after a second.
  if (buff && target) {
    Vec3 above = buff->Position() + Vec3(0, moveUpDistance);
    Tween::Sequence(buff)
        .Then(Tween::Position(buff, above, moveUpDuration).Ease(Ease::OutQuad))
        .Then(
            Tween::Position(buff, target->Position(), moveToTargetDuration).Ease(Ease::InOutQuad));
    // As long as both moves together, 1 second with the defaults, so that the icon vanishes when
    // it arrives.
    co_await Seconds(moveUpDuration + moveToTargetDuration);
    buff->SetActive(false);
  }
  co_await Seconds(1);
  node->Destroy();
}

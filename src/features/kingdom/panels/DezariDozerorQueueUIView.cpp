#include "features/kingdom/panels/DezariDozerorQueueUIView.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/battlemap/BattleMapRules.h"
#include "features/kingdom/map/TileView.h"
#include "features/kingdom/panels/DezariDozerorBattleUIView.h"
#include "features/kingdom/panels/EnergyRules.h"
#include "features/kingdom/panels/HandOrders.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Guild.h"
#include "foundation/config/Props.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Numbers.h"
#include "net/Asker.h"
#include "net/commands/GuildWar.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/CommonAlertUIView.h"

SCREEN_SOURCE(DezariDozerorQueueUI)

using DezariDozeror::DTO::TileStatus;
using GuildWar::Situation;
using GuildWar::TileButton;

namespace {

constexpr int32_t kBuffKinds = 4;

int64_t PriceOfAcceleration() {
  constexpr int32_t kUsualPrice = 20;
  auto& status = TileUtil::MapStatus();
  return status && status->AccelerateCost > 0 ? status->AccelerateCost : kUsualPrice;
}

// Tells why a building can't be reached.
std::string DescribeObstacle(Cell building) {
  int32_t type = TileUtil::GetDragonType(building);
  bool isCentre = type == TileType::Centre;
  bool isEnemyBase =
      type == TileType::Base && TileUtil::GetTileDynamicData(building)->UnionId != Player().UnionId;
  auto& status = TileUtil::MapStatus();
  int64_t now = TileUtil::GetUnixSecond();
  auto protection = status ? GuildWar::ProtectionAt(*status, now) : GuildWar::Protection();
  bool isProtected = (isEnemyBase && protection.ofBases) || (isCentre && protection.ofCentre);
  if (!isProtected) return Localize("DezariDozeror/dk_no_path");
  int64_t end = GuildWar::EndOfProtection(*status, isCentre, now);
  return Localize("DezariDozeror/dk_protecting", TileUtil::ConvertSecondsToTimestamp(end, "HH:mm"));
}

// Tells why the player can't act at a building within reach.
std::string DescribeDelay(const Situation& player, Cell building, bool isOwn) {
  if (player.isMoving) return Localize("DezariDozeror/dk_busy_marching");
  if (player.isFighting) return Localize("DezariDozeror/dk_busy_fighting");
  if (isOwn && building == player.position) return Localize("DezariDozeror/dk_already_here");
  return DescribeObstacle(building);
}

// The energy needed to leave the base changes with the player's weakness and energy cap.
bool AreEnergyRulesKnown() {
  auto& room = TileUtil::HealingRoomInfo();
  auto& status = TileUtil::MapStatus();
  return room && (!status || (GuildWar::WeaknessLevelOf(*room) == status->WeakenedLevel &&
                              room->FightEnergy == status->MaxEnergy));
}

}  // namespace

void DezariDozerorQueueUIView::OnInitCompleted() {
  using Lists = DezariDozerorBattleUIView;
  for (auto [name, tab] : {std::pair{"AttackQueue", Lists::kAttack},
                           {"FightingQueue", Lists::kFighting},
                           {"DefenseQueue", Lists::kDefense}}) {
    queues->node->Find(name)->Get<Button>()->OnClick([this, tab = int32_t(tab)] {
      UIManager::Instance().Open<DezariDozerorBattleUIContext>(tab, targetPosition);
    });
  }
  for (Node* state : buttonState->node->Children())
    state->Get<Button>()->OnClick([this, state] { OnButtonClick(TileButton(state->Index())); });
  autoAttackAny->OnChange([this](bool isOn) { ChangeAutoAttack(false, isOn); });
  autoAttackNpc->OnChange([this](bool isOn) { ChangeAutoAttack(true, isOn); });
  buff->node->Get<Button>()->OnClick([this] { ShowBuffDescription(); });
  buffCloseButton->OnClick([this] { buffDescription->SetActive(false); });

  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_POP_UP, true);
  AddGlobalEvent(GameEventDef::EVENT_DRAGON_KINGDOM_UPDATE_QUEUE, [this] { Refresh(); });
}

void DezariDozerorQueueUIView::Dispose() {
  CloseQuestion();
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_POP_UP, false);
}

void DezariDozerorQueueUIView::OnShow(Cell position) {
  if (position != targetPosition || !tileStatus) {
    targetPosition = position;
    tileStatus = nullptr;
    shownRequest = lastRequest;
    details->SetActive(false);
    buffDescription->SetActive(false);
    nameText->SetText(GuildWar::BuildingName(position));
  }
  Refresh();
}

void DezariDozerorQueueUIView::Refresh() {
  if (!TileUtil::IsPlayerMoving()) CloseQuestion();
  auto show = [this, request = ++lastRequest](const Ptr<TileStatus>& tile) {
    if (!tile || request <= shownRequest) return;
    shownRequest = request;
    ShowTile(tile);
  };
  AskedBy poll(Asker::Poll);
  Commands::DKGetTileStatus(targetPosition, WhileOpen(show));
}

void DezariDozerorQueueUIView::ShowTile(const Ptr<TileStatus>& tile) {
  tileStatus = tile;
  Situation player = Situation::OfPlayer();
  acceleratePrice->ShowCost(Props::Gems, PriceOfAcceleration());
  ShowPoints();
  ShowDuration(player);
  ShowAutoAttack(player);
  buff->SetBuff(tile->BuffId);
  buff->node->SetActive(tile->BuffId != DKQueueBuff::kNoBuff);
  queues->UpdateQueue(*tile, targetPosition);
  buttonState->Show(int(GuildWar::ButtonFor(*tile, targetPosition, player)));
  // The attack is another order, given on arrival.
  attackBtnText->SetText(Localize(targetPosition == player.position
                                      ? "DezariDozeror/dk_action_attack"
                                      : "DezariDozeror/dk_action_move"));
  details->SetActive(true);
  Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_UPDATE_BATTLE, tile);
}

void DezariDozerorQueueUIView::ShowPoints() {
  auto& kind = Lookup<DezariDozerorObjectiveConfig>(TileUtil::GetDragonType(targetPosition));
  int32_t score = tileStatus->Point == 0 && kind ? kind->Score : tileStatus->Point;
  pointText->SetText(Utils::GainText(Localize("DezariDozeror/dk_teambattledetail_column3"),
                                     std::to_string(score)));
}

void DezariDozerorQueueUIView::ShowDuration(const Situation& player) {
  bool isHeadedThere = player.isMoving && player.destination == targetPosition;
  bool isThere = !player.isMoving && player.position == targetPosition;
  if (!tileStatus->CanMove && !isHeadedThere && !isThere)
    return durationText->SetText(Localize("DezariDozeror/dk_battlemap_noti1"));
  int32_t seconds = isHeadedThere ? std::max(TileUtil::MapStatus()->You->RemainingTime(), 0)
                                  : tileStatus->MoveDuration;
  durationText->SetText(Localize("Common/cool_down", seconds));
}

void DezariDozerorQueueUIView::ShowAutoAttack(const Situation& player) {
  bool isOwn = tileStatus->UnionId == player.unionId;
  autoAttack->SetActive(tileStatus->CanMove || tileStatus->AutoMove ||
                        targetPosition == player.destination);
  autoAttackAny->node->SetActive(!isOwn);
  attackMobsText->SetText(Localize(isOwn ? "DezariDozeror/dk_battlemap_dragon_auto3"
                                         : "DezariDozeror/dk_battlemap_dragon_auto2"));
  autoAttackNpc->SetOnSilently(isOwn ? tileStatus->AutoMove : tileStatus->OnlyNPC);
  autoAttackAny->SetOnSilently(!isOwn && tileStatus->AutoMove && !tileStatus->OnlyNPC);
}

void DezariDozerorQueueUIView::ShowBuffDescription() {
  int32_t id = tileStatus->BuffId;
  if (id < 0 || id >= kBuffKinds) return;
  buffTitle->SetText(Localize(Format("DezariDozeror/dk_dragonbuff_buff_title{0}", id + 1)));
  buffText->SetText(Localize(Format("DezariDozeror/dk_dragonbuff_buff{0}", id + 1)));
  buffDescription->SetActive(true);
}

bool DezariDozerorQueueUIView::CanSendRequest() const {
  return guard.CanSendRequest(TileUtil::GetUnixSecond());
}

DezariDozerorQueueUIView::Answer DezariDozerorQueueUIView::BeginAction() {
  auto release = WhileOpen([this, action = guard.Begin(TileUtil::GetUnixSecond())] {
    guard.OnReceiveResponse(action, TileUtil::GetUnixSecond());
  });
  auto onRefusal = [this, release](int32_t, const std::string& message) mutable {
    release();
    ShowToast(message);
  };
  return {release, WhileOpen(onRefusal)};
}

void DezariDozerorQueueUIView::OnButtonClick(TileButton button) {
  bool isDisabled = button == TileButton::AttackOff || button == TileButton::MoveOff;
  if (button == TileButton::AccelerateOff) return;
  bool sends = !isDisabled && button != TileButton::Accelerate;
  if (sends && !CanSendRequest()) return ShowToast(Localize("DezariDozeror/dk_click_too_fast"));

  Refresh();
  if (isDisabled) {
    ExplainDisabledButton();
  } else if (button == TileButton::Accelerate) {
    AskToAccelerate();
  } else if (targetPosition == TileUtil::PlayerCurrentPosition()) {
    Attack();
  } else {
    Move();
  }
}

// Without a role id the server chooses the opponent.
void DezariDozerorQueueUIView::Attack() {
  Answer answer = BeginAction();
  auto onReply = [this, answer](bool isAccepted) {
    answer.release();
    if (!isAccepted) ShowToast(Localize("DezariDozeror/dk_not_now"));
  };
  auto attack = [onReply = WhileOpen(onReply), answer] {
    Commands::DKAttack("", onReply, answer.onRefusal);
  };
  GuildWar::OrderByHand(WhileOpen(attack), answer.onRefusal);
}

void DezariDozerorQueueUIView::Move() {
  Answer answer = BeginAction();
  auto onReply = [this, answer](bool isAccepted) {
    answer.release();
    if (!isAccepted) return ShowToast(Localize("DezariDozeror/dk_not_now"));
    Events.Raise(GameEventDef::EVENT_DRAGON_KINGDOM_ON_MOVE, true);
  };
  auto march = [target = targetPosition, onReply = WhileOpen(onReply), answer] {
    Commands::DKMove(target, onReply, answer.onRefusal);
  };
  GuildWar::OrderByHand(WhileOpen(march), answer.onRefusal);
}

void DezariDozerorQueueUIView::AskToAccelerate() {
  question = AskUnlessSilenced({.saveKey = "GuildWarMarch",
                                .content = Localize("DezariDozeror/dk_speed_question"),
                                .title = Localize("DezariDozeror/dk_action_accelerate"),
                                .costId = Props::Gems,
                                .cost = PriceOfAcceleration(),
                                .costNow = PriceOfAcceleration,
                                .onConfirm = WhileOpen([this] { Accelerate(); })});
}

// The question means nothing once the march has ended or the map has closed.
void DezariDozerorQueueUIView::CloseQuestion() {
  if (question) UIManager::Instance().Close(question.Get());
}

void DezariDozerorQueueUIView::Accelerate() {
  if (!CanSendRequest()) return ShowToast(Localize("DezariDozeror/dk_click_too_fast"));
  Answer answer = BeginAction();
  auto onReply = [this, answer] {
    ShowToast(Localize("DezariDozeror/dk_speed_result1"));
    answer.release();
  };
  Commands::DKAccelerate(WhileOpen(onReply), answer.onRefusal);
}

void DezariDozerorQueueUIView::ChangeAutoAttack(bool onlyNpc, bool isOn) {
  Toggle* box = onlyNpc ? autoAttackNpc.Get() : autoAttackAny.Get();
  if (!CanSendRequest()) {
    box->SetOnSilently(false);
    return ShowToast(
        Localize(onlyNpc ? "DezariDozeror/dk_click_too_fast" : "DezariDozeror/dk_click_limit"));
  }

  // The boxes show the change only once a status of the building has confirmed it.
  if (isOn) {
    autoAttackAny->SetOnSilently(false);
    autoAttackNpc->SetOnSilently(false);
  } else {
    box->SetOnSilently(true);
  }
  ShowToast(Localize("DezariDozeror/dk_processing"));
  Answer answer = BeginAction();
  auto onReply = [this, answer, onlyNpc](bool isAccepted) {
    if (!isAccepted)
      ShowToast(
          Localize(onlyNpc ? "DezariDozeror/dk_click_limit" : "DezariDozeror/dk_cannot_auto"));
    answer.release();
  };
  Commands::DKAuto(targetPosition, isOn, onlyNpc && isOn, WhileOpen(onReply), answer.onRefusal);
}

void DezariDozerorQueueUIView::ExplainDisabledButton() {
  if (TileUtil::IsOnBase()) {
    if (!AreEnergyRulesKnown()) {
      Commands::GetDKHealingRoom(Player().RoleId, WhileOpen([this] { WarnOfLowEnergy(); }));
    } else if (WarnOfLowEnergy()) {
      return;
    }
  }
  Situation player = Situation::OfPlayer();
  bool isInReach = tileStatus->CanMove || targetPosition == player.destination;
  bool isOwn = tileStatus->UnionId == player.unionId;
  ShowToast(isInReach ? DescribeDelay(player, targetPosition, isOwn)
                      : DescribeObstacle(targetPosition));
}

// Returns whether the player was warned.
bool DezariDozerorQueueUIView::WarnOfLowEnergy() {
  if (!TileUtil::HealingRoomInfo()) return false;
  int32_t required = GuildWar::RequiredEnergyOf(*TileUtil::HealingRoomInfo());
  if (TileUtil::PlayerCurrentEnergy() >= required) return false;
  ShowToast(Localize("DezariDozeror/dk_healingroom_noti1", required));
  return true;
}

void DezariDozerorQueueUIView::ShowToast(const std::string& text) {
  TileUtil::ShowToast(node, text, 1);
}

#include "features/alliancewar/lanes/LanePanel.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/EventManager.h"
#include "features/alliancewar/lanes/BattleReportPanel.h"
#include "features/alliancewar/lanes/LaneOrders.h"
#include "features/guild/AllianceWarController.h"
#include "foundation/Analytics.h"
#include "foundation/utils/Localize.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "ui/UIContext.h"
#include "ui/support/AwaitedReply.h"
#include "ui/support/ButtonsOnHold.h"

COMPONENT_SOURCE(LaneButton)
COMPONENT_SOURCE(LaneElement)
COMPONENT_SOURCE(LanePanel)

namespace {

bool ShowsLaneLists(AllianceWarPhaseType phase) {
  return phase == AllianceWarPhaseType::Preparation || phase == AllianceWarPhaseType::Adjustment;
}

bool ShowsReports(AllianceWarPhaseType phase) {
  return phase == AllianceWarPhaseType::Combat || phase == AllianceWarPhaseType::Reward;
}

std::vector<std::string> KnownLane(bool isEnemyLane, int32_t laneIndex) {
  return AllianceWar::RoleIdsOfLane(AllianceWarController::Instance().GetLanesData(isEnemyLane),
                                    laneIndex);
}

}  // namespace

void LaneButton::OnStart() {
  node->Get<Button>()->OnClick([this] { OnClick(); });
  Events.Register(AllianceWarController::E_LANE_DATA_UPDATE, this, [this] { ShowCount(); });
}

void LaneButton::ShowInPhase(AllianceWarPhaseType phase) {
  node->SetActive(ShowsLaneLists(phase) || ShowsReports(phase));
  ShowCount();
}

void LaneButton::ShowCount() {
  memberCountLabel->SetText(std::to_string(KnownLane(isEnemyLane, laneIndex).size()));
}

void LaneButton::OnClick() {
  AllianceWarController::Instance().GetCurrentPhase(WhileOpen([this](const UnionAWPhaseData& now) {
    if (WarPanel::IsAnyOver(node)) return;
    if (ShowsReports(now.currentPhase)) {
      WarPanel::Spawn<BattleReportPanel>(node)->laneIndex = laneIndex;
    } else if (ShowsLaneLists(now.currentPhase)) {
      auto* panel = WarPanel::Spawn<LanePanel>(node);
      panel->isEnemyLane = isEnemyLane;
      panel->laneIndex = laneIndex;
    }
  }));
}

void LaneElement::Show(const std::string& id, bool isEnemyLane, bool mayMove) {
  constexpr int32_t kHiddenEnemies = 3;
  roleId = id;
  hasArrows = mayMove;
  ownMark->SetActive(id == Player().RoleId);
  upBtn->OnClick([this] { Move(-1); });
  downBtn->OnClick([this] { Move(1); });
  Events.Register(E_LANE_UPDATE, this, [this] { ShowPlace(); });
  if (isEnemyLane && node->Index() < kHiddenEnemies) {
    hiddenMark->SetActive(true);
    playerNameLabel->SetText(Localize("Common/undisclosed"));
    return ShowPower(Localize("Common/undisclosed"));
  }
  ShowMember(id, isEnemyLane);
}

void LaneElement::Move(int32_t places) {
  node->SetIndex(std::clamp(node->Index() + places, 0, node->Parent()->ChildCount() - 1));
  Events.Raise(E_LANE_UPDATE);
}

void LaneElement::ShowPlace() {
  int32_t place = node->Index();
  indexLabel->SetText(std::to_string(place + 1));
  upBtn->node->SetActive(hasArrows && place > 0);
  downBtn->node->SetActive(hasArrows && place < node->Parent()->ChildCount() - 1);
}

void LanePanel::OnStart() {
  titleLabel->SetText(AllianceWar::LaneTitle(laneIndex));
  joinBtn->OnClick([this] { Start(Join()); });
  saveBtn->OnClick([this] { Start(Save()); });
  changeLaneBtn->OnClick([this] { Spawn<ChangeLanePanel>(node)->Show(laneIndex); });
  adjustBtn->OnClick([this] { Spawn<LaneAdjustPanel>(node)->Show(this); });
  ShowLane();
  Events.Register(AllianceWarController::E_LANE_DATA_UPDATE, this, [this] { FollowLane(); });
}

std::vector<std::string> LanePanel::ShownIds() const {
  std::vector<std::string> ids;
  for (Node* row : container->Children()) ids.push_back(row->Get<LaneElement>()->roleId);
  return ids;
}

void LanePanel::FollowLane() {
  auto ids = KnownLane(isEnemyLane, laneIndex);
  bool isArranged = ShownIds() != knownIds;
  if (std::exchange(knownIds, ids) == ids) return;
  if (isArranged) {
    FollowMembers();
  } else {
    ShowLane();
  }
}

// Those who stay keep the order that an officer is arranging, and who is new comes last.
void LanePanel::FollowMembers() {
  auto shown = ShownIds();
  for (auto& id : knownIds)
    if (!std::ranges::count(shown, id))
      AllianceWar::AddRow<LaneElement>(container)->Show(id, isEnemyLane, true);
  auto rows = container->Children();
  for (Node* row : rows)
    if (!std::ranges::count(knownIds, row->Get<LaneElement>()->roleId)) row->Destroy();
  Events.Raise(LaneElement::E_LANE_UPDATE);
  emptyState->SetActive(knownIds.empty());
}

void LanePanel::ShowLane() {
  AllianceWarPhaseType phase = AllianceWarController::Instance().CurrentPhase;
  bool mayArrange = !isEnemyLane && phase == AllianceWarPhaseType::Adjustment &&
                    AllianceWarController::IsUnionAdmin();
  const auto& ids = knownIds = KnownLane(isEnemyLane, laneIndex);
  container->DestroyChildren();
  for (auto& id : ids)
    AllianceWar::AddRow<LaneElement>(container)->Show(id, isEnemyLane, mayArrange);
  Events.Raise(LaneElement::E_LANE_UPDATE);
  emptyState->SetActive(ids.empty());

  bool hasJoined = std::ranges::count(ids, Player().RoleId) > 0;
  joinLaneBtns->SetActive(!isEnemyLane && phase == AllianceWarPhaseType::Preparation);
  joinBtn->node->SetActive(!hasJoined);
  joinDeactivedBtn->SetActive(hasJoined);
  adminBtns->SetActive(mayArrange);
}

Routine LanePanel::Join() {
  joinLaneBtns->SetActive(false);
  AwaitedReply<Ptr<LanesData>> reply;
  AllianceWarController::Instance().SetLanePosition(
      Player().RoleId, laneIndex, container->ChildCount() + 1, reply.OnData(), reply.OnError());
  auto& guild = Player().SelfUnionData;
  EventManager::PushEventWithCommon("choose_lane", {{"alliance", guild ? guild->Name : ""},
                                                    {"status", "first"},
                                                    {"lane", std::to_string(laneIndex)}});
  co_await reply.Ended();
  ShowLane();
}

// An order may also displace members who have stayed, whom the officer expects in their old place.
Routine LanePanel::Save() {
  std::vector<std::string> wanted = ShownIds(), before = knownIds;
  ButtonsOnHold hold{adminBtns.Get(), container.Get()};
  for (size_t place = 0; place < wanted.size(); ++place) {
    auto isIn = [&](auto& lane) { return place < lane.size() && lane[place] == wanted[place]; };
    if (isIn(before) && isIn(knownIds)) continue;
    AwaitedReply<Ptr<LanesData>> reply;
    AllianceWarController::Instance().SetLanePosition(wanted[place], laneIndex, int32_t(place) + 1,
                                                      reply.OnData(), reply.OnError());
    co_await reply.Ended();
    if (reply.Succeeded()) continue;
    ShowLane();
    co_return;
  }
  OnClickClose();
}

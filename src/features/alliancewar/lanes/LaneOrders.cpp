#include "features/alliancewar/lanes/LaneOrders.h"

#include "data/EventManager.h"
#include "features/guild/AllianceWarController.h"
#include "foundation/utils/Localize.h"
#include "ui/lists/ScrollIntoView.h"
#include "ui/support/AwaitedReply.h"
#include "ui/support/ButtonsOnHold.h"

COMPONENT_SOURCE(LaneAdjustElement)
COMPONENT_SOURCE(LaneAdjustPanel)
COMPONENT_SOURCE(ChangeLanePanel)

void LaneAdjustElement::Show(const std::string& id, int32_t place, int32_t laneIndex) {
  roleId = id;
  originLaneIndex = laneIndex;
  indexLabel->SetText(std::to_string(place));
  ChooseLane(laneIndex);
  ShowMember(id, false);
  for (int32_t lane = 0; lane < kLaneCount; ++lane)
    laneBtns[lane]->OnClick([this, lane] { ChooseLane(lane); });
  downBtn->OnClick([this] {
    extendedRegion->SetActive(!extendedRegion->ActiveSelf());
    ScrollIntoView(*node);
  });
  cancelBtn->OnClick([this] {
    ChooseLane(originLaneIndex);
    extendedRegion->SetActive(false);
  });
}

void LaneAdjustElement::ChooseLane(int32_t laneIndex) {
  currentLaneIndex = laneIndex;
  for (int32_t lane = 0; lane < kLaneCount; ++lane)
    laneBtns[lane]->node->SetActive(lane != laneIndex);
  choiceLabel->SetText(laneIndex == originLaneIndex
                           ? std::string()
                           : Localize("AllianceWar/moves_to", AllianceWar::LaneTitle(laneIndex)));
}

void LaneAdjustPanel::Show(LanePanel* panel) {
  lane = panel;
  titleLabel->SetText(AllianceWar::LaneTitle(lane->laneIndex));
  saveBtn->OnClick([this] { Start(Save()); });
  ShowLane();
}

void LaneAdjustPanel::ShowLane() {
  container->DestroyChildren();
  int32_t place = 0;
  for (auto& id : lane->ShownIds())
    AllianceWar::AddRow<LaneAdjustElement>(container)->Show(id, ++place, lane->laneIndex);
}

Routine LaneAdjustPanel::Save() {
  std::vector<std::pair<std::string, int32_t>> moves;
  for (Node* row : container->Children())
    if (auto* member = row->Get<LaneAdjustElement>(); member->currentLaneIndex != lane->laneIndex)
      moves.emplace_back(member->roleId, member->currentLaneIndex);

  auto& war = AllianceWarController::Instance();
  ButtonsOnHold hold{saveBtn->node, container.Get()};
  for (auto& move : moves) {
    auto position = int32_t(AllianceWar::RoleIdsOfLane(war.lanesData, move.second).size()) + 1;
    AwaitedReply<Ptr<LanesData>> reply;
    war.SetLanePosition(move.first, move.second, position, reply.OnData(), reply.OnError());
    co_await reply.Ended();
    if (!reply.Succeeded()) {
      ShowLane();
      co_return;
    }
    EventManager::PushEventMemberAdjustMent();
  }
  OnClickClose();
}

void ChangeLanePanel::Show(int32_t lane) {
  currentIndex = lane;
  question->SetText(Localize("AllianceWar/swap_with", AllianceWar::LaneTitle(lane)));
  laneToogles[lane]->node->SetActive(false);
  for (auto& toggle : laneToogles)
    toggle->OnChange([this](bool) { confirmBtn->node->SetActive(ChosenLane() >= 0); });
  confirmBtn->OnClick([this] {
    if (ChosenLane() >= 0) Start(Swap());
  });
}

int32_t ChangeLanePanel::ChosenLane() const {
  int32_t lane = kLaneCount - 1;
  while (lane >= 0 && !laneToogles[lane]->IsOn()) --lane;
  return lane;
}

Routine ChangeLanePanel::Swap() {
  // A second order would swap the lanes back.
  ButtonsOnHold hold{confirmBtn.Get()};
  AwaitedReply<Ptr<LanesData>> reply;
  auto onSwapped = [onData = reply.OnData()](const Ptr<LanesData>& lanes) {
    EventManager::PushEventSwapLane();
    onData(lanes);
  };
  AllianceWarController::Instance().SwapLanes(currentIndex, ChosenLane(), onSwapped,
                                              reply.OnError());
  co_await reply.Ended();
  // After a lost reply the lane shows whether they are swapped.
  if (!reply.WasRefused()) OnClickClose();
}

/*
 * Runs the world tour page. The go button asks the server for tours, and the reply sails the boat
 * along a stored route before the finds are shown. isTouring keeps the button off from the reply
 * until EndTour, and voyage holds the result only while the boat is under way, so that hiding the
 * page can still show it. Apart from this, a routine counts down to the next energy and asks the
 * server again when the time is up.
 */
#include "features/goddesses/FairyTravelTabContainer.h"

#include <algorithm>
#include <cmath>

#include "data/DataManager.h"
#include "data/Expiry.h"
#include "engine/anim/Tween.h"
#include "features/goddesses/FairyAddItemUIView.h"
#include "features/goddesses/GoddessTexts.h"
#include "foundation/config/Companions.h"
#include "foundation/utils/Times.h"
#include "net/Asker.h"
#include "net/commands/Goddesses.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "ui/UIManager.h"
#include "ui/common/RewardUIView.h"
#include "ui/common/Toast.h"
#include "ui/support/SettingSwitch.h"

COMPONENT_SOURCE(SeaRoute)
COMPONENT_SOURCE(FairyTravelTabContainer)

using Goddesses::kIslandRowZero;

namespace {

UIContext* OpenFinds(const FairyTravelResult& tour) {
  return UIManager::Instance().Open<FairyGetRewardUIContext>(tour.Assets, tour.TargetId);
}

}  // namespace

// The stored y grows downward and the node's grows upward, hence the minus: the pair 30, 40
// becomes the local point 30, -40. An odd last number has no partner and is skipped.
std::vector<Vec3> SeaRoute::WorldPoints() const {
  std::vector<Vec3> all;
  for (size_t i = 0; i + 1 < points.size(); i += 2) {
    Vec2 point = node->ToWorld({points[i], -points[i + 1]});
    all.push_back({point.x, point.y, node->Position().z});
  }
  return all;
}

void FairyTravelTabContainer::OnStart() {
  ConnectIslands();
  AddBtn->OnClick([this] { OpenEnergyPopup(); });
  GoBtn->OnClick([this] { SendTour(); });
  // Closing the greeting is what ends a tour that found a goddess, so the go button stays off
  // until then.
  meeting->node->Get<Button>()->OnClick([this] {
    meeting->node->SetActive(false);
    EndTour();
  });
  BindToSetting(*TenGoSelect, &GameSettingData::IsFairyTenGoSea);
  // CurTarget starts at 0, the home berth, so the boat has to be put there before the first route
  // is chosen.
  BoatUI->SetPosition(BoatPlaceHold->Position());
  UpdateUI();
  Asks([this] { AskForEnergy(); });
}

void FairyTravelTabContainer::ConnectIslands() {
  for (Node* button : TargetBtns->Children()) {
    // The order of the buttons picks the row: index 2 gives 10000 + 1 + 2 = 10003, the third
    // island.
    auto island = Lookup<GoddessTravelConfig>(kIslandRowZero + 1 + button->Index());
    if (!island) continue;
    button->GetInChildren<Text>()->SetText(Goddesses::IslandName(island->Id));
    button->Get<Button>()->OnClick(
        [island] { UIManager::Instance().Open<FairyTravelTargetDetailUIContext>(island); });
  }
}

void FairyTravelTabContainer::OpenEnergyPopup() {
  UIManager::Instance().Open<FairyAddItemUIContext>()->OnViewCreated(
      this, [this](FairyAddItemUIView* popup) {
        popup->TravelCountRefreshAction.Set(this, [this] { UpdateUI(); });
      });
}

void FairyTravelTabContainer::AskForEnergy() {
  AsPoll([this] { Commands::GetFairyData(WhileOpen([this] { UpdateUI(); })); })();
}

Routine FairyTravelTabContainer::CountDownEnergy() {
  for (;;) {
    // Fetched anew in each pass, since a reply may have replaced the record during the wait.
    auto& goddesses = Goddesses::Stored();
    bool isReturning = goddesses.IsEnergyReturning();
    AddCountText->node->SetActive(isReturning);
    if (isReturning) {
      Expiry::PassGoddessSecond();
      AddCountText->SetText(
          Localize("Goddesses/next_tour", Utils::TimeToString(goddesses.AddRemainTime)));
      if (goddesses.AddRemainTime == 0) {
        UpdateUI();
        // Only the server starts the next period, up to a second after this countdown has ended.
        co_await Seconds(1);
        AskForEnergy();
      }
    }
    co_await Seconds(1);
  }
}

// Reads isTouring and the stored record, so it has to run after either changes. It sets the same
// red point as TerritorySeaLogic::CountTours.
void FairyTravelTabContainer::UpdateUI() {
  GoBtn->SetInteractable(!isTouring);
  auto& goddesses = Goddesses::Stored();
  CountText->SetText(Localize("Common/labelled", Localize("Goddesses/tours"),
                              Format("{0}/{1}", goddesses.TravelCount, goddesses.MaxTravel)));
  RedPointSystem::Instance().SetRedPointNum(RedPointConst::Territory_SeaOut_Count,
                                            goddesses.TravelCount > 0);
}

void FairyTravelTabContainer::SendTour() {
  // With the switch on, 23 tours left send 10 and 7 left send 7. With none left the count may be 0
  // or 1, but the check below returns before it is sent.
  int32_t count = TenGoSelect->IsOn() ? std::min(10, Goddesses::Stored().TravelCount) : 1;
  if (Goddesses::Stored().TravelCount < 1) {
    Toast::Show("Goddesses/no_tours");
    return OpenEnergyPopup();
  }
  // The reply may come after the page has gone, so the lambda holds a Ref it can test instead of a
  // plain this. The exchange tests and sets isTouring in one step: of two replies in a row, the
  // first sails and the second only opens its finds.
  auto onReply = [page = Ref<FairyTravelTabContainer>(this)](const Ptr<FairyTravelResult>& tour) {
    if (!tour || !Player().FairyData) return;
    // A late reply, to a closed map or during another tour, has no voyage.
    if (!page || std::exchange(page->isTouring, true)) return void(OpenFinds(*tour));
    page->UpdateUI();
    page->Sail(tour);
  };
  Commands::FairyTravel(count, onReply);
}

void FairyTravelTabContainer::Sail(const Ptr<FairyTravelResult>& tour) {
  constexpr float kSecondsAPoint = 0.5f;
  // Turns a row id into an island number: 10003 gives 3, and from the home berth the route is then
  // the child Path0Points3.
  int64_t target = int64_t(tour->TargetId) - kIslandRowZero;
  if (target == CurTarget) return ShowResult(*tour);
  Node* route = AllPaths->Child(Format("Path{0}Points{1}", CurTarget, target));
  if (!route) return EndTour();
  voyage = tour;

  auto points = route->Get<SeaRoute>()->WorldPoints();
  // Counted before the first point is removed, so a route of eight points takes 4 seconds.
  float seconds = kSecondsAPoint * float(points.size());
  // The boat lies on the first point already.
  points.erase(points.begin());
  // The lambda keeps the x of the last step in its own copy, and each step swaps it for the
  // present one.
  auto steer = [this, x = BoatUI->LocalPosition().x]() mutable {
    FaceTheWay(std::exchange(x, BoatUI->LocalPosition().x));
  };
  // CurTarget changes only on arrival, as the next route starts from it. The lambda holds the tour
  // itself because ShowResult clears voyage and goes on reading the result.
  auto arrive = [this, tour, target] {
    CurTarget = int32_t(target);
    ShowResult(*tour);
  };
  Tween::Path(BoatUI.Get(), points, seconds, true)
      .Ease(Ease::InOutQuad)
      .OnStep(steer)
      .OnComplete(arrive);
}

// While it sails almost straight up or down, the boat stays as it is.
void FairyTravelTabContainer::FaceTheWay(float fromX) {
  // A speed and not a distance, so that the frame rate doesn't matter: at 50 frames a second the
  // boat must move more than 0.8 in a step to turn.
  constexpr float kLeastSpeed = 40;
  float moved = BoatUI->LocalPosition().x - fromX;
  if (std::abs(moved) > kLeastSpeed * Time::Delta())
    hull->SetLocalScale({std::copysign(1.f, moved), 1});
}

void FairyTravelTabContainer::ShowResult(const FairyTravelResult& tour) {
  // From here on this method shows the finds, and OnHide must not open them a second time.
  voyage = nullptr;
  auto& finds = tour.Assets;
  if (finds.empty()) {
    Toast::Show("Common/not_found");
    return EndTour();
  }
  // Ids up to kLastGoddessId are goddesses, and their count is favour. Only a single goddess gets
  // the greeting; several finds, or an item, go to the list.
  if (finds.size() == 1 && finds[0]->Id <= Goddesses::kLastGoddessId) {
    auto goddess = Lookup<GoddessConfig>(finds[0]->Id);
    return goddess ? meeting->Show(*goddess, finds[0]->Count) : EndTour();
  }
  OpenFinds(tour)->CloseAction.Set(this, [this] { EndTour(); });
}

// A player who doesn't wait for the boat sees the finds at once.
void FairyTravelTabContainer::OnHide() {
  if (voyage) OpenFinds(*voyage);
}

void FairyTravelTabContainer::EndTour() {
  // Has to be cleared before UpdateUI, which enables the button by it.
  isTouring = false;
  UpdateUI();
}

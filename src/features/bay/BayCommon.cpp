#include "features/bay/BayCommon.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "data/DataManager.h"
#include "data/ResCollectionManager.h"
#include "engine/base/Time.h"
#include "features/bay/BayViews.h"
#include "features/bay/ShanGuItemDetailUIView.h"
#include "features/bay/ShanGuLogUIView.h"
#include "features/bay/ShanGuSnatchUIView.h"
#include "features/bay/ShanGuStaffUIView.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Campaign.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/TableTexts.h"
#include "foundation/utils/Times.h"
#include "net/commands/Bay.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/modes/BayRules.h"
#include "ui/UIManager.h"

namespace Bay {

const std::string& OwnId() { return Player().RoleId; }

void FollowBay(UIView& view, const std::function<void()>& load) {
  // The reply to a deed and the push of what it has changed come in the same frame.
  auto loadOnce = [load, last = std::make_shared<double>()] {
    if (std::exchange(*last, Time::Real()) < Time::Real()) load();
  };
  view.AddGlobalEvent(GameEventDef::EVENT_COLLECTION_FINISH, loadOnce);
  view.AddGlobalEvent(GameEventDef::EVENT_COLLECTION_UPDATE, loadOnce);
  Pages::Add(&view, load, 0);
}

void GoToBay(const std::string& ownerId) {
  auto& screens = UIManager::Instance();
  auto* visited = screens.Get<ShanGuOtherUIContext>();
  std::string owner = ownerId;  // the argument may belong to a screen that closes here
  if (owner == OwnId()) {
    screens.Close(visited);
  } else if (visited && visited->View()) {
    visited->View()->updateUIWithOwnId(owner);
  } else {
    screens.Open<ShanGuOtherUIContext>(owner);
    return;
  }
  screens.Close<ShanGuLogUIContext>();
  screens.Close<ShanGuSnatchUIContext>();
  screens.Close<ShanGuStaffUIContext>();
  screens.Close<ShanGuStaffInOtherUIContext>();
  screens.Close<ShanGuItemDetailUIContext>();
}

void AskToRecall(Ref<Object> asker, const CollectionData& node,
                 std::function<void(const Ptr<CollectionData>&)> onRecalled) {
  auto recall = [ownerId = node.OwnerId, id = node.Id, onRecalled] {
    Commands::RecallStaff(ownerId, id, onRecalled);
  };
  UIManager::Instance().Open<ShanGuRecallUIContext>()->OnViewCreated(
      asker, [asker, recall](ShanGuRecallUIView* dialog) { dialog->OnRecall.Set(asker, recall); });
}

void ShowCargo(PropsUI& cell, const CollectionData& node) {
  auto& row = node.getConfig();
  cell.node->SetActive(row && !node.IsFinish);
  if (row) cell.ShowItem(row->PropsId, row->Count, true);
}

void ShowSailorCounts(Text& all, Text& idle) {
  auto own = ResCollectionManager::GetSelfResCollectionData();
  if (!own) return;
  all.SetText(Localize("Common/total_count", own->TotalStaffCount));
  idle.SetText(Localize("Common/idle_count", BayRules::IdleSailors(*own), own->TotalStaffCount));
}

std::string TimeLeftText(const CollectionData& node) {
  return Utils::TimeToString(BayRules::MillisecondsLeft(node, Time::UnixMilliseconds()) / 1000);
}

std::string SailorIcon(int32_t fatigueStep) {
  return "StaffIcon" + std::to_string(std::min(fatigueStep, kExhausted));
}

EventManager::Parameters AnalyticsOf(const CollectionData& node) {
  auto& row = node.getConfig();
  std::string cargo = row ? Format("{0}_{1}", ItemNameOf(row->PropsId), row->Count) : "";
  std::string location = node.OwnerId == OwnId() ? "home" : "visit";
  return {{"location", location}, {"snatch_item", cargo}};
}

int64_t LocalMilliseconds() {
  constexpr int64_t kSecondsBefore1970 = 62'135'596'800;
  return (Calendar::Now().seconds + kSecondsBefore1970) * 1000 + Time::UnixMilliseconds() % 1000;
}

}  // namespace Bay

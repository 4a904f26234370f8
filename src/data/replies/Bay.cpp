#include "net/commands/Bay.h"

#include "data/Editing.h"
#include "data/ResCollectionManager.h"
#include "data/StateChanges.h"
#include "records/modes/Bay.h"

namespace Commands {
namespace {

void StoreRefreshedBay(const Ptr<ResCollectionData>& bay) {
  ResCollectionManager::SetResCollectionData(bay);
  AnnounceChange(&ResCollectionData::Collections);
}

const OnSuccess getPlayerResCollection(GetPlayerResCollection,
                                       [](auto& bay, const std::string& playerId) {
                                         EditState().ResCollectionDatas[playerId] = bay;
                                       });
const OnSuccess gemRefreshCollections(GemRefreshCollections, StoreRefreshedBay);
const OnSuccess adRefreshCollections(AdRefreshCollections, StoreRefreshedBay);

// The node may lie in any bay. The player's own sailors have come or gone.
void StoreNode(const Ptr<CollectionData>& node) {
  if (auto* bay = EditState().ResCollectionDatas.Find(node->OwnerId))
    (*bay)->Collections[node->Index] = node;
  AnnounceChange(&ResCollectionData::Collections);
}
const OnSuccess collectResource(CollectResource, [](auto& node, auto&...) { StoreNode(node); });
const OnSuccess recallStaff(RecallStaff, [](auto& node, auto&...) { StoreNode(node); });

const OnSuccess getCollectRewards(GetCollectRewards, [](auto&) {
  if (auto own = ResCollectionManager::GetSelfResCollectionData()) own->CollectedResources = kEmpty;
});

const OnSuccess buyStaff(BuyStaff, [](int32_t total) {
  if (auto own = ResCollectionManager::GetSelfResCollectionData()) own->TotalStaffCount = total;
  AnnounceChange(&ResCollectionData::TotalStaffCount);
});

}  // namespace
}  // namespace Commands

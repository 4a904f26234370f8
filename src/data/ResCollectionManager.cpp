/*
 * Reaches the bays two ways: a request to the server for one player's bay, and direct reads and
 * writes of the map in DataManager.
 */
#include "data/ResCollectionManager.h"

#include "data/Editing.h"
#include "net/commands/Bay.h"
#include "records/Player.h"
#include "records/modes/Bay.h"

namespace ResCollectionManager {

void GetResCollectionDataByPlayerId(const std::string& playerId,
                                    std::function<void(const Ptr<ResCollectionData>&)> callback) {
  Commands::GetPlayerResCollection(playerId, [callback](const Ptr<ResCollectionData>& bay) {
    if (bay && callback) callback(bay);
  });
}

void SetResCollectionData(const Ptr<ResCollectionData>& data) {
  // The key comes from the record itself, so storing a second bay of the same owner replaces the
  // first.
  if (data) EditState().ResCollectionDatas[data->OwnerId] = data;
}

Ptr<ResCollectionData> GetResCollectionData(const std::string& playerId) {
  return DataManager::Instance().ResCollectionDatas.Get(playerId);
}

Ptr<ResCollectionData> GetSelfResCollectionData() {
  auto& player = DataManager::Instance().ServerData;
  return player ? GetResCollectionData(player->RoleId) : nullptr;
}

}  // namespace ResCollectionManager

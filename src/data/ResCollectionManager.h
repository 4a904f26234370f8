#pragma once

#include <functional>
#include <string>

#include "engine/base/Shared.h"

struct ResCollectionData;

// The cache of bays by owner. It is part of the role's state, so a change of server drops it.
namespace ResCollectionManager {

// Asks the server and stores the bay. The callback doesn't run when no bay comes.
void GetResCollectionDataByPlayerId(
    const std::string& playerId, std::function<void(const Ptr<ResCollectionData>&)> callback = {});
void SetResCollectionData(const Ptr<ResCollectionData>& data);
// Both return null for a bay that isn't cached.
Ptr<ResCollectionData> GetResCollectionData(const std::string& playerId);
Ptr<ResCollectionData> GetSelfResCollectionData();

}  // namespace ResCollectionManager

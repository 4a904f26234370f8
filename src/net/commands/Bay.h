/*
 * Declares the requests about resource collections, their staff and the snatch list, each entry
 * giving reply type, name and arguments. Every entry carries the event name ResCollection, so a
 * new one here should do the same. Bay.cpp sets COMMANDS_DEFINED_HERE before including this
 * header, and also includes the records declared below.
 */
#pragma once

#include "net/Command.h"

struct CollectedResource;
struct CollectionData;
struct ResCollectionData;
struct ResourceSnatchList;

namespace Commands {

QUERY(Ptr<ResCollectionData>, GetPlayerResCollection, (std::string playerId),
      .event = "ResCollection", .overlay = false)
COMMAND(Ptr<ResCollectionData>, AdRefreshCollections, (), .event = "ResCollection")
COMMAND(Ptr<ResCollectionData>, GemRefreshCollections, (), .event = "ResCollection")
COMMAND(Ptr<CollectionData>, CollectResource,
        (std::string ownerId, std::string id, int32_t staffCount), .event = "ResCollection")
COMMAND(Ptr<CollectionData>, RecallStaff, (std::string ownerId, std::string id),
        .event = "ResCollection")
COMMAND(List<Ptr<CollectedResource>>, GetCollectRewards, (), .event = "ResCollection")
QUERY(Ptr<ResourceSnatchList>, GetResourceSnatchList, (), .event = "ResCollection")
COMMAND(Ptr<ResourceSnatchList>, RefreshResourceSnatchList, (), .event = "ResCollection")
COMMAND(int32_t, BuyStaff, (), .event = "ResCollection")  // all sailors

}  // namespace Commands

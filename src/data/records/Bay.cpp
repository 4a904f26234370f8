/*
 * Looks up a collection's config row by its ConfigId at each call.
 */
#include "data/records/Bay.h"

#include "data/records/Lookup.h"
#include "foundation/config/Campaign.h"

const Ptr<CollectablePropsConfig>& CollectionData::getConfig() const {
  return Lookup<CollectablePropsConfig>(ConfigId);
}

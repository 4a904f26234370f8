#include "records/modes/Bay.h"

#include "foundation/config/Campaign.h"
#include "records/Lookup.h"

const Ptr<CollectablePropsConfig>& CollectionData::getConfig() const {
  return Lookup<CollectablePropsConfig>(ConfigId);
}

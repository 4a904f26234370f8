/*
 * Finds the config row by ConfigId, handing Lookup the record's config member too.
 */
#include "data/records/Dragon.h"

#include "data/records/Lookup.h"
#include "foundation/config/Dragons.h"

const Ptr<DragonGenieConfig>& DragonDetail::GetConfig() { return Lookup(config, ConfigId); }

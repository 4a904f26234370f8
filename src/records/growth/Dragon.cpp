#include "records/growth/Dragon.h"

#include "foundation/config/Dragons.h"
#include "records/Lookup.h"

const Ptr<DragonGenieConfig>& DragonDetail::GetConfig() { return Lookup(config, ConfigId); }

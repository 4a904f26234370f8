#include "foundation/config/AllianceWar.h"

#include "foundation/ConfigDataList.h"

static const ConfigTables<AllianceWarRewardConfig> allianceWarTables;

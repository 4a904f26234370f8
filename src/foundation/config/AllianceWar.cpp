/*
 * Makes the table of alliance war rewards during static initialization.
 */
#include "foundation/config/AllianceWar.h"

#include "foundation/ConfigTables.h"

static const ConfigTables<AllianceWarRewardConfig> allianceWarTables;

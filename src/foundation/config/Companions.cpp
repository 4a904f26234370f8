/*
 * Defines one file-local ConfigTables object over the row types of Companions.h; nothing here
 * reads it, so its effect lies in its construction.
 */
#include "foundation/config/Companions.h"

#include "foundation/ConfigTables.h"

static const ConfigTables<
    TalentConfig, TalentCollectionConfig, GiftedConfig, GoddessConfig, GoddessLevelConfig,
    GoddessTravelConfig, MagicCircleConfig, MagicCircleLevelConfig, CardConfig, CardUpgradeConfig,
    CardCollectionConfig, TalentUpgradeConfig, GoddessSkinConfig, AttendantBaseConfig,
    AttendantBattleConfig, AttendantBornConfig, AttendantLevelConfig>
    companionsTables;

/*
 * Makes the activity tables during static initialization. A row class needs its entry here,
 * because ConfigTables.h holds the member definitions of ConfigDataList.
 */
#include "foundation/config/Activities.h"

#include "foundation/ConfigTables.h"

static const ConfigTables<ActivityConfig, ActivityTaskConfig, CycleActivityConfig, DoingListConfig,
                          GenieTheaterConfig, GiveBrawnConfig, LuckyConfig, RankConfig,
                          SevenLogConfig, TrialTargetConfig, RandConfig, TargetConfig,
                          OrderTaskConfig>
    activitiesTables;

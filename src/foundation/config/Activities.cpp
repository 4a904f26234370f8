#include "foundation/config/Activities.h"

#include "foundation/ConfigDataList.h"

static const ConfigTables<ActivityConfig, ActivityTaskConfig, CycleActivityConfig, DoingListConfig,
                          GenieTheaterConfig, GiveBrawnConfig, LuckyConfig, RankConfig,
                          SevenLogConfig, TrialTargetConfig, RandConfig, TargetConfig,
                          OrderTaskConfig>
    activitiesTables;

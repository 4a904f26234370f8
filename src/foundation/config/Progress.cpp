#include "foundation/config/Progress.h"

#include "foundation/ConfigDataList.h"

static const ConfigTables<TaskConfig, TaskGuideConfig, UnlockConfig, PreGuideConfig, RequestConfig,
                          TextConfig, SoundConfig, SkeletonSoundConfig, GameGlobalConfig,
                          Sheet1Config, GuidePlotConfig, BadgeConfig, ChatRobotTextConfig,
                          LocalizableStringConfig>
    tables;

#include "foundation/config/Progress.h"

#include "foundation/ConfigDataList.h"

static const ConfigTables<TaskConfig, TaskGuideConfig, UnlockConfig, PreGuideConfig, RequestConfig,
                          TextConfig, SoundConfig, GameGlobalConfig, Sheet1Config, GuidePlotConfig,
                          BadgeConfig, ChatRobotTextConfig, LocalizableStringConfig>
    tables;
// These are found by two names instead of an id.
static const auto& sounds = SkeletonSoundCollection::Instance();

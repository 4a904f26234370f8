#pragma once

#include "foundation/config/BaseConfig.h"
#include "foundation/config/Enums.h"

// Main quests.
struct TaskConfig : BaseConfig {
  TaskTypeEnum TaskType = {};
  int32_t TaskExtra = 0, TaskRequestValue = 0;
  List<int32_t> PropsIds;
  List<int32_t> PropsCount;  // parallel to PropsIds
  FIELDS_OF(BaseConfig, TaskType, TaskExtra, TaskRequestValue, PropsIds, PropsCount)
  static constexpr auto References = "PropsConfig: PropsIds";
};

// Quest guide pointer positions per task type.
struct TaskGuideConfig : BaseConfig {
  int32_t TaskType = 0;
  List<std::string> GuidePos;
  int32_t UnlockId = 0;  // the feature in which such quests are done
  FIELDS_OF(BaseConfig, TaskType, GuidePos, UnlockId)
  static constexpr auto References = "UnlockConfig: UnlockId";
};

// Feature unlock rules.
struct UnlockConfig : BaseConfig {
  int32_t UnlockLevel = 0, UnlockTask = 0, UnlockDays = 0, ShowDays = 0;
  float UnlockPay = 0;
  int32_t IsShowUnlockAnimation = 0;
  std::string UnLockIcon;
  int32_t LockType = 0;
  std::string UnLockUIName, UnlockSysName;
  int32_t IsShowGuide = 0;
  List<int32_t> GuideType, IsRepeatGuide;
  int32_t IconOrder = 0, RewardPropsId = 0, RewardPropsCount = 0;
  std::string TitleName, IconName, Description;
  FIELDS_OF(BaseConfig, UnlockLevel, UnlockTask, UnlockDays, ShowDays, UnlockPay,
            IsShowUnlockAnimation, UnLockIcon, LockType, UnLockUIName, UnlockSysName, IsShowGuide,
            GuideType, IsRepeatGuide, IconOrder, RewardPropsId, RewardPropsCount, TitleName,
            IconName, Description)
  static constexpr auto References =
      "TaskConfig: UnlockTask; sprite: UnLockIcon IconName; PropsConfig: RewardPropsId";

  // The texts of the steps, parallel to GuideType.
  List<std::string> GuideDetail() const;
};

// Opening cinematic dialogue.
struct PreGuideConfig : BaseConfig {
  std::string EventName;
  int32_t TalkType = 0;
  int32_t Left = 0;  // which side the speaker stands on
  std::string RoleName;
  List<std::string> RoleIcon;
  FIELDS_OF(BaseConfig, EventName, TalkType, Left, RoleName, RoleIcon)
  static constexpr auto References = "sprite: RoleIcon";
};

// Subscription message templates.
struct RequestConfig : BaseConfig {
  int32_t MID = 0, ActivityId = 0;
  std::string TemplateId, Title, Content;
  FIELDS_OF(BaseConfig, MID, ActivityId, TemplateId, Title, Content)
};

// Text colours.
struct TextConfig : BaseConfig {
  List<std::string> TextColour;
  FIELDS_OF(BaseConfig, TextColour)
};

// Sounds.
struct SoundConfig : BaseConfig {
  std::string FileName;
  FIELDS_OF(BaseConfig, FileName)
  static constexpr auto References = "sound: FileName";
};

// Sounds of skeleton animations. Without an event name: when it shows.
struct SkeletonSoundConfig : BaseConfig {
  std::string SkeletonName, EventName;
  List<int32_t> SoundId;  // SoundConfig ids
  FIELDS_OF(BaseConfig, SkeletonName, EventName, SoundId)
  static constexpr auto References = "skeleton: SkeletonName; SoundConfig: SoundId";
  static constexpr double IdleSeconds = 180;
};

// Global values.
struct GameGlobalConfig : BaseConfig {
  List<std::string> Value;
  FIELDS_OF(BaseConfig, Value)
};

struct Sheet1Config : BaseConfig {
  int32_t TaskType = 0;
  List<std::string> GuidePos;
  FIELDS_OF(BaseConfig, TaskType, GuidePos)
};

// Guide story scenes.
struct GuidePlotConfig : BaseConfig {
  int32_t UnlockLevel = 0, UnlockTask = 0, MovieType = 0;
  std::string SkeletonName;
  int32_t ClickTimes = 0, IsShowButton = 0, IsAnimaChange = 0;
  List<std::string> SkeletonAnimName;
  std::string UnlockIcon, IconTarget;
  List<int32_t> BubbleType;
  List<std::string> BubbleDetail, RolePic;
  FIELDS_OF(BaseConfig, UnlockLevel, UnlockTask, MovieType, SkeletonName, ClickTimes, IsShowButton,
            IsAnimaChange, SkeletonAnimName, UnlockIcon, IconTarget, BubbleType, BubbleDetail,
            RolePic)
  static constexpr auto References =
      "TaskConfig: UnlockTask; skeleton: SkeletonName; sprite: UnlockIcon RolePic";
};

// Badge tree.
struct BadgeConfig : BaseConfig {
  EBadgeIDEnum BadgeID = {}, parentID = {};
  FIELDS_OF(BaseConfig, BadgeID, parentID)
};

// Robot chat lines.
struct ChatRobotTextConfig : BaseConfig {
  int32_t TalkId = 0;
  std::string Content, Player, AssetCount;
  int32_t OpenDay = 0;
  FIELDS_OF(BaseConfig, TalkId, Content, Player, AssetCount, OpenDay)
};

// Translated texts.
struct LocalizableStringConfig : BaseConfig {
  std::string English, Chinese;
  FIELDS_OF(BaseConfig, English, Chinese)
};

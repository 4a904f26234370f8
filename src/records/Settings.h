#pragma once

#include "engine/base/Reflect.h"

struct ChestAutoSetting {
  int32_t quality = 0;  // stops the automatic forge
  bool isEnable1 = false, isEnable2 = false;
  // The automatic forge stops on a power gain: always, only if a filter matches too, or on either.
  bool isPowerUpChecked = false, isPowerUpCheckedAnd = false, isPowerUpCheckedOr = false;
  bool isTicketFullChecked = false, isAccerlationChecked = false, isSpecialMonsterChecked = false,
       isConsumeMultipleChecked = false, isMultipleChecked = false;
  int32_t multipleAmountValue = 1;
  // The attributes that the filters look for.
  int32_t secondaryAttribute1 = 0, secondaryAttribute2 = 0, tertiaryAttribute1 = 0,
          tertiaryAttribute2 = 0;
  int32_t consumeAmountValue = 1;
  bool isAutoSellEnabled = false;
  FIELDS(quality, isEnable1, isEnable2, isPowerUpChecked, isPowerUpCheckedAnd, isPowerUpCheckedOr,
         isTicketFullChecked, isAccerlationChecked, isSpecialMonsterChecked,
         isConsumeMultipleChecked, isMultipleChecked, multipleAmountValue, secondaryAttribute1,
         secondaryAttribute2, tertiaryAttribute1, tertiaryAttribute2, consumeAmountValue,
         isAutoSellEnabled)
};

struct DragonSoulAutoSetting {
  int32_t quality = 0;
  bool isEnable1 = false, isEnableCombination = false, isPowerUpChecked = false,
       isPowerUpCheckedAnd = false, isPowerUpCheckedOr = false, isAccerlationChecked = false;
  int32_t secondaryAttribute1 = 0, tertiaryAttribute1 = 0, MainSoulSkillIndex = 0;
  bool isAutoSellEnabled = false;
  FIELDS(quality, isEnable1, isEnableCombination, isPowerUpChecked, isPowerUpCheckedAnd,
         isPowerUpCheckedOr, isAccerlationChecked, secondaryAttribute1, tertiaryAttribute1,
         MainSoulSkillIndex, isAutoSellEnabled)
};

struct DungeonAutoSetting {
  // The preferred bonuses, the best first.
  int32_t bonusPreference1 = 0, bonusPreference2 = 0, bonusPreference3 = 0, bonusPreference4 = 0,
          bonusPreference5 = 0;
  bool isAutoEnabled = false;
  FIELDS(bonusPreference1, bonusPreference2, bonusPreference3, bonusPreference4, bonusPreference5,
         isAutoEnabled)
};

struct TreasureAutoSetting {
  int32_t quality = 0;
  bool isEnable1 = false, isEnableCombination = false, isPowerUpChecked = false,
       isPowerUpCheckedAnd = false, isPowerUpCheckedOr = false, isAccerlationChecked = false;
  int32_t secondaryAttribute1 = 0, tertiaryAttribute1 = 0, skillIndex = 0;
  FIELDS(quality, isEnable1, isEnableCombination, isPowerUpChecked, isPowerUpCheckedAnd,
         isPowerUpCheckedOr, isAccerlationChecked, secondaryAttribute1, tertiaryAttribute1,
         skillIndex)
};

struct GameSettingData {
  bool music = true, soundEffect = true, HD = false, highFrameRate = true, IsShowWrapBadge = false;
  bool IsCheckUtrNotice = false;                         // don't ask again before buying a dragon
  bool IsFairyTenGoSea = false, IsFairyTenGift = false;  // ten at a time
  bool IsSkipAnimationSelectInCallGenie = false;
  bool SkipsWarIntroduction = false;
  bool AwaitsFlightSpoils = false;  // a flight has begun, and its pieces may not be drawn yet
  // A summoned special boss stays on the battlefield until the server has counted so many kills.
  int64_t SpecialBossStaysUntilKill = 0;
  // The ids of waiting pieces whose question the player has closed.
  List<std::string> SeenPieces = kEmpty;
  // Days of the month on which the pop-ups last showed.
  int32_t FirstPackDay = 0, SevenDaySigninDay = 0;
  std::string HonourClaimDate;  // of the guild war's honour reward, as yyyy-MM-dd
  // No reward of the check-in is left before this time.
  int64_t CheckInDoneUntil = 0;
  List<int32_t> UnlockIds = kEmpty;  // of an older version, taken over at start
  Own<::DungeonAutoSetting> DungeonAutoSetting = New<::DungeonAutoSetting>();
  Own<::ChestAutoSetting> ChestAutoSetting = New<::ChestAutoSetting>();
  Own<::DragonSoulAutoSetting> DragonSoulAutoSetting = New<::DragonSoulAutoSetting>();
  // Reports made, by local date as yyyy-MM-dd; only today's entry stays.
  Map<std::string, int32_t> DailyReportDict = kEmpty;
  Map<std::string, bool> DailyDungeonAuto = kEmpty;          // keyed in the same way
  Map<std::string, std::string> SilencedQuestions = kEmpty;  // the dates until whose end they are
  Map<std::string, int64_t> AgreedPrices = kEmpty;           // the highest that each of them covers
  Map<std::string, bool> TickedBoxes = kEmpty;               // see DataManager::SetNoReminded
  Own<TreasureAutoSetting> treasureAutoSetting = New<TreasureAutoSetting>();
  FIELDS(SkipsWarIntroduction, music, soundEffect, HD, highFrameRate, IsShowWrapBadge,
         IsCheckUtrNotice, IsFairyTenGoSea, IsFairyTenGift, IsSkipAnimationSelectInCallGenie,
         FirstPackDay, SevenDaySigninDay, HonourClaimDate, CheckInDoneUntil, UnlockIds,
         DungeonAutoSetting, ChestAutoSetting, DragonSoulAutoSetting, DailyReportDict,
         DailyDungeonAuto, SilencedQuestions, AgreedPrices, TickedBoxes, treasureAutoSetting,
         AwaitsFlightSpoils, SpecialBossStaysUntilKill, SeenPieces)

  int FramesPerSecond() const { return highFrameRate ? 60 : 30; }
};

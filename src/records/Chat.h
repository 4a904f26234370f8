#pragma once

#include "engine/base/Reflect.h"

constexpr const char *kWorldRoomId = "0", *kSystemRoomId = "system";
constexpr size_t kLongestChatText = 80;  // in UTF-16 units

// The values of `MsgType`, with what `MsgContent` holds for each system text.
enum class ChatMessageType : int32_t {
  Written = 0,
  CardBought = 1,
  CardShown = 2,
  EquipmentDrawn = 101,  // a text, a comma and the id of a DragonQualityConfig row
  Promotion = 102,       // the id of a LevelTaskConfig row
  FairyWon = 103,        // the id of a TalentConfig row
  DragonCaptured = 104,  // the id of a DragonGenieConfig row
  GrandPrize = 105,
  DragonKingCalled = 106,
  Notice = 107,  // the text itself
};

struct ChatMessageItem {
  int32_t Id = 0;
  std::string RoomId;      // "0" the world, "system", or a guild
  int32_t MsgType = 0;     // a ChatMessageType
  int32_t Privilege = 0;   // the card of type 1: 701, 702, 711, 712 or 713
  std::string MsgContent;  // text, name of an emoji, or argument of a system text
  int64_t MsgTime = 0;     // Unix seconds
  std::string MsgSender;   // role id
  std::string SenderName;
  int32_t SenderLevelTaskId = 0, RoleType = 0, Avatar = 0, Outward = 0, AvatarFrame = 0, Bubble = 0,
          Title = 0, Stage = 0;
  FIELDS(Id, RoomId, MsgType, Privilege, MsgContent, MsgTime, MsgSender, SenderName,
         SenderLevelTaskId, RoleType, Avatar, Outward, AvatarFrame, Bubble, Title, Stage)
};

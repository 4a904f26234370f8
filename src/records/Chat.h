#pragma once

#include "engine/base/Reflect.h"

struct ChatMessageItem {
  int32_t Id = 0;
  std::string RoomId;      // "0" the world, "system", or a guild
  int32_t MsgType = 0;     // 0 text or emoji, 1 and 2 privilege cards, 101 to 107 system texts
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

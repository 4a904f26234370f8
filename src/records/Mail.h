#pragma once

#include "engine/base/Reflect.h"

struct AssertUpdate;

struct EmailData {
  std::string Id, RoleId, Title, Content;
  int64_t CreatedTime = 0, ExpirationTime = 0;
  int32_t Type = 0;
  List<Ptr<AssertUpdate>> Props;  // attachments
  int32_t IsReceive = 0;          // 1 when the attachments are taken
  int32_t IsRead = 0;
  std::string FromManagerName;
  FIELDS(Id, RoleId, Title, Content, CreatedTime, ExpirationTime, Type, Props, IsReceive, IsRead,
         FromManagerName)
};

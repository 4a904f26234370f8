#pragma once

#include "engine/base/Reflect.h"

struct EmptyPacket {
  FIELDS()
};

struct BasePacket : EmptyPacket {
  // "Login", "GameMain", "ResCollection", "Chat" or "HeartCheck". In a push, the push's name.
  std::string Event;
  std::string UniqueId;
  // A new GUID for every packet; the reply carries the same, a push none.
  std::string UniqueRandomId;
  int32_t UserId = 0;
  int64_t Timestamp = 0;  // milliseconds since 1970 UTC
  std::string Token;      // empty in client packets; the reply to a login may carry one
  FIELDS_OF(EmptyPacket, Event, UniqueId, UniqueRandomId, UserId, Timestamp, Token)
};

struct GameMainPacket : BasePacket {
  std::string Cmd;
  std::string Param;  // the arguments joined with ","
  FIELDS_OF(BasePacket, Cmd, Param)
};

struct ResCollectionPacket : GameMainPacket {
  FIELDS_OF(GameMainPacket)
};

struct GameChatPacket : BasePacket {
  std::string RoomId, Content;
  FIELDS_OF(BasePacket, RoomId, Content)
};

struct HeartCheckPacket : BasePacket {
  FIELDS_OF(BasePacket)
};

struct LoginPacket : BasePacket {
  std::string Idfa;  // the per-install identifier
  std::string IMEI, AndroidId, AppVersionCode, AppVersionName, SysVersionCode, SysVersionName,
      Language, ScreenSize, Campaign, PackageName, AdvertisingId, NetType, PhoneMnc, Platform,
      DeviceIdentifier, DeviceModel, DeviceName, Account, Password, ServerId;
  std::string AccessToken;  // from the account service
  FIELDS_OF(BasePacket, Idfa, IMEI, AndroidId, AppVersionCode, AppVersionName, SysVersionCode,
            SysVersionName, Language, ScreenSize, Campaign, PackageName, AdvertisingId, NetType,
            PhoneMnc, Platform, DeviceIdentifier, DeviceModel, DeviceName, Account, Password,
            ServerId, AccessToken)
};

struct ReconnectPacket : BasePacket {
  std::string RoleId, SessionId;
  FIELDS_OF(BasePacket, RoleId, SessionId)
};

struct Response : BasePacket {
  int32_t ResultCode = 0;  // 200 success; 0 fails every pending request
  std::string Message;
  FIELDS_OF(BasePacket, ResultCode, Message)
};

template <class T>
struct ResponsePacket : Response {
  T Data{};
  FIELDS_OF(Response, Data)
};

// Sets the event, a new id and the current time.
void StampPacket(BasePacket& packet, const std::string& event);

template <class Packet>
Packet NewPacket(const std::string& event) {
  Packet packet;
  StampPacket(packet, event);
  return packet;
}

// Returns the packet's text for the log, without passwords, tokens and session ids.
std::string MaskSecrets(std::string packet);

/*
 * Describes login and session records for the publisher's services, along with replies that share
 * one envelope, JsResponse, around a payload of varying type.
 */
#pragma once

#include "engine/base/Reflect.h"

struct JsShareConfig;

struct SDKUser {
  std::string channel_id, uid, username, token, message, game_id, user_token, time, sign, res_msg;
  FIELDS(channel_id, uid, username, token, message, game_id, user_token, time, sign, res_msg)
};

struct ZEPSession {
  std::string accessToken, verifyToken, email, userId, loginType, userName;
  FIELDS(accessToken, verifyToken, email, userId, loginType, userName)
};

// Several defaults are the text "null" and not an empty string, so a check for emptiness doesn't
// find those fields when they were never filled in.
struct TorvinLoginData {
  std::string app_id = "20002", access_token, address = "null", avatar, birthday = "null",
              country = "null", device_id, email;
  int32_t first_login = 0;
  std::string fullname = "null", gender = "null", login_type, phone = "null",
              registered_date = "null";
  bool require_update_password = false;
  std::string social_account_id, status = "unactive", user_id;
  std::string username;  // the session's userName
  std::string verify_token;
  FIELDS(app_id, access_token, address, avatar, birthday, country, device_id, email, first_login,
         fullname, gender, login_type, phone, registered_date, require_update_password,
         social_account_id, status, user_id, username, verify_token)
};

// The payload is held by value, so it exists even when a call failed. Until a reply is read,
// resultCode is 0, which doesn't count as success.
template <class T>
struct JsResponse {
  int32_t resultCode = 0;  // 1 means success
  std::string message;
  T data;
  FIELDS(resultCode, message, data)
};

// The empty field list lets it serve as a payload without data.
struct JsVoid {
  FIELDS()
};

struct JsInitData {
  Ptr<JsShareConfig> share_config;
  FIELDS(share_config)
};

struct JsShareConfig {
  std::string title, img;
  FIELDS(title, img)
};

struct JsSubscribeData {
  List<std::string> accessIds;  // templates that the player agreed to
  FIELDS(accessIds)
};

#pragma once

#include "engine/base/Reflect.h"
#include "records/Identity.h"

struct ServereData;

// The code with which the built-in account service refuses a name that it doesn't know.
constexpr int32_t kUnknownAccount = 404;

struct LoginData {
  std::string app_id, account, password, device_model, email;
  std::string login_type = "1";
  std::string token, account_id, open_id, channel_id, version, game_id;
  FIELDS(app_id, account, password, device_model, email, login_type, token, account_id, open_id,
         channel_id, version, game_id)
};

struct UserLoginData {
  Identity uid;
  std::string access_token;  // for the login packet
  std::string server_id;     // where the account played last; for a new one, where it should start
  std::string server_name;
  int32_t is_new = 0;  // 1 for an account just created
  std::string url;     // host name or dotted address
  int32_t port = 0;
  std::string server_status;
  std::string pay_status;  // "2" hides the purchase entrance
  std::string third_id;
  FIELDS(uid, access_token, server_id, server_name, is_new, url, port, server_status, pay_status,
         third_id)
};

struct ServerMessageData {
  List<Ptr<ServereData>> my_server_list;  // where the account has a role
  List<Ptr<ServereData>> server_list;
  Ptr<ServereData> last_login_server;  // may be absent
  FIELDS(my_server_list, server_list, last_login_server)
};

struct ServereData {
  std::string server_name, server_id, url, port, server_status, online_at;
  std::string group_name;  // district
  std::string pay_status;
  FIELDS(server_name, server_id, url, port, server_status, online_at, group_name, pay_status)
};

struct AnnouncementData {
  std::string type, tag, title, content, start_time, channel_flags, sort;
  FIELDS(type, tag, title, content, start_time, channel_flags, sort)
};

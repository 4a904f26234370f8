#include "records/Profile.h"

std::string RoleDetailInfoData::ShowRoleId() const {
  constexpr std::string_view kRobot = "robot";
  size_t found = RoleId.find(kRobot);
  return found == std::string::npos ? RoleId : RoleId.substr(found + kRobot.size());
}

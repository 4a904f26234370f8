#include "features/privileges/PrivilegeLine.h"

#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Privileges.h"

COMPONENT_SOURCE(PrivilegeLine)

std::vector<std::string> DescribePrivileges(int32_t card, size_t from) {
  std::vector<std::string> sentences;
  auto privileges = Cards::PrivilegesOf(card);
  for (size_t position = from; position < privileges.size(); ++position) {
    auto& row = *privileges[position];
    if (row.Privilege == Cards::kDailyReward) continue;
    auto pattern = Utils::TextOf("PrivilegeConfig", row.Privilege, "_privilege_desc");
    sentences.push_back(Format(pattern, TextAt(row.Value, 1)));
  }
  return sentences;
}

#include "features/privileges/PrivilegeLine.h"

#include "foundation/config/Shop.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "records/Lookup.h"
#include "records/Privileges.h"

COMPONENT_SOURCE(PrivilegeLine)

std::vector<std::string> DescribePrivileges(int32_t card, size_t from, int32_t replacedCard) {
  std::vector<std::string> sentences;
  auto privileges = Cards::PrivilegesOf(card), replaced = Cards::PrivilegesOf(replacedCard);
  for (size_t position = from; position < privileges.size(); ++position) {
    auto& row = *privileges[position];
    if (row.Privilege == Cards::kDailyReward) continue;
    auto pattern = Utils::TextOf("PrivilegeConfig", row.Privilege, "_privilege_desc");
    std::string sentence = Format(pattern, TextAt(row.Value, 1));
    for (auto& known : replaced)
      if (known->Privilege == row.Privilege && known->Value != row.Value)
        sentence = Localize("Privileges/in_place_of", sentence, TextAt(known->Value, 1));
    sentences.push_back(sentence);
  }
  return sentences;
}

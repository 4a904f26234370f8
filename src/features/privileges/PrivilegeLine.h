#pragma once

#include <string>
#include <vector>

#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

// One of the things that a card gives: a row of the view <PrivilegeList/>.
class PrivilegeLine : public ElementHost {
  COMPONENT(PrivilegeLine, ElementHost)
 public:
  void Show(const std::string& sentence) { text->SetText(sentence); }

 private:
  Element<Text> text{this, "text"};
};

// A sentence for each of a card's privileges but its daily reward, from that position on. What a
// replaced card gives already is named, too.
std::vector<std::string> DescribePrivileges(int32_t card, size_t from = 0,
                                            int32_t replacedCard = 0);

#pragma once

#include <string>
#include <vector>

#include "engine/base/Shared.h"
#include "engine/ui/Element.h"

struct DragonSoulAttributeInfo;
enum class BonusTypeEnum : int32_t;

// What a set of parts adds up to: sixteen attributes, and a line for each of up to four skills.
// View files write <PartsOverview/>.
class AttributeOverview : public ElementHost {
  COMPONENT(AttributeOverview, ElementHost)
 public:
  struct SkillLine {
    std::string name, effect;
    int32_t level = 0;
  };

  // Without a record every attribute is 0.
  void Show(const Ptr<DragonSoulAttributeInfo>& sums, const std::vector<SkillLine>& skills);

  // The first four types of BonusTypeEnum are plain numbers, the other twelve percentages.
  static std::string ValueText(const Ptr<DragonSoulAttributeInfo>& sums, BonusTypeEnum type);

 private:
  Element<Node> skillBox{this, "skillBox"};
};

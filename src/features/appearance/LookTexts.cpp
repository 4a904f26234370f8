#include "features/appearance/LookTexts.h"

#include "data/AppearanceHandler.h"
#include "data/DataManager.h"
#include "engine/base/Calendar.h"
#include "engine/base/Time.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Items.h"
#include "foundation/utils/Localize.h"
#include "foundation/utils/Lookups.h"
#include "foundation/utils/Markup.h"
#include "foundation/utils/Numbers.h"
#include "foundation/utils/Times.h"
#include "records/Appearance.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/fights/Attributes.h"

namespace Looks {
namespace {

constexpr const char* kNextLevelColor = "B4EC7C";

std::string DescribeBonusValue(const Bonus& bonus) {
  return bonus.IsFraction() ? FloatExtensions::ToPercentage(bonus.value)
                            : std::to_string(WholePart(bonus.value));
}

// The descriptions write a line break as a backslash and an "n".
std::string WithLineBreaks(std::string text) {
  for (size_t at; (at = text.find("\\n")) != text.npos;) text.replace(at, 2, "\n");
  return text;
}

}  // namespace

std::string DescribeEffect(const AppearanceConfig& row) {
  auto description =
      Texts::Find("AppearanceConfig", std::to_string(row.Id) + "_appearance_unlock_desc");
  if (!description) return "";
  bool isOwned = AppearanceHandler::CheckIsUnLock(row);
  auto base = BonusAt(row, 1);
  if (!base) return isOwned ? "" : WithLineBreaks(*description);

  std::string name = Utils::GetAttributeName2(BonusTypeEnum(base->attribute));
  if (!isOwned)
    return Format(WithLineBreaks(*description), Utils::GainText(name, DescribeBonusValue(*base)));

  auto look = Player().AppearanceUnlockDict.Get(row.Id);
  auto valueAfter = [&](int32_t upgrades) {
    return look && !name.empty() ? DescribeBonusValue(*BonusAt(row, look->Level + upgrades)) : "";
  };
  std::string now = valueAfter(0), next = valueAfter(1);
  std::string gain = now.empty() ? name : Utils::GainText(name, now);
  if (next == now) return gain;  // titles have no levels
  next = Localize("Common/in_brackets", Utils::GainText(Localize("Common/next_level"), next));
  return gain + "\n" + Colored(kNextLevelColor, next);
}

std::string DescribeDaysLeft(const AppearanceConfig& row, const char* key) {
  auto look = Player().AppearanceUnlockDict.Get(row.Id);
  if (!look || row.LastTime < 1) return "";
  if (look->OverTime < 1) return Localize(key, row.LastTime);
  if (look->OverTime <= Time::UnixSeconds()) return "";
  return Localize(key, Utils::GetDaysInterval(look->OverTime - 1) + 1);
}

}  // namespace Looks

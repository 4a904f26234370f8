#pragma once

#include <string>

#include "engine/base/EventBus.h"
#include "engine/base/Shared.h"
#include "records/growth/DragonSoul.h"

class Image;
class Text;
struct DragonSoulAutoSetting;

// What the screens of the dragon soul share.
namespace Souls {

using Part = Ptr<DragonSoulItemData>;

// What has become of the pending part.
enum class Outcome { LeftPending, FirstEquipped, Equipped, Sold };

// The value of EVENT_PURCHASE_RIGHT_CARD for the card that doubles the speed.
constexpr int32_t kLifelongCard = 2;

// The player's dragon soul, or an empty one until the server has sent it.
const DragonSoulData& Owned();
Part WornPart(int32_t type);
const DragonSoulAutoSetting& AutoSetting();

std::string PartName(const DragonSoulItemData& part);
std::string QualityName(int32_t quality);
std::string SkillName(int32_t skillId);
std::string SkillEffect(const DragonSoulSkillConfig& skill, int32_t level);
// Returns an empty text for a type that the tables don't know.
std::string AttributeName(int32_t type);
std::string AttributeValueText(const DragonSoulAttributeData& attribute);  // "+12" or "+5%"

// These leave out whatever the tables lack.
void ShowPartIcon(DragonSoulItemData& part, Image* icon, Image* frame);
void PaintByQuality(Text* text, int32_t quality);

}  // namespace Souls

namespace GameEventDef {

EVENT(EVENT_DRAGON_SOUL_EVENT_OPEN_ACTION, Souls::Outcome)
EVENT(EVENT_DRAGON_SOUL_EVENT_AUTO_ACTION)
EVENT(EVENT_DRAGON_SOUL_TAB_ENABLE, bool)  // whether it is shown
EVENT(EVENT_DRAGON_SOUL_NEW_CREATED, Ptr<DragonSoulItemData>)

}  // namespace GameEventDef

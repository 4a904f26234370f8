#pragma once

#include <string>

#include "records/modes/TreasureMine.h"

class Image;
struct TreasureAutoSetting;

// What the screens of the treasure mine share.
namespace Mine {

using Part = Ptr<TreasureData::TreasurePart>;
using DigResult = Ptr<TreasureData::TreasureExcavatorResult>;

// The player's mine, or an empty one until the server has sent it.
const TreasureData::TreasureData& Owned();
// The found part that the next keep or discard is about, or none.
Part PendingPart();
// Returns whether that is the given part, also after the server has sent the mine anew.
bool IsPending(const Part& part);
const TreasureAutoSetting& AutoSetting();

// These leave out whatever the tables lack.
std::string SlotName(int32_t configId);
std::string PartName(TreasureData::TreasurePart& part);
std::string SkillName(int32_t skillId);
void ShowPartIcon(TreasureData::TreasurePart& part, Image* icon, Image* frame = nullptr);

std::string AttributeValueText(const TreasureData::TreasureAttribute& attribute);  // "+12", "+5%"

}  // namespace Mine

#pragma once

#include <string>

#include "engine/base/EventBus.h"
#include "records/growth/Goddess.h"

namespace GameEventDef {

EVENT(EVENT_FAIRY_FRFRESH)

}  // namespace GameEventDef

// What the goddesses' screens share: the order of the collection, and its texts.
namespace Goddesses {

// The player's record, or an empty one if the server has sent none.
const FairyData& Stored();
// Those who have joined, by quality and then by favour; after them the others, by id.
std::vector<Ptr<GoddessConfig>> InCollectionOrder();

std::string NameOf(int32_t goddessId);
// Both are empty for what the texts don't know.
std::string AttributeName(int32_t type);
std::string StageName(int32_t levelRowId);

// "Dodge +4.5%"
std::string AttributeText(int32_t type, float fraction);
std::string FirstTalentText(const GoddessConfig& row, int32_t stage);
std::string SecondTalentText(const GoddessConfig& row, int32_t stage);

}  // namespace Goddesses

#pragma once

#include <string>
#include <vector>

#include "engine/base/Shared.h"

struct TalentCollectionConfig;
struct TalentConfig;

// What several of the talents' screens need.
namespace Talents {

// The rows of the talents that the player has an entry for, as a list that may be sorted.
std::vector<Ptr<TalentConfig>> ListRows();
// Orders by quality, then by id, the higher first.
bool IsRarer(const TalentConfig& one, const TalentConfig& other);

std::string NameOf(int32_t talentId);
std::string SkillNameOf(int32_t talentId);
std::string CollectionNameOf(int32_t collectionId);  // empty when there is no such text
// Returns an empty text unless the skill has one or two values.
std::string DescribeSkill(const TalentConfig& row, float first, float second);
// "Attack +12.5%"
std::string DescribeBonus(const TalentCollectionConfig& row, float bonus);
// What the table promises for a level.
float GetPromisedBonus(const TalentCollectionConfig& row, int32_t level);

// Asks the server for all talents anew.
void Reload();

}  // namespace Talents

/*
 * Draws random indexes by weight and finds texts and rows in the config tables. The attribute
 * names start from a bonus type, for which FindRowOfType goes through the table row by row.
 */
#include "foundation/utils/Lookups.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Random.h"
#include "engine/base/Texts.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Dragons.h"
#include "foundation/config/Items.h"

std::vector<size_t> Utils::DrawByWeight(int32_t count, const List<float>& weights) {
  std::vector<size_t> drawn, left(weights.size());
  std::iota(left.begin(), left.end(), 0);
  float total = std::accumulate(weights.begin(), weights.end(), 0.f);
  for (; count > 0; --count) {
    // Walks along the weights until their sum reaches a random point: with weights 1 and 3 and the
    // point 2.5, the sums are 1 and 4, so index 1 is drawn.
    float wanted = Random::Range(0.f, total), sum = 0;
    auto place = std::find_if(left.begin(), left.end(),
                              [&](size_t each) { return (sum += weights[each]) >= wanted; });
    // The turn is used up all the same, so fewer than `count` may come back. This also ends the
    // draws once `left` is empty.
    if (place == left.end()) continue;  // lost to rounding
    // The total has to match the weights still in `left`; otherwise later points would often lie
    // beyond their sum.
    total -= weights[*place];
    drawn.push_back(*place);
    left.erase(place);
  }
  return drawn;
}

namespace {

// Returns the first row with this type in the column, or none.
template <class Row>
Ptr<Row> FindRowOfType(BonusTypeEnum Row::* column, BonusTypeEnum type) {
  for (auto& row : ConfigManager::Instance().GetList<Row>())
    if (row.Get()->*column == type) return row;
  return nullptr;
}

}  // namespace

std::string Utils::TextOf(const char* table, int32_t id, const char* ending) {
  return Texts::Get(table, std::to_string(id) + ending);
}

std::string Utils::GetAttributeName(BonusTypeEnum type) {
  // The name comes straight from the row, not from the text tables as in GetAttributeName2.
  return FindRowOfType(&DragonAttributeEntryConfig::BonusType, type)->ComnonName;
}

std::string Utils::GetAttributeName2(BonusTypeEnum type) {
  auto row = FindRowOfType(&AttributeIconConfig::AttributeType, type);
  return row ? TextOf("AttributeIconConfig", row->Id, "_attibute_icon") : "";
}

Ptr<DragonQualityConfig> Utils::GetQualityConfig(int32_t quality) {
  // The row ids start from 10000: quality 7 has the row 10007.
  return ConfigManager::Instance().Get<DragonQualityConfig>(quality + 10000);
}

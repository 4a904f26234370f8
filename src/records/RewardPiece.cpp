/*
 * Turns an item's list of texts into a piece of equipment by position: the first seven give its
 * id, quality, level and four base values, and up to two more give extra attributes.
 */
#include "records/RewardPiece.h"

#include <stdexcept>

#include "engine/base/Utf8.h"
#include "foundation/config/Items.h"
#include "records/Equipment.h"

namespace {

// Text that doesn't parse as the requested type throws, so a bad row can't pass for a piece with
// zeros.
template <class Number>
Number ParseRowNumber(std::string_view text) {
  Number number = 0;
  if (!Utf8::ParseNumber(text, number))
    throw std::invalid_argument("an equipment row has no number in " + std::string(text));
  return number;
}

}  // namespace

// Each value is "key:number". Only the extra attributes use the key, as their index.
Ptr<EquipmentData> PieceOfItem(const PropsConfig& item) {
  const List<std::string>& values = item.Value;
  // Without a colon, find returns npos: keyAt then takes the whole text, and so does numberAt,
  // because npos + 1 wraps to 0. "7:0.15" gives the key 7 and the number 0.15.
  auto keyAt = [&](size_t index) { return values[index].substr(0, values[index].find(':')); };
  auto numberAt = [&](size_t index) { return values[index].substr(values[index].find(':') + 1); };
  auto piece = New<EquipmentData>();
  piece->ConfigId = ParseRowNumber<int32_t>(numberAt(0));
  piece->Quality = ParseRowNumber<int32_t>(numberAt(1));
  piece->Level = ParseRowNumber<int32_t>(numberAt(2));
  piece->Attack = ParseRowNumber<int32_t>(numberAt(3));
  piece->Hp = ParseRowNumber<int32_t>(numberAt(4));
  piece->Defense = ParseRowNumber<int32_t>(numberAt(5));
  piece->Speed = ParseRowNumber<int32_t>(numberAt(6));
  if (values.size() > 7) {
    piece->SecondaryIndex = ParseRowNumber<int32_t>(keyAt(7));
    piece->SecondaryValue = ParseRowNumber<float>(numberAt(7));
  }
  if (values.size() > 8) {
    piece->TertiaryIndex = ParseRowNumber<int32_t>(keyAt(8));
    piece->TertiaryValue = ParseRowNumber<float>(numberAt(8));
  }
  return piece;
}

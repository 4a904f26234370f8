/*
 * Decides whether a forged piece is worth asking about. Quality is checked first, and then the two
 * attribute filters and the gain in strength are combined as the settings say.
 */
#include "field/forge/AutoFilter.h"

#include "records/Equipment.h"
#include "records/Settings.h"

namespace {

// A filter's 0 accepts any attribute; its k accepts the attribute with index k - 1.
bool MatchesFilter(int32_t wanted, int32_t index) { return wanted == 0 || wanted == index + 1; }

bool HasAttributes(const EquipmentData& piece, const ChestAutoSetting& setting) {
  // Both attributes of a set must match: secondary 2 with tertiary 0 accepts a SecondaryIndex of 1
  // and any tertiary.
  bool first = MatchesFilter(setting.secondaryAttribute1, piece.SecondaryIndex) &&
               MatchesFilter(setting.tertiaryAttribute1, piece.TertiaryIndex);
  bool second = MatchesFilter(setting.secondaryAttribute2, piece.SecondaryIndex) &&
                MatchesFilter(setting.tertiaryAttribute2, piece.TertiaryIndex);
  // With no set enabled there is no wish, so any attributes fit.
  if (!setting.isEnable1 && !setting.isEnable2) return true;
  return (setting.isEnable1 && first) || (setting.isEnable2 && second);
}

}  // namespace

bool IsWanted(const EquipmentData& piece, const ChestAutoSetting& setting, int64_t rivalsGain) {
  if (piece.Quality <= setting.quality) return false;
  bool fits = HasAttributes(piece, setting), stronger = piece.BattleValue > rivalsGain;
  if (!setting.isPowerUpChecked) return fits;
  bool both = setting.isPowerUpCheckedAnd, either = setting.isPowerUpCheckedOr;
  // Unless exactly one of "and" and "or" is ticked, strength alone decides.
  if (both == either) return stronger;
  return both ? stronger && fits : stronger || fits;
}

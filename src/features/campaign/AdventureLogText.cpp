/*
 * Turns one action of a fight into a line of segments, each made from the template of a TextConfig
 * row and a pause. GetTextToString sends the actions of companions to DescribeCompanion and the
 * others to DescribeBlow. These choose the clauses by the action's flags and take the row numbers
 * from the table of the side concerned. GetCompanionText and GetUserText then decide by the row
 * number alone which names and values go in, so the tables and the switches have to agree.
 */
#include "features/campaign/AdventureLogText.h"

#include <utility>

#include "engine/base/Utf8.h"
#include "foundation/config/Progress.h"
#include "foundation/utils/Localize.h"
#include "records/Battle.h"
#include "records/Lookup.h"

namespace {

constexpr int32_t kLeftSide = 1, kRightSide = 2;

// The rows that tell of one side.
struct LogRows {
  int32_t usesSkill, takesEffect, hits, hitsHard, heals, marker, isStunned, wins;
};
// An opponent's row is the player's plus 7, except for `wins` with 15 and 16. The numbers serve as
// case labels below, so they must stay constant and distinct within each switch.
constexpr LogRows kPlayerRows{1, 2, 3, 4, 5, 6, 7, 15}, kOpponentRows{8, 9, 10, 11, 12, 13, 14, 16};

// Any SelfId other than 1 counts as the opponent's.
const LogRows& RowsOfActor(const BattleDetail& action) {
  return action.SelfId == kLeftSide ? kPlayerRows : kOpponentRows;
}

// Serves the clauses whose subject is the fighter acted upon, such as a dodge or a stun.
const LogRows& RowsOfOther(const BattleDetail& action) {
  return action.SelfId == kLeftSide ? kOpponentRows : kPlayerRows;
}

// A row's template takes so many of the row's colours first, then the values.
template <size_t Colours, class... Values>
std::string Segment(int32_t rowId, const Values&... values) {
  auto& row = Lookup<TextConfig>(rowId);
  // A missing row gives no pause either, so the line shows no gap where the segment would have
  // been.
  if (!row) return "";
  std::string key = Format("TextConfig/{0}_text_content", rowId);
  // The index sequence unfolds into one TextAt call per colour, counted from 1. With three
  // colours, the template receives colours 1, 2 and 3 and after them the values, so a wrong count
  // would shift every value to another place.
  auto fill = [&]<size_t... Place>(std::index_sequence<Place...>) {
    return Localize(key, TextAt(row->TextColour, int32_t(Place) + 1)..., values...);
  };
  return fill(std::make_index_sequence<Colours>()) + Localize("Adventure/log_pause");
}

// `what` is "name" or "skill_name". The server may know companions that these tables don't.
std::string CompanionText(const BattleDetail& action, const char* what) {
  auto text =
      action.Talent
          ? Texts::Find("TalentConfig", Format("{0}_talent_{1}", action.Talent->talentId, what))
          : Texts::Find("DragonGenie", Format("{0}_dragon_genie_{1}", action.GenieId, what));
  return text.value_or("?");
}

// Every segment ends with a pause, the last one without a use.
std::string TrimLine(std::string_view line) {
  // The pause is removed before trimming, because a pause that ends in a space would no longer
  // match afterwards.
  std::string pause = Localize("Adventure/log_pause");
  if (line.ends_with(pause)) line.remove_suffix(pause.size());
  return std::string(Utf8::Trim(line));
}

}  // namespace

AdventureLogText::AdventureLogText(std::string playerName, std::string targetName)
    : player(std::move(playerName)), target(std::move(targetName)) {}

std::string AdventureLogText::GetTextToString(const BattleDetail& action) const {
  // The life that a gifted talent costs its owner is no blow.
  if (action.GiftedId != 0 && action.TargetId == action.SelfId && action.Damage > 0) return "";
  // A talent or a genie marks the action as a companion's; if both are set, CompanionText names
  // the talent.
  bool isCompanion = action.Talent || action.GenieId != 0;
  return TrimLine(isCompanion ? DescribeCompanion(action) : DescribeBlow(action));
}

std::string AdventureLogText::DescribeCompanion(const BattleDetail& action) const {
  const LogRows &own = RowsOfActor(action), &other = RowsOfOther(action);
  std::string line;
  // True when the companion acts on its own side. SelfId is reduced to 1 or 2 as in RowsOfActor,
  // so that 2 acting on 2 uses the opponent's own rows.
  if (action.TargetId == (action.SelfId == kLeftSide ? kLeftSide : kRightSide)) {
    line += GetCompanionText(action, own.usesSkill);
    // A recovery below 1 isn't worth a clause. A talent that doesn't heal is then described as
    // strengthening its owner, while a genie gets only the skill's name.
    if (action.HealthRecovery >= 1) {
      line += GetUserText(action, own.heals);
    } else if (action.Talent) {
      line += GetUserText(action, own.takesEffect, Localize("Adventure/log_stronger"));
    }
    return line;
  }
  // An action against the other side with no damage and neither flag gives an empty line.
  if (action.Damage >= 1) line += GetCompanionText(action, own.hits);
  if (action.IsPoison && action.Talent)
    line += GetUserText(action, other.takesEffect, Localize("Adventure/log_poisoned"));
  if (action.IsStun) line += GetUserText(action, other.isStunned);
  return line;
}

std::string AdventureLogText::DescribeBlow(const BattleDetail& action) const {
  const LogRows &own = RowsOfActor(action), &other = RowsOfOther(action);
  const std::pair<bool, const char*> markers[] = {{action.IsCounter, "Adventure/log_counter"},
                                                  {action.IsCombo, "Adventure/log_combo"},
                                                  {action.IsCrit, "Adventure/log_critical"},
                                                  {action.IsStun, "Adventure/log_stun"},
                                                  {action.IsPoison, "Adventure/log_poison"}};
  // Later clauses about the same fighter leave out the name.
  bool isPlayers = action.SelfId == kLeftSide;
  // Only the actor's name is blanked: when the player acts, `player` is empty and `target` stays,
  // so that the clause still tells who was hit.
  const AdventureLogText unnamed(isPlayers ? "" : player, isPlayers ? target : "");
  std::string line;
  // The first clause names the actor, and later ones are trimmed because the blank name can leave
  // a space in front. A critical blow of the player thus gives row 6 with the name, then row 4
  // without it.
  auto addOwn = [&](int32_t row, const std::string& effect = "") {
    if (line.empty())
      line = GetUserText(action, row, effect);
    else
      line += Utf8::Trim(unnamed.GetUserText(action, row, effect));
  };
  // Several markers can apply to one blow, and they appear in the order of the array.
  for (auto [applies, key] : markers)
    if (applies) addOwn(own.marker, Localize(key));
  // Damage of 120 by the player uses row 4 when critical and row 3 otherwise.
  if (action.Damage >= 1) addOwn(action.IsCrit ? own.hitsHard : own.hits);
  if (action.HealthRecovery >= 1) addOwn(own.heals);
  // The subject changes to the other fighter here, so the full name is used again.
  if (action.IsMiss) line += GetUserText(action, other.marker, Localize("Adventure/log_dodge"));
  if (action.IsStun) line += GetUserText(action, other.isStunned);
  if (action.IsDeath) line += GetUserText(action, own.wins);
  return line;
}

std::string AdventureLogText::GetCompanionText(const BattleDetail& action, int32_t row) const {
  std::string name = CompanionText(action, "name");
  // The two rows for hits name the side that is struck; every other row gets the name of the skill
  // instead.
  switch (row) {
    case kPlayerRows.hits: return Segment<3>(row, name, target, action.Damage);
    case kOpponentRows.hits: return Segment<3>(row, name, player, action.Damage);
    default: return Segment<1>(row, name, CompanionText(action, "skill_name"));
  }
}

std::string AdventureLogText::GetUserText(const BattleDetail& action, int32_t row,
                                          const std::string& effect) const {
  switch (row) {
    case kPlayerRows.takesEffect:
    case kPlayerRows.marker: return Segment<1>(row, player, effect);
    case kPlayerRows.hits:
    case kPlayerRows.hitsHard: return Segment<3>(row, player, target, action.Damage);
    case kPlayerRows.heals: return Segment<1>(row, player, action.HealthRecovery);
    case kPlayerRows.isStunned: return Segment<1>(row, player);
    // The loser comes first and the winner second, here as well as in the opponent's row.
    case kPlayerRows.wins: return Segment<2>(row, target, player);
    case kOpponentRows.takesEffect:
    case kOpponentRows.marker: return Segment<1>(row, target, effect);
    case kOpponentRows.hits:
    case kOpponentRows.hitsHard: return Segment<3>(row, target, player, action.Damage);
    case kOpponentRows.heals: return Segment<2>(row, target, action.HealthRecovery);
    case kOpponentRows.isStunned: return Segment<1>(row, target);
    case kOpponentRows.wins: return Segment<2>(row, player, target);
    default: return "";
  }
}

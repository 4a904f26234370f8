#pragma once

#include <cstdint>
#include <string>

struct BattleDetail;

// Words the actions of a fight for the log, by the rows 1 to 16 of TextConfig.
class AdventureLogText {
 public:
  // Both names are shown as they are given, so they must be safe as markup.
  AdventureLogText(std::string playerName, std::string targetName);

  // Returns the action's segments, joined by commas. Some actions have none.
  std::string GetTextToString(const BattleDetail& action) const;

 private:
  std::string DescribeCompanion(const BattleDetail& action) const;
  std::string DescribeBlow(const BattleDetail& action) const;
  // Each returns the segment of a row, followed by a comma.
  std::string GetCompanionText(const BattleDetail& action, int32_t row) const;
  std::string GetUserText(const BattleDetail& action, int32_t row,
                          const std::string& effect = "") const;

  std::string player, target;
};

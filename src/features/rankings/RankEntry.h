#pragma once

#include <cstdint>
#include <string>

// A player's score as a ranking shows it. Who has none yet gets no text, and so no icon either.
struct RankScore {
  std::string text;

  RankScore() = default;
  RankScore(std::string text) : text(std::move(text)) {}
  RankScore(int64_t points);
};

// What a ranking shows of one player.
struct RankEntry {
  static constexpr int32_t kUnranked = -1;

  int32_t index = kUnranked;  // from 0; negative for a player who isn't ranked
  std::string place;          // when set, it is shown in place of the number
  std::string name, score;
  std::string level, server;  // further lines, left out when empty
  std::string roleId;         // whose profile a tap opens
  std::string serverId;       // only of a player on another server
  int32_t roleType = 0, avatar = 0, avatarFrame = 0, outward = 0, arms = 0;
  int32_t title = 0, stage = 0, dragonId = 0;
  const std::string& RowId() const { return roleId; }

  // Takes the name and the looks from any of the server's records that show a player.
  template <class Row>
  static RankEntry Of(const Row& row, int32_t index, RankScore score);
  // The own player, for replies that hold only the own place and score.
  static RankEntry Own(int32_t index = kUnranked, RankScore score = {});
};

template <class Row>
RankEntry RankEntry::Of(const Row& row, int32_t index, RankScore score) {
  RankEntry entry;
  entry.index = index;
  entry.score = std::move(score.text);
  entry.roleId = row.RoleId;
  if constexpr (requires { row.PlayerName; }) {
    entry.name = row.PlayerName;
  } else if constexpr (requires { row.RoleName; }) {
    entry.name = row.RoleName;
  } else {
    entry.name = row.Name;
  }
  if constexpr (requires { row.RoleType; }) {
    entry.roleType = row.RoleType;
  } else {
    entry.roleType = row.Type;
  }
  entry.avatar = row.Avatar;
  entry.avatarFrame = row.AvatarFrame;
  entry.outward = row.Outward;
  entry.arms = row.Arms;
  entry.title = row.Title;
  if constexpr (requires { row.Stage; }) entry.stage = row.Stage;
  if constexpr (requires { row.DragonId; }) entry.dragonId = row.DragonId;
  return entry;
}

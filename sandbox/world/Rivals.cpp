#include "sandbox/world/Rivals.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <optional>
#include <set>

#include "engine/base/Texts.h"
#include "engine/base/Utf8.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Ids.h"
#include "records/Appearance.h"
#include "records/Player.h"
#include "sandbox/Accounts.h"
#include "sandbox/Player.h"
#include "sandbox/Reply.h"
#include "sandbox/Sentence.h"
#include "sandbox/world/Calendar.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/SeededChance.h"
#include "sandbox/world/Unlocks.h"

namespace Sandbox {
namespace {

constexpr int kFirstRivalNumber = 901;
constexpr const char* kRivalNames[kRivalCount] = {
    "Pipkin",    "Wren",       "Mossy",     "Tadpole",  "Juniper", "小满",       "Bramble",
    "Otto",      "Clover",     "Finch",     "Hazelnut", "Marlow",  "SleepyFox",  "Tansy",
    "阿岚",      "Corwin",     "Poppy",     "Dunstan",  "Nettle",  "Ilse",       "Barnaby",
    "MoonMoth",  "Sorrel",     "Kestrel",   "Yara",     "青竹",    "Tobias",     "Emberly",
    "Rosalind",  "Odalys",     "IronAcorn", "Linnea",   "Garrick", "Saffron",    "Thorne",
    "云中鹤",    "Maribel",    "Caspian",   "Ottilie",  "Hollis",  "StormOtter", "Isolde",
    "Leofric",   "Zinnia",     "Ragna",     "星河",     "Evander", "Briony",     "Halvard",
    "Seraphine", "NightHeron", "Aldous",    "Freydis",  "Lucan",   "Morwenna",   "长风",
    "Oberon",    "Valka",      "Sunspear",  "Aurelia"};

// The rivals' levels are spread between these multiples of the pace. Only the foremost few are
// faster still, or a steady player would leave them all behind.
constexpr double kSlowest = 0.1, kFastest = 1.45, kLeadOfTheFirst = 0.1;

// `rank` runs from 0 to 1.
double SpeedOf(double rank) {
  return std::lerp(kSlowest, kFastest, rank) + kLeadOfTheFirst * std::pow(rank, 12);
}

// The level around which the rivals stand.
struct Pace {
  double Level = 0;
  int32_t OpenDay = 0;
  int32_t BestPlayersLevel = 0;  // on the morning of that day
  FIELDS(Level, OpenDay, BestPlayersLevel)

  std::optional<std::string> rivalsLanguage;  // none until they are made
  std::set<std::string> foreignRivalsMade;
};

// The levels end, but the rivals go on growing.
struct Mastery {
  float Bonus = 0;  // to all flat attributes
  FIELDS(Bonus)
};

PowerShare rivalsMastery([](Player& player, AttributeInfo& hero) {
  if (!IsRivalId(player.id)) return;
  float bonus = player.Own<Mastery>("Mastery").Bonus;
  for (auto* each : {&hero.AttackBonus, &hero.HpBonus, &hero.DefenseBonus, &hero.SpeedBonus})
    *each += bonus;
});

std::vector<std::function<void(Player&)>>& RivalShares() {
  static std::vector<std::function<void(Player&)>> shares;
  return shares;
}

double SteadyPlayersLevel(int32_t openDay) { return openDay ? 15 + 8.5 * std::sqrt(openDay) : 0; }

// The pace grows like a steady player. Overnight it catches up with a player who was faster, and
// goes ahead by as much as that player gained in the last sitting, unless that was long ago.
void AdvancePace(Server& server, Pace& pace, int32_t openDay) {
  constexpr int32_t kLongestLead = 10, kLongestBreak = 3;
  int32_t best = 0;
  for (Player* player : PlayersWithCharacters(server))
    best = std::max(best, player->data.GameData->Level);
  int32_t lead = openDay <= pace.OpenDay + kLongestBreak && pace.OpenDay > 0
                     ? std::min(best - pace.BestPlayersLevel, kLongestLead)
                     : 0;
  pace.Level += SteadyPlayersLevel(openDay) - SteadyPlayersLevel(pace.OpenDay);
  pace.Level = std::max<double>(pace.Level, best + lead);
  pace.BestPlayersLevel = best;
  pace.OpenDay = openDay;
  pace.rivalsLanguage.reset();
}

// The looks that a level allows: free ones, and from some level on also bought ones.
std::vector<int32_t> LooksOfLevel(Looks::Type type, int32_t level) {
  constexpr int32_t kBuyingLevel = 30;
  std::vector<int32_t> ids;
  for (auto& row : ConfigManager::Instance().GetList<AppearanceConfig>()) {
    int32_t needed = row->UnlockNeeds == Looks::kItems ? kBuyingLevel : 0;
    if (row->UnlockNeeds == Looks::kLevel) needed = Looks::NeededNumber(*row);
    bool isOffered = row->UnlockNeeds >= Looks::kNothing && row->UnlockNeeds <= Looks::kLevel;
    if (row->Type == type && isOffered && needed <= level) ids.push_back(row->Id);
  }
  return ids;
}

int32_t ChooseLook(Looks::Type type, int32_t level) {
  auto ids = LooksOfLevel(type, level);
  int32_t chosen = Random::Range(0, int32_t(ids.size()));
  return ids.empty() ? 0 : ids[chosen];
}

// Looks go by the level that the rival is meant for, so that a face stays the same as days pass.
void DressRival(Player& rival, int index) {
  SeededChance chance("looks " + rival.id);
  int32_t level = 2 * index;
  auto& data = rival.data;
  data.RoleType = Random::Range(10001, 10003);
  // Avatars go round, so that neighbours in a ranking don't share one.
  auto avatars = LooksOfLevel(Looks::kAvatar, level);
  if (!avatars.empty()) data.Avatar = avatars[size_t(index) % avatars.size()];
  data.AvatarFrame = ChooseLook(Looks::kFrame, level);
  data.Bubble = ChooseLook(Looks::kBubble, level);
  data.Arms = ChooseLook(Looks::kWeapon, level);
  if (Random::Value() < 0.2f) data.Title = ChooseLook(Looks::kTitle, level);
  // Most prefer an outfit of their own choice to that of their rank.
  if (Random::Value() < 0.75f) {
    data.Outward = ChooseLook(Looks::kOutfit, std::min(level + 1, data.GameData->Level));
    data.IsSelectOutward = true;
  }
}

struct ForeignSeat {
  int band, index;
};

std::optional<ForeignSeat> ReadForeignId(const std::string& id) {
  int32_t number = 0;
  if (id.size() != 8 || !Utf8::ParseNumber(id, number)) return {};
  ForeignSeat seat{number / 100 % 10, number % 100};
  if (number < 0 || seat.index >= kRivalCount || ForeignRivalId(seat.band, seat.index) != id)
    return {};
  return seat;
}

// Whoever has a guild has at least the level that opens guilds, also while the server is young. All
// rivals of other servers may stand in one.
double LevelOf(Player& rival, int index, double pace) {
  double level = pace * SpeedOf(double(index) / (kRivalCount - 1));
  if (!ReadForeignId(rival.id) && !HasOrHadGuild(rival, index)) return level;
  return std::max(level, UnlockLevelOf(Feature::Guild) + level / 8);
}

void MakeRival(Player& rival, int index, double pace) {
  SeededChance all(rival.id);  // what comes later doesn't depend on the number of shares
  rival.ResetData();
  rival.data.IsRoleInit = true;
  rival.data.Name = kRivalNames[index];
  constexpr double kBonusOfTwiceTheLevel = 4;
  int32_t lastLevel = ConfigManager::Instance().GetLastConfig<GameLevelConfig>()->Level;
  double level = LevelOf(rival, index, pace);
  PlaceAtLevel(rival, std::clamp(int32_t(level), 1, lastLevel));
  rival.Own<Mastery>("Mastery").Bonus =
      float(std::max(level / lastLevel - 1, 0.) * kBonusOfTwiceTheLevel);
  DressRival(rival, index);
  for (auto& add : RivalShares()) {
    SeededChance own(rival.id);
    add(rival);
  }
  UpdatePower(rival);
  // Only now, since what a rival wears is drawn by the name.
  rival.data.Name = Localized(kRivalNames[index]);
}

constexpr int kForeignServers = 4, kFirstForeignServer = 2;

Player& MakeForeignRival(Server& server, const std::string& id, ForeignSeat seat) {
  // So many that no two of these players share a name.
  constexpr const char* kPrefixes[] = {
      "Red",   "Iron",  "Star",  "Thorn",  "Frost",  "Amber", "Cloud", "Salt", "Night", "Rust",
      "Moss",  "Storm", "Ember", "Dusk",   "Silver", "Briar", "Coral", "Ash",  "River", "Sun",
      "Dawn",  "Oak",   "Snow",  "Copper", "Honey",  "Jade",  "Wild",  "Gale", "Stone", "Pine",
      "Marsh", "Rose",  "Flint", "Ivy",    "Dew",    "Gold",  "Fern",  "Tide", "Sand",  "Plum"};
  constexpr const char* kNames[] = {"Paw",  "Wing", "Fang", "Song", "Bell", "Leaf", "Horn", "Tail",
                                    "Mane", "Dash", "Wick", "Helm", "Moth", "Reed", "Spur"};
  constexpr int kNameCount = std::size(kNames);
  static_assert(std::size(kPrefixes) * kNameCount == kForeignBands * kRivalCount);
  Rivals(server);
  Player& rival = server.FindPlayer(id);
  Pace& pace = server.Shared<Pace>("Pace");
  if (!pace.foreignRivalsMade.insert(id).second) return rival;
  MakeRival(rival, seat.index, pace.Level);
  const int prefix = seat.index / kNameCount * kForeignBands + seat.band;
  rival.data.Name = Localized(kPrefixes[prefix]) + Localized(kNames[seat.index % kNameCount]);
  rival.data.ServerId = ServerOfForeignBand(seat.band);
  rival.data.ServerName = NameOfServer(rival.data.ServerId);
  return rival;
}

}  // namespace

RivalShare::RivalShare(std::function<void(Player&)> add) {
  RivalShares().push_back(std::move(add));
}

std::string RivalId(int index) {
  return RoleIdOn(Server::kId, std::to_string(kFirstRivalNumber + index));
}

bool IsRivalId(const std::string& id) {
  if (ReadForeignId(id)) return true;
  static const std::string first = RivalId(0), last = RivalId(kRivalCount - 1);
  int32_t number = 0;
  return id.size() == first.size() && id >= first && id <= last && Utf8::ParseNumber(id, number);
}

std::string ForeignRivalId(int band, int index) {
  return RoleIdOn(ServerOfForeignBand(band), fmt::format("{}{:02}", band, index));
}

std::string ServerOfForeignBand(int band) {
  return std::to_string(kFirstForeignServer + band % kForeignServers);
}

std::string NameOfServer(const std::string& serverId) { return Localized("Vale " + serverId); }

std::vector<Player*> Rivals(Server& server) {
  std::vector<Player*> rivals;
  for (int i = 0; i < kRivalCount; ++i) rivals.push_back(&server.FindPlayer(RivalId(i)));

  Pace& pace = server.Shared<Pace>("Pace");
  if (int32_t day = ServerOpenDay(server); day != pace.OpenDay) AdvancePace(server, pace, day);
  if (pace.rivalsLanguage != Texts::Selected()) {
    pace.rivalsLanguage = Texts::Selected();
    pace.foreignRivalsMade.clear();
    for (int i = 0; i < kRivalCount; ++i) MakeRival(*rivals[i], i, pace.Level);
  }
  return rivals;
}

std::vector<Player*> Everybody(Server& server) {
  auto everybody = Rivals(server);
  for (Player* player : PlayersWithCharacters(server)) everybody.push_back(player);
  return everybody;
}

Player& FindCharacter(Server& server, const std::string& id) {
  if (auto seat = ReadForeignId(id)) return MakeForeignRival(server, id, *seat);
  for (Player* player : Everybody(server))
    if (player->id == id) return *player;
  throw Refusal("No such player");
}

int64_t MadeUpScore(Player& rival, const std::string& mode, double typical) {
  SeededChance chance(mode + " " + rival.id);
  return std::llround(typical * Random::Range(0.75f, 1.25f));
}

}  // namespace Sandbox

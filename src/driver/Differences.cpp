#include "driver/Differences.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <utility>

#include "data/DataManager.h"
#include "driver/Autopilot.h"
#include "engine/json/Json.h"
#include "net/Asker.h"
#include "progress/redpoints/RedPointSystem.h"
#include "records/Offers.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "sandbox/Player.h"

namespace {

// The values of a record that aren't empty or zero, by paths such as "GameData/Asserts/10001/".
struct FlatRecord {
  std::map<std::string, std::string> values;
  std::vector<std::string> absentRecords;

  explicit FlatRecord(const GamePlayerData& player) { Add("", TypeOf<GamePlayerData>(), &player); }

  std::string ValueAt(const std::string& path) const {
    auto found = values.find(path);
    return found == values.end() ? "nothing" : found->second;
  }
  bool IsInAbsentRecord(const std::string& path) const {
    return std::ranges::any_of(absentRecords, [&](auto& each) { return path.starts_with(each); });
  }

 private:
  void Add(const std::string& path, const TypeInfo& type, const void* value) {
    switch (type.kind) {
      case Kind::Record:
        for (auto& field : type.fields())
          Add(path + field.name + "/", *field.type, static_cast<const char*>(value) + field.offset);
        return;
      case Kind::Pointer:
        if (auto* record = type.at(value, 0)) return Add(path, type.element(), record);
        return absentRecords.push_back(path);
      case Kind::List:
        for (size_t i = 0; i < type.size(value); ++i)
          Add(fmt::format("{}{}/", path, i), type.element(), type.at(value, i));
        return;
      case Kind::Map:
        return type.each(value, [&](const void* key, void* item) {
          Add(path + Print(type.key(), key) + "/", type.element(), item);
        });
      default:
        std::string text = Print(type, value);
        if (text != "0" && text != "false" && text != "\"\"") values[path] = text;
    }
  }
  static std::string Print(const TypeInfo& type, const void* value) {
    return Json::WriteFrom(type, value, Json::Style::Compact);
  }
};

// Where the two sides rightly differ: the beginnings of paths, or both ends of them.
constexpr std::string_view kOneSided[] = {
    // Choices that last until the next login, of which the server never learns.
    "GameData/IdActivityClick/",
    // What an open window counts up or down by itself between two replies.
    "CycleActivityData/CurValue/",
    "CycleActivityData/RemainTime/",
    "SupplyData/*/Countdown/",
    "FairyData/AddRemainTime/",
    "dragonExploringData/UpdateTime/",
    "dragonExploringData/IncomeTime/",
    "talentTheaterData/TicketsTime/",
    "talentTheaterData/RemainingTime/",
    // Each side names the server in its own language.
    "ServerName/",
    // Each side notes the time of a purchase by its own clock.
    "FirstPack/*/BuyTime/",
    // The client only estimates what a reward piece would gain after another has been put on.
    "GameData/RewardEquipments/*/BattleValue/",
    // No push tells how much time the guild's help has saved, or when a look expires.
    "GameData/BuildingDeviceUpgradeNeedTime/",
    "AppearanceUnlockDict/*/OverTime/",
    // Replies that only the client keeps.
    "dragonExploringStatusList/",
    "topBattleData/",
    "SelfUnionData/DailyShop/",
    "SelfUnionData/WeeklyShop/",
};

bool IsOneSided(std::string_view path) {
  return std::ranges::any_of(kOneSided, [path](std::string_view pattern) {
    size_t star = pattern.find('*');
    return path.starts_with(pattern.substr(0, star)) &&
           (star == pattern.npos || path.ends_with(pattern.substr(star + 1)));
  });
}

// Either side drops an offer that has ended whenever it notices.
GamePlayerData WithoutEndedOffers(GamePlayerData player) {
  player.GiftPacks = player.GiftPacks.Copy();
  std::erase_if(player.GiftPacks.Edit(), [](auto& pack) { return pack->GetNewTime() <= 0; });
  auto upgrades = std::exchange(player.UpgradeLimitGiftPacks, kEmpty);
  for (auto& [id, pack] : upgrades) player.UpgradeLimitGiftPacks[id] = pack;
  Offers::RemoveSpentUpgradePacks(player);
  return player;
}

// Returns whether the path lies in the record of a look that only one side has. No push tells of a
// look that was earned, granted or has expired.
bool IsOfUntoldLook(const std::string& path, const GamePlayerData& client,
                    const GamePlayerData& server) {
  constexpr std::string_view kLooks = "AppearanceUnlockDict/";
  if (!path.starts_with(kLooks)) return false;
  int32_t id = std::stoi(path.substr(kLooks.size()));
  return client.AppearanceUnlockDict.contains(id) != server.AppearanceUnlockDict.contains(id);
}

}  // namespace

std::vector<std::string> FindDifferences(const GamePlayerData& client,
                                         const GamePlayerData& server) {
  FlatRecord onClient(WithoutEndedOffers(client)), onServer(WithoutEndedOffers(server));
  auto all = onServer.values;
  all.insert(onClient.values.begin(), onClient.values.end());
  // Until the player chooses an outfit, the client derives it from the rank.
  if (!server.IsSelectOutward) all.erase("Outward/");
  std::erase_if(all, [&](auto& entry) {
    return IsOneSided(entry.first) || IsOfUntoldLook(entry.first, client, server);
  });
  std::vector<std::string> differences;
  for (auto& [path, value] : all) {
    std::string here = onClient.ValueAt(path), there = onServer.ValueAt(path);
    if (here == there || onServer.IsInAbsentRecord(path)) continue;
    differences.push_back(fmt::format("{} is {} on the client and {} on the server",
                                      path.substr(0, path.size() - 1), here, there));
  }
  return differences;
}

void AwaitAgreement(Autopilot& pilot, double seconds) {
  auto describeDifferences = [&] {
    constexpr size_t kMostLines = 10;
    auto lines = FindDifferences(Player(), pilot.PlayerOnServer().data);
    lines.resize(std::min(lines.size(), kMostLines));
    return fmt::format("{}", fmt::join(lines, "\n  "));
  };
  pilot.Await(describeDifferences, seconds);
}

std::vector<std::string> FindWrongDots() {
  auto& dots = RedPointSystem::Instance();
  if (!DataManager::Instance().ServerData || dots.AwaitsNewDay()) return {};
  auto before = dots.LitLeaves();
  AskedBy nobody(Asker::Nobody);
  dots.InitLogic();
  auto after = dots.LitLeaves();
  std::vector<std::string> wrong;
  for (auto name : before)
    if (!after.contains(name)) wrong.push_back(fmt::format("{} stays lit", name));
  for (auto name : after)
    if (!before.contains(name)) wrong.push_back(fmt::format("{} stays dark", name));
  return wrong;
}

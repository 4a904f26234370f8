/*
 * Brings a parsed save from earlier layouts to the present one, changing the document in place.
 * For the role ids it first collects the old ids from the names of the player records, then
 * replaces them in the values and in the keys of certain maps, and last in the record names. The
 * boss places are moved between records whose names end alike. A save without old records passes
 * through unchanged.
 */
#include "sandbox/OldSaves.h"

#include <rapidjson/document.h>

#include <map>
#include <string>

#include "sandbox/Accounts.h"
#include "sandbox/Server.h"
#include "sandbox/world/Rivals.h"

namespace Sandbox {
namespace {

using NewRoleIds = std::map<std::string, std::string>;  // by the old id

constexpr size_t kOldIdLength = 5;
constexpr int kFirstOldRivalId = 90001;

NewRoleIds FindOldRoleIds(const rapidjson::Document& save) {
  constexpr std::string_view kPlayer = "Player ";
  NewRoleIds ids;
  for (auto& record : save.GetObject()) {
    std::string name = record.name.GetString();
    // The whole name must have 12 characters: "Player 10001" gives the id 10001, and a longer
    // present id is passed over.
    if (!name.starts_with(kPlayer) || name.size() != kPlayer.size() + kOldIdLength) continue;
    std::string id = name.substr(kPlayer.size());
    ids[id] = RoleIdOn(Server::kId, id);
  }
  // The rivals' ids are added only next to an old player. Otherwise the map would never be empty,
  // and newer saves would be searched and changed too.
  if (ids.empty()) return ids;
  for (int i = 0; i < kRivalCount; ++i) ids[std::to_string(kFirstOldRivalId + i)] = RivalId(i);
  return ids;
}

// The keys of the other maps may be ids of table rows, which look like a player's old id.
bool IsKeyedByRoleId(std::string_view field) {
  return field == "ByOwner" || field == "Shares" || field == "RivalLevels";
}

void ReplaceRoleIds(rapidjson::Value& value, std::string_view field, const NewRoleIds& ids,
                    rapidjson::Document::AllocatorType& memory) {
  if (value.IsString()) {
    // Only a string that is an id as a whole is replaced. The allocator makes the document keep
    // its own copy, since the map goes away before the document does.
    if (auto id = ids.find(value.GetString()); id != ids.end())
      value.SetString(id->second.c_str(), memory);
  } else if (value.IsArray()) {
    // Elements get no field name, so the keys of objects within a list stay as they are.
    for (auto& each : value.GetArray()) ReplaceRoleIds(each, {}, ids, memory);
  } else if (value.IsObject()) {
    for (auto& member : value.GetObject()) {
      ReplaceRoleIds(member.value, member.name.GetString(), ids, memory);
      // The name of a member is a JSON string as well, so the first branch renames the key.
      if (IsKeyedByRoleId(field)) ReplaceRoleIds(member.name, {}, ids, memory);
    }
  }
}

}  // namespace

void LengthenRoleIds(rapidjson::Document& save) {
  NewRoleIds ids = FindOldRoleIds(save);
  if (ids.empty()) return;
  // With an empty field name the walk leaves the record names alone; the loop below changes those.
  ReplaceRoleIds(save, {}, ids, save.GetAllocator());
  // A failed login may have left a blank record under the new name. That one stands earlier in the
  // file, so the store keeps the renamed one.
  for (auto& record : save.GetObject()) {
    std::string name = record.name.GetString();
    // Keeps what precedes the id: "LastVisit 10001" splits after the space. Without a space, rfind
    // gives npos, which plus 1 is 0, so the whole name is looked up.
    size_t idStart = name.rfind(' ') + 1;
    if (auto id = ids.find(name.substr(idStart)); id != ids.end())
      record.name.SetString((name.substr(0, idStart) + id->second).c_str(), save.GetAllocator());
  }
}

void MoveBossPlaces(rapidjson::Document& save) {
  constexpr std::string_view kOldRecord = "WorldBossPlace ";
  for (auto& record : save.GetObject()) {
    std::string name = record.name.GetString();
    if (!name.starts_with(kOldRecord) || !record.value.IsObject()) continue;
    auto place = record.value.FindMember("Place");
    // "WorldBossPlace 7" belongs to "WorldBoss 7".
    auto day = save.FindMember(("WorldBoss " + name.substr(kOldRecord.size())).c_str());
    if (place == record.value.MemberEnd() || day == save.MemberEnd()) continue;
    // A place that the day's record already has wins, so a second run changes nothing. AddMember
    // moves the value and leaves null in the old record.
    if (day->value.IsObject() && !day->value.HasMember("Place"))
      day->value.AddMember("Place", place->value, save.GetAllocator());
  }
}

}  // namespace Sandbox

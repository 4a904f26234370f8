/*
 * Turns the state of DataManager into a text log that a test can compare with one string. Note()
 * takes a snapshot of the values, writes the differences from the last snapshot and then the event
 * that led to the call, so changes stand before the event that announced them. ListenTo()
 * registers handlers that call Note(), and Take() returns the text and starts anew.
 * FindSilentChanges() uses the same log to find fields whose change raises no event when a whole
 * state is replaced.
 */
#pragma once

#include <fmt/format.h>

#include <map>
#include <set>
#include <sstream>
#include <utility>
#include <vector>

#include "data/DataManager.h"
#include "data/StateChanges.h"
#include "engine/base/EventBus.h"
#include "engine/json/Json.h"
#include "foundation/config/Ids.h"
#include "records/Activities.h"
#include "records/Battle.h"
#include "records/Common.h"
#include "records/Player.h"
#include "records/Ranking.h"
#include "records/growth/DragonSoul.h"
#include "records/modes/Bay.h"
#include "records/modes/TreasureMine.h"
#include "records/modes/WorldBoss.h"

// Changes have the form path=value, so a word without "=" is an event. Each event is followed by a
// space, the last one too.
inline std::string EventsIn(const std::string& log) {
  std::string events;
  std::istringstream words(log);
  for (std::string word; words >> word;)
    if (word.find('=') == word.npos) events += word + " ";
  return events;
}

// Writes down what changes in the store, and the events between, in their order.
class StateLog {
 public:
  void Note(const std::string& what = {}) {
    // The snapshot holds texts rather than records, so `before` stays as it was when the store's
    // records are changed in place.
    Known known(DataManager::Instance());
    Values now;
    Collect(TypeOf<Known>(), &known, "", now);
    for (auto& [path, value] : now) {
      // For a new path operator[] adds an empty text, which differs from any collected value.
      if (before[path] != value) text += fmt::format("{}={} ", path, value);
    }
    // Collect() leaves out zeros and empty values, so a path that has gone means that the value
    // was reset or removed.
    for (auto& [path, value] : before) {
      if (!value.empty() && !now.contains(path)) text += path + "=0 ";
    }
    before = now;
    if (!what.empty()) text += what + " ";
  }

  // To every event in an expected log, whatever it is raised with.
  void ListenTo(const std::string& expected) {
    // Words with "=" or "." are changes. Of an event the part before ":" is its name, so
    // "EVENT_DRAGON_SOUL_EXP:21" registers EVENT_DRAGON_SOUL_EXP. The set keeps a name from being
    // registered twice, which would write its event twice.
    std::istringstream words(expected);
    for (std::string word; words >> word;) {
      if (word.find_first_of("=.") != word.npos) continue;
      auto key = word.substr(0, word.find(':'));
      if (heard.insert(key).second) Listen(key);
    }
  }

  // What came since the last call.
  std::string Take() {
    // Picks up the changes made since the last event.
    Note();
    auto taken = std::exchange(text, {});
    // Cuts the last space. For an empty text the search gives npos, and npos + 1 is 0, so the
    // result is empty as well.
    return taken.substr(0, taken.find_last_not_of(' ') + 1);
  }

  // Returns the fields that differ from that state, but which a new state would bring in silence.
  std::string FindSilentChanges(const std::string& playerBefore) {
    // Both start from the same JSON, and EachChange() lets `now` differ in one field at a time.
    // Neither is in the store, so what Take() returns after the announcement are events. Those
    // must have been registered with ListenTo() before, or their fields count as silent. The store
    // must hold a player.
    GamePlayerData before, now;
    Json::Read(playerBefore, before);
    Json::Read(playerBefore, now);
    std::string silent;
    EachChange(TypeOf<GamePlayerData>(), &now, DataManager::Instance().ServerData.Get(),
               [&](const std::string& field) {
                 // Empties the log, so that nothing earlier counts as an answer to this field.
                 Take();
                 AnnounceStateChanges(before, now);
                 if (Take().empty()) silent += field + " ";
               });
    return silent;
  }

 private:
  using Use = std::function<void(const std::string& field)>;

  // Calls `use` with each field that differs, while only that one has the new value.
  static void EachChange(const TypeInfo& type, void* record, const void* changed, const Use& use) {
    // These are counted down, shown with another field, or asked for again by open screens.
    static const std::set<std::string> exceptions = {"BuildingDeviceUpgradeNeedTime",
                                                     "CostCount",
                                                     "ModifyNameTimes",
                                                     "SupplyData",
                                                     "CycleActivityData",
                                                     "topBattleData",
                                                     "talentTheaterData",
                                                     "dragonExploringData",
                                                     "dragonExploringRankData",
                                                     "dragonExploringStatusList"};
    for (auto& field : type.fields()) {
      void* value = static_cast<char*>(record) + field.offset;
      const void* wanted = static_cast<const char*>(changed) + field.offset;
      // The old value is kept as JSON, both to compare it and to put it back.
      auto before = Json::WriteFrom(*field.type, value, Json::Style::Compact);
      bool isSame = before == Json::WriteFrom(*field.type, wanted, Json::Style::Compact);
      if (isSame || exceptions.contains(field.name)) continue;
      bool isRecord = field.type->kind == Kind::Pointer;
      // When both sides have the record, its fields are tried one by one. When one side lacks it,
      // the whole record counts as a single changed field.
      if (isRecord && field.type->at(value, 0) && field.type->at(wanted, 0)) {
        EachChange(field.type->element(), field.type->at(value, 0), field.type->at(wanted, 0), use);
        continue;
      }
      field.type->copy(value, wanted);
      use(field.name);
      // The old value must be back before the next field is tried, or two would differ at once.
      if (field.type->remove) field.type->remove(value);
      Json::ReadInto(*field.type, value, before, {});
    }
  }

  // All that pushes and replies change.
  struct Known {
    Ptr<GamePlayerData> player;
    int64_t upgradeStart = 0;
    Ptr<WorldBoss::WorldBossActivety> worldBoss;
    Ptr<WorldBoss::WorldBossData> boss;
    Ptr<SpecialBossData> specialBoss;
    Ptr<SpecialboxData> boxes;
    Ptr<TreasureData::TreasureData> mine;
    Map<Activity, Ptr<ActivityData>> activities;
    Map<std::string, Ptr<ResCollectionData>> bays;
    int32_t monsters = 0;
    bool upgraded = false;
    // Collect() finds only the members listed here, and their names begin the paths in the log, as
    // in bays["9"].OwnerId. A new member has to be added here as well as in the constructor.
    FIELDS(player, upgradeStart, worldBoss, boss, specialBoss, boxes, mine, activities, bays,
           monsters, upgraded)

    Known() = default;
    // The player is declared before upgradeStart and so is initialized first, which lets the next
    // initializer use it. Without a player the start is 0.
    explicit Known(const DataManager& store)
        : player(store.ServerData),
          upgradeStart(player ? player->GetBuildingDeviceUpgradeStartTime() : 0),
          worldBoss(store.worldBossActivety),
          boss(store.worldBossData),
          specialBoss(store.specialBossData),
          boxes(store.specialboxData),
          mine(store.treasureData),
          activities(store.Activities),
          bays(store.ResCollectionDatas),
          monsters(store.flyMonsterCount),
          upgraded(store.isBuildingDeviceUpgaded) {}
  };

  // Every value that isn't 0 or empty, by its path.
  using Values = std::map<std::string, std::string>;
  static void Collect(const TypeInfo& type, const void* value, const std::string& path,
                      Values& found) {
    // Walks down to the plain values and builds the path on the way: a field adds ".name", an item
    // "[index]" and a map entry "[key]". A pointer adds nothing, and an absent record yields no
    // values.
    switch (type.kind) {
      case Kind::Record:
        for (auto& field : type.fields()) {
          Collect(*field.type, static_cast<const char*>(value) + field.offset,
                  path.empty() ? field.name : path + "." + field.name, found);
        }
        break;
      case Kind::Pointer:
        if (auto* record = type.at(value, 0)) Collect(type.element(), record, path, found);
        break;
      case Kind::List:
        for (size_t i = 0; i < type.size(value); ++i) {
          Collect(type.element(), type.at(value, i), fmt::format("{}[{}]", path, i), found);
        }
        break;
      case Kind::Map:
        type.each(value, [&](const void* key, void* item) {
          // The key is written as JSON, so text keys show with quotes, as in bays["10001"], and
          // numbers without, as in Counter[1].
          auto name = Json::WriteFrom(type.key(), key, Json::Style::Compact);
          Collect(type.element(), item, fmt::format("{}[{}]", path, name), found);
        });
        break;
      default: {
        auto text = Json::WriteFrom(type, value, Json::Style::Compact);
        if (text != "0" && text != "\"\"" && text != "false") found[path] = text;
      }
    }
  }

  // An expected log gives just the name of an event, not the types of its values, so the name is
  // registered with each combination below. An event raised with other types needs a line here to
  // be heard.
  void Listen(const std::string& key) {
    using Assets = List<Ptr<AssertUpdate>>;
    Hear(key);
    Hear<int32_t>(key);
    Hear<int64_t>(key);
    Hear<int32_t, int32_t>(key);
    Hear<int32_t, int64_t>(key);
    Hear<int32_t, int32_t, int32_t>(key);
    Hear<Assets>(key);
    Hear<Ptr<BattleData>>(key);
    Hear<Ptr<GeneralRank::GeneralRankData>>(key);
    Hear<Ptr<TreasureData::TreasureExcavatorResult>>(key);
    Hear<Ptr<TreasureData::TreasurePart>>(key);
  }
  template <class... Values>
  void Hear(const std::string& key) {
    // The handler copies the key, since it runs long after this call. Without values no colon is
    // written; two values give "NAME:10001,5".
    Events.Register(Event<Values...>{key.c_str()}, [=, this](const Values&... values) {
      std::vector<std::string> texts{Print(values)...};
      Note(fmt::format("{}{}{}", key, texts.empty() ? "" : ":", fmt::join(texts, ",")));
    });
  }
  // Integers are written as numbers; for other values the log says merely that there was one.
  template <class Value>
  static std::string Print(const Value& value) {
    if constexpr (std::is_integral_v<Value>) return std::to_string(value);
    return "record";
  }
  // Shows the first item alone, as in "[10001x5]", however long the list is.
  static std::string Print(const List<Ptr<AssertUpdate>>& assets) {
    return assets.empty() ? "[]" : fmt::format("[{}x{}]", assets[0]->Id, assets[0]->Count);
  }

  std::string text;
  // The snapshot of the last Note(), with which the next one is compared.
  Values before;
  std::set<std::string> heard;
};

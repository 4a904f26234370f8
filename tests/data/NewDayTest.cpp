#include <fmt/format.h>

#include <map>
#include <utility>

#include "engine/json/Json.h"
#include "records/Player.h"
#include "records/growth/Runes.h"
#include "records/growth/Talent.h"
#include "sandbox/Handler.h"
#include "tests/Fixture.h"

namespace {

constexpr int64_t kDay = 86'400;

// The numbers and flags of a player by their paths, such as "DailyRechargePack/DailyFreeReward/".
struct Counts {
  struct Place {
    Kind kind;
    void* value;

    int32_t Get() const {
      return kind == Kind::Bool ? *static_cast<bool*>(value) : *static_cast<int32_t*>(value);
    }
    void Use() const {
      if (kind == Kind::Bool) {
        *static_cast<bool*>(value) = true;
      } else {
        *static_cast<int32_t*>(value) = 1;
      }
    }
  };
  std::map<std::string, Place> places;

  explicit Counts(GamePlayerData& player) { Add("", TypeOf<GamePlayerData>(), &player); }

 private:
  void Add(const std::string& path, const TypeInfo& type, void* value) {
    if (type.kind == Kind::Bool || type.kind == Kind::Int32) places[path] = {type.kind, value};
    if (type.kind == Kind::Pointer)
      if (void* record = type.at(value, 0)) Add(path, type.element(), record);
    if (type.kind == Kind::Record)
      for (auto& field : type.fields())
        Add(path + field.name + "/", *field.type, static_cast<char*>(value) + field.offset);
    if (type.kind == Kind::Map)
      type.each(value, [&](const void* key, void* item) {
        Add(path + Json::WriteFrom(type.key(), key, Json::Style::Compact) + "/", type.element(),
            item);
      });
  }
};

struct NewDayTest : VeteranTest {
  // The server begins the day, but tells nothing.
  void PassSilentMidnight() {
    auto line = std::exchange(PlayerOnServer().line, nullptr);
    App().SkipTime(kDay);
    Sandbox::NewDay::RunIfDue(PlayerOnServer());
    Pass(0.1);
    PlayerOnServer().line = line;
  }
};

// Uses up whatever may be a count of the day. What the server then begins anew, the client must,
// too.
TEST_F(NewDayTest, WhateverTheServerBeginsAnewTheClientDoesByItself) {
  std::vector<std::string> used;
  auto onClient = Counts(Client()).places;
  for (auto& [path, place] : Counts(Server()).places) {
    auto same = onClient.find(path);
    if (same == onClient.end() || place.Get() != 0 || same->second.Get() != 0) continue;
    place.Use();
    same->second.Use();
    used.push_back(path);
  }
  PassSilentMidnight();
  onClient = Counts(Client()).places;
  auto onServer = Counts(Server()).places;
  int begun = 0;
  for (auto& path : used) {
    if (!onServer.contains(path) || onServer[path].Get() != 0) continue;
    ++begun;
    EXPECT_EQ(onClient[path].Get(), 0) << path;
  }
  EXPECT_GT(begun, 9);
}

TEST_F(NewDayTest, WhatTheServerHasBegunEarlierIsNotBegunTwice) {
  constexpr int64_t kHour = 3600, kMinute = 60;
  const struct {
    int64_t secondsEarlier;
    bool isSalaryOffered;  // a promotion may have offered it in the afternoon
  } cases[] = {{9 * kHour, true}, {kMinute, false}};
  auto& rank = *Client().UpgradeTask;
  int64_t untilMidnight = 14 * kHour;
  for (auto& [secondsEarlier, isSalaryOffered] : cases) {
    App().SkipTime(untilMidnight - secondsEarlier);
    // The server begins its day, in which the player then does the same as before.
    for (bool isUsed : {true, false, true}) {
      rank.IsSalaryGet = isUsed;
      Client().SymbolData->AdGetTimes = isUsed;
      Pass(1.1);
    }
    Client().Talent->AdGetTimes = 1;
    App().SkipTime(secondsEarlier);
    Pass(0.1);
    EXPECT_EQ(rank.IsSalaryGet, !isSalaryOffered);
    EXPECT_EQ(Client().SymbolData->AdGetTimes, 1);
    EXPECT_EQ(Client().Talent->AdGetTimes, 0);
    untilMidnight = 24 * kHour;
  }
}

}  // namespace

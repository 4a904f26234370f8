/*
 * Checks that the invented players of a server fit the rules of the game: their duels last a few
 * rounds, they are found in guilds, wars and the arena from the levels that unlock these, and they
 * talk about what is open to them. The fixture prepares a server in a temporary folder, and each
 * test runs once for a new server and once for a veteran's. Time passes through SkipSeconds.
 */
#include <algorithm>
#include <set>

#include "engine/base/Texts.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "records/Battle.h"
#include "records/Player.h"
#include "sandbox/handlers/alliancewar/Match.h"
#include "sandbox/handlers/arena/Duels.h"
#include "sandbox/handlers/chat/Chatter.h"
#include "sandbox/world/AllianceWar.h"
#include "sandbox/world/Chat.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/Unlocks.h"
#include "tests/Clock.h"
#include "tests/Serving.h"

namespace Sandbox {
namespace {

// All invented players of a server, on its first day and on that of the veteran.
struct RivalsTest : CleanTest, testing::WithParamInterface<Start> {
  Server server{TempFolder() + "/server.json", ""};
  // Prepare uses `server`, which must therefore stay declared before this member.
  Player& player = Prepare();

  Player& Prepare() {
    server.PrepareAccount(GetParam());
    return *Everybody(server).back();
  }
  int32_t LevelOf(const std::string& id) { return FindCharacter(server, id).data.GameData->Level; }
};
INSTANTIATE_TEST_SUITE_P(EachServer, RivalsTest, testing::Values(Start::New, Start::Veteran));

TEST_P(RivalsTest, ADuelOfEqualsTakesSeveralRoundsAndNobodyHasLessLifeThanHisProfileShows) {
  auto checkDuels = [&](Player& each) {
    SCOPED_TRACE(fmt::format("{}, level {}", each.data.Name, each.data.GameData->Level));
    int64_t life = AttributesOf(each).Hp;
    constexpr int kDuels = 8;
    size_t inArena = 0, inWar = 0;
    for (int i = 0; i < kDuels; ++i) {
      auto record = FightDuel(each, FighterOf(each))->BattleData;
      EXPECT_GE(std::min(record->LeftMaxHp, record->RightMaxHp), life);
      inArena += record->BattleRounds.size();
      Fighter left = WarFighterOf(server, each.id, {}), right = left;
      EXPECT_GE(left.attributes.hp, life);
      inWar += ResolveFight(left, right)->BattleRounds.size();
    }
    for (size_t rounds : {inArena, inWar}) {
      // The sums cover eight duels, so 24 rounds are three on average. A sum below the limit means
      // that at least one duel ended before its last round.
      EXPECT_GE(rounds, 3 * kDuels);
      EXPECT_LT(rounds, kUsualRounds * kDuels);  // some are decided
    }
  };
  for (Player* each : Everybody(server)) checkDuels(*each);
  for (int32_t level : {1, 6, 14}) {
    if (GetParam() == Start::Veteran) break;
    PlaceAtLevel(player, level);  // without any equipment
    checkDuels(player);
  }
}

TEST_P(RivalsTest, NobodyIsWhereHisLevelDoesntLeadYet) {
  int32_t guildLevel = UnlockLevelOf(Feature::Guild);
  SavedGuilds(server)[1]->MinLevel = 40;  // as in an older save
  SkipSeconds(86'400);
  // A guild's own minimum counts where it is higher than the level that unlocks guilds, as with
  // the 40 set above.
  for (auto& guild : Guilds(server))
    for (auto& member : guild->Members)
      EXPECT_GE(LevelOf(member->RoleId), std::max(guildLevel, guild->MinLevel)) << guild->Name;
  for (const WarGuild& guild : WarGuilds(server))
    for (auto& id : guild.members) EXPECT_GE(LevelOf(id), guildLevel) << guild.name;
  for (auto& row : ServeFor<std::vector<PvPRankData>>(player, "GetPvPRankList"))
    EXPECT_GE(LevelOf(row.RoleId), UnlockLevelOf(Feature::Arena));
}

std::string LowerCase(std::string text) {
  // tolower is undefined for negative values, which bytes outside ASCII can have as plain char.
  std::ranges::transform(text, text.begin(), [](unsigned char each) { return std::tolower(each); });
  return text;
}

// The highest level of the features that a text names in English.
int32_t LevelToTalkOf(const std::string& text) {
  int32_t level = 1;
  for (auto& feature : ConfigManager::Instance().GetList<UnlockConfig>()) {
    std::string name = LowerCase(feature->TitleName);
    // Without its plural ending, "dragons" is also found in a text about one dragon. An empty name
    // would be found in every text, hence the check below.
    if (name.ends_with('s')) name.pop_back();
    bool isNamed = !name.empty() && LowerCase(text).find(name) != text.npos;
    if (isNamed) level = std::max(level, feature->UnlockLevel);
  }
  return level;
}

TEST_P(RivalsTest, WhatTheyTalkAboutIsOpenToThemAndTheyRecruitForTheirOwnGuild) {
  StartChatter(server);
  std::set<std::string> heard;
  // Sixty turns of 420 seconds make seven hours of talk.
  for (int turn = 0; turn < 60; ++turn) {
    for (auto& message : ChatHistory(server, kWorldRoomId)) {
      const std::string& text = message->MsgContent;
      heard.insert(text);
      Player& speaker = FindCharacter(server, message->MsgSender);
      EXPECT_GE(speaker.data.GameData->Level, LevelToTalkOf(text)) << text;
      for (auto& guild : Guilds(server)) {
        bool isNamed = text.find(guild->Name) != text.npos;
        // Naming a guild is allowed to its own members, while texts that name none pass.
        EXPECT_TRUE(!isNamed || speaker.data.UnionId == guild->Id) << text;
      }
    }
    SkipSeconds(420);
    server.Poll();
  }
  // An empty chat would pass all the checks above. The set counts different texts, not
  // repetitions.
  EXPECT_GT(heard.size(), 10u);
}

}  // namespace
}  // namespace Sandbox

#include "records/Battle.h"
#include "records/Player.h"
#include "sandbox/handlers/alliancewar/Match.h"
#include "sandbox/handlers/arena/Duels.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rivals.h"
#include "tests/Serving.h"

namespace Sandbox {
namespace {

// All invented players of a server, on its first day and on that of the veteran.
struct RivalsTest : CleanTest, testing::WithParamInterface<Start> {
  Server server{TempFolder() + "/server.json", ""};
  Player& player = Prepare();

  Player& Prepare() {
    server.PrepareAccount(GetParam());
    return *Everybody(server).back();
  }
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

}  // namespace
}  // namespace Sandbox

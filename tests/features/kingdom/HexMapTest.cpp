#include <map>
#include <set>

#include "data/TileUtil.h"
#include "engine/assets/Assets.h"
#include "records/guild/Guild.h"
#include "records/guild/HexMap.h"
#include "tests/Fixture.h"

namespace {

using namespace DezariDozeror::DTO;
using testing::ElementsAre;
using testing::IsEmpty;

struct HexMapTest : CleanTest {};

// Rows from y = 0 upwards: a digit is a building's type, "." a path and "#" an obstacle.
HexMap DrawMap(const std::vector<std::string>& rows) {
  ServerTilemapDefinition definition;
  for (int32_t y = 0; y < int32_t(rows.size()); ++y) {
    for (int32_t x = 0; x < int32_t(rows[y].size()); ++x) {
      char sign = rows[y][x];
      auto tile = New<ServerTileDefinition>();
      tile->position = {x, y};
      tile->type = isdigit(sign) ? sign - '0' : TileType::Path;
      tile->tileNames = {"plain", "", sign == '#' ? "rock" : ""};
      definition.tiles.push_back(tile);
    }
  }
  return HexMap(definition);
}

TEST_F(HexMapTest, NeighboursDependOnTheRowAndSkipObstacles) {
  HexMap map = DrawMap({"......", "......", "......", "......", ".....#"});
  EXPECT_THAT(map.Neighbours({4, 2}),
              ElementsAre(Cell{5, 2}, Cell{3, 2}, Cell{4, 1}, Cell{4, 3}, Cell{3, 1}, Cell{3, 3}));
  EXPECT_THAT(map.Neighbours({4, 3}),
              ElementsAre(Cell{5, 3}, Cell{3, 3}, Cell{4, 2}, Cell{4, 4}, Cell{5, 2}));
  EXPECT_EQ(HexMap::Distance({0, 0}, {-1, 1}), 1);
  EXPECT_EQ(HexMap::Distance({0, 0}, {1, 1}), 2);
  EXPECT_EQ(HexMap::Distance({0, 1}, {1, 2}), 1);
}

TEST_F(HexMapTest, TouchingCellsOfATypeAreOneBuilding) {
  HexMap map = DrawMap({"44#4", "441."});
  EXPECT_EQ(map.Buildings().size(), 3u);
  EXPECT_EQ(map.TopOf({0, 0}), (Cell{1, 1}));
  EXPECT_EQ(map.TopOf({3, 1}), (Cell{3, 1}));
  EXPECT_EQ(map.BuildingAt({9, 9}), nullptr);
}

TEST_F(HexMapTest, ARouteCrossesOnlyPathsAndOwnBuildings) {
  HexMap map = DrawMap({"0.1.33"});
  auto owning = [](std::set<int32_t> types) {
    return [types](const HexMap::Building& each) { return types.contains(each.type); };
  };
  EXPECT_THAT(map.Route({0, 0}, {2, 0}, owning({})), ElementsAre(Cell{1, 0}, Cell{2, 0}));
  EXPECT_THAT(map.Route({0, 0}, {4, 0}, owning({3})), IsEmpty());
  EXPECT_THAT(map.Route({0, 0}, {4, 0}, owning({1})), IsEmpty()) << "its top cell is hidden";
  EXPECT_EQ(map.Route({0, 0}, {4, 0}, owning({1, 3})).size(), 5u);
  EXPECT_THAT(map.Route({4, 0}, {5, 0}, owning({})), ElementsAre(Cell{5, 0}));
  EXPECT_THAT(map.BuildingAt({2, 0})->borders,
              testing::UnorderedElementsAre(Cell{0, 0}, Cell{5, 0}));
}

TEST_F(HexMapTest, EveryBaseMeetsTheSameBuildingsInTheSameOrder) {
  const HexMap& map = HexMap::Get();
  EXPECT_EQ(map.Buildings().size(), 33u);
  EXPECT_EQ(map.TypeOf({0, 0}), TileType::Centre);
  std::vector<std::multiset<std::pair<int, int32_t>>> views;
  for (auto& base : map.Buildings()) {
    EXPECT_TRUE(Assets::Sprite(TileUtil::GetDragonName(base.top, false) + " Icon"));
    EXPECT_NE(TileUtil::GetDragonName(base.top), "");
    EXPECT_NE(TileUtil::GetDragonTypeString(base.top), "");
    if (base.type != TileType::Base) continue;
    std::unordered_map<Cell, int> steps{{base.top, 0}};
    std::vector<Cell> reached{base.top};
    auto& view = views.emplace_back();
    for (size_t i = 0; i < reached.size(); ++i) {
      view.insert({steps[reached[i]], map.TypeOf(reached[i])});
      for (Cell next : map.BuildingAt(reached[i])->borders)
        if (steps.try_emplace(next, steps[reached[i]] + 1).second) reached.push_back(next);
    }
    EXPECT_EQ(reached.size(), map.Buildings().size());
  }
  ASSERT_EQ(views.size(), 4u);
  EXPECT_THAT(views, testing::Each(views[0]));
}

TEST_F(HexMapTest, ADragonGoesByLandAndKindOfBuilding) {
  const std::map<std::string, std::string> dragons = {{"objective_1_fire", "Kettle"},
                                                      {"objective_4_fire", "Pyre"},
                                                      {"objective_3_fire", "Pip"},
                                                      {"objective_1_desert", "Nimbus"},
                                                      {"objective_4_desert", "Aurora"},
                                                      {"objective_3_desert", "Marina"},
                                                      {"objective_1_forest", "Mossback"},
                                                      {"objective_4_forest", "Blossom"},
                                                      {"objective_3_forest", "Velvet"},
                                                      {"objective_2_void", "Vesper"},
                                                      {"base", "Rime"}};
  for (auto& tile : HexMap::Get().Definitions()) {
    std::string dragon = TileUtil::GetDragonName(tile->position, false);
    if (tile->type == TileType::Keep && tile->position.x > 4) {
      EXPECT_EQ(dragon, "Puddle") << "the fire land has two keeps";
    } else if (tile->type != TileType::Path) {
      EXPECT_EQ(dragon, dragons.at(tile->name));
    } else if (tile->tileNames[0].starts_with("fire")) {
      EXPECT_EQ(dragon, "");
    }
  }
}

TEST_F(HexMapTest, CellsAndSpansAreWrittenAsTheServerAndTheScreensExpect) {
  EXPECT_EQ(TileUtil::Vector3IntToParam({-3, 5}), "(-3;5;0)");
  EXPECT_EQ(TileUtil::ConvertSecondsToTimeRemaining(97'259), "27:00:59");
  EXPECT_EQ(TileUtil::ConvertSecondsToDaysRemaining(97'259), "1d 3h");
}

TEST_F(HexMapTest, OnlyTheWinStreaksHolderEqualsRecordsOfOtherKinds) {
  PlayerStatus marcher;
  TilePlayerStatus fighter;
  ConsecutiveWinPlayer holder;
  marcher.RoleId = fighter.RoleId = holder.RoleId = "7";
  EXPECT_FALSE(marcher == fighter);
  EXPECT_TRUE(holder == marcher && holder == fighter);
  EXPECT_FALSE(marcher == PlayerStatus());
}

TEST_F(HexMapTest, EachAccelerationHalvesWhatIsLeftOfAMarch) {
  struct Case {
    List<int64_t> accelerations;
    int64_t now;
    int32_t remaining;
    float progress;
  };
  const Case cases[] = {{{}, 90, 40, 0},        {{}, 110, 30, 0.25f},       {{}, 150, 0, 1},
                        {{120}, 125, 5, 0.75f}, {{120, 122}, 124, 2, 0.8f}, {{145}, 146, 0, 1}};
  for (auto& each : cases) {
    PlayerStatus march;
    march.Timestamp = 100;
    march.Duration = 40;
    march.AccelerateTimestamp = each.accelerations;
    EXPECT_EQ(march.RemainingTime(each.now), each.remaining) << each.now;
    EXPECT_FLOAT_EQ(march.Progress(double(each.now)), each.progress) << each.now;
  }
}

TEST_F(HexMapTest, ThoseWhoFightCountForTheirSide) {
  auto player = [](const char* id, const char* guild) {
    auto made = New<TilePlayerStatus>();
    made->RoleId = id;
    made->UnionId = guild;
    return made;
  };
  TileStatus tile;
  tile.UnionId = "owner";
  tile.Attackers = {player("waiting", "a")};
  tile.NPCs = {player("npc1", "owner")};
  tile.FightingPlayers = {New<TileFighting>(player("first", "a"), player("rival", "b")),
                          New<TileFighting>(player("second", "a"), player("holder", "owner"))};
  EXPECT_EQ(tile.NumberOfDefenders(), 2);
  std::vector<std::string> attackers;
  for (int32_t i = 0; i < tile.NumberOfAttackers(); ++i)
    attackers.push_back(tile.GetAttackerInfo(i)->RoleId);
  EXPECT_THAT(attackers, ElementsAre("waiting", "first", "second", "rival"));
  EXPECT_FALSE(tile.GetAttackerInfo(4));
}

}  // namespace

#include "data/TileState.h"
#include "data/TileUtil.h"
#include "features/kingdom/WarEvents.h"
#include "features/kingdom/map/GuildWarWorld.h"
#include "features/kingdom/map/MapTiles.h"
#include "features/kingdom/map/TileView.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"
#include "records/guild/Guild.h"
#include "tests/Fixture.h"

namespace {

using namespace DezariDozeror::DTO;

// The world without its screen, fed with statuses that the test writes.
struct MapWorldTest : VeteranTest {
  MapWorldTest() {
    Play("server refuse DKGetBuffs");
    Camera::Main()->SetLayerMask(0);
    EditTiles().MyGroupId = EditTiles().CurrentGroupId = "own";
    EditTiles().UnionIds = {own, "red", "yellow", "violet"};
    world = GuildWarWorld::Create();
    for (auto& building : map.Buildings()) {
      auto tile = New<TileDynamicData>(building.top, 100, 100);
      if (building.type == TileType::Base)
        tile->UnionId = TileUtil::UnionIds()[building.unionIndex];
      if (tile->UnionId == own) base = building.top;
      status->Tiles.push_back(tile);
    }
    tower = map.BuildingAt(base)->borders[0];
    status->You = March(Client().RoleId, own, base, base);
    Show();
  }

  static Ptr<PlayerStatus> March(const std::string& id, const std::string& guild, Cell from,
                                 Cell to) {
    return New<PlayerStatus>(PlayerInfo{id, guild, ""}, from, to, Time::UnixSeconds(), false, 40);
  }
  void Show() {
    TileUtil::SetMapStatus(status);
    world->ShowStatus(*status);
  }
  static TileDynamicData& At(Cell cell) { return *TileUtil::GetTileDynamicData(cell); }
  std::vector<std::string> Marching() {
    std::vector<std::string> ids;
    for (auto& march : world->marches->Marches()) ids.push_back(march.RoleId());
    return ids;
  }
  int CountShown(const char* group) {
    auto& all = world->node->Find(group)->Children();
    return int(std::count_if(all.begin(), all.end(), [](Node* each) { return each->Active(); }));
  }
  void TapAt(Vec2 point) { Pilot().Touch(world->camera->WorldToScreen(point)); }
  void Pinch(float from, float to) {
    using Kind = InputEvent::Kind;
    for (auto [kind, reach] : {std::pair{Kind::Down, from}, {Kind::Move, to}, {Kind::Up, to}}) {
      App().Send({.kind = kind, .finger = 0, .position = {540 - reach, 900}});
      Pilot().Send({.kind = kind, .finger = 1, .position = {540 + reach, 900}});
    }
  }

  const HexMap& map = HexMap::Get();
  const std::string own = Client().UnionId;
  Ptr<MapStatus> status = New<MapStatus>();
  GuildWarWorld* world = nullptr;
  Cell base, tower;
};

TEST_F(MapWorldTest, TerritoryFollowsTheRoadsAndGoesWithItsBuilding) {
  Cell beyond;
  for (auto& building : map.Buildings())
    for (Cell other : building.borders)
      if (TileUtil::PathBetweenTiles(building.top, other, "").size() > 3 &&
          building.type != TileType::Base && map.TypeOf(other) != TileType::Base)
        std::tie(tower, beyond) = std::pair{building.top, other};
  At(tower).UnionId = At(beyond).UnionId = "red";
  Show();
  auto road = TileUtil::PathBetweenTiles(tower, beyond, "red");
  for (Cell cell : road) EXPECT_EQ(world->map->OwnerDrawnAt(cell), "red");

  auto* highlights = world->node->Find("Highlight Tilemap")->Get<TileLayer>();
  world->map->Select(tower);
  At(tower).UnionId = "";
  At(beyond).UnionId = "a guild without a base";
  Show();
  for (Cell cell : road) {
    EXPECT_EQ(world->map->OwnerDrawnAt(cell), "");
    EXPECT_NE(highlights->Tile(cell)->name, "hexmap/territory");
  }
  EXPECT_EQ(highlights->Tile(tower)->name, "hexmap/tile_highlight");
  world->map->Deselect();
  EXPECT_EQ(highlights->Tile(tower)->name, "hexmap/tile_path");
}

TEST_F(MapWorldTest, GuardsAndTheMinimapsIconWearTheOwnersColour) {
  size_t index = map.BuildingAt(tower) - map.Buildings().data();
  auto* icon = world->node->Find("Icons")->Child(int(index))->Get<DKMinimapItem>();
  Color unowned = icon->OwnerColour();
  for (auto owner : {"red", "yellow"}) {
    At(tower).UnionId = owner;
    At(tower).Defenders = {New<PlayerInfo>("npc1", owner, "")};
    Show();
    EXPECT_EQ(icon->OwnerColour(), GuildColour(owner));
    EXPECT_EQ(world->node->Find("Defenders")->Find("Ring")->Get<SpriteRenderer>()->GetColor(),
              GuildColour(owner));
  }
  world->ChangeGroup();
  EXPECT_EQ(icon->OwnerColour(), unowned);
}

TEST_F(MapWorldTest, DefendersAndFightsAreDrawnAnewAfterAChangeOfGroup) {
  for (auto id : {"npc1", "npc2", "a", "b", "c"})
    At(base).Defenders.push_back(New<PlayerInfo>(id, own, ""));
  At(tower).IsBattle = true;
  Show();
  EXPECT_EQ(CountShown("Defenders"), 3);
  EXPECT_EQ(CountShown("Fights"), 1);
  TileUtil::WatchGroup("own");
  world->ChangeGroup();
  EXPECT_EQ(CountShown("Defenders") + CountShown("Fights"), 0);
  EXPECT_EQ(world->map->OwnerDrawnAt(base), "");
  EXPECT_EQ(TileUtil::GetTileDynamicData(base)->UnionId, "");
  Show();
  EXPECT_EQ(CountShown("Defenders"), 3);
  EXPECT_EQ(world->map->OwnerDrawnAt(base), own);
}

TEST_F(MapWorldTest, AnAcceleratedMarchKeepsItsPlaceAndArrivesEarlier) {
  status->You = March(Client().RoleId, own, base, tower);
  status->You->Timestamp -= 32;
  Show();
  auto& march = world->marches->Marches().at(0);
  Vec2 place = TileUtil::PlayerWorldPosition();
  EXPECT_NEAR((place - march.WFrom).Length() / (march.WTo - march.WFrom).Length(), 0.8, 0.03);
  status->You = New<PlayerStatus>(*status->You);
  status->You->AccelerateTimestamp = {Time::UnixSeconds()};
  Show();
  EXPECT_EQ(TileUtil::PlayerWorldPosition(), place);
  Pass(3);
  EXPECT_EQ(Marching().size(), 1u);
  EXPECT_FALSE(world->node->Find("PlayerIcon")->Active());
  Pass(1.2);
  EXPECT_THAT(Marching(), testing::IsEmpty());
  EXPECT_TRUE(world->node->Find("PlayerIcon")->Active());
}

TEST_F(MapWorldTest, HidingEnemiesKeepsTheOwnGuildsMarches) {
  status->Players = {March("foe", "red", base, tower)};
  Show();
  world->marches->OnToggle(false);
  status->Players.push_back(March("friend", own, base, tower));
  Show();
  EXPECT_THAT(Marching(), testing::ElementsAre("friend"));
  world->marches->OnToggle(true);
  status->Players[1] = March("friend", own, tower, tower);
  Show();
  EXPECT_THAT(Marching(), testing::ElementsAre("foe"));

  TileUtil::WatchGroup("other");
  world->ChangeGroup();
  status->You = March(Client().RoleId, own, base, tower);
  Show();
  EXPECT_THAT(Marching(), testing::ElementsAre("foe"));
}

TEST_F(MapWorldTest, ALateProfileDoesntDressAMarkerThatShowsSomebodyElse) {
  Server().Avatar = 302;
  TileUtil::ClearCaches();
  auto* icon = world->node->Find("PlayerIcon")->Get<MapAvatar>();
  PlayerInfo player{Client().RoleId, own, Client().ServerId};
  icon->Show(player);
  icon->ShowGuard("", {0, 0});
  Pass(1);
  EXPECT_EQ(icon->Avatar->Sprite()->name, "Vesper Icon");
  icon->Show(player);
  EXPECT_EQ(icon->Avatar->Sprite()->name, "avatar_panda") << "from the cache, at once";

  TileUtil::ForgetServer();
  icon->Show(player);
  EXPECT_NE(icon->Avatar->Sprite()->name, "avatar_panda");
}

TEST_F(MapWorldTest, TheMapFollowsTheFingersWithinItsEdges) {
  std::vector<Cell> taps;
  world->OnTap = [&](Cell cell) { taps.push_back(cell); };
  Vec2 held = world->camera->ScreenToWorld({500, 900});
  Pilot().Drag({500, 900}, {200, -300});
  EXPECT_LT((world->camera->ScreenToWorld({700, 600}) - held).Length(), 0.01);
  Pinch(200, 100);
  EXPECT_FLOAT_EQ(world->camera->Size(), 20);
  Pinch(200, 100);
  EXPECT_FLOAT_EQ(world->camera->Size(), 24);
  Pinch(100, 400);
  EXPECT_FLOAT_EQ(world->camera->Size(), 10);
  Pilot().Send({.kind = InputEvent::Kind::Wheel, .position = {540, 900}, .scroll = {0, -1}});
  EXPECT_FLOAT_EQ(world->camera->Size(), 11.5);
  Pilot().Send({.kind = InputEvent::Kind::Wheel, .position = {540, 900}, .scroll = {0, 1}});
  EXPECT_FLOAT_EQ(world->camera->Size(), 10);
  TapAt(TileUtil::CellToWorld({0, 1}));
  EXPECT_THAT(taps, testing::ElementsAre(Cell{0, 1}));

  for (int i = 0; i < 4; ++i) Pilot().Drag({100, 100}, {800, 1600});
  Vec2 corner = world->camera->node->Get<MapCamera>()->Edges().Min();
  EXPECT_LT((world->camera->ViewportToWorld({0, 0}) - corner).Length(), 0.01);
  Vec2 frame = world->node->Find("Viewport")->Get<WorldLine>()->Points()[0];
  EXPECT_LT((frame - corner).Length(), 0.01);
}

TEST_F(MapWorldTest, AnAddedFingerAloneMovesTheMapUntilItLifts) {
  using Kind = InputEvent::Kind;
  auto send = [&](Kind kind, int finger, Vec2 position) {
    Vec2 before = world->camera->node->Position();
    Pilot().Send({.kind = kind, .finger = finger, .position = position});
    return Vec2(world->camera->node->Position()) != before;
  };
  send(Kind::Down, 0, {300, 900});
  world->camera->node->Get<DragTranslate>()->AddFinger(Pointer::Fingers().at(0));
  send(Kind::Down, 1, {700, 900});
  EXPECT_FALSE(send(Kind::Move, 1, {600, 900}));
  EXPECT_TRUE(send(Kind::Move, 0, {400, 900}));
  send(Kind::Up, 0, {400, 900});
  EXPECT_TRUE(send(Kind::Move, 1, {700, 900}));
}

TEST_F(MapWorldTest, APalmThatRestsAtTheEdgeDisturbsNothing) {
  std::vector<Cell> taps;
  world->OnTap = [&](Cell cell) { taps.push_back(cell); };
  using Kind = InputEvent::Kind;
  auto place = [&] { return Vec2(world->camera->node->Position()); };
  auto send = [&](Kind kind, int finger, Vec2 position) {
    Pilot().Send({.kind = kind, .finger = finger, .position = position});
  };
  Vec2 before = place();
  send(Kind::Down, 0, {4, 900});
  for (double seconds : {0., 2.}) {
    Pass(seconds);
    taps.clear();
    for (Kind kind : {Kind::Down, Kind::Up}) send(kind, 1, {540, 900});
    EXPECT_EQ(taps.size(), 1u);
  }
  EXPECT_EQ(place(), before);

  Vec2 held = world->camera->ScreenToWorld({540, 900});
  for (auto [kind, y] : {std::pair(Kind::Down, 900.f), {Kind::Move, 1000.f}, {Kind::Up, 1000.f}})
    send(kind, 1, {540, y});
  EXPECT_LT((world->camera->ScreenToWorld({540, 1000}) - held).Length(), 0.01);
  EXPECT_FLOAT_EQ(world->camera->Size(), 10) << "it isn't a pinch";

  before = place();
  taps.clear();
  send(Kind::Cancel, 0, {-1, -1});
  for (Kind kind : {Kind::Down, Kind::Cancel}) send(kind, 0, {540, 900});
  Pass(0.5);
  EXPECT_EQ(place(), before);
  EXPECT_THAT(taps, testing::IsEmpty());
}

TEST_F(MapWorldTest, TheOverviewOffersToGoToATappedBuilding) {
  std::vector<Cell> goals;
  Events.Register(GameEventDef::EVENT_DRAGON_KINGDOM_ON_CLICK_OBJECTIVE, world,
                  [&](Cell cell) { goals.push_back(cell); });
  Node* go = world->node->Find("GoBtn");
  world->SetOverview(true);
  TapAt(TileUtil::GetObjectiveCenterPosition(tower));
  ASSERT_TRUE(go->Active());
  TapAt(go->Position());
  EXPECT_THAT(goals, testing::IsEmpty()) << "too soon after the first tap";
  Pass(0.2);
  TapAt(go->Position());
  EXPECT_THAT(goals, testing::ElementsAre(tower));
  world->SetOverview(false);
  EXPECT_FALSE(go->Active());
}

TEST_F(MapWorldTest, TheOverviewShowsEveryBuildingBetweenItsRowsOnAnyPhone) {
  struct {
    float height, notch, bar;
  } phones[] = {{1920, 0, 0}, {2400, 130, 94}, {1920, 0, 0}};
  for (auto [height, notch, bar] : phones) {
    Screen::SetUnsafeEdges(notch, bar);
    Screen::Resize({1080, height}, Screen::kLargest);
    world->SetOverview(true);
    for (auto& building : map.Buildings()) {
      Vec2 place = TileUtil::GetObjectiveCenterPosition(building.top);
      place = world->camera->WorldToScreen(place);
      EXPECT_THAT(place.x, testing::AllOf(testing::Gt(40), testing::Lt(1040)));
      EXPECT_THAT(place.y,
                  testing::AllOf(testing::Gt(bar + 150), testing::Lt(height - notch - 130)));
    }
  }
}

TEST_F(MapWorldTest, BuffsShowWithinTheirTimeAndOnlyInTheOwnGroup) {
  world->node->Destroy();
  Play("server clear\nkingdom battle2\nbattle calm");
  world = GuildWarWorld::Create();
  Pass(2);
  EXPECT_EQ(CountShown("Buffs"), 0);
  Play("skip 5m\nwait 2");
  int count = CountShown("Buffs");
  EXPECT_GT(count, 0);
  for (auto [group, shown] : {std::pair{"other", 0}, {"own", count}}) {
    TileUtil::WatchGroup(group);
    world->ChangeGroup();
    EXPECT_EQ(CountShown("Buffs"), shown);
  }
  Play("skip 25m\nwait 2");
  EXPECT_EQ(CountShown("Buffs"), 0);
}

TEST_F(MapWorldTest, ALabelNamesItsOwnerAndKeepsItsMaximum) {
  size_t index = map.BuildingAt(tower) - map.Buildings().data();
  Node* label = world->node->Find("Labels")->Child(int(index));
  At(tower) = {.Position = tower, .CurrentEnergy = 25, .UnionId = own};
  Show();
  Pass(1);
  EXPECT_EQ(label->Find("hpTxt")->Get<Text>()->GetText(), "25/100");
  EXPECT_EQ(label->Find("hpImg")->Get<Image>()->FillAmount(), 0.25f);
  EXPECT_THAT(label->Find("guildNameTxt")->Get<Text>()->GetText(),
              testing::HasSubstr(Client().SelfUnionData->Name));
  At(tower).UnionId = "";
  Show();
  EXPECT_FALSE(label->Find("guildNameTxt")->Active());
}

}  // namespace

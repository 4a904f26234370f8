/*
 * Works the guild war's map by touch and compares what it draws with a status. A cell becomes a
 * world position and then, through the map's camera, a point on the screen. Pan, Pinch and TapCell
 * begin only at points that no control covers. For the comparison, the local server's battle is
 * rewritten as the kind of status that the client holds, so that DifferenceFrom can judge either.
 * Steps that can't do without the map go through OpenMap, which throws an Obstacle when it is
 * closed.
 */
#include "driver/MapSteps.h"

#include <fmt/format.h>

#include <set>
#include <stdexcept>

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "driver/Autopilot.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Toggle.h"
#include "features/kingdom/battlemap/DezariDozerorGamePlayUIView.h"
#include "features/kingdom/map/GuildWarWorld.h"
#include "features/kingdom/map/MapController.h"
#include "features/kingdom/map/MovingController.h"
#include "features/kingdom/map/TileView.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"
#include "sandbox/world/kingdom/Battle.h"
#include "ui/UIManager.h"

namespace MapSteps {
namespace {

using DezariDozeror::DTO::MapStatus;
using DezariDozeror::DTO::PlayerStatus;
using DezariDozeror::DTO::TileDynamicData;

DezariDozerorGamePlayUIView& OpenMap() {
  auto* screen = UIManager::Instance().Get<DezariDozerorGamePlayUIContext>();
  if (!screen || !screen->View()) throw Obstacle("the map isn't open");
  return *screen->View();
}

Vec2 OnScreen(Vec2 world) { return OpenMap().World()->camera->WorldToScreen(world); }

bool IsFree(Vec2 point) {
  return Rect{0, 0, Screen::Size().x, Screen::Size().y}.Contains(point) && !Display::Touched(point);
}

Vec2 FindFreePoint() {
  // Called only for its throw. Without it a free point would be found on whatever other screen is
  // open, and the drag would land there.
  OpenMap();
  for (float height : {0.5f, 0.6f, 0.7f, 0.8f})
    if (Vec2 point = Screen::Size() * Vec2{0.5f, height}; IsFree(point)) return point;
  throw Obstacle("something covers the map");
}

void WaitForCameraToRest(Autopilot& pilot) {
  // Infinity equals no real position, so at least one wait passes. The world's origin serves as
  // the probe: the camera counts as resting once two readings 0.1 seconds apart agree.
  for (Vec2 before{INFINITY, 0}; before != OnScreen({});) {
    before = OnScreen({});
    pilot.Wait(0.1);
  }
}

// A marker that is about to arrive may be drawn or not.
std::string DifferenceFrom(const MapStatus& status) {
  GuildWarWorld& world = *OpenMap().World();
  for (auto& tile : status.Tiles)
    if (auto drawn = world.map->OwnerDrawnAt(tile->Position); drawn != tile->UnionId)
      return fmt::format("{} is drawn for \"{}\" and belongs to \"{}\"",
                         TileUtil::Vector3IntToParam(tile->Position), drawn, tile->UnionId);

  // Another group has no enemies to hide.
  bool isOwnGroup = TileUtil::CurrentGroupId() == TileUtil::MyGroupId();
  bool showsEnemies =
      !isOwnGroup || OpenMap().node->Find("ShowEnemiesCheckBox")->Get<Toggle>()->IsOn();
  std::vector players(status.Players.begin(), status.Players.end());
  // A status keeps the player apart from the others. StatusOnServer leaves this unset, because its
  // Players already hold every soldier.
  if (status.You && isOwnGroup) players.push_back(status.You);
  size_t found = 0;
  for (auto& player : players) {
    bool isDue = player->IsMoving() && (showsEnemies || player->UnionId == Player().UnionId);
    auto drawn = world.marches->GetPlayerMovingData(player->RoleId);
    found += bool(drawn);
    // A drawn march is wrong if it isn't due, such as an enemy's while enemies are hidden, or if
    // it heads elsewhere. A missing one counts only with more than a second to go: at 5 seconds it
    // is reported, at 1 it isn't.
    if (drawn ? !isDue || drawn->To != player->To
              : isDue && player->RemainingTime(TileUtil::GetUnixSecond()) > 1)
      return fmt::format("the march of {} is {}", player->RoleId, drawn ? "wrong" : "missing");
  }
  // Each march that belongs to a listed player was counted above, so a differing total means that
  // the map draws one for somebody the status doesn't name.
  return found == world.marches->Marches().size() ? "" : "a stranger marches on the map";
}

MapStatus StatusOnServer(Autopilot& pilot) {
  namespace War = Sandbox::GuildWar;
  War::Battle battle = War::BattleOfGroup(pilot.PlayerOnServer(), TileUtil::CurrentGroupId());
  MapStatus status;
  for (size_t site = 0; site < battle.state.Sites.size(); ++site) {
    auto tile = New<TileDynamicData>();
    tile->Position = battle.board.sites[site].top;
    if (int32_t side = battle.state.Sites[site].Owner; side != War::kNone)
      tile->UnionId = battle.GuildOn(side).Id;
    status.Tiles.push_back(tile);
  }
  for (const War::Soldier& soldier : battle.state.Soldiers) {
    auto player = New<PlayerStatus>();
    player->RoleId = battle.MemberOf(soldier).RoleId;
    player->UnionId = battle.GuildOn(soldier.Side).Id;
    player->From = battle.board.sites[soldier.At].top;
    player->To = battle.board.sites[soldier.To].top;
    player->Timestamp = soldier.MarchStart;
    // The client's form has a start and a length, not an arrival: a march from 100 to 130 gets the
    // duration 30.
    player->Duration = int32_t(soldier.Arrival - soldier.MarchStart);
    status.Players.push_back(player);
  }
  return status;
}

}  // namespace

void Pan(Autopilot& pilot, Vec2 way) { pilot.Drag(FindFreePoint(), way); }

void Pinch(Autopilot& pilot, float ratio) {
  if (ratio <= 0) throw Obstacle("the ratio must be above 0");
  pilot.Pinch(FindFreePoint(), ratio);
}

Cell FindBuilding(const std::string& which) {
  const std::string& guild = Player().UnionId;
  if (!TileUtil::UnionPositions().contains(guild))
    throw Obstacle("the map doesn't show the player's guild");
  if (which == "home") return TileUtil::UnionPositions().at(guild);
  Cell here = TileUtil::PlayerCurrentDestination();
  if (which == "here") return here;
  if (which != "next" && which != "front") throw Obstacle("there are home, here, next and front");

  auto ownerOf = [](Cell cell) { return TileUtil::GetTileDynamicData(cell)->UnionId; };
  auto isWanted = [&](Cell cell) {
    // For "front" a building without an owner counts as well as an enemy's.
    return which == "next" ? ownerOf(cell).empty() : ownerOf(cell) != guild;
  };
  std::vector<Cell> candidates;
  for (auto& building : HexMap::Get().Buildings())
    for (Cell border : building.borders)
      if (ownerOf(building.top) == guild && isWanted(border)) candidates.push_back(border);
  if (candidates.empty()) throw Obstacle("all bordering buildings have an owner");
  // Measured from where the player stands or is heading, not from the base. Of distances 4, 2 and
  // 2 the first 2 wins.
  return std::ranges::min(candidates, {}, [&](Cell cell) { return HexMap::Distance(here, cell); });
}

void TapCell(Autopilot& pilot, Cell cell) {
  // Computed anew at each use, since panning moves the cell on the screen.
  auto place = [cell] { return OnScreen(TileUtil::CellToWorld(cell)); };
  WaitForCameraToRest(pilot);
  // With the cell at 900, 300 and the free point at 500, 600 the finger drags by -400, 300, which
  // should carry the cell to the free point.
  if (!IsFree(place())) Pan(pilot, FindFreePoint() - place());
  if (!IsFree(place())) throw Obstacle("the cell stays under a control");
  pilot.Touch(place());
}

void TapGoMarker(Autopilot& pilot) {
  Node* marker = OpenMap().World()->node->Find("GoBtn", true);
  if (!marker) throw Obstacle("no building of the overview is marked");
  pilot.Touch(OnScreen(marker->Position()));
}

std::vector<Vec2> FindBuildingsInSight() {
  auto* screen = UIManager::Instance().Get<DezariDozerorGamePlayUIContext>();
  // A closed map is an ordinary answer here, so this doesn't use OpenMap, which would throw.
  if (!screen || !screen->View()) return {};
  std::vector<Vec2> points;
  for (auto& building : HexMap::Get().Buildings())
    if (Vec2 point = OnScreen(TileUtil::GetObjectiveCenterPosition(building.top)); IsFree(point))
      points.push_back(point);
  return points;
}

std::string WhyOffCentre(Cell cell) {
  Vec2 size = Screen::Size(), at = OnScreen(TileUtil::CellToWorld(cell));
  // On a screen of 800 by 1200 the cell must lie from 200 to 600 across and from 300 to 900 in
  // height.
  if (Rect{size.x / 4, size.y / 4, size.x / 2, size.y / 2}.Contains(at)) return "";
  return fmt::format("it lies at {:.0f}, {:.0f}", at.x, at.y);
}

std::string DifferenceFromServer(Autopilot& pilot) { return DifferenceFrom(StatusOnServer(pilot)); }

void CheckEveryStatus() {
  OpenMap().AddGlobalEvent(GameEventDef::EVENT_DRAGON_KINGDOM_UPDATE_QUEUE, [] {
    // This compares with the status that the client itself holds, so it finds faults of drawing.
    // Only DifferenceFromServer notices a client whose status is out of date.
    if (auto difference = DifferenceFrom(*TileUtil::MapStatus()); !difference.empty())
      Log::Error("After a status {}", difference);
  });
}

}  // namespace MapSteps

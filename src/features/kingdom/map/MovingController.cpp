/*
 * Keeps one drawn march per player, made from the server's statuses and moved locally between
 * them. A status either leaves a march running, speeds it up, or releases it and perhaps starts
 * another. Each frame moves the markers, shortens the arrows to the way that is left and releases
 * the marches that have arrived. Markers and arrows come from pools, so a march must hand its
 * nodes back before it leaves the list. The list is the shared state behind all the lookups.
 */
#include "features/kingdom/map/MovingController.h"

#include "data/DataManager.h"
#include "data/TileUtil.h"
#include "engine/base/Random.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Views.h"
#include "features/kingdom/map/MapAvatar.h"
#include "features/kingdom/map/MapTiles.h"
#include "features/kingdom/map/TileView.h"
#include "records/Player.h"

COMPONENT_SOURCE(MarchArrow)
COMPONENT_SOURCE(MovingController)

namespace {

using DezariDozeror::DTO::PlayerStatus;

Ref<MovingController> openController;

// Marches between the same buildings would otherwise hide each other.
Vec2 PickPointNear(Cell building) {
  // With a third of a tile on each axis, the point lies at most about 0.47 of a tile from the
  // building's centre.
  float reach = TileUtil::FloatTileDistance() / 3;
  return TileUtil::GetObjectiveCenterPosition(building) +
         Vec2{Random::Range(-reach, reach), Random::Range(-reach, reach)};
}

bool IsEnemy(const PlayerStatus& player) { return player.UnionId != Player().UnionId; }

bool IsSameMarch(const PlayerStatus& a, const PlayerStatus& b) {
  return a.From == b.From && a.To == b.To;
}

}  // namespace

void MarchArrow::SetLength(float value) {
  length = value;
  node->Touch();
}

// Lays the arrowheads from the node, which is the destination, backwards along the negative x
// axis. As the march advances, fewer of them are drawn and the rest stay in place. The built
// vertices are kept, so a shorter row is just the front part of the buffer and a longer one
// appends to it.
void MarchArrow::PaintFree(Painter& painter) {
  if (!sprite) return;
  Vec2 size = sprite->size;
  float reach = length * Screen::kWorldUnit;
  if (!painter.Visible({-reach, -size.y / 2, reach, size.y})) return;
  // Counts only arrowheads that fit within the reach: with a reach of 200, a width of 40 and a
  // step of 60, ceil(160 / 60) gives 3, whose left edges lie at -40, -100 and -160. Each takes
  // four vertices. A row shorter than one arrowhead gives 0.
  auto count = size_t(std::max(std::ceil((reach - size.x) / step), 0.f)) * 4;
  // The colour is stored in each vertex, so a new one makes the whole buffer stale.
  if (builtColour != GetColor()) vertices.clear();
  builtColour = GetColor();
  while (vertices.size() < count) {
    float right = -step * float(vertices.size() / 4), left = right - size.x, top = size.y / 2;
    const Rect& uv = sprite->uv;
    uint32_t colour = builtColour.Packed();
    vertices.insert(vertices.end(), {{left, -top, uv.x, uv.Top(), colour},
                                     {left, top, uv.x, uv.y, colour},
                                     {right, top, uv.Right(), uv.y, colour},
                                     {right, -top, uv.Right(), uv.Top(), colour}});
  }
  painter.Quads(sprite->texture.get(), vertices.data(), count);
}

namespace DezariDozeror::DTO {

// The two end points are picked at random once and must last for the whole march, as picking them
// again would make the marker jump. The start position follows from the status's progress, so a
// march seen late begins part of the way along.
MovingDynamicData::MovingDynamicData(const Ptr<PlayerStatus>& status)
    : WFrom(PickPointNear(status->From)), WTo(PickPointNear(status->To)), IsAnim(status->ShowUser) {
  roleHash = std::hash<std::string>()(status->RoleId);
  // A duration below one second counts as one, which avoids a division by zero.
  originalSpeed = (WTo - WFrom).Length() / float(std::max(status->Duration, 1));
  currentPosition = Lerp(WFrom, WTo, status->Progress(double(Time::UnixMilliseconds()) / 1000));
  // Must come after the original speed is set, from which it derives the current one.
  UpdateAttributes(status);
}

void MovingDynamicData::UpdateAttributes(const Ptr<PlayerStatus>& status) {
  PlayerMovingData = status;
  // Each acceleration doubles the speed: an original 2 units a second becomes 8 after two of them.
  // Starting from the original speed keeps earlier accelerations from being counted twice.
  currentSpeed = std::ldexp(originalSpeed, int(status->AccelerateTimestamp.size()));
}

void MovingDynamicData::UpdatePosition(float seconds) {
  Vec2 rest = WTo - currentPosition;
  float distance = rest.Length(), step = currentSpeed * seconds;
  // The last step lands exactly on the target, on which the equality test in HasArrived relies. It
  // also covers a distance of 0, which would otherwise be a divisor. With 5 units left and a step
  // of 2, the marker moves by 0.4 of the rest.
  currentPosition = step < distance ? currentPosition + rest * (step / distance) : WTo;
}

}  // namespace DezariDozeror::DTO

MovingController* MovingController::Instance() { return openController.Get(); }

void MovingController::OnCreate() {
  openController = this;
  auto maker = [this](const char* view, const char* parent) {
    return [view, parent = node->Child(parent)] { return Views::Make(view, parent); };
  };
  arrowIconPool.emplace(maker("DK_moving_arrow", "Arrows"));
  playerIconPool.emplace(maker("player_icon", "Markers"));
  playerAnimationPool.emplace(maker("player_animation", "Markers"));
}

// The condition runs once for each march, and a matching one returns its nodes before the erase
// overwrites it.
template <class Condition>
void MovingController::ReleaseIf(Condition condition) {
  std::erase_if(playersMovingData, [&](const March& march) {
    if (!condition(march)) return false;
    Release(march);
    return true;
  });
}

// IsAnim must still be what it was when the marker was taken, or the marker would go back to the
// wrong pool.
void MovingController::Release(const March& march) {
  (march.IsAnim ? playerAnimationPool : playerIconPool)->Return(march.Icon.Get());
  arrowIconPool->Return(march.Arrow->node);
}

// A player missing from the status is not touched here; a march already drawn runs on until it
// arrives.
void MovingController::UpdateMoving(const DezariDozeror::DTO::MapStatus& status) {
  for (auto& player : status.Players) UpdateMovingData(player);
  if (status.You) UpdateMovingData(status.You);
}

void MovingController::UpdateMovingData(const Ptr<PlayerStatus>& player) {
  size_t hash = std::hash<std::string>()(player->RoleId);
  auto drawn = std::find_if(playersMovingData.begin(), playersMovingData.end(), [&](auto& march) {
    // The hash is compared first, so that the strings are compared only for a likely match.
    return march.roleHash == hash && march.RoleId() == player->RoleId;
  });
  if (drawn != playersMovingData.end()) {
    auto& known = *drawn->PlayerMovingData;
    if (player->IsMoving() && IsSameMarch(known, *player)) {
      // The number of accelerations tells whether the status brings news. Otherwise the drawn
      // march goes on undisturbed and keeps its position.
      if (known.AccelerateTimestamp.size() < player->AccelerateTimestamp.size())
        drawn->UpdateAttributes(player);
      return;
    }
    // The player has stopped or taken another route. The nodes go back first, since erasing the
    // march drops the references to them.
    Release(*drawn);
    playersMovingData.erase(drawn);
  }
  if (player->IsMoving() && player->RemainingTime() > 0) NewMove(player);
}

void MovingController::NewMove(const Ptr<PlayerStatus>& player) {
  bool isOwn = player->RoleId == Player().RoleId;
  // Another group has no enemies to hide, but neither has it the player.
  bool watchesOthers = TileUtil::CurrentGroupId() != TileUtil::MyGroupId();
  // The player's own march shows only on their own group's map. On that map other guilds obey the
  // toggle, while on another group's map they are shown regardless of it.
  if (isOwn ? watchesOthers : !isShowing && !watchesOthers && IsEnemy(*player)) return;
  if (!HexMap::Get().Find(player->From) || !HexMap::Get().Find(player->To)) return;

  March march(player);
  Vec2 way = march.WTo - march.WFrom;
  march.Icon = (march.IsAnim ? playerAnimationPool : playerIconPool)->Take();
  if (march.IsAnim)
    march.Icon->Get<MapFigure>()->Show(*player, way.x > 0);
  else
    march.Icon->Get<MapAvatar>()->Show(*player);
  if (isOwn) march.Icon->SetLast();
  march.Arrow = arrowIconPool->Take()->Get<MarchArrow>();
  // Mixes the guild's colour 60% of the way to white.
  march.Arrow->SetColor(Lerp(GuildColour(player->UnionId), Color(), 0.6f));
  march.Arrow->node->SetPosition(march.WTo);
  // Turns the node's x axis towards the destination, in degrees: a way of (1, 1) gives 45. The
  // row, which runs along negative x, thus trails back to the marker.
  march.Arrow->node->SetLocalRotation(std::atan2(way.y, way.x) * 180 / kPi);
  Place(march);
  playersMovingData.push_back(std::move(march));
}

void MovingController::Place(const March& march) {
  march.Icon->SetPosition(march.currentPosition);
  // Dividing by the arrow's scale turns world units into the node's own: 3 units left at a scale
  // of 0.5 give a length of 6.
  march.Arrow->SetLength((march.WTo - march.currentPosition).Length() /
                         march.Arrow->node->LocalScale().x);
}

void MovingController::OnFrame() {
  for (auto& march : playersMovingData) {
    march.UpdatePosition(Time::Delta());
    Place(march);
  }
  ReleaseIf([](const March& march) { return march.HasArrived(); });
}

void MovingController::OnToggle(bool showsEnemies) {
  isShowing = showsEnemies;
  // Hidden marches are released rather than kept, so switching them on again only sets the flag
  // and the next status has to recreate them.
  if (!isShowing) ReleaseIf([](const March& march) { return IsEnemy(*march.PlayerMovingData); });
}

void MovingController::ClearMovingData() {
  ReleaseIf([](const March&) { return true; });
}

// The pointer leads into the list, so it must not be kept beyond the next change to the marches.
auto MovingController::GetDynamicMovingData(const std::string& roleId) const -> const March* {
  for (auto& march : playersMovingData)
    if (march.RoleId() == roleId) return &march;
  return nullptr;
}

Node* MovingController::OwnMarchMarker() const {
  auto* march = GetDynamicMovingData(Player().RoleId);
  return march ? march->Icon.Get() : nullptr;
}

Ptr<PlayerStatus> MovingController::GetPlayerMovingData(const std::string& roleId) const {
  auto* march = GetDynamicMovingData(roleId);
  return march ? march->PlayerMovingData : nullptr;
}

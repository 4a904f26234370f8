/*
 * Places, scales and walks the players on the treasure map. Records or taps set targetPosition,
 * and each frame Step moves the node toward it. The own avatar follows the records until
 * TreasureGround passes it a tap, and from then on its own target rules. The other avatars take
 * each new position from the server as their next target.
 */
#include "features/alliancewar/treasure/MapAvatars.h"

#include "data/DataManager.h"
#include "engine/base/Texts.h"
#include "engine/base/Time.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Pointer.h"
#include "features/alliancewar/season/RankingRows.h"
#include "features/guild/AllianceWarController.h"
#include "net/commands/AllianceWar.h"
#include "records/Player.h"
#include "records/guild/TreasureHunt.h"
#include "ui/support/ShowRefusalThen.h"

COMPONENT_SOURCE(PlayerMovement)
COMPONENT_SOURCE(OtherPlayerMovement)
COMPONENT_SOURCE(TreasureGround)

float TreasureMapAvatar::ScaleOf(int64_t battleValue, int64_t maxPower) {
  // Without any power to compare with, everyone gets the smallest scale and nothing is divided by
  // zero.
  if (maxPower <= 0) return 0.5f;
  // 7300 of 10000 gives floor(7.3) = 7 tenths, a scale of 1.2. Working in double keeps the product
  // from overflowing, and the clamp holds a value above maxPower at 1.5.
  double tenths = std::floor(double(battleValue) * 10 / double(maxPower));
  return float(std::clamp(tenths, 0., 10.)) / 10 + 0.5f;
}

void TreasureMapAvatar::SetPos(const TreasureCollectPlayerInfor& player) {
  // The target moves along with the node; otherwise the next frame would walk the avatar back
  // toward the old one.
  targetPosition = {player.PosX, player.PosY};
  node->SetAnchoredPosition(targetPosition);
}

void TreasureMapAvatar::SetPower(int64_t battleValue, int64_t maxPower) {
  // Kept so that UpdateScale can resize the avatar when the maximum changes, without a new record.
  combatPower = battleValue;
  UpdateScale(maxPower);
}

// The name keeps its size, so that a weak player's can still be read.
void TreasureMapAvatar::UpdateScale(int64_t maxPower) {
  backgroundImage->node->SetLocalScale(ScaleOf(combatPower, maxPower));
}

void TreasureMapAvatar::Step() {
  Vec2 place = node->AnchoredPosition();
  if (place == targetPosition || !IsOnTreasureMap(targetPosition)) return;
  float distance = (targetPosition - place).Length(), step = moveSpeed * Time::Delta();
  // At speed 500 a frame of 0.02 seconds gives a step of 10. From 40 away that covers a quarter of
  // the way; from 8 away the avatar lands exactly on the target, which lets the comparison above
  // end the walk.
  node->SetAnchoredPosition(step >= distance ? targetPosition
                                             : Lerp(place, targetPosition, step / distance));
}

void TreasureMapAvatar::ShowFace(const std::string& name, int32_t avatar, int32_t roleType) {
  nameText->SetText(Texts::Literal(name));
  ShowAvatarIcon(iconAvatar, avatar, roleType);
}

void PlayerMovement::OnCreate() {
  // Until a record comes the avatar is its own target, so it stays where the view put it.
  targetPosition = node->AnchoredPosition();
  ShowFace(Player().Name, Player().Avatar, Player().RoleType);
}

void PlayerMovement::UpdateFrom(const TreasureCollectPlayerInfor& player, int64_t maxPower) {
  // After a tap the polled position is ignored, since a record older than the tap would pull the
  // avatar back. Its power is still taken over.
  if (!hasSetOut) SetPos(player);
  SetPower(player.BattleValue, maxPower);
}

void PlayerMovement::WalkTo(Vec2 place) {
  // Stored even when it lies outside the map, because Step doesn't walk to such a target and the
  // avatar halts. hasSetOut then keeps its value and nothing is sent.
  targetPosition = place;
  if (!IsOnTreasureMap(place)) return;
  hasSetOut = true;
  // The server gets whole coordinates, 12 for 12.7, while the avatar walks to the exact place. A
  // refusal clears hasSetOut, so the next record sets the avatar back at once.
  Commands::TreasureCollectChangePos(AllianceWarController::Instance().mapId, int32_t(place.x),
                                     int32_t(place.y), {},
                                     ShowRefusalThen(WhileOpen([this] { hasSetOut = false; })));
}

void OtherPlayerMovement::Init(const TreasureCollectPlayerInfor& player, int64_t maxPower) {
  SetPos(player);
  SetPower(player.BattleValue, maxPower);
  ShowFace(player.RoleName, player.Avatar, player.RoleType);
  // Members of the own guild keep the look of the template.
  if (player.UnionId == Player().UnionId) return;
  backgroundImage->SetSprite(opponentCell);
  nameText->SetColor(opponentColor);
}

void OtherPlayerMovement::MoveTo(float x, float y) {
  targetPosition = {x, y};
  Step();
}

void TreasureGround::OnPointerDown(PointerEvent& event) {
  player->WalkTo(node->ToLocal(Display::View().Inverse() * event.position));
}

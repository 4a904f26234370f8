#include "features/avatars/MainRoleSkeleton.h"

#include "data/DataManager.h"
#include "engine/base/EventBus.h"
#include "engine/scene/Node.h"
#include "features/avatars/RoleLooks.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Hero.h"
#include "records/Lookup.h"
#include "records/Player.h"

COMPONENT_SOURCE(MainRoleSkeleton)

namespace {

constexpr int32_t kTopRank = 20028;

std::string DefaultSkin(int32_t roleType) {
  return RoleIndex(roleType) == 1 ? "girl_traveller" : "boy_traveller";
}

// Returns the player's state, or none before the character has been created.
const GamePlayerData* OwnRole() {
  auto& player = DataManager::Instance().ServerData;
  return player && player->IsRoleInit ? player.Get() : nullptr;
}

int32_t OwnRank() {
  auto* player = OwnRole();
  return player && player->UpgradeTask ? player->UpgradeTask->LevelTaskId : 0;
}

}  // namespace

void MainRoleSkeleton::OnBind() {
  figure = node->Get<Figure>();
  world = node->Get<SkeletonAnimation>();
  SetDefaultSkin();
  if (DoNotAutoLoadMyData) return;
  UpdateUIWithMyData();
  appearanceEvent = Events.Register(GameEventDef::EVENT_APPEARENCE_UPDATE, this,
                                    [this] { UpdateUIWithMyData(); });
}

void MainRoleSkeleton::UpdateUIWithMyData() {
  if (OwnRole() && OwnRole()->IsSelectOutward)
    UpdateSkinWithOutwardId(OwnRole()->Outward, OwnRole()->RoleType, OwnRole()->Arms);
  else
    UpdateUIWithMyNextLevelTaskId();
}

void MainRoleSkeleton::UpdateUIWithMyNextLevelTaskId() { WearClothesOfRank(OwnRank()); }

void MainRoleSkeleton::WearClothesOfRank(int32_t levelTaskId) {
  if (OwnRole() && !OwnRole()->IsSelectOutward)
    UpdateSkin(levelTaskId, OwnRole()->RoleType, OwnRole()->Arms);
}

void MainRoleSkeleton::UpdateUIWithMaxLevelTaskId() {
  if (OwnRole()) UpdateSkin(kTopRank, OwnRole()->RoleType, OwnRole()->Arms);
}

void MainRoleSkeleton::UpdateSkin(int32_t levelTaskId, int32_t roleType, int32_t arms) {
  if (!OwnRole()) return;
  if (auto rank = Lookup<LevelTaskConfig>(levelTaskId))
    ApplyLook(ForRole(IsBack ? rank->BackSkeletonName : rank->FrontSkeletonName, roleType),
              ForRole(rank->SkinName, roleType), roleType);
  else
    ApplyLook("", "", roleType);
  UpdateWeapon(arms, roleType);
}

void MainRoleSkeleton::UpdateSkinWithOutwardId(int32_t outwardId, int32_t roleType, int32_t arms,
                                               int32_t stage) {
  auto outfit = outwardId ? Lookup<AppearanceConfig>(outwardId) : nullptr;
  // The clothes of each rank are the outfit of the same number.
  if (!outfit && stage > 0) outfit = Lookup<AppearanceConfig>(stage);
  if (outfit)
    ApplyLook(ForRole(IsBack ? outfit->BackSkeletonName : outfit->FrontSkeletonName, roleType),
              ForRole(outfit->SkinName, roleType), roleType);
  else
    ApplyLook("", "", roleType);
  UpdateWeapon(arms, roleType);
}

void MainRoleSkeleton::SetDefaultSkin() { ApplyLook("", "", OwnRole() ? OwnRole()->RoleType : 0); }

void MainRoleSkeleton::ApplyLook(std::string skeleton, std::string skin, int32_t roleType) {
  if (skeleton.empty()) skeleton = "hero";
  if (Print(figure->State().Data()) != skeleton) {
    figure->SetFigure(skeleton, true);
    if (!world) figure->State().Play(0, "idle", true);
  }
  if (IsBack) figure->State().SetView("back");
  figure->State().SetSkin(skin.empty() ? DefaultSkin(roleType) : skin);
}

std::string MainRoleSkeleton::GetDefaultWeaponName(int32_t roleType) {
  return RoleIndex(roleType) == 1 ? "staff" : "sword";
}

void MainRoleSkeleton::UpdateWeapon(int32_t arms, int32_t roleType) {
  auto weapon = arms ? Lookup<AppearanceConfig>(arms) : nullptr;
  UpdateWeapon(weapon ? weapon->WeaponName : "", roleType);
}

void MainRoleSkeleton::UpdateWeapon(const std::string& name, int32_t roleType) {
  if (IsPortrait) return figure->State().SetAttachment("weapon", "");
  figure->State().SetAttachment("weapon", name.empty() ? GetDefaultWeaponName(roleType) : name);
}

void MainRoleSkeleton::PlayAnimation(int track, std::string_view animation, bool loop) {
  if (world) world->State().Play(track, animation, loop);
}

void MainRoleSkeleton::AddCompleteCallBack(Callback callback) {
  RemoveCompleteCallBack();
  if (world) onComplete = world->State().onComplete.Add(std::move(callback));
}

void MainRoleSkeleton::AddEventCallBack(Callback callback) {
  RemoveEventCallBack();
  if (world) onEvent = world->State().onEvent.Add(std::move(callback));
}

void MainRoleSkeleton::RemoveCompleteCallBack() {
  if (world) world->State().onComplete.Remove(onComplete);
}

void MainRoleSkeleton::RemoveEventCallBack() {
  if (world) world->State().onEvent.Remove(onEvent);
}

void MainRoleSkeleton::ClearAllEvents() {
  RemoveCompleteCallBack();
  RemoveEventCallBack();
}

void MainRoleSkeleton::SetOrderInLayer(int32_t order) {
  orderInLayer = order;
  if (world) world->SetSortingOrder(order);
}

void MainRoleSkeleton::SetTimeScale(int32_t scale) {
  timeScale = scale;
  if (world) world->State().SetTimeScale(float(scale));
}

void MainRoleSkeleton::Dispose() {
  appearanceEvent.Unregister();
  ClearAllEvents();
}

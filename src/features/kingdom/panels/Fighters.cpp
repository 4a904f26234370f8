#include "features/kingdom/panels/Fighters.h"

#include "data/TileUtil.h"
#include "features/avatars/RoleDetailManager.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Localize.h"
#include "records/Profile.h"

COMPONENT_SOURCE(DKFighterCard)

void DKFighterCard::Show(const GuildWar::Fighter& fighter) {
  if (!fighter.player || fighter.player->IsNpc()) return ShowGuard(fighter.building);

  const std::string& roleId = fighter.player->RoleId;
  if (std::exchange(shownRoleId, roleId) != roleId) {
    RoleIcon->node->SetActive(false);
    BoxIcon->node->SetActive(false);
    ShowName("");
  }
  auto dress = [this, roleId](const Ptr<RoleDetailInfoData>& profile) {
    if (shownRoleId != roleId) return;
    auto* card = node->Get<RoleDetailManager>();
    card->SetAvatarData(profile->RoleType, profile->Avatar, profile->AvatarFrame);
    ShowName(profile->Name);
  };
  TileUtil::UseCrossPlayerInfo(roleId, fighter.player->ServerId, WhileOpen(dress));
}

void DKFighterCard::ShowGuard(Cell building) {
  shownRoleId.clear();
  bool isCentre = TileUtil::GetDragonType(building) == TileType::Centre;
  Utils::LoadSpriteAsync(Border, "look_1_icon_05");
  Utils::LoadSpriteAsync(BoxIcon, "avatarframe_000011");
  Utils::LoadSpriteAsync(RoleIcon, isCentre ? "icon_npc2" : "icon_npc1");
  RoleIcon->node->SetActive(true);
  BoxIcon->node->SetActive(true);
  ShowName(Localize("DezariDozeror/dk_guard_name"));
}

void DKFighterCard::ShowName(const std::string& name) {
  if (nameText) nameText->SetText(Texts::Literal(name));
}

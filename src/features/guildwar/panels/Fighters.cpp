/*
 * Fills a fighter's card with a guard's fixed face or a player's profile. Guards are drawn at
 * once, while profiles arrive through a callback; the shown role id decides whether a reply still
 * belongs to the card.
 */
#include "features/guildwar/panels/Fighters.h"

#include "data/TileUtil.h"
#include "features/profile/RoleDetailManager.h"
#include "foundation/utils/Loading.h"
#include "foundation/utils/Localize.h"
#include "records/Profile.h"

bool GuildWar::IsGuard(const std::string& roleId) {
  // Wraps the id in a temporary player, so that the rule for guards stays in IsNpc alone.
  return DezariDozeror::DTO::PlayerInfo{roleId, "", ""}.IsNpc();
}

std::string GuildWar::GuardName() { return Localize("DezariDozeror/dk_guard_name"); }

void GuildWar::ShowGuard(RoleDetailManager& card, bool ofCentre) {
  auto show = [&](const char* part, const char* sprite) {
    Node* image = card.node->Find(part);
    image->SetActive(true);
    Utils::LoadSpriteAsync(image->Get<Image>(), sprite);
  };
  show("Border", "look_1_icon_05");
  show("BoxIcon", "avatarframe_000011");
  show("RoleIcon", ofCentre ? "icon_npc2" : "icon_npc1");
}

void DKFighterCard::Show(const GuildWar::Fighter& fighter) {
  auto* card = node->Get<RoleDetailManager>();
  if (!fighter.player || fighter.player->IsNpc()) {
    // Without this, a late profile of the player shown before would pass the check in dress and
    // replace the guard.
    shownRoleId.clear();
    GuildWar::ShowGuard(*card, TileUtil::GetDragonType(fighter.building) == TileType::Centre);
    return ShowName(GuildWar::GuardName());
  }

  const std::string& roleId = fighter.player->RoleId;
  // Showing the same player again keeps the face; for another one the old face and name go until
  // the profile arrives.
  if (std::exchange(shownRoleId, roleId) != roleId) {
    RoleIcon->SetActive(false);
    BoxIcon->SetActive(false);
    ShowName("");
  }
  auto dress = [this, card, roleId](const Ptr<RoleDetailInfoData>& profile) {
    if (shownRoleId != roleId) return;
    card->SetAvatarData(profile->RoleType, profile->Avatar, profile->AvatarFrame);
    ShowName(profile->Name);
  };
  TileUtil::UseCrossPlayerInfo(roleId, fighter.player->ServerId, WhileOpen(dress));
}

void DKFighterCard::ShowName(const std::string& name) {
  if (nameText) nameText->SetText(Texts::Literal(name));
}

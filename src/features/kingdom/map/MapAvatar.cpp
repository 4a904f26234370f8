#include "features/kingdom/map/MapAvatar.h"

#include "data/TileUtil.h"
#include "engine/assets/Assets.h"
#include "features/kingdom/map/DKPlayerIcon.h"
#include "features/kingdom/map/MapTiles.h"
#include "features/kingdom/map/TileView.h"
#include "records/Profile.h"

COMPONENT_SOURCE(DKPlayerIcon)
COMPONENT_SOURCE(MapAvatar)
COMPONENT_SOURCE(MapFigure)

void MapAvatar::Show(const DezariDozeror::DTO::PlayerInfo& player, bool queued) {
  ShowStandIn(player.UnionId, "avatar_boy");
  roleId = player.RoleId;
  auto dress = [this, asked = roleId](const Ptr<RoleDetailInfoData>& profile) {
    if (asked == roleId) TileUtil::UpdateIcon(*profile, BG, Avatar, Border);
  };
  TileUtil::UseCrossPlayerInfo(roleId, player.ServerId, WhileOpen(dress), queued);
}

void MapAvatar::ShowGuard(const std::string& unionId, Cell building) {
  std::string dragon = TileUtil::GetDragonName(building, false);
  ShowStandIn(unionId, dragon.empty() ? "avatar_dragon" : dragon + " Icon");
  roleId.clear();
}

void MapAvatar::ShowStandIn(const std::string& unionId, std::string_view picture) {
  ring->SetColor(GuildColour(unionId));
  BG->SetSprite(Assets::Sprite("cell_stone"));
  Avatar->SetSprite(Assets::Sprite(picture));
  Border->node->SetActive(false);
}

void MapFigure::Show(const DezariDozeror::DTO::PlayerInfo& player, bool facesRight) {
  roleId = player.RoleId;
  ring->SetColor(GuildColour(player.UnionId));
  float scale = hero->node->LocalScale().y;
  hero->node->SetLocalScale({facesRight ? scale : -scale, scale});
  hero->SetDefaultSkin();
  hero->PlayAnimation(0, "move", true);
  auto dress = [this, asked = roleId](const Ptr<RoleDetailInfoData>& profile) {
    if (asked != roleId) return;
    hero->ShowHero(*profile);
    hero->PlayAnimation(0, "move", true);
  };
  TileUtil::UseCrossPlayerInfo(roleId, player.ServerId, WhileOpen(dress));
}

#pragma once

#include "features/avatars/MainRoleSkeleton.h"
#include "features/kingdom/map/DKPlayerIcon.h"
#include "records/guild/GuildWarMap.h"

// A player's avatar on the map, on a plate of the guild's colour. Icons are used again, so a
// profile that arrives late is shown only if the icon still stands for that player.
class MapAvatar : public DKPlayerIcon {
  COMPONENT(MapAvatar, DKPlayerIcon)
 public:
  void Show(const DezariDozeror::DTO::PlayerInfo& player, bool queued = false);
  // The dragon of a building, for its guards.
  void ShowGuard(const std::string& unionId, Cell building);

 private:
  void ShowStandIn(const std::string& unionId, std::string_view picture);

  Element<SpriteRenderer> ring{this, "Ring"};
  std::string roleId;
};

// The same for a marching player's whole figure.
class MapFigure : public ElementHost {
  COMPONENT(MapFigure, ElementHost)
 public:
  void Show(const DezariDozeror::DTO::PlayerInfo& player, bool facesRight);

 private:
  Element<MainRoleSkeleton> hero{this, "Hero"};
  Element<SpriteRenderer> ring{this, "Ring"};
  std::string roleId;
};

#pragma once

#include <string>

#include "engine/base/Cell.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

namespace DezariDozeror::DTO {
struct PlayerInfo;
}

namespace GuildWar {

// A player, or one of the guards that a building has by itself. Guards have no profile to look up.
struct Fighter {
  Ptr<DezariDozeror::DTO::PlayerInfo> player;  // none stands for any guard
  Cell building;
};

}  // namespace GuildWar

// The face of a player or guard at a building. View files write <FighterCard/>.
class DKFighterCard : public ElementHost {
  COMPONENT(DKFighterCard, ElementHost)
 public:
  Ref<Text> nameText;  // shows the name, if it is set

  // The profile may come later, and is dropped if the card shows somebody else by then.
  void Show(const GuildWar::Fighter& fighter);

 private:
  void ShowGuard(Cell building);
  void ShowName(const std::string& name);

  Element<Image> Border{this, "Border"}, RoleIcon{this, "RoleIcon"}, BoxIcon{this, "BoxIcon"};
  std::string shownRoleId;
};

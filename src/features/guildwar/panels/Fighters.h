#pragma once

#include <string>

#include "engine/base/Cell.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

class RoleDetailManager;
namespace DezariDozeror::DTO {
struct PlayerInfo;
}

namespace GuildWar {

// Guards are the defenders that a building has by itself. They have no profile to look up.
bool IsGuard(const std::string& roleId);
std::string GuardName();  // in the player's language
// Gives a card the face of a guard. Those of the centre have their own.
void ShowGuard(RoleDetailManager& card, bool ofCentre = false);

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
  void ShowName(const std::string& name);

  Element<Node> RoleIcon{this, "RoleIcon"}, BoxIcon{this, "BoxIcon"};
  std::string shownRoleId;
};

/*
 * Fills one row of the list. Show takes a record apart, turns the points into text and passes
 * plain values to UpdateUI, which callers with another source can use directly.
 */
#include "features/alliancewar/treasure/BravestPlayer.h"

#include "engine/base/Texts.h"
#include "features/avatars/RoleLooks.h"
#include "records/guild/AllianceWar.h"

COMPONENT_SOURCE(BravestPlayer)

void BravestPlayer::Show(const Ptr<UnionAWBravestPlayer>& player) {
  // The record doesn't tell the hero's class.
  UpdateUI(player->RoleName, std::to_string(player->Point), player->MatchName, player->Avatar,
           kFirstRoleType);
}

void BravestPlayer::UpdateUI(const std::string& name, const std::string& point,
                             const std::string& matchName, int32_t avatar, int32_t roleType) {
  nameText->SetText(Texts::Literal(name));
  pointTxt->SetText(point);
  matchNameTxt->SetText(Texts::Literal(matchName));
  avatarImg->SetAvatarData(roleType, 0, 0);  // hides the picture of the row's last player
  // Has to come second: for an avatar that the tables don't know, the picture stays as the call
  // above left it.
  avatarImg->SetAvatarData(roleType, avatar, 0);
}

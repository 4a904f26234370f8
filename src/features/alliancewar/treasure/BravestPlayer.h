#pragma once

#include "features/avatars/RoleDetailManager.h"

struct UnionAWBravestPlayer;

// The best fighter of one match, as a row of a list. View files write <BravestPlayerRow/>.
class BravestPlayer : public ElementHost {
  COMPONENT(BravestPlayer, ElementHost)
 public:
  void Show(const Ptr<UnionAWBravestPlayer>& player);
  // An avatar that the tables don't know leaves the picture empty.
  void UpdateUI(const std::string& name, const std::string& point, const std::string& matchName,
                int32_t avatar, int32_t roleType);

 private:
  Element<Text> nameText{this, "nameText"}, pointTxt{this, "pointTxt"},
      matchNameTxt{this, "matchNameTxt"};
  Element<RoleDetailManager> avatarImg{this, "avatarImg"};
};

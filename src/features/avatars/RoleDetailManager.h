#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"
#include "ui/common/LevelTitleBar.h"

// The small picture of a player, which opens that player's profile when tapped. It shows the own
// player unless it is told otherwise. View files write <PlayerCard/>.
class RoleDetailManager : public ElementHost {
  COMPONENT(RoleDetailManager, ElementHost, enable, DoNotAutoLoadMyData)
 public:
  bool DoNotAutoLoadMyData = false;  // for other players; to be set before the first frame
  std::string RoleId;                // whose profile a tap opens
  std::string ServerId;              // of another server's player

  void SetAvatarData(int32_t roleType, int32_t avatar, int32_t avatarFrame);
  void SetAvatarData(int32_t roleType, int32_t avatar, int32_t avatarFrame, int32_t title,
                     int32_t stage);
  // The same from any record that shows a player.
  template <class Record>
  void ShowFace(const Record& player) {
    SetAvatarData(player.RoleType, player.Avatar, player.AvatarFrame, player.Title, player.Stage);
  }
  void UpdateUIWithMyData();
  void SetPlayerData(const std::string& name, int32_t level);
  void SetName(const std::string& name);
  // Without an id, as for a guard, a tap opens nothing.
  void SetRoleId(std::string id);
  void SetServerId(std::string id) { ServerId = std::move(id); }
  void OpenRoleDetail();
  // The same without a card. The server's id is empty for a player of this server.
  static void OpenProfile(const std::string& roleId, const std::string& serverId);
  // Makes a tap call this instead of opening the profile.
  void ChangeButtonOnClick(std::function<void()> callback);

 protected:
  void OnBind() override;
  void OnStart() override;

 private:
  bool enable = true;

  Element<Image> Border{this, "Border"};
  Element<Image> RoleIcon{this, "RoleIcon", true}, BoxIcon{this, "BoxIcon", true};
  Element<Text> NameText{this, "NameText", true}, LevelText{this, "LevelText", true},
      NameTxt{this, "NameTxt", true};
  Element<LevelTitleBar> TitleBar{this, "TitleBar", true};
};

// Where a picture at or below its node is the hero's head, this shows that of the own player's
// hero: <Tab icon="head_hero"><_OwnHead/></Tab>.
class OwnHead : public Component {
  COMPONENT(OwnHead, Component)
 protected:
  void OnStart() override;

 private:
  void Show();
};

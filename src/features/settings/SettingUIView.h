#pragma once

#include "engine/ui/Toggle.h"
#include "features/avatars/RoleDetailManager.h"
#include "ui/UIContext.h"

struct GameSettingData;

// Makes the frame rate and the resolution follow the player's settings.
void ApplyPictureSettings();

// Shows who the player is, holds the switches of this device, and leads to the side screens.
class SettingUIView : public UIView {
  COMPONENT(SettingUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void BindButtons();
  void OpenAvatars();
  void BindSwitches();
  void BindSwitch(Toggle* toggle, bool GameSettingData::* setting);
  void ShowIdentity();
  void ShowExperience();
  void ShowLevel();
  void Rename();

  Element<RoleDetailManager> AvatarUI{this, "AvatarUI"};
  Element<Text> NameText{this, "NameText"}, RoleIdText{this, "RoleIdText"},
      UnionText{this, "UnionText"}, ServerText{this, "ServerText"}, LevelText{this, "LevelText"},
      ExpProgressText{this, "ExpProgressText"}, PlaceText{this, "PlaceText"},
      VersionText{this, "VersionText"};
  Element<Image> ExpFill{this, "ExpFill"};
  Element<Toggle> MusicSelect{this, "MusicSelect"}, SoundEffectsSelect{this, "SoundEffectsSelect"},
      HDSelect{this, "HDSelect"}, HighFrameRateSelect{this, "HighFrameRateSelect"};
};
SCREEN(SettingUI)

// Makes the button on its node open the settings.
class SettingManager : public Component {
  COMPONENT(SettingManager, Component, enable)
 protected:
  void OnBind() override;

 private:
  bool enable = true;
};

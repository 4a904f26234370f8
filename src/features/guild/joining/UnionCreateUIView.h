#pragma once

#include "features/guild/GuildJoinSettings.h"
#include "ui/UIContext.h"

// Founds a guild.
class UnionCreateUIView : public UIView {
  COMPONENT(UnionCreateUIView, UIView)
 protected:
  void OnStart() override;

 private:
  void ShowNextFlag();
  // Tells the player what keeps the texts from being sent.
  bool CheckTexts();
  void Create();

  int32_t unionFlag = 0;

  Element<Image> UnionIcon{this, "UnionIcon"};
  Element<TextInput> UnionNameInputField{this, "UnionNameInputField"},
      UnionSloganInputField{this, "UnionSloganInputField"};
  Element<GuildJoinSettings> settings{this, "settings"};
  Element<Button> ChangeFlagBtn{this, "ChangeFlagBtn"}, CreateBtn{this, "CreateBtn"};
};
SCREEN(UnionCreateUI)

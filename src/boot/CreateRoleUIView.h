#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "ui/UIContext.h"

struct NameConfig;

// The first character: who it is, and its name.
class CreateRoleUIView : public UIView {
  COMPONENT(CreateRoleUIView, UIView)
 public:
  using LoginAction = std::function<void(const std::string& name, int32_t roleType)>;

  // Called with every name that may be used.
  void onLoginClick(LoginAction continuation) { loginAction = std::move(continuation); }

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  void SwitchItem(int index);
  void SelectBtnClick();
  void LoginBtnClick();
  std::string RandomName() const;
  // What the player is to read about this name; empty when it is a good one.
  std::string WrongWith(const std::string& name) const;

  LoginAction loginAction;
  int current = 0;  // of the roles
  Ptr<NameConfig> names;

  Element<TextInput> nameInput{this, "RoleNameInputField"};
  Element<SkeletonGraphic> roleSkeleton{this, "RoleSkeleton"};
  Element<Image> raceIcon{this, "RaceIcon"};
  Element<Text> raceText{this, "RaceText"}, talentText{this, "TalentText"};
  Element<Node> roleBox{this, "RoleBox"}, createRoleItem{this, "CreateRoleItem"};
  Element<Button> loginBtn{this, "LoginBtn"}, selectBtn{this, "SelectBtn"};
};

SCREEN(CreateRoleUI)

#pragma once

#include "engine/anim/Figures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextInput.h"
#include "ui/UIContext.h"

struct NameConfig;

// Lets a new player choose a role and a name.
class CreateRoleUIView : public UIView {
  COMPONENT(CreateRoleUIView, UIView)
 public:
  using LoginAction = std::function<void(const std::string& name, int32_t roleType)>;

  // Sets the callback for a confirmed name that has passed the checks.
  void onLoginClick(LoginAction continuation) { loginAction = std::move(continuation); }
  // Keeps the buttons that leave the screen grey until no finger has touched it for a second, for
  // six seconds at most after its first picture. Whoever taps through the lines of the opening
  // would press them unseen.
  Routine HoldBack();

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  void SwitchItem(int index);
  void SelectBtnClick();
  void OtherAccountBtnClick();
  void LoginBtnClick();
  std::string RandomName() const;
  // Returns the message for a name that is not allowed, or an empty text.
  std::string FindNameProblem(const std::string& name) const;

  LoginAction loginAction;
  int current = 0;  // index of the chosen role
  Ptr<NameConfig> names;

  Element<TextInput> nameInput{this, "RoleNameInputField"};
  Element<SkeletonGraphic> roleSkeleton{this, "RoleSkeleton"};
  Element<Image> raceIcon{this, "RaceIcon"};
  Element<Text> raceText{this, "RaceText"}, talentText{this, "TalentText"};
  Element<Node> roleBox{this, "RoleBox"}, createRoleItem{this, "CreateRoleItem"};
  Element<Button> loginBtn{this, "LoginBtn"}, selectBtn{this, "SelectBtn"},
      otherAccountBtn{this, "OtherAccountBtn"};
};

SCREEN(CreateRoleUI)

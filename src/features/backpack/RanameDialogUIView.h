#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/TextInput.h"
#include "ui/UIContext.h"

// Gives the hero a new name, for a rename card. It may be opened with the number of cards.
class RanameDialogUIView : public UIView {
  COMPONENT(RanameDialogUIView, UIView)
 public:
  std::function<void(const std::string& name)> NameChangedConfirm;

  void showMsg(const std::string& msg);

 protected:
  void OnShow(std::string cards = "");
  void OnStart() override;

 private:
  void ShowCards(int64_t owned);
  // Returns the message for a name that can't be sent, or an empty text.
  std::string FindProblem(const std::string& typed) const;
  void Confirm();
  void CheckBadWords(const std::string& name);
  void SaveNewName(const std::string& newName);

  int64_t count = 0;  // of rename cards

  Element<TextInput> InputText{this, "InputText"};
  Element<Button> ConfirmBtn{this, "ConfirmBtn"};
  Element<Text> msgText{this, "TipText"}, TimesLimitText{this, "TimesLimitText"},
      RenameCardCountText{this, "RenameCardCountText"}, txtOwned{this, "txtOwned"};
};
SCREEN(RanameDialogUI)

#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/TextInput.h"
#include "ui/UIContext.h"

struct UnionData;

// Edits the guild's declaration, which everybody can read, or its notice to the members.
class UnionSloganUIView : public UIView {
  COMPONENT(UnionSloganUIView, UIView)
 public:
  static constexpr int32_t kSlogan = 0, kAnnouncement = 1;

 protected:
  void OnShow(int32_t text) { isSlogan = text == kSlogan; }
  void OnStart() override;

 private:
  void ConfirmBtnClick();

  void Show(const UnionData& guild);

  std::string written;  // the text as the guild has it
  bool isSlogan = true;

  Element<Image> UnionIcon{this, "UnionIcon"};
  Element<Text> TitleTipText{this, "TitleTipText"};
  Element<TextInput> ContentInputField{this, "ContentInputField"};
  Element<Button> ConfirmBtn{this, "ConfirmBtn"};
};
SCREEN(UnionSloganUI)

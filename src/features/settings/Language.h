#pragma once

#include "ui/UIContext.h"

namespace LanguageReset {

// Selects the language that was last confirmed on this device or, before any was, the system's.
// Call it before any text is shown.
void Restore(bool followsSystem);

}  // namespace LanguageReset

// Holds the choice on the language screen. Confirming it logs in anew, so that every screen is
// built again in that language.
class LanguageUIController : public ElementHost {
  COMPONENT(LanguageUIController, ElementHost)
 public:
  void SetLanguageUI(const std::string& localeName);
  void SetLanguage();

 protected:
  void OnStart() override;

 private:
  std::string nameLanguage;
  Element<Node> confirmBtn{this, "confirmBtn"}, confirmGreyBtn{this, "confirmGreyBtn"};
};

// A row of the language screen: a locale, and the code that chat is translated into.
class LanguageOption : public ElementHost {
  COMPONENT(LanguageOption, ElementHost, nameLanguage, shortNameLanguage)
 public:
  void SetLanguage();

 protected:
  void OnStart() override;

 private:
  void Highlight(bool on);

  std::string nameLanguage, shortNameLanguage;
  Element<Node> arrow{this, "arrow"}, greyBar{this, "greyBar"};
};

class LanguageUIView : public UIView {
  COMPONENT(LanguageUIView, UIView)
};
SCREEN(LanguageUI)

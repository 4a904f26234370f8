#pragma once

#include <variant>

#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// Explains the rules of a mode. Any tap closes it.
class DialogIntroductionUIView : public UIView {
  COMPONENT(DialogIntroductionUIView, UIView)
 protected:
  // Opened without a title, the dialog keeps the texts of its view file.
  void OnShow(std::string content,
              std::variant<std::string, std::monostate> title = std::monostate());
  void OnStart() override;

 private:
  Element<Text> Content{this, "Content"}, Title{this, "Title"};
  Element<Node> page{this, "page"};
};

SCREEN(DialogIntroductionUI, .Layer = UILayer::Top)

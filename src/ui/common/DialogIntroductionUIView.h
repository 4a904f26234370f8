#pragma once

#include <string>
#include <variant>

#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// Explains the rules of a mode. Any tap closes it.
class DialogIntroductionUIView : public UIView {
  COMPONENT(DialogIntroductionUIView, UIView)
 protected:
  using TitleArgument = std::variant<std::string, AnyPtr, std::monostate>;

  // Opened without a title, the dialog keeps the texts of its view file. A title that is null or a
  // record is shown empty.
  void OnShow(std::string content, TitleArgument title = std::monostate());
  void OnStart() override;

 private:
  Element<Text> Content{this, "Content"}, Title{this, "Title"};
  Element<Node> page{this, "page"};
};

SCREEN(DialogIntroductionUI, .Layer = UILayer::Top)

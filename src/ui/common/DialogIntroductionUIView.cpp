/*
 * Sets the title and text of a dialog that explains rules, and fits its page to the text's height
 * up to a limit.
 */
#include "ui/common/DialogIntroductionUIView.h"

#include <algorithm>

SCREEN_SOURCE(DialogIntroductionUI)

namespace {

constexpr float kHighestPage = 1200;

}  // namespace

void DialogIntroductionUIView::OnShow(std::string content, TitleArgument title) {
  if (std::holds_alternative<std::monostate>(title)) return;
  // Turns a backslash followed by an n, two characters in the text, into one line break.
  for (size_t at = content.find("\\n"); at != std::string::npos; at = content.find("\\n", at))
    content.replace(at, 2, 1, '\n');
  Content->SetText(content);
  auto* titleText = std::get_if<std::string>(&title);
  Title->SetText(titleText ? *titleText : "");
}

void DialogIntroductionUIView::OnStart() {
  page->SetSize(1, std::min(Content->node->Size().y, kHighestPage));
}

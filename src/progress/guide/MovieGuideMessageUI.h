#pragma once

#include <string>

#include "engine/ui/Graphic.h"
#include "progress/guide/GuideMessageUI.h"

// The box for a line of a story, with the speaker's portrait at its left or right. View files write
// <StoryBox/>; its `SkipBtn` covers the screen.
class MovieGuideMessageUI : public GuideMessageUI {
  COMPONENT(MovieGuideMessageUI, GuideMessageUI, ContentBody, LeftContainer, LeftPersonName,
            LeftPersonImage, RightContainer, RightPersonName, RightPersonImage)
 public:
  // Shows the box, whose body grows from nothing. It takes no tap before it can have been noticed.
  void Open();
  // Each hides the other side. The name may hold markup.
  void SetLeft(const std::string& name, const std::string& portrait);
  void SetRight(const std::string& name, const std::string& portrait);
  void ShowFullText();

 private:
  void SetSpeaker(bool isLeft, const std::string& name, const std::string& portrait);

  Ref<Node> ContentBody, LeftContainer, RightContainer;
  Ref<Text> LeftPersonName, RightPersonName;
  Ref<Image> LeftPersonImage, RightPersonImage;
};

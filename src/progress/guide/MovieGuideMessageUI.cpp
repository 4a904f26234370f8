#include "progress/guide/MovieGuideMessageUI.h"

#include "engine/anim/Tween.h"
#include "engine/base/Acting.h"
#include "engine/scene/Node.h"
#include "engine/ui/StrayTaps.h"
#include "progress/guide/GuideTextEffect.h"

COMPONENT_SOURCE(MovieGuideMessageUI)

void MovieGuideMessageUI::Open() {
  node->SetActive(true);
  StrayTaps::Replace(node);
  ContentBody->SetLocalScale(0);
  Tween::Scale(ContentBody, 1, 0.3f);
}

void MovieGuideMessageUI::SetLeft(const std::string& name, const std::string& portrait) {
  SetSpeaker(true, name, portrait);
}

void MovieGuideMessageUI::SetRight(const std::string& name, const std::string& portrait) {
  SetSpeaker(false, name, portrait);
}

void MovieGuideMessageUI::SetSpeaker(bool isLeft, const std::string& name,
                                     const std::string& portrait) {
  LeftContainer->SetActive(isLeft);
  RightContainer->SetActive(!isLeft);
  (isLeft ? LeftPersonName : RightPersonName)->SetText(name);
  auto& picture = isLeft ? LeftPersonImage : RightPersonImage;
  picture->node->SetActive(!portrait.empty());
  picture->SetSprite(portrait);
  picture->SetNativeSize();
}

// The next tap there closes the line, so it stands whole for a moment, and for a second if a finger
// taps on.
void MovieGuideMessageUI::ShowFullText() {
  TextEffect().StopTextEffext();
  Acting byItself{Cause()};
  StrayTaps::Replace(node);
}

/*
 * Declares a screen that runs by itself until its last step. Two routines, one for the ceremony
 * and one for the farewell, are linked by closeable, while skeleton events fill in the details
 * between them.
 */
#pragma once

#include <optional>
#include <string>

#include "engine/anim/Figures.h"
#include "engine/anim/Tween.h"
#include "engine/base/EventBus.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

namespace GameEventDef {

// Raised by Leave about a second before the screen closes.
EVENT(EVENT_CIFU_FINISHED)

}  // namespace GameEventDef

// A ceremony between two curtains of cloud, in which a goddess blesses the hero with the next rank.
class TupoSuccessAnimUIView : public UIView {
  COMPONENT(TupoSuccessAnimUIView, UIView)
 protected:
  void OnStart() override;
  void OnFrame() override;
  void OnDestroy() override;

 private:
  Routine StartAnim();
  Routine Leave();
  void HideAnim();
  void HideResult();
  void HandleEvent(std::string_view name);
  void ShowProgress(std::string_view eventName);
  // Returns nothing when the text is to stay as it is.
  std::optional<std::string> GetProgressText(std::string_view eventName);

  // True only from the end of StartAnim until the press that starts Leave.
  bool closeable = false;
  // The running fade of ProgressText, kept so that the next amount can cut it short.
  Tween progressFade;
  Element<SkeletonGraphic> ManSkel{this, "ManSkel"}, WomenSkel{this, "WomenSkel"},
      RaySkel{this, "RaySkel"}, YunSkel{this, "YunSkel"}, ProgressSkel{this, "ProgressSkel"},
      SuccessSkel{this, "SuccessSkel"};
  Element<Node> Bubble{this, "Bubble"}, SuccessSkelContainer{this, "SuccessSkelContainer"},
      ClostText{this, "ClostText"}, backdrop{this, "backdrop"};
  Element<Image> insignia{this, "insignia"};
  Element<Text> ProgressText{this, "ProgressText"};
};

SCREEN(TupoSuccessAnimUI, .Layer = UILayer::Top, .ScreenFillRate = 0)

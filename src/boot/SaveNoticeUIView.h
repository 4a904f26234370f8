#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/UIContext.h"

// Tells the player that progress can't be saved, or that a saved file was damaged.
class SaveNoticeUIView : public UIView {
  COMPONENT(SaveNoticeUIView, UIView)
 public:
  // Called every frame, so a notice that a change of scene has closed comes back until it is read.
  static void OpenIfDue();

 protected:
  void OnStart() override;

 private:
  Element<Text> noticeText{this, "NoticeText"};
  Element<Button> okBtn{this, "NoticeOKBtn"};
};

SCREEN(SaveNoticeUI, .Layer = UILayer::PopupBox, .AssetKey = "SaveNoticeUIView",
       .HideDragonGrid = false, .Kind = ScreenKind::Notice)

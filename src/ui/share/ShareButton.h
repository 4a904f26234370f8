#pragma once

#include <functional>
#include <string>

#include "engine/ui/Element.h"
#include "ui/share/PopUpCaptures.h"

// Shares a picture of the screen's ShareCard, and asks the server for the day's share reward.
class ShareAction : public ElementHost {
  COMPONENT(ShareAction, ElementHost, shareId, source, message, closes, emptyReplyClaims)
 public:
  // Runs once the picture has been taken, before the screen closes.
  std::function<void()> OnCaptured;
  std::string Subject;  // fills the message's {0}

 protected:
  void OnStart() override;

 private:
  Routine Share();
  void UpdateHint();

  std::string shareId;           // tells the server which screen shares
  std::string source;            // the same for analytics
  std::string message;           // the key of the text that goes with the picture
  bool closes = false;           // the screen, after the picture
  bool emptyReplyClaims = true;  // the day's reward, although it grants nothing
  Ref<PopUpCaptures> capture;
  Element<Node> rewardImg{this, "rewardImg"}, rewardQuantity{this, "rewardQuantity"};
};

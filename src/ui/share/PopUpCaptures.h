#pragma once

#include <string>

#include "engine/scene/Node.h"

// A card that appears for one frame to be photographed and handed to the device's share sheet.
class PopUpCaptures : public Component {
  COMPONENT(PopUpCaptures, Component, captureArea)
 public:
  std::string isShared;  // the share sheet's last result

  // Takes the picture at the end of this frame. The card's node must be active.
  void Capture(const std::string& desc);

 private:
  Routine CaptureAndShare(std::string desc);
  // Returns the file's path, which is empty when there is no screen or no save folder.
  std::string SaveScreenshot() const;

  Ref<Node> captureArea;
};

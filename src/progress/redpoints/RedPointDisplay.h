#pragma once

#include <string>

#include "engine/scene/Node.h"
#include "engine/ui/ControlMark.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Text.h"
#include "progress/RedPointConst.h"

class RedPointNode;

// Follows one node of the red-point tree, but stays dark on a grey button. Views write
// <RedDot point="Tupo"/>.
class RedPointDisplay : public ControlMark {
  COMPONENT_BASE(RedPointDisplay, ControlMark, redPointName, redPointKey, displayText)
 public:
  // Follows another node, such as the one of a list's row. An unknown one shows 0.
  void SetRedPointKey(const std::string& key);
  std::string GetRedPointKey() const;
  void OnControlChange(bool isGrey) override;

 protected:
  void OnCreate() override;
  void Dispose() override { Unbind(); }
  void OnDestroy() override { Unbind(); }
  virtual void SetVisibleImage(bool visible) = 0;

 private:
  void Bind();
  void Unbind();
  void ShowCount();

  RedPointConst redPointName = RedPointConst::None;  // used while there is no key
  std::string redPointKey;
  Ref<Text> displayText;
  RedPointNode* redpointNode = nullptr;
  int listener = 0;
  bool isOnGrey = false;
};

// Shows the dot by enabling a picture.
class RedPointDisplayImp : public RedPointDisplay {
  COMPONENT(RedPointDisplayImp, RedPointDisplay, displayImage)
  void SetVisibleImage(bool visible) override;
  Ref<Image> displayImage;
};

// Shows the dot by activating a node.
class RedPointDisplayImp2 : public RedPointDisplay {
  COMPONENT(RedPointDisplayImp2, RedPointDisplay, redpointDisplay)
  void SetVisibleImage(bool visible) override;
  Ref<Node> redpointDisplay;
};

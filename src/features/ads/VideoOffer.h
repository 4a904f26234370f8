#pragma once

#include "engine/scene/Component.h"

class Node;

// Keeps a button for a video off the screen while there are no videos.
//
//   <ButtonSecond name="AdBtn" icon="icon_video" ...><_VideoOffer/></ButtonSecond>
//
// It looks for the button on its own node and above it.
class VideoOffer : public Component {
  COMPONENT(VideoOffer, Component)
 protected:
  void OnBind() override;
  Node& FindButton() const;
};

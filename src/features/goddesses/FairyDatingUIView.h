#pragma once

#include "engine/anim/Figures.h"
#include "engine/anim/Particles.h"
#include "ui/UIContext.h"

// A date, as seen from outside: a window opens, hearts rise, and it shuts again.
class FairyDatingUIView : public UIView {
  COMPONENT(FairyDatingUIView, UIView)
 public:
  // Runs only if the player has watched to the end.
  std::function<void()> CloseAction;

 protected:
  void OnStart() override { Start(Play()); }

 private:
  Routine Play();

  Element<Figure> WindowGraphic{this, "WindowGraphic"};
  Element<ParticleSystem> HeartParticle{this, "HeartParticle"};
  Element<Node> HeartParticleParent{this, "HeartParticleParent"};
};

SCREEN(FairyDatingUI, .Kind = ScreenKind::Gain)

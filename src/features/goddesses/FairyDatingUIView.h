#pragma once

#include "engine/anim/Figures.h"
#include "engine/anim/Particles.h"
#include "ui/UIContext.h"

// A date, as seen from outside: a window opens, hearts rise, and it shuts again. A tap skips it.
class FairyDatingUIView : public UIView {
  COMPONENT(FairyDatingUIView, UIView)
 public:
  std::function<void()> CloseAction;

  bool OnCloseTap() override;

 protected:
  void OnStart() override { Start(Play()); }

 private:
  Routine Play();
  void Finish();

  Element<Figure> WindowGraphic{this, "WindowGraphic"};
  Element<ParticleSystem> HeartParticle{this, "HeartParticle"};
  Element<Node> HeartParticleParent{this, "HeartParticleParent"};
};

SCREEN(FairyDatingUI, .Kind = ScreenKind::Gain)

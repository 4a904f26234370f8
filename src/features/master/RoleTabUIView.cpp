#include "features/master/HeroOnCircle.h"
#include "ui/UIContext.h"

class RoleTabUIView : public UIView {
  COMPONENT(RoleTabUIView, UIView)
 protected:
  void OnActivate() override { heroPreview->ShowWornCircle(); }

 private:
  Element<HeroPreview> heroPreview{this, "heroPreview"};
};

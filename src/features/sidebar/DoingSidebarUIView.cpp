#include "features/sidebar/DoingSidebarUIView.h"

#include "data/DataManager.h"
#include "engine/base/Texts.h"
#include "foundation/GameEventDef.h"
#include "records/Player.h"

SCREEN_SOURCE(DoingSidebarUI)

namespace {

constexpr Vec2 kSlide{0, -1550};
constexpr float kSlideInSeconds = 0.35f, kSlideOutSeconds = 0.25f;

}  // namespace

void DoingSidebarUIView::OnStart() {
  background->OnClick([this] { OnClickHideBtn(); });
  AddGlobalEvent(GameEventDef::EVENT_ATTRIBUTE_INFO_UPDATE, [this] { ChangedName(); });
  ChangedName();
  home = animator->AnchoredPosition();
  slideIn =
      Tween::AnchoredPosition(animator.Get(), home + kSlide, kSlideInSeconds).Ease(Ease::OutBack);
}

void DoingSidebarUIView::ChangedName() { nameText->SetText(Texts::Literal(Player().Name)); }

void DoingSidebarUIView::OnClickHideBtn() {
  if (slideOut.Running()) return;
  slideIn.Stop();
  slideOut = Tween::AnchoredPosition(animator.Get(), home, kSlideOutSeconds).OnComplete([this] {
    Close();
  });
}

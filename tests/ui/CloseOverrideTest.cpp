#include "engine/ui/Views.h"
#include "tests/Fixture.h"
#include "ui/ICloseBtnClickOverride.h"
#include "ui/UIManager.h"

namespace {

class LentUIView : public ICloseBtnClickOverride {
  COMPONENT(LentUIView, ICloseBtnClickOverride)
};
SCREEN(LentUI)
SCREEN_SOURCE(LentUI)

struct CloseOverrideTest : NewPlayerTest {};

TEST_F(CloseOverrideTest, RunsOnceInPlaceOfClosing) {
  Views::Define("LentUIView", "<View><FullScreen back='LentBackBtn'/></View>");
  int runs = 0;
  UIManager::Instance().Open<LentUIContext>()->OnViewCreated(
      nullptr, [&](LentUIView* view) { view->CloseBtnClickOverride = [&] { ++runs; }; });
  Play("until LentBackBtn\ntap LentBackBtn\nwait 0.6");
  EXPECT_TRUE(UIManager::Instance().Has<LentUIContext>());
  Play("tap LentBackBtn\ngone LentBackBtn");
  EXPECT_EQ(runs, 1);
}

}  // namespace

#include "engine/ui/Painter.h"
#include "engine/ui/Text.h"
#include "tests/Drawing.h"
#include "tests/engine/UiTest.h"

namespace {

struct PainterTest : UiTest {};

TEST_F(PainterTest, WhatStandsStillIsDrawnAsIfAnew) {
  Node* view = Show(R"(<Node name="all">
    <Image name="panel" width="500" height="500"><_CanvasGroup/>
      <Node name="row"><Image name="first" width="9" height="9"/><Text name="label" text="Go"/></Node>
      <Node name="raised"><Image width="70" height="70"/><_SortingGroup/></Node>
    </Image>
    <Image name="last" width="20" height="20"/></Node>)");
  auto at = [&](std::string_view name) { return view->Find(name); };
  const std::function<void()> changes[] = {
      [] {},
      [&] { at("last")->SetLocalPosition({10, 0, 0}); },
      [&] { at("panel")->SetLocalPosition({10, 5, 0}); },
      [&] { at("panel")->Get<CanvasGroup>()->SetAlpha(0.5f); },
      [&] { at("label")->Get<Text>()->SetText("Stop"); },
      [&] { at("first")->SetActive(false); },
      [&] { at("raised")->Get<SortingGroup>()->SetSortingOrder(3); },
      [&] { screen->SetLocalScale(0.5f); },
  };
  std::string before;
  for (auto& change : changes) {
    change();
    for (int i = 0; i < 3; ++i) DrawScreen();
    EXPECT_TRUE(IsDrawnAsIfAnew());
    std::string now = DrawScreen();
    EXPECT_TRUE(now != std::exchange(before, now));
  }
}

}  // namespace

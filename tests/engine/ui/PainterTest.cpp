#include "engine/ui/Painter.h"
#include "engine/ui/Text.h"
#include "tests/Drawing.h"
#include "tests/engine/UiTest.h"

namespace {

struct PainterTest : UiTest {};

TEST_F(PainterTest, WhatStandsStillIsDrawnAsIfAnew) {
  Node* view = Show(R"(<Node><Node name="all"><_CanvasGroup/>
    <Image name="panel" width="500" height="500"><_CanvasGroup/>
      <Node name="row"><Image name="first" width="9" height="9"/><Text name="label" text="Go"/></Node>
      <Node name="raised"><Image width="70" height="70"/><_SortingGroup/></Node>
    </Image>
    <Image name="moving" width="20" height="20"/></Node></Node>)");
  auto at = [&](std::string_view name) { return view->Find(name); };
  const std::function<void()> changes[] = {
      [&] { at("panel")->SetLocalPosition({10, 5, 0}); },
      [&] { at("panel")->Get<CanvasGroup>()->SetAlpha(0.5f); },
      [&] { at("all")->Get<CanvasGroup>()->SetAlpha(0.5f); },
      [&] { at("label")->Get<Text>()->SetText("Stop"); },
      [&] { at("first")->SetActive(false); },
      [&] { at("raised")->Get<SortingGroup>()->SetSortingOrder(3); },
      [&] { screen->SetLocalScale(0.5f); },
  };
  for (auto& change : changes) {
    for (float x : {1, 2, 3}) {
      at("moving")->SetLocalPosition({x, 0, 0});
      DrawScreen();
    }
    std::string before = DrawScreen();
    change();
    EXPECT_TRUE(before != DrawScreen());
    EXPECT_TRUE(IsDrawnAsIfAnew());
  }
}

}  // namespace

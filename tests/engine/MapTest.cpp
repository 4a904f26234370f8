#include <gmock/gmock.h>

#include "engine/map/EdgeMarker.h"
#include "engine/map/HexGrid.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"
#include "tests/Fixture.h"

namespace {

struct MapTest : CleanTest {
  MapTest() { Scene::Clear(); }
};

TEST_F(MapTest, CellsAndPointsAgreeEverywhere) {
  Node* node = Node::Make("grid");
  node->SetPosition({100, -3});
  auto* grid = node->Add<HexGrid>();
  EXPECT_EQ(grid->CellToWorld({2, 1}), Vec2(102.5f, -2.25f));
  for (int32_t y = -5; y <= 5; ++y) {
    for (int32_t x = -5; x <= 5; ++x) {
      for (Vec2 off :
           {Vec2{0, 0}, Vec2{0.45f, 0}, Vec2{-0.45f, 0}, Vec2{0.1f, 0.4f}, Vec2{-0.1f, -0.4f}})
        EXPECT_EQ(grid->WorldToCell(grid->CellToWorld({x, y}) + off), (Cell{x, y}));
    }
  }
}

TEST_F(MapTest, ALayerDrawsItsTilesFromTheBackToTheFront) {
  Node* grid = Node::Make("grid");
  grid->Add<HexGrid>();
  auto* layer = Node::Make("layer", grid)->Add<TileLayer>();
  auto sprite = std::make_shared<SpriteData>();
  sprite->size = {192, 192};
  layer->SetTile({0, 0}, sprite);
  layer->SetTile({1, 2}, sprite);
  layer->SetTile({3, 1}, sprite);
  layer->SetTile({3, 1}, nullptr);
  EXPECT_EQ(layer->CellBounds().max, (Cell{2, 3, 1}));
  DrawList list;
  Painter().Draw(Scene::Root(), {100, 0, 0, 100, 500, 500}, {1000, 1000}, ~0u, list);
  ASSERT_EQ(list.vertices.size(), 8u);
  EXPECT_GT(list.vertices[0].y, list.vertices[4].y);
}

TEST_F(MapTest, CamerasWithoutATargetDrawOneOverTheOther) {
  auto sprite = std::make_shared<SpriteData>();
  sprite->size = {10, 10};
  for (RenderLayer layer : {RenderLayer::UI, RenderLayer::Bigmap}) {
    auto* camera = Node::Make("camera")->Add<Camera>();
    camera->SetLayerMask(MaskOf(layer));
    camera->SetMain(layer == RenderLayer::UI);
    // Two figures each, the upper one first.
    for (int order : {2, 1}) {
      Node* node = Node::Make("figure");
      node->SetLayer(layer);
      auto* figure = node->Add<SpriteRenderer>();
      figure->SetSprite(sprite);
      figure->SetSortingOrder(order);
      figure->SetColor(Color{1, 1, 1, layer == RenderLayer::UI ? 1.f : 0.5f} * float(order));
    }
  }
  DrawList list;
  Display::Collect(list);
  ASSERT_EQ(list.calls.size(), 4u);
  std::vector<uint32_t> alphas;
  for (auto& call : list.calls)
    alphas.push_back(list.vertices[list.indices[call.firstIndex]].color >> 24);
  EXPECT_THAT(alphas, testing::ElementsAre(255, 255, 127, 255));
}

TEST_F(MapTest, AnArrowPointsAtWhatIsOutOfSight) {
  Node::Make("camera")->Add<Camera>()->SetMain(true);
  Node* target = Node::Make("target");
  Node* canvas = Node::Make("canvas");
  canvas->Add<Canvas>();
  Node* arrow = Node::Make("arrow", canvas);
  arrow->MakeRect();
  auto* marker = canvas->Add<EdgeMarker>();
  marker->SetArrow(arrow);
  marker->SetTarget(target);
  Scene::Frame(0.1);
  EXPECT_FALSE(arrow->Active());
  target->SetPosition({0, 50});
  Scene::Frame(0.1);
  EXPECT_TRUE(arrow->Active());
  EXPECT_EQ(arrow->AnchoredPosition(), Vec2(0, Screen::Size().y / 2 - 80));
  EXPECT_EQ(arrow->LocalRotation(), 90);
}

}  // namespace

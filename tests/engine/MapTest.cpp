#include <gmock/gmock.h>

#include "engine/map/EdgeMarker.h"
#include "engine/map/HexGrid.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Screen.h"
#include "engine/ui/StillPictureGroup.h"
#include "engine/ui/Views.h"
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

TEST_F(MapTest, WhatNoCameraSeesNeedsNoNewPicture) {
  Node::Make("camera")->Add<Camera>()->SetLayerMask(MaskOf(RenderLayer::UI));
  Node *hidden = Node::Make("hidden"), *shown = Node::Make("shown", Node::Make("holder"));
  hidden->SetLayer(RenderLayer::MainUI);
  shown->Parent()->SetLayer(RenderLayer::MainUI);
  shown->SetLayer(RenderLayer::UI);
  Scene::TakeChanged();
  hidden->SetPosition({1, 1});
  EXPECT_FALSE(Scene::TakeChanged());
  shown->Parent()->SetPosition({1, 1});
  EXPECT_TRUE(Scene::TakeChanged());
  shown->SetLayer(RenderLayer::MainUI);
  EXPECT_TRUE(Scene::TakeChanged()) << "it would stay on the screen";
}

// Returns the corners and colours of a picture, wherever they are kept.
std::vector<std::tuple<float, float, uint32_t>> CornersOf(Node* root) {
  DrawList list;
  Painter().Draw(root, {100, 0, 0, 100, 300, 200}, {1000, 1000}, ~0u, list);
  std::vector<std::tuple<float, float, uint32_t>> corners;
  auto add = [&](const std::vector<Vertex>& vertices, Vec2 offset) {
    for (auto& each : vertices)
      corners.emplace_back(each.x + offset.x, each.y + offset.y, each.color);
  };
  add(list.vertices, {});
  for (auto& call : list.calls)
    if (call.still) add(call.still->list.vertices, call.offset);
  return corners;
}

TEST_F(MapTest, AStillPictureIsKeptUntilSomethingInItChanges) {
  auto sprite = std::make_shared<SpriteData>();
  sprite->size = {192, 192};
  auto makeGroup = [&] {
    Node* group = Node::Make("group");
    for (int i = 0; i < 2; ++i)
      Node::Make("figure", Node::Make("holder", group))->Add<SpriteRenderer>()->SetSprite(sprite);
    return group;
  };
  Node *plain = makeGroup(), *still = makeGroup();
  still->Add<StillPictureGroup>();
  ASSERT_EQ(CornersOf(still).size(), 8u);

  const std::pair<const char*, std::function<void(Node*)>> changes[] = {
      {"moved", [](Node* group) { group->Child(0)->SetPosition({1, 2}); }},
      {"coloured", [](Node* group) { group->GetInChildren<Graphic>()->SetColor({1, 0, 0}); }},
      {"hidden", [](Node* group) { group->Child(0)->SetActive(false); }},
      {"shown", [](Node* group) { group->Child(0)->SetActive(true); }},
      {"disabled", [](Node* group) { group->GetInChildren<Graphic>()->SetEnabled(false); }},
      {"enabled", [](Node* group) { group->GetInChildren<Graphic>()->SetEnabled(true); }},
      {"reordered", [](Node* group) { group->Child(0)->SetLast(); }},
      {"regrouped", [](Node* group) { group->Child(0)->Child(0)->SetParent(group); }},
      {"joined",
       [&](Node* group) { Node::Make("new", group)->Add<SpriteRenderer>()->SetSprite(sprite); }},
      {"destroyed", [](Node* group) { group->Child(1)->Destroy(); }},
  };
  for (auto& [name, change] : changes) {
    change(plain);
    change(still);
    EXPECT_EQ(CornersOf(still), CornersOf(plain)) << name;
  }
  // Nobody has announced this one.
  sprite->size = {96, 96};
  EXPECT_NE(CornersOf(still), CornersOf(plain));
}

TEST_F(MapTest, AnArrowPointsAtWhatIsOutOfSight) {
  Node::Make("camera")->Add<Camera>()->SetMain(true);
  Node* target = Node::Make("target");
  Node* canvas = Node::Make("canvas");
  canvas->Add<Canvas>();
  Views::Define("Frame", R"(<View><Node anchor="fill" margin="0,100,0,300">
    <_EdgeMarker arrow="arrow"/><Node name="arrow"/></Node></View>)");
  Node* frame = Views::Make("Frame", canvas);
  Node* arrow = frame->Child("arrow");
  frame->Get<EdgeMarker>()->SetTarget(target);
  Scene::Frame(0.1);
  EXPECT_FALSE(arrow->Active());
  target->SetPosition({0, 50});
  Scene::Frame(0.1);
  EXPECT_TRUE(arrow->Active());
  EXPECT_EQ(arrow->AnchoredPosition(), Vec2(0, Screen::Size().y / 2 - 200));
  EXPECT_EQ(arrow->LocalRotation(), 90);
}

}  // namespace

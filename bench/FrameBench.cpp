/*
 * Measures the time and the allocations of a frame, for a scrolling list and for a screen at rest.
 * The replaced operator new counts for the whole program. Both benchmarks clear the scene, build
 * their screen and run some frames before they note the count, so only the measured frames enter
 * the mean.
 */
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/Views.h"
#include "ui/lists/LoopScrollView.h"

static size_t allocations = 0;

// Array forms end up here too, as the standard ones call this operator. Memory comes from malloc,
// so both forms of delete below must use free.
[[gnu::noinline]] void* operator new(size_t size) {
  ++allocations;
  if (void* made = std::malloc(size)) return made;
  throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace {

// A frame of a list that scrolls by half a row, with all that it draws.
void ScrollingList(benchmark::State& state) {
  Scene::Clear();
  Node* screen = Node::Make("Screen");
  screen->Add<Canvas>();
  Views::Define("List", R"(<View>
    <ScrollView width="1000" height="1500" vertical="true"><_LoopScrollView/><_Mask/>
      <Column name="content" anchor="fillx top" spacing="0,12">
        <RawImage name="item" height="156" stretch="true">
          <RawImage anchor="left" width="120" height="120"/>
          <Row anchor="right"><RawImage width="40" height="40"/><RawImage width="40" height="40"/></Row>
        </RawImage>
      </Column>
    </ScrollView></View>)");
  Node* view = Views::Make("List", screen);
  auto* list = view->Get<LoopScrollView>();
  // Rows differ in opacity by whether their index is odd, so a row reused for its neighbour's
  // index really changes.
  list->SetRefreshHandler(
      [](int index, Node* row) { row->Get<Graphic>()->SetAlpha(index % 2 ? 1 : 0.9f); });
  list->Fill(int(state.range(0)));
  Node* content = view->Get<ScrollView>()->Content();
  // The furthest the content can move before its end passes the bottom of the view, which is 1500
  // high.
  const float end = content->Size().y - 1500;
  DrawList drawn;
  float place = 0;
  auto frame = [&] {
    // A row takes 156 + 12 = 168, so 84 is half of one. Past the end the list jumps back to the
    // top.
    place = place + 84 > end ? 0 : place + 84;
    content->SetAnchoredPosition({0, place});
    Scene::Frame(1 / 60.);
    drawn.Clear();
    Display::Collect(drawn);
  };
  // Lets buffers and rows reach their lasting size before the count is noted.
  for (int i = 0; i < 200; ++i) frame();
  const size_t before = allocations;
  for (auto _ : state) frame();
  state.counters["allocations"] =
      benchmark::Counter(double(allocations - before), benchmark::Counter::kAvgIterations);
}
// Two lengths show whether the cost of a frame grows with the number of rows.
BENCHMARK(ScrollingList)->ArgName("rows")->Arg(100)->Arg(10000);

// Nothing changes on a screen of 300 nodes.
void IdleFrame(benchmark::State& state) {
  Scene::Clear();
  Node* screen = Node::Make("Screen");
  screen->Add<Canvas>();
  Views::Define(
      "Cell",
      R"(<View><RawImage width="100" height="100"><_Button/><RawImage width="40" height="40"/>
    <RawImage width="20" height="20"/></RawImage></View>)");
  Node* grid = Node::Make("grid", screen);
  grid->Stretch();
  grid->Add<Layouts::Grid>();
  // A cell has three nodes, which makes 300.
  for (int i = 0; i < 100; ++i) Views::Make("Cell", grid);
  for (int i = 0; i < 10; ++i) Scene::Frame(1 / 60.);
  // Takes the change that building the screen left behind; otherwise the first measured frame
  // would report it.
  Scene::TakeChanged();
  const size_t before = allocations;
  for (auto _ : state) {
    Scene::Frame(1 / 60.);
    // A change means the screen wasn't at rest, so the result is given up rather than reported.
    if (Scene::TakeChanged()) return state.SkipWithError("something changed");
  }
  state.counters["allocations"] =
      benchmark::Counter(double(allocations - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(IdleFrame);

}  // namespace

BENCHMARK_MAIN();

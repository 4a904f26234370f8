#include "engine/base/Time.h"
#include "tests/engine/UiTest.h"

namespace {

using testing::ElementsAre;

class TouchTimes : public Component {
  COMPONENT(TouchTimes, Component)
 public:
  std::vector<double> times;

 protected:
  void OnPointerDown(PointerEvent& event) override { times.push_back(event.time); }
  void OnPointerUp(PointerEvent& event) override { times.push_back(event.time); }
};
COMPONENT_SOURCE(TouchTimes)

struct PointerTest : UiTest {};

TEST_F(PointerTest, ATouchIsNeitherLaterThanItsFrameNorEarlierThanTheLastOne) {
  auto* watch =
      Show<TouchTimes>(R"(<TouchArea width="200" height="100"><_TouchTimes/></TouchArea>)");
  Frame(1);
  const double now = Time::Real();
  auto touch = [&](Kind kind, double time) {
    Pointer::Handle({.kind = kind, .time = time, .position = On(watch->node)});
  };
  touch(Kind::Down, now - 0.5);
  touch(Kind::Up, now - 0.7);
  touch(Kind::Down, now - 0.2);
  touch(Kind::Up, now + 0.1);
  Frame(1);
  Tap(On(watch->node));
  EXPECT_THAT(watch->times, ElementsAre(now - 0.5, now - 0.5, now - 0.2, now, now + 1, now + 1));
}

}  // namespace

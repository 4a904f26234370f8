#pragma once

#include <functional>
#include <map>
#include <string>

#include "driver/Gallery.h"
#include "tests/Fixture.h"
#include "ui/UIContext.h"

// Taps each control of a screen, with each of the samples in its view file. The veteran plays, and
// owns so much of everything that he can always pay.
class EveryControlTest : public GameTest,
                         public testing::WithParamInterface<const ComponentClass*> {
 public:
  static constexpr double kReplySeconds = 0.8;

 protected:
  void ForEachSample(const std::function<void(const std::string& suffix)>& use);
  void TapEverything(const std::string& suffix, const std::function<void(Node&)>& tap);
  void TapThroughSamples(const std::function<void(Node&)>& tap);
  // Taps calmly, and watches a video to its end.
  void Touch(const Node& control);
  static UIContext* TopScreen();

  const std::string name{GetParam()->name};
  std::string openPage;  // the path of the tab that was tapped last
  int taps = 0;
  Vec2 screenSize{1080, 1920};
  int64_t stock = 10'000'000;  // of all but gems, star diamonds and gold

 private:
  void GiveEverything();
  void PlaySteps(const std::string& attribute);
  UIContext* Open(const std::string& suffix);

  std::map<std::string, std::string> attributes;
};

// Adds the tests of a suite for every screen.
#define FOR_EVERY_SCREEN(Suite)                                                \
  INSTANTIATE_TEST_SUITE_P(Each, Suite, testing::ValuesIn(Gallery::Screens()), \
                           [](auto& test) { return std::string(test.param->name); })

#include <gmock/gmock.h>

#include "engine/base/EventBus.h"
#include "engine/base/Log.h"

namespace {

using testing::ElementsAre;

struct EventBusTest : testing::Test {
  EventBus bus;
  std::vector<std::string> heard;

  auto Note(std::string what) {
    return [this, what] { heard.push_back(what); };
  }
};

TEST_F(EventBusTest, CallsOnlyHandlersOfExactlyTheTypesRaised) {
  bus.Register("level", Note("nothing"));
  bus.Register("level", [&](int32_t level) { heard.push_back(std::to_string(level)); });
  bus.Register("level", [&](const std::string& name) { heard.push_back(name); });
  bus.Register("level", [&](int64_t) { heard.push_back("wide"); });
  bus.Register("level", [&](int32_t a, int32_t b, int32_t c) {
    heard.push_back(std::to_string(a + b + c));
  });
  bus.Raise("level", 7);
  bus.Raise("level");
  bus.Raise("level", std::string("seven"));
  bus.Raise("level", 1, 2, 3);
  bus.Raise("level", 1, 2);
  bus.Raise("other");
  EXPECT_THAT(heard, ElementsAre("7", "nothing", "seven", "6"));
}

TEST_F(EventBusTest, ChangesDuringARaise) {
  EventBus::Handle second;
  bus.Register("a", [&] {
    heard.push_back("first");
    second.Unregister();
    bus.Register("a", Note("added"));
  });
  second = bus.Register("a", Note("second"));
  bus.Register("a", Note("third"));
  bus.Raise("a");
  EXPECT_THAT(heard, ElementsAre("first", "third"));

  heard.clear();
  second.Unregister();
  bus.Raise("a");
  EXPECT_THAT(heard, ElementsAre("first", "third", "added"));
}

TEST_F(EventBusTest, RemoveAllSilencesARaiseUnderWayAndLeavesOldHandlesHarmless) {
  auto first = bus.Register("a", [&] {
    heard.push_back("first");
    bus.RemoveAll();
  });
  bus.Register("a", Note("second"));
  bus.Raise("a");
  bus.Register("a", Note("new"));
  first.Unregister();
  bus.Raise("a");
  EXPECT_THAT(heard, ElementsAre("first", "new"));
}

TEST_F(EventBusTest, EndsWithTheOwnerAndLetsGoOfWhatTheHandlerHeld) {
  auto owner = std::make_unique<Object>();
  auto held = std::make_shared<int>();
  bus.Register("a", owner.get(), [this, held] { heard.push_back("owned"); });
  bus.Raise("a");
  owner.reset();
  bus.Raise("a");
  EXPECT_THAT(heard, ElementsAre("owned"));
  EXPECT_EQ(held.use_count(), 1);
}

TEST_F(EventBusTest, AHandlerThatThrowsIsLoggedAndTheOthersRun) {
  std::string logged;
  int log = Log::Subscribe([&](LogLevel, const std::string& line) { logged = line; });
  bus.Register("a", [] { Ref<Object>()->InstanceId(); });
  bus.Register("a", Note("next"));
  bus.Raise("a");
  Log::Unsubscribe(log);
  EXPECT_THAT(heard, ElementsAre("next"));
  EXPECT_THAT(logged, testing::StartsWith("a: no object"));
}

}  // namespace

/*
 * Registers handlers on a bus of its own, raises events and compares what was heard, in order. The
 * cases that matter are the changes made while a raise is under way: removing, adding, clearing
 * and throwing. Which payloads and handlers an event accepts is settled by the compiler, in the
 * assertions ahead of the tests.
 */
#include <gmock/gmock.h>

#include "engine/base/EventBus.h"
#include "engine/base/Log.h"
#include "tests/Fixture.h"

namespace {

using testing::ElementsAre;

struct EventBusTest : CleanTest {
  EventBus bus;
  std::vector<std::string> heard;

  auto Note(std::string what) {
    return [this, what] { heard.push_back(what); };
  }
};

EVENT(kPlain)
EVENT(kDrop, int64_t, std::string)

template <class... Values>
constexpr bool kRaisesDrop = requires(Values... values) { Events.Raise(kDrop, values...); };
// An int32_t widens to int64_t and a literal becomes a string, so both are accepted.
static_assert(kRaisesDrop<int32_t, const char*>);
// Missing values are refused, and so is a double, which would lose its fraction.
static_assert(!kRaisesDrop<> && !kRaisesDrop<int64_t> && !kRaisesDrop<double, std::string>);
// A handler can't take less than the event's type holds, nor ask for a value that the event
// doesn't have.
static_assert(!HandlerOf<void (*)(int32_t), int64_t> && !HandlerOf<void (*)(int32_t)>);

TEST_F(EventBusTest, AHandlerTakesThePayloadOrNothing) {
  bus.Register(kDrop, Note("nothing"));
  bus.Register(kDrop, [&](int64_t count, const std::string& item) {
    heard.push_back(std::to_string(count) + item);
  });
  // The number makes this an event apart: raising 4 reaches nobody, and raising 3 doesn't reach
  // the handlers of plain kDrop.
  bus.Register(EventOf(kDrop, 3), Note("three"));
  bus.Raise(kDrop, 7, "gems");
  bus.Raise(EventOf(kDrop, 4), 1, "");
  bus.Raise(EventOf(kDrop, 3), 1, "");
  bus.Raise(kPlain);
  EXPECT_THAT(heard, ElementsAre("nothing", "7gems", "three"));
}

TEST_F(EventBusTest, ChangesDuringARaise) {
  EventBus::Handle second;
  bus.Register(kPlain, [&] {
    heard.push_back("first");
    // The second handler is removed before its turn and must stay silent, while the one added here
    // waits for the next raise.
    second.Unregister();
    bus.Register(kPlain, Note("added"));
  });
  second = bus.Register(kPlain, Note("second"));
  bus.Register(kPlain, Note("third"));
  bus.Raise(kPlain);
  EXPECT_THAT(heard, ElementsAre("first", "third"));

  heard.clear();
  // Unregistering a second time does nothing.
  second.Unregister();
  bus.Raise(kPlain);
  EXPECT_THAT(heard, ElementsAre("first", "third", "added"));
}

TEST_F(EventBusTest, RemoveAllSilencesARaiseUnderWayAndLeavesOldHandlesHarmless) {
  auto first = bus.Register(kPlain, [&] {
    heard.push_back("first");
    bus.RemoveAll();
  });
  bus.Register(kPlain, Note("second"));
  bus.Raise(kPlain);
  bus.Register(kPlain, Note("new"));
  // This handle's registration went with RemoveAll. It must not take away the handler registered
  // since.
  first.Unregister();
  bus.Raise(kPlain);
  EXPECT_THAT(heard, ElementsAre("first", "new"));
}

TEST_F(EventBusTest, EndsWithTheOwnerAndLetsGoOfWhatTheHandlerHeld) {
  auto owner = std::make_unique<Object>();
  auto held = std::make_shared<int>();
  bus.Register(kPlain, owner.get(), [this, held] { heard.push_back("owned"); });
  bus.Raise(kPlain);
  owner.reset();
  bus.Raise(kPlain);
  EXPECT_THAT(heard, ElementsAre("owned"));
  // Only the test's own reference is left, so the bus has destroyed the handler with all it
  // captured.
  EXPECT_EQ(held.use_count(), 1);
}

TEST_F(EventBusTest, AHandlerThatThrowsIsLoggedAndTheOthersRun) {
  ExpectError("no object behind a reference");
  std::string logged;
  int log = Log::Subscribe([&](LogLevel, const std::string& line) { logged = line; });
  // An empty reference throws when it is used. The bus logs that under the event's name and goes
  // on to the next handler.
  bus.Register(kPlain, [] { Ref<Object>()->InstanceId(); });
  bus.Register(kPlain, Note("next"));
  bus.Raise(kPlain);
  Log::Unsubscribe(log);
  EXPECT_THAT(heard, ElementsAre("next"));
  EXPECT_THAT(logged, testing::StartsWith("kPlain: no object"));
}

}  // namespace

/*
 * Checks that a listener for one item hears only that item's update event, and nothing more once
 * its handle is unregistered.
 */
#include <gtest/gtest.h>

#include "foundation/GameEventDef.h"

namespace {

TEST(GameEventDef, TellsOfOneItemUntilUnregistered) {
  int calls = 0;
  auto handle = RegisterPropsEvent(10007, [&] { ++calls; });
  Events.Raise(EventOf(GameEventDef::EVNET_UPDATE_PROPS, 10008));
  EXPECT_EQ(calls, 0);
  Events.Raise(EventOf(GameEventDef::EVNET_UPDATE_PROPS, 10007));
  EXPECT_EQ(calls, 1);
  handle.Unregister();
  Events.Raise(EventOf(GameEventDef::EVNET_UPDATE_PROPS, 10007));
  EXPECT_EQ(calls, 1);
}

}  // namespace

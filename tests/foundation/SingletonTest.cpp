/*
 * Checks that Dispose makes Instance build a new object while the old one stays allocated, because
 * its handler on the signal still points to it.
 */
#include <gtest/gtest.h>

#include "engine/base/Signal.h"
#include "foundation/Singleton.h"

namespace {

Signal<> rung;
int listenersDeleted = 0;

struct BellListener : Singleton<BellListener> {
  int rings = 0;
  void OnSingletonInit() override {
    rung.Add([this] { ++rings; });
  }
  ~BellListener() override { ++listenersDeleted; }
};

TEST(SingletonTest, DisposeForgetsTheInstanceAndLeavesItsHandlersSafeToCall) {
  BellListener& first = BellListener::Instance();
  first.Dispose();
  ASSERT_EQ(listenersDeleted, 0);
  EXPECT_NE(&BellListener::Instance(), &first);
  rung();
  // The bell reaches the old listener's handler as well.
  EXPECT_EQ(first.rings, 1);
}

}  // namespace

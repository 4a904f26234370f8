/*
 * Checks the arithmetic of hauling in the bay: how many sailors can be sent, how long a haul
 * takes, who collects it, where the plank stands, and how cooldown and fatigue are counted.
 * NodeOfOwner builds a contested node by hand, and tables of cases then pass it or plain numbers
 * to BayRules. No screen is opened and no command is sent.
 */
#include "records/modes/BayRules.h"
#include "tests/Fixture.h"

namespace {

constexpr int32_t kHourForFive = 10004;  // a row that takes 3600 seconds and five sailors

CollectionData NodeOfOwner(int32_t left, const std::string& visitor, int32_t right) {
  CollectionData node;
  node.OwnerId = "owner";
  node.ConfigId = kHourForFive;
  node.LeftPlayerId = left ? "owner" : "";
  node.LeftStaffCount = left;
  node.RightPlayerId = visitor;
  node.RightStaffCount = right;
  return node;
}

struct BayRulesTest : NewPlayerTest {};

TEST_F(BayRulesTest, ADispatchIsLimitedByTheCrewTheNodeAndOtherVisitors) {
  struct Case {
    CollectionData node;
    const char* viewer;
    int32_t idle, chosen, maxFree;
  };
  // The node takes five sailors. With two there and one idle the owner can have 2 + 1 = 3; the
  // guest has four there and nine idle, but stops at 5. A third player gets 0 because the
  // visitor's side is taken.
  for (auto& each : {Case{NodeOfOwner(0, "", 0), "owner", 3, 1, 3},
                     Case{NodeOfOwner(2, "guest", 4), "owner", 1, 2, 3},
                     Case{NodeOfOwner(2, "guest", 4), "guest", 9, 4, 5},
                     Case{NodeOfOwner(2, "guest", 4), "third", 9, 0, 0},
                     Case{NodeOfOwner(2, "", 0), "guest", 0, 0, 0}}) {
    ResCollectionData own;
    own.TotalStaffCount = 12;
    own.WorkingStaffCount = 12 - each.idle;
    auto range = BayRules::RangeOfDispatch(own, each.node, each.viewer);
    EXPECT_EQ(std::pair(range.chosen, range.maxFree), std::pair(each.chosen, each.maxFree));
  }
}

TEST_F(BayRulesTest, TheEstimateFollowsDistanceCrewAndContest) {
  struct Case {
    bool isOwner, isContested;
    float progress, speed;
    int32_t sailors, seconds;
  };
  // The owner hauls towards -1 and a visitor towards 1, and a contest adds a fifth. From 0.25 a
  // visitor has 0.75 to go: 3600 * 0.75 * 1.2 / (1.5 * 3) = 720. Zero speed and zero sailors must
  // still give a finite time, here 3600.
  for (auto& each : {Case{false, false, 0, 1, 1, 3600}, Case{false, true, 0, 1, 1, 4320},
                     Case{true, true, 0.5f, 1, 2, 3240}, Case{false, true, 0.25f, 1.5f, 3, 720},
                     Case{true, false, -1, 1, 1, 0}, Case{false, false, 0, 0, 0, 3600}}) {
    // The estimate is for sailors who may still be ashore.
    auto node = each.isOwner ? NodeOfOwner(0, each.isContested ? "guest" : "", 1)
                             : NodeOfOwner(each.isContested ? 1 : 0, "", 0);
    node.Progress = each.progress;
    EXPECT_EQ(int32_t(BayRules::SecondsToTake(node, each.isOwner, each.speed, each.sailors)),
              each.seconds);
  }
}

TEST(BayPlainRulesTest, TheSideWithMoreSailorsCollectsAndInATieTheOwner) {
  for (auto [sailors, collector] : {std::pair(3, "owner"), {4, "owner"}, {5, "guest"}}) {
    auto node = NodeOfOwner(4, "guest", sailors);
    for (std::string viewer : {"owner", "guest", "third"})
      EXPECT_EQ(BayRules::IsCollecting(node, viewer), viewer == collector) << sailors << viewer;
  }
}

TEST(BayPlainRulesTest, ThePlankMovesWithTheClockAllTheWayToItsEnd) {
  auto node = NodeOfOwner(1, "", 0);
  node.Direction = -1;
  node.NeedTime = 1000;
  // Half of the time covers half of what is left, not half of the whole way: from 0.5 to -1 that
  // leads to -0.25, and -0.25 * 200 = -50. At 9000 of 1000 the plank stays at its end.
  for (auto [start, half] : {std::pair(-0.5f, -150.f), {0.5f, -50.f}}) {
    node.Progress = start;
    EXPECT_FLOAT_EQ(BayRules::PlankPosition(node, 500, 200), half);
    EXPECT_FLOAT_EQ(BayRules::PlankPosition(node, 9000, 200), -200);
  }
  // A haul that needs no time counts as finished, so nothing may be divided by NeedTime here.
  node.NeedTime = 0;
  EXPECT_FLOAT_EQ(BayRules::PlankPosition(node, 0, 200), -200);
}

TEST(BayPlainRulesTest, TheCooldownEndsInTimeThoughTheClockIsSetBack) {
  // More than 300 left can only come from a clock set back, so 699, which would leave 301, counts
  // as over.
  for (auto [now, left] : {std::pair{700, 300}, {999, 1}, {1000, 0}, {2000, 0}, {699, 0}})
    EXPECT_EQ(BayRules::CooldownLeft(1000, now), left);
}

TEST(BayPlainRulesTest, FatigueCountsTheThresholdsBelowIt) {
  ResCollectionData own;
  own.CollectFatigue = 9;
  EXPECT_EQ(BayRules::StrengthLeft(own), 1);
  // A threshold counts once fatigue is above it, so 6 is still step 0 and 7 is step 1. Fatigue 9
  // is also step 1, which leaves 0.75 of the strength.
  own.FatigueConfig = {0, 6, 12, 18};
  EXPECT_FLOAT_EQ(BayRules::StrengthLeft(own), 0.75f);
  for (auto [fatigue, step] : {std::pair{0, 0}, {6, 0}, {7, 1}, {99, 3}})
    EXPECT_EQ(BayRules::FatigueStep(own.FatigueConfig, fatigue), step);
}

}  // namespace

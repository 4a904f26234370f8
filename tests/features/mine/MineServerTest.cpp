#include <numeric>

#include "foundation/ConfigManager.h"
#include "foundation/config/Ids.h"
#include "foundation/config/TreasureMine.h"
#include "records/Common.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Progress.h"
#include "tests/Serving.h"
#include "tests/features/mine/MineFixture.h"

namespace {

using TreasureData::ChancesAt;

struct MineChancesTest : CleanTest {};

TEST_F(MineChancesTest, TheLowestQualityTakesWhatTheOthersLeave) {
  ConfigManager::Instance().GetCollectionInstance("TreasureQualityConfig")->ParseJsonConfigData(R"([
      {"Id": 1, "LevelRange": "10,19", "Quality2": 3000, "Quality3": 1400, "LevelBonus3": 50,
       "Quality4": 400, "LevelBonus4": 50},
      {"Id": 2, "LevelRange": "20,29", "Quality3": 9000, "Quality4": 9000}])");
  auto near = [](std::vector<float> chances) {
    chances.resize(TreasureData::kQualities);
    return testing::Pointwise(testing::FloatNear(1e-6f), chances);
  };
  EXPECT_THAT(ChancesAt(11), near({0, 0.6f, 0.3f, 0.1f}));
  EXPECT_THAT(ChancesAt(11, 10000), near({0, 0.8f, 0.15f, 0.05f}));
  EXPECT_THAT(ChancesAt(30), near({}));
}

TEST_F(MineChancesTest, TheTableCoversEveryArousalAndStrengtheningNeverMakesFindsWorse) {
  int32_t most = 0;
  for (auto& level : ConfigManager::Instance().GetList<TreasureQuaLevelConfig>())
    most += level->CostNum;
  float lastMean = 0;
  for (int32_t arousal = 0; arousal <= most; ++arousal) {
    auto shown = ChancesAt(arousal), previewed = ChancesAt(arousal, kWeightScale);
    float mean = 0;
    for (size_t i = 0; i < shown.size(); ++i) {
      ASSERT_NEAR(shown[i], previewed[i], 1e-6) << arousal;
      mean += shown[i] * float(i + 1);
    }
    ASSERT_NEAR(std::accumulate(shown.begin(), shown.end(), 0.f), 1, 1e-5) << arousal;
    ASSERT_GE(mean, lastMean - 1e-3f) << arousal;
    lastMean = mean;
  }
}

struct MineServerTest : Serving<GameTest> {
  TreasureData::TreasureData& MineOnServer() { return Sandbox::MineOf(PlayerOnServer()); }
};

TEST_F(MineServerTest, NobodyReadsAtLoginThatTheMineIsClosed) {
  Play("server refuse GetTreasure\nstart veteran\nwait 0.5\ngone ToastUIView 0");
}

TEST_F(MineServerTest, ThereIsAlwaysSomethingToDigAndFindsAreWhatTheyClaim) {
  Play("start veteran");
  auto& player = PlayerOnServer();
  player.line = nullptr;
  auto& mine = MineOnServer();
  constexpr int kDigs = 1500;
  QualityChances counts{};
  float finds = 0;
  for (int dig = 0; dig < kDigs; ++dig) {
    Serve("AutoExcavator");
    if (!mine.HasTemp()) continue;
    ++finds;
    ++counts[size_t(mine.Temp[0]->Quality - 1)];
    int64_t promised = Sandbox::AttributesOf(player).BattleValue + mine.Temp[0]->BattleValue;
    Serve("SetupTreasure");
    ASSERT_EQ(Sandbox::PowerOf(player), promised);
  }
  for (size_t i = 0; i < counts.size(); ++i)
    EXPECT_NEAR(counts[i] / finds, ChancesAt(mine.Arousal)[i], 0.07) << "quality " << i + 1;
  EXPECT_EQ(player.Count(Props::Hammer), 5000 - kDigs);
  EXPECT_EQ(Sandbox::ProgressOf(player, TaskTypeEnum::ExcavateTimes), kDigs);
  EXPECT_EQ(mine.Parts.size(), 8u);

  int64_t power = Sandbox::PowerOf(player);
  Serve("UpgradeTreasureCollection", {"7"});
  EXPECT_GT(Sandbox::PowerOf(player), power);
}

TEST_F(MineServerTest, ANewMinerGetsHammersEachDayAndBreaksNoRule) {
  Play("start new\ngive 10081 1\ngive 10082 100\nskip 1d");
  EXPECT_THROW(Serve("Excavator", {"3", "0"}), Sandbox::Refusal);
  Serve("SaveUnlockId", {KeyOf(Feature::Mine), "2"});
  Play("skip 1d\nwait 0.5");
  EXPECT_EQ(Client().GetPropsCount(Props::Hammer), 101);

  const std::pair<const char*, Sandbox::Words> refused[] = {
      {"Excavator", {"0", "1"}},    {"Excavator", {"2", "0"}},
      {"Excavator", {"6", "0"}},    {"AutoExcavator", {}},
      {"SetupTreasure", {}},        {"ForgetTreasure", {}},
      {"Strengthen", {"0"}},        {"Strengthen", {"16"}},
      {"SelectTreasureMap", {"2"}}, {"UpgradeTreasureCollection", {"1"}}};
  for (auto& [command, arguments] : refused)
    EXPECT_THROW(Serve(command, arguments), Sandbox::Refusal) << command;

  Serve("Excavator", {"3", "0"});
  EXPECT_THROW(Serve("Excavator", {"0", "0"}), Sandbox::Refusal);
  Play("wait 0.2");
  auto& found = Mine::Owned().TreasureBonds[0]->TreasureReady;
  EXPECT_NE(bool(found[0]), bool(found[1]));
}

}  // namespace

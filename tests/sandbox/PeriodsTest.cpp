#include <fmt/format.h>

#include <map>

#include "foundation/ConfigManager.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Props.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Progress.h"
#include "tests/Serving.h"

namespace {

struct PeriodsTest : Serving<VeteranTest> {
  Sandbox::Player& player = PlayerOnServer();

  void DoEverything() {
    for (int32_t type = 0; type <= int32_t(TaskTypeEnum::KillMonsterTimes); ++type)
      Sandbox::CountProgress(player, TaskTypeEnum(type), 3000);
    for (auto& stage : ConfigManager::Instance().GetList<CycleActivityConfig>())
      if (stage->TaskType > TaskTypeEnum::KillMonsterTimes)
        Sandbox::CountProgress(player, stage->TaskType, 100);
  }
  std::map<std::string, int> Letters() {
    std::map<std::string, int> letters;
    for (auto& mail : Sandbox::MailsOf(player)) ++letters[mail->Title];
    return letters;
  }
  int64_t CountIn(const std::string& title, int32_t item) {
    int64_t count = 0;
    for (auto& mail : Sandbox::MailsOf(player))
      for (auto& attached : mail->Props)
        if (mail->Title == title && attached->Id == item) count += attached->Count;
    return count;
  }
};

TEST_F(PeriodsTest, WhoClaimsNothingForASeasonFindsEverythingInTheMail) {
  Play("week 1\nwait 0.2");
  Sandbox::MailsOf(player).Edit().clear();
  for (int week = 0; week < 4; ++week) {
    DoEverything();
    if (week == 0) Serve("DragonCrystalPay", {"821"});
    Play("skip 1w\nwait 0.2");
  }
  Serve("ReadMyMailBox");
  auto letters = Letters();
  const std::pair<const char*, int> expected[] = {
      {"Adventure Race", 1}, {"Trial", 1},           {"Fairy Theatre", 2}, {"Dragon Valley", 4},
      {"Special Box", 1},    {"Pillars", 4},         {"Season Pass", 1},   {"Supplies", 4},
      {"Alliance Tasks", 4}, {"Spending Rewards", 2}};  // of the day and the season
  for (auto [title, count] : expected) EXPECT_EQ(letters[title], count) << title;
}

TEST_F(PeriodsTest, BoxesOfTheWorldBossThatWereEarnedComeWithThePrize) {
  for (int fight = 0; fight < 3; ++fight) Serve("StartWorldBoss");
  Serve("GetWorldBossDamageRewards", {"1"});
  Play("skip 1d\nwait 0.1");
  auto& letter = *FirstWith(&EmailData::Title, std::string("World Boss"), Sandbox::MailsOf(player));
  EXPECT_THAT(Sandbox::Localized(letter.Content),
              testing::AllOf(testing::HasSubstr("took place"), testing::HasSubstr("is attached.")));
  Play("skip 1d\nwait 0.1");
  EXPECT_EQ(Letters()["World Boss"], 1);
}

// Scales, feats, treasure maps and the guild's spending of all events of a day.
TEST_F(PeriodsTest, TheGuildWarsDayEndsInOneLetter) {
  constexpr int32_t scale = Sandbox::GuildWar::kDragonScale;
  for (int event = 0; event < 2; ++event) {
    Play("kingdom battle1\nbattle calm\nbattle raid\nkingdom rewards\nwait 0.1\nskip 1h\nwait 0.1");
    EXPECT_EQ(Letters()["Dragon Kingdom"], 0);
  }
  Play(fmt::format("skip {}s\nwait 0.2\nskip 2m\nwait 0.2", Sandbox::Today().SecondsLeft() + 1));
  EXPECT_EQ(Letters()["Dragon Kingdom"], 1);
  EXPECT_GT(CountIn("Dragon Kingdom", scale), 500);
  EXPECT_EQ(CountIn("Dragon Kingdom", Props::Gold), 5000) << "the first feat, once";
}

}  // namespace

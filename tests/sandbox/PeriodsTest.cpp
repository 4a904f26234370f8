/*
 * Moves the clock through days, weeks and seasons and checks what a player gets when a period
 * ends. Progress is counted directly or through served commands, then time is skipped and the
 * server gets a moment to notice, and finally the mailbox, the bag or a refusal is examined.
 * Rewards that were not claimed must arrive by mail exactly once, and purchases must survive a
 * clock that was wrong for a while. The last test plays the same season with and without claiming
 * and compares the totals.
 */
#include <fmt/format.h>

#include <map>
#include <set>

#include "driver/Reset.h"
#include "engine/base/Calendar.h"
#include "engine/base/Random.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Activities.h"
#include "foundation/config/Props.h"
#include "records/Common.h"
#include "records/Lookup.h"
#include "records/Passes.h"
#include "records/Player.h"
#include "records/Shop.h"
#include "records/guild/GuildWarEvent.h"
#include "sandbox/world/GuildWar.h"
#include "sandbox/world/Limits.h"
#include "sandbox/world/Looks.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Progress.h"
#include "sandbox/world/Reminders.h"
#include "sandbox/world/Rivals.h"
#include "sandbox/world/kingdom/Staging.h"
#include "tests/Clock.h"
#include "tests/Serving.h"

namespace {

// The first loop covers every task type up to KillMonsterTimes by number. Types above it are taken
// from the configured stages, so a type that several stages share is counted by 100 for each of
// them.
void DoEverything(Sandbox::Player& player) {
  for (int32_t type = 0; type <= int32_t(TaskTypeEnum::KillMonsterTimes); ++type)
    Sandbox::CountProgress(player, TaskTypeEnum(type), 3000);
  for (auto& stage : ConfigManager::Instance().GetList<CycleActivityConfig>())
    if (stage->TaskType > TaskTypeEnum::KillMonsterTimes)
      Sandbox::CountProgress(player, stage->TaskType, 100);
}

struct PeriodsTest : Serving<VeteranTest> {
  Sandbox::Player& player = PlayerOnServer();

  // A payout's title begins with the feature.
  static std::string FeatureOf(const EmailData& mail) {
    // "World Boss", the separator and further text give "World Boss". Without a separator find
    // returns npos and the whole title is kept.
    return mail.Title.substr(0, mail.Title.find('\x1E'));
  }
  std::map<std::string, int> Letters() {
    std::map<std::string, int> letters;
    for (auto& mail : Sandbox::MailsOf(player)) ++letters[FeatureOf(*mail)];
    return letters;
  }
  // The title is the feature's name as FeatureOf returns it, not the localized title, and the sum
  // runs over all letters of that feature.
  int64_t CountIn(const std::string& title, int32_t item) {
    int64_t count = 0;
    for (auto& mail : Sandbox::MailsOf(player))
      for (auto& attached : mail->Props)
        if (FeatureOf(*mail) == title && attached->Id == item) count += attached->Count;
    return count;
  }
};

TEST_F(PeriodsTest, WhoClaimsNothingForASeasonFindsEverythingInTheMail) {
  Play("week 1\nwait 0.2");
  // Letters from before the season would spoil the exact counts below.
  Sandbox::MailsOf(player).Edit().clear();
  for (int week = 0; week < 4; ++week) {
    DoEverything(player);
    if (week == 0) Serve("DragonCrystalPay", {"821"});
    Play("skip 1w\nwait 0.2");
  }
  Serve("ReadMyMailBox");
  auto letters = Letters();
  // A count of 4 means one letter for each week played and 1 means one for the whole season. The
  // counts are exact, so a lost letter fails as well as a repeated one.
  const std::pair<const char*, int> expected[] = {
      {"Adventure Race", 1}, {"Hero's Trial", 1}, {"Fairy Theatre", 2}, {"Dragon Valley", 4},
      {"Special Box", 1},    {"Pillars", 4},      {"Season Pass", 1},   {"Supplies", 4},
      {"Alliance Tasks", 4}, {"Spending", 2}};  // of the day and the season
  for (auto [title, count] : expected) EXPECT_EQ(letters[title], count) << title;
}

TEST_F(PeriodsTest, BoxesOfTheWorldBossThatWereEarnedComeWithThePrize) {
  for (int fight = 0; fight < 3; ++fight) Serve("StartWorldBoss");
  // One box is claimed by hand, so the letter has to bring the prize together with the boxes that
  // are left.
  Serve("GetWorldBossDamageRewards", {"1"});
  Play("skip 1d\nwait 0.1");
  auto& mails = Sandbox::MailsOf(player);
  auto& letter =
      **std::ranges::find(mails, "World Boss", [](auto& mail) { return FeatureOf(*mail); });
  EXPECT_EQ(Sandbox::Localized(letter.Title), "World Boss: your rewards");
  EXPECT_THAT(Sandbox::Localized(letter.Content),
              testing::AllOf(testing::HasSubstr("in place"), testing::HasSubstr("is attached.")));
  // Nobody fights on this second day, so its end may not add another letter.
  Play("skip 1d\nwait 0.1");
  EXPECT_EQ(Letters()["World Boss"], 1);
}

// Scales, feats, treasure maps and the guild's spending of all events of a day.
TEST_F(PeriodsTest, TheGuildWarsDayEndsInOneLetter) {
  constexpr int32_t scale = Sandbox::GuildWar::kDragonScale;
  for (int event = 0; event < 2; ++event) {
    Play("kingdom battle1\nbattle calm\nbattle raid\nkingdom rewards\nwait 0.1\nskip 1h\nwait 0.1");
    // The end of an event alone sends nothing; the payout waits for the end of the day.
    EXPECT_EQ(Letters()["Dragon Kingdom"], 0);
  }
  // One second more than the day has left lands just after midnight, and the further two minutes
  // show that the letter is not sent again.
  Play(fmt::format("skip {}s\nwait 0.2\nskip 2m\nwait 0.2", Sandbox::Today().SecondsLeft() + 1));
  EXPECT_EQ(Letters()["Dragon Kingdom"], 1);
  EXPECT_GT(CountIn("Dragon Kingdom", scale), 500);
  EXPECT_EQ(CountIn("Dragon Kingdom", Props::Gold), 5000) << "the first feat, once";
}

// Earlier releases took back the old purchases only when a run began.
TEST_F(PeriodsTest, EachRunSellsItsPacksAlsoAfterAnUpdateBetweenTwo) {
  int32_t trialPack = Sandbox::PacksOfType(PackType::Trial).at(0)->Id;
  int32_t bowl = Sandbox::PacksOfType(PackType::TreasureBowl).at(0)->Id;
  for (int32_t pack : {trialPack, bowl})
    player.Own<Sandbox::PurchaseCounts>("Packs").Add(pack, 0, 1);
  Play("week 1\nwait 0.2");
  EXPECT_EQ(RefusalOf("BuyServerOpenTrialGiftPack", {std::to_string(trialPack), "1"}), "");
  Play("week 3\nwait 0.2");
  DoEverything(player);
  Play("skip 6d\nwait 0.2");  // until all tasks of the week are open
  Serve("GetCarouselActivityTaskReward");
  EXPECT_EQ(RefusalOf("DragonCrystalPay", {std::to_string(bowl)}), "");
}

struct WrongDateTest : PeriodsTest {
  static constexpr int32_t kTimedTitle = 1303;

  // Everything that is bought for a while, as the player sees it.
  std::vector<int64_t> Held() {
    // End times are reduced to whether they are set, so two results can be compared as a whole
    // without depending on exact seconds.
    Serve("ReadMyMailBox");
    auto packs = Serve<WarOrderGiftPackData>("GetWarOrderGiftPack");
    auto& data = Server();
    return {Serve<WarOrderData>("GetWarOrderData").IsBuy,
            Serve<WarOrderData>("GetWarLoginData").IsBuy,
            Serve<WarOrderData>("GetWarFundData", {"8"}).IsBuy,
            packs.List.size() == 3,
            data.MonthlyCardEndTime > 0,
            data.MonthlyXinCardEndTime > 0,
            data.WeeklyCardData->DragonCardEndTime > 0,
            data.GotLifelongCard,
            data.AppearanceUnlockDict.contains(kTimedTitle)};
  }
};

TEST_F(WrongDateTest, WhatWasBoughtLastsAndNothingIsPaidTwice) {
  Play("week 1\nskip 4w\nwait 0.2");
  DoEverything(player);
  for (const char* pack : {"601", "801", "821", "1701", "811", "812", "813", "721"})
    Serve("DragonCrystalPay", {pack});
  Serve("BuyMonthlyCard", {"1"});
  Sandbox::GrantLook(player, kTimedTitle);
  Serve("BuyLifelongCard", {"1", "711"});
  // Each of these is claimed once before the clock moves, so a later grant would be a second
  // payment.
  const std::pair<const char*, Sandbox::Words> claims[] = {
      {"ReceiveWarOrderTask", {}},         {"ReceiveWarOrderReward", {}},
      {"ReceiveWarLoginReward", {}},       {"ReceiveWarFundReward", {"8"}},
      {"ReceiveWarOrderGiftPack", {}},     {"ReceiveAccumulatePay", {"1"}},
      {"ReceiveAccumulatePay", {"2"}},     {"GetServerOpenTrialTaskReward", {}},
      {"GetMonthlyCardDailyReward", {}},   {"GetLifelongCardDailyReward", {}},
      {"GetWeeklyCardDailyFreeReward", {}}};
  for (auto& [command, arguments] : claims) Serve(command, arguments);
  // Taken after buying and claiming, this is the state that every wrong date must leave unchanged.
  auto held = Held();
  auto level = Serve<WarOrderData>("GetWarOrderData").Count;
  // Within the season, a wrong date is a day more on which there are gifts.
  for (int64_t days : {35, 400, -400, 7, -7, 1, -1}) {
    // Each jump is undone by its opposite, as 35 days forward and 35 back, so every round ends
    // near the date it began. The pause after each move lets the server act on the wrong date
    // before it is corrected.
    for (int64_t moved : {days, -days}) {
      App().SkipTime(moved * kSecondsOfDay);
      Pass(1.5);
    }
    EXPECT_EQ(Held(), held) << days;
    EXPECT_EQ(Serve<WarOrderData>("GetWarOrderData").Count, level) << days;
    // Jumps of 7 days or 1 day stay below the 28 days of a season and may bring new gifts, so
    // refusals are expected only after 35 and 400 days.
    if (std::abs(days) < 28) continue;
    for (auto& [command, arguments] : claims)
      EXPECT_NE(RefusalOf(command, arguments), "") << command << " " << days;
  }
}

TEST_F(WrongDateTest, TheatreTicketsThatAreLeftBringGoldAlsoAfterASecondEnd) {
  Play("week 2\nwait 0.2");
  int64_t gold = 0;
  // Counted from the start, the clock stands at day 7, then 0, then 8, so the same end is passed
  // twice. Tickets are added before each move, and each move forward must bring at least 1000 gold
  // more than was there before.
  for (int64_t days : {7, -7, 8}) {
    player.Add(Props::TheatreTicket, 2);
    App().SkipTime(days * kSecondsOfDay);
    Pass(1.5);
    if (days < 0) continue;
    EXPECT_GE(CountIn("Fairy Theatre", Props::Gold), gold + 1000);
    gold = CountIn("Fairy Theatre", Props::Gold);
  }
}

// Whatever can be claimed only until a day, a week or a season ends, with the ids of its steps.
constexpr struct {
  // With first and last left at 0 the command is sent once without an argument. Otherwise each id
  // in the range is sent, so 101 to 110 makes ten calls.
  const char* command;
  int32_t first = 0, last = 0;
} kClaims[] = {{"GetWorldBossDamageRewards", 1, 4},
               {"GetUnionTaskReward"},
               {"GetUnionActivityReward"},
               {"GetUnionChallengeReward"},
               {"GetUnionChallengeDamageReward"},
               {"DKGetScalePoint"},
               {"DKUseAllTreasureMap"},
               {"DKGetAchievementReward", 1, 10},
               {"DKReceivePredictionReward", 1, 3},
               {"DKGetAchievementChargedReward", 1, 5},
               {"GetCycleActivityReward", 101, 110},
               {"GetCycleActivityReward", 201, 210},
               {"GetCycleActivityReward", 301, 310},
               {"GetServerOpenTrialTaskReward"},
               {"GetTrialTargetReward"},
               {"GetRankMissionLevelTask"},
               {"GetGenieTheaterTaskReward"},
               {"GetGenieTotalRechargeRewards"},
               {"GetDragonExploringTaskReward"},
               {"GetDragonExploringTaskRewardV2"},
               {"GetCarouselActivityTaskReward"},
               {"ReceiveAccumulatePay", 1, 2},
               {"ReceiveWarFundReward", 8, 12},
               {"ReceiveWarOrderTask"},
               {"ReceiveWarOrderReward"},
               {"ReceiveWarLoginReward"},
               {"ReceiveWarOrderGiftPack"}};

struct SeasonTest : CleanTest {
  std::set<std::string> paid;  // the claims that have been granted

  // Everything is tried, whether it is due or not, and refusals are ignored. Only the command is
  // remembered, so the three rows of GetCycleActivityReward share one entry and one granted id
  // satisfies them all.
  void ClaimEverything(Sandbox::Player& player) {
    for (auto& claim : kClaims) {
      for (int32_t id = claim.first; id <= claim.last; ++id) {
        Sandbox::Words arguments;
        if (id > 0) arguments.push_back(std::to_string(id));
        if (RefusalFor(player, claim.command, arguments).empty()) paid.insert(claim.command);
      }
    }
  }

  // A raid in the guild war, then a prediction of the favourites.
  void PlayWar(Sandbox::Player& player) {
    namespace War = Sandbox::GuildWar;
    // Read once before time moves, so that all stages below belong to the same event.
    int64_t event = War::Now().event;
    SkipTo(War::StageTimes(event, War::Stage::Battle, 1).start);
    for (const char* order : {"calm", "raid"}) War::StageBattle(player, {order});
    SkipTo(War::StageTimes(event, War::Stage::Grouping, 3).start);
    Sandbox::Words favourites;
    auto bets = ServeFor<DKPredictionDataCollection>(player, "DKGetPredictions");
    for (size_t place = 0; place < 3; ++place)
      favourites.push_back(bets.AllPredictions[place]->UnionId);
    ServeFor(player, "DKSetPrediction", favourites);
    // Stops one second before the stage closes, while its rewards can still be claimed.
    SkipTo(War::StageTimes(event, War::Stage::Distribute).end - 1);
  }
  static void SkipTo(int64_t time) { SkipSeconds(time - Time::UnixSeconds()); }

  // One evening a week for a season. Returns what the bag and the mailbox hold in the end.
  std::map<int32_t, int64_t> PlaySeason(bool claims) {
    // Both runs start at the same date with a new server, so only the claims can make their
    // results differ.
    StartAtFixedDate();
    Sandbox::Server server("", "");
    server.PrepareAccount(Sandbox::Start::Veteran);
    Sandbox::Player& player = *Sandbox::Everybody(server).back();
    auto logIn = [&] {
      Sandbox::Arrival::RunAll(player);
      Sandbox::SendGuildReminders(player);
      server.Poll();
    };
    for (int week = 0; week < Sandbox::kWeeksOfSeason; ++week) {
      // Each round starts 20 hours after the current week ends, so the login first settles the
      // week before.
      SkipTo(Sandbox::ThisWeek().end + 20 * 3600);
      logIn();
      // Seeding again each week gives both runs the same random numbers, even if claiming used up
      // some of them.
      Random::Seed(uint64_t(week));
      DoEverything(player);
      for (int fight = 0; fight < 3; ++fight) ServeFor(player, "StartWorldBoss");
      ServeFor(player, "UnionChallenge");
      // A pack may be refused in a later week, which is fine as long as both runs are treated
      // alike.
      for (const char* pack : {"5004", "811", "812", "813"})
        RefusalFor(player, "DragonCrystalPay", {pack});
      PlayWar(player);
      // Claims come after the war, when its rewards have been earned too.
      if (claims) ClaimEverything(player);
    }
    // Whatever is still unclaimed falls due here, and this last login has it sent before the
    // totals are taken.
    SkipTo(Sandbox::ThisSeason().end);
    logIn();
    std::map<int32_t, int64_t> gains;
    // Claimed rewards lie in the bag and unclaimed ones in letters, so only the sum of both can be
    // equal in the two runs.
    for (auto& [id, count] : player.data.GameData->Asserts) gains[id] = count;
    for (auto& mail : Sandbox::MailsOf(player))
      for (auto& item : mail->Props) gains[item->Id] += item->Count;
    return gains;
  }
};

TEST_F(SeasonTest, WhoNeverClaimsGetsAsMuchByMailAsWhoAlwaysDoes) {
  auto claimed = PlaySeason(true);
  // Without this check, a claim that was refused all season would make the comparison below pass
  // without testing anything for it.
  for (auto& claim : kClaims) EXPECT_TRUE(paid.contains(claim.command)) << claim.command;
  EXPECT_EQ(PlaySeason(false), claimed);
}

}  // namespace

/*
 * Checks the server's rules for runes: draws, refusals, merges, the hero's attributes and the
 * daily videos. Commands are mostly served directly, with no screen between, and the results are
 * read from the server's own player record. Because each command changes that record, the order of
 * calls within a test matters, and later expectations build on earlier steps.
 */
#include "foundation/config/Props.h"
#include "foundation/config/Runes.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/growth/RuneRules.h"
#include "sandbox/handlers/runes/OwnedRunes.h"
#include "sandbox/world/Hero.h"
#include "sandbox/world/Rivals.h"
#include "tests/Serving.h"

namespace {

using testing::ElementsAre;

struct RuneServerTest : Serving<VeteranTest> {
  Symbol::SymbolData& Runes() { return *Server().SymbolData; }
  // Gives the id of one single inscription, which SetupInscript wants, not its config id. The
  // player must have a free one of the type, as the first entry is taken unchecked.
  std::string FreeInscription(int32_t type) {
    return Runes().GetInscriptByType(type, false)[0]->Id;
  }
  // Returns a copy, so a value kept from before a command doesn't change with it.
  AttributeInfo Hero() { return *Server().AttributeInfo; }
};

TEST_F(RuneServerTest, DrawsFollowTheRatesAndEachCycleEndsWithTheBest) {
  constexpr int kDraws = 2000;
  // The cycle goes on from the chests opened earlier. Starting at 144, for example, the sixth draw
  // would be number 150 and has to be of the best quality.
  int32_t place = Runes().GetSymbolTimes;
  std::array<int, Symbol::kBestQuality> found{};
  for (int i = 0; i < kDraws / 10; ++i) {
    std::vector<AssertUpdate> drawn;
    Json::Read(Serve("GetSymbol", {"10"}), drawn);
    for (auto& fragments : drawn) {
      int32_t quality =
          ConfigManager::Instance().GetSymbolConfigByFragmentId(fragments.Id)->Quality;
      if (++place % 50 == 0) {
        EXPECT_EQ(quality, Symbol::kBestQuality);
      } else {
        // Sure draws stay out of the tally. Any 2000 draws in a row hold 40 of them, which leaves
        // 1960, the 0.98 used below.
        ++found.at(size_t(quality - 1));
      }
    }
  }
  for (size_t i = 0; i < found.size(); ++i) {
    float rate = Symbol::QualityRates()[i];
    // The tolerance grows with the rate: a rate of 0.6 may be off by 0.06, a very rare one by
    // little more than 0.01.
    EXPECT_NEAR(found[i] / (kDraws * 0.98), rate, 0.01 + rate / 12) << i;
  }
  // The counter takes chests, not commands: 200 commands of ten make 2000.
  EXPECT_EQ(Server().Counter.Get(TaskTypeEnum::SymbolGetTimes), kDraws);
}

TEST_F(RuneServerTest, WhatBreaksARuleIsRefusedAndCostsNothing) {
  // Rune 10003 gets ten stars at level 1, which serves two cases: no star is left to gain and no
  // level to reset.
  Sandbox::SetRune(PlayerOnServer(), 10003, 10, 1);
  // Negative gifts take items away, so that the costs below can't be paid.
  Play("give 10104 -4999\ngive 10002 -24790\ngive 10103 -4990");
  std::string ruby = FreeInscription(1), sapphire = FreeInscription(2);
  // This ruby sits in a socket already, which is why it is refused as not free.
  std::string setRuby = Runes().GetSymbolDetail(10005)->InscriptIds[0];
  const struct {
    const char* command;
    Sandbox::Words arguments;
    const char* refusal;
  } cases[] = {{"GetSymbol", {"10"}, "Not enough items"},
               {"GetSymbol", {"-1"}, "Open one chest or ten"},
               {"UnlockSymbol", {"10010"}, "Not enough items"},
               {"UnlockSymbol", {"10001"}, "This rune is unlocked already"},
               {"SetupSymbol", {"10010"}, "This rune isn't unlocked"},
               {"UpgradeSymbol", {"10009", "1"}, "Not enough items"},
               {"UpgradeSymbol", {"10005", "1"}, "This rune is at the level cap of its star"},
               {"BreakThroughSymbol", {"10005"}, "Not enough items"},
               {"BreakThroughSymbol", {"10003"}, "This rune has all its stars"},
               {"ResetSymbol", {"10005"}, "Not enough items"},
               {"ResetSymbol", {"10003"}, "This rune is at its first level"},
               {"SetupInscript", {"10009", sapphire, "1"}, "This socket isn't open yet"},
               {"SetupInscript", {"10001", ruby, "1"}, "This rune has no such socket"},
               {"SetupInscript", {"10009", ruby, "0"}, "This inscription doesn't fit"},
               {"SetupInscript", {"10005", setRuby, "1"}, "This inscription isn't free"},
               {"UnsetupInscript", {ruby}, "This inscription isn't set"},
               {"UpgradeSymbolCollection", {"10001"}, "Its runes need more stars"},
               {"UpgradeSymbolCollection", {"10005"}, "Unlock every rune of the set first"}};
  // The whole record is compared as text, so a refused command that changed any written field
  // would show.
  std::string before = Json::Write(Server());
  for (auto& each : cases) EXPECT_EQ(RefusalOf(each.command, each.arguments), each.refusal);
  EXPECT_EQ(Json::Write(Server()), before);
}

TEST_F(RuneServerTest, AMergeLeavesSetInscriptionsAndTheBestGradeAlone) {
  // Three of 10101 can be merged, three of 10105 can't, being the best grade.
  Sandbox::GrantInscriptions(PlayerOnServer(), {{10101, 3}, {10104, 1}, {10105, 3}});
  Symbol::Result result;
  Json::Read(Serve("MergeInscript", {"1"}), result);
  EXPECT_EQ(result.NewGet.size(), 2u);
  std::map<int32_t, int32_t> counts;
  // The map sorts by config id, so the order in which the server lists the kinds doesn't matter.
  for (auto& kind : Runes().GetInscriptByType(1, true)) counts[kind->ConfigId] = kind->Count;
  using testing::Pair;
  EXPECT_THAT(counts, ElementsAre(Pair(10101, 1), Pair(10102, 3), Pair(10103, 1), Pair(10104, 2),
                                  Pair(10105, 3)));
  // The first merge left three of 10102, enough for a second. After that no three are left that
  // may be merged, and the next try is refused.
  Serve("MergeInscript", {"1"});
  EXPECT_EQ(RefusalOf("MergeInscript", {"1"}), "A merge takes three equal inscriptions");
}

TEST_F(RuneServerTest, WornRunesTheirInscriptionsAndSuitsMakeTheHeroStronger) {
  AttributeInfo before = Hero();
  Serve("UpgradeSymbol", {"10019", "1"});
  // The rune isn't worn yet, so its new level adds nothing until SetupSymbol puts it on.
  EXPECT_EQ(Hero().BattleValue, before.BattleValue);
  Serve("SetupSymbol", {"10019"});
  EXPECT_GT(Hero().Hp, before.Hp);
  Serve("UpgradeSymbolCollection", {"10002"});
  EXPECT_NEAR(Hero().DefenseBonus, before.DefenseBonus + 0.03, 1e-5);
  Serve("SetupInscript", {"10005", FreeInscription(1), "0"});
  // These differences count from the start of the test: the new inscription costs 0.05, and the
  // rune put on next costs another 0.07, which makes 0.12.
  EXPECT_NEAR(Hero().AttackBonus, before.AttackBonus - 0.05, 1e-5);
  Serve("SetupSymbol", {"10001"});
  EXPECT_NEAR(Hero().AttackBonus, before.AttackBonus - 0.12, 1e-5);
}

TEST_F(RuneServerTest, VideosRunOutAndComeBackTheNextDay) {
  Serve("GetSymbolByAd");
  Serve("GetSymbolByAd");
  EXPECT_EQ(RefusalOf("GetSymbolByAd"), "No free chests are left today");
  // The screen has to agree with what was served directly: no videos left and no glow. After the
  // skipped day both are back.
  Play("server reinit\nopen DragonMasterMainUIContext 3\nuntil \"Free (0/2)\"\ngone imgEffect 0.1");
  Play("tap btnFree\nuntil \"No free uses are left today\" 1");
  Play("skip 1d\nuntil imgEffect\nexpect txtFree \"(2/2)\"");
}

TEST_F(RuneServerTest, OnlyRivalsWhoHaveUnlockedRunesWearThem) {
  int wearing = 0;
  for (Sandbox::Player* rival : Sandbox::Rivals(PlayerOnServer().server)) {
    auto& runes = rival->data.SymbolData;
    bool wears = runes && !runes->InBattleSymbolIds.empty();
    EXPECT_EQ(wears, rival->data.GameData->Level >= 47);
    wearing += wears;
  }
  // Without a single rival of level 47 or more, the loop would pass and prove little.
  EXPECT_GT(wearing, 0);
}

}  // namespace

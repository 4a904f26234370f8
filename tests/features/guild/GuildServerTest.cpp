/*
 * Sends guild commands straight to the sandbox server as the veteran player, and checks refusals,
 * joining, levelling and what a day of simulated time does to a guild. Run hands back the
 * refusal's message, so an empty text means that the server accepted the command. The tests also
 * write into the live guild record behind OwnGuild, and later commands see what was written, so
 * the steps within a test can't be reordered freely. Play moves the clock on wherever something
 * has to happen by itself.
 */
#include <set>

#include "engine/base/Utf8.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "sandbox/world/Guilds.h"
#include "sandbox/world/Mail.h"
#include "sandbox/world/Rivals.h"
#include "tests/Serving.h"

namespace {

struct GuildServerTest : VeteranTest {
  // Gives null while the player belongs to no guild, which the joining test uses to see that no
  // application has been accepted yet.
  Ptr<UnionData> OwnGuild() { return Sandbox::GuildOf(PlayerOnServer()); }
  // Returns the message of the refusal, or an empty text.
  std::string Run(const std::string& command, const std::string& param = "") {
    // The commas separate the command's parameters: "10000939,3" arrives as two words, so no
    // single parameter can contain a comma.
    auto words = Utf8::Split(param, ',');
    return RefusalFor(PlayerOnServer(), command, {words.begin(), words.end()});
  }
};

TEST_F(GuildServerTest, RightsAndLimitsAreCheckedAgain) {
  // 10000960 is the vice leader, 10000953 an elder and 10000939 a plain member.
  const char* denied = "Only officers can do this";
  // The rows share one guild and run in order. Giving job 1 to 10000939 takes a seat, so 10000932
  // is refused the same job right after. The rename to Larks likewise makes LARKS taken, which
  // shows that names are compared without regard to case.
  const struct {
    int32_t job;
    const char *command, *param, *refusal;
  } cases[] = {{0, "AllPassUnionJoinApply", "", denied},
               {0, "RejectUnionJoinApply", "10000954", denied},
               {1, "ModifyUnionApplySetting", "5,1", denied},
               {1, "ModifyUnionSlogan", "Hi", denied},
               {1, "KickUnionMember", "10000939", denied},
               {2, "KickUnionMember", "10000960", denied},
               {2, "AppointUnionJob", "10000939,3", denied},
               {2, "ModifyUnionName", "Larks", denied},
               {2, "ModifyUnionLogo", "1", denied},
               {2, "DismissUnion", "", denied},
               {3, "LeaveUnion", "", "Hand over the leadership first"},
               {3, "AppointUnionJob", "10000953,2", "This position is filled"},
               {3, "AppointUnionJob", "10000939,1", ""},
               {3, "AppointUnionJob", "10000932,1", "This position is filled"},
               {3, "AppointUnionJob", "10000939,4", "No such position"},
               {3, "KickUnionMember", "10000959", "This player is no member"},
               {3, "ModifyUnionLogo", "4", "No such flag"},
               {3, "ModifyUnionApplySetting", "221,0", "No such level"},
               {3, "ModifyUnionName", "ElevenChars", "The text is too long"},
               {3, "ModifyUnionName", "Larks", ""},
               {3, "ModifyUnionName", "LARKS", "This name is taken"},
               {3, "GetUnionWithId", "77", "No Alliance has this number"}};
  int64_t gems = PlayerOnServer().Count(Props::Gems);
  for (auto& each : cases) {
    // The rank is written anew for each row, so a row doesn't depend on the rank of the one
    // before.
    OwnGuild()->FindMember(Client().RoleId)->Job = each.job;
    EXPECT_EQ(Run(each.command, each.param), each.refusal) << each.command << " " << each.param;
  }
  // Two rows are accepted, an appointment and the rename. Together they cost 500 gems, and a
  // refusal that charged anything would spoil the sum.
  EXPECT_EQ(PlayerOnServer().Count(Props::Gems), gems - 500);
}

TEST_F(GuildServerTest, SeatsAndLevelsLimitWhoJoins) {
  auto guild = OwnGuild();
  // With one free seat, accepting everybody lets a single applicant in and still counts as a
  // success. The other two applications stay open.
  guild->MaxMemberCount = int32_t(guild->Members.size()) + 1;
  EXPECT_EQ(Run("AllPassUnionJoinApply"), "");
  ASSERT_EQ(guild->Applies.size(), 2u);
  EXPECT_EQ(Run("PassUnionJoinApply", guild->Applies[0]->RoleId), "The Alliance is full");

  Sandbox::LeaveGuild(PlayerOnServer());
  guild->MaxMemberCount = int32_t(guild->Members.size());
  EXPECT_EQ(Run("ApplyJoinUnion", guild->Id), "This Alliance is full");
  // The guild is still full at this point, yet the answer names the level, so the level is checked
  // before the seats.
  guild->MinLevel = 73;
  EXPECT_EQ(Run("ApplyJoinUnion", guild->Id), "You need level 73 for this Alliance");
  auto outside = Sandbox::GuildAsSeenBy(PlayerOnServer(), *guild);
  EXPECT_TRUE(outside->Log.empty() && outside->Applies.empty() && outside->Announcement.empty());

  // Two applications are open at once. Neither is answered after one minute, and after three the
  // player is in 1002.
  Run("ApplyJoinUnion", "1002");
  Run("ApplyJoinUnion", "1004");
  Play("skip 1m\nwait 0.1");
  EXPECT_FALSE(OwnGuild());
  Play("skip 2m\nwait 0.1");
  EXPECT_EQ(Server().UnionId, "1002");
  // Joining one guild must also withdraw the application at the other.
  EXPECT_FALSE(
      Sandbox::GuildAsSeenBy(PlayerOnServer(), *Sandbox::SavedGuilds(PlayerOnServer().server)[3])
          ->IsApply);
  EXPECT_EQ(Sandbox::MailsOf(PlayerOnServer())[0]->Title, "Welcome to the Alliance");
}

TEST_F(GuildServerTest, ContributionsRaiseTheLevelUpToTheLast) {
  auto guild = OwnGuild();
  auto self = guild->FindMember(Client().RoleId);
  int64_t today = self->TodayDonate;
  // The level needs 5 more points, so a contribution of 12 completes it and the remaining 7 count
  // towards the next one.
  guild->CurExp = guild->MaxExp - 5;
  Sandbox::Contribute(*guild, self->RoleId, 12);
  EXPECT_EQ(self->TodayDonate, today + 12);
  EXPECT_EQ(std::tuple(guild->Level, guild->CurExp, guild->MaxExp, guild->MaxMemberCount),
            std::tuple(6, 7, 42000, 20));
  EXPECT_EQ(Sandbox::Localized(guild->Log.back()->Content), "The Alliance reached level 6.");
  // This is enough for several levels in one go. At level 10 the experience stops at its maximum
  // instead of running over.
  Sandbox::Contribute(*guild, self->RoleId, 1'000'000);
  EXPECT_EQ(guild->Level, 10);
  EXPECT_EQ(guild->CurExp, guild->MaxExp);
}

TEST_F(GuildServerTest, MembersComeAndGoAsTimePasses) {
  auto guild = OwnGuild();
  int32_t experience = guild->CurExp;
  std::set<std::string> seenOnline, seenAway;
  // Looking once an hour catches members in both states. A LastOnlineTime of 0 means online now,
  // and the same member may end up in both sets.
  for (int hour = 0; hour < 24; ++hour) {
    Play("skip 1h\nwait 0.02");
    for (auto& member : guild->Members)
      (member->LastOnlineTime == 0 ? seenOnline : seenAway).insert(member->RoleId);
  }
  EXPECT_GE(seenOnline.size(), 6u);
  EXPECT_EQ(seenAway.size(), 14u);
  EXPECT_GT(guild->CurExp, experience + 500);
  // The day has changed during the 24 hours, so the contribution of the day starts from 0 again.
  EXPECT_EQ(guild->FindMember(Client().RoleId)->TodayDonate, 0);
  EXPECT_GT(guild->Log.back()->Time, Time::UnixSeconds() - 86400);
  EXPECT_TRUE(std::ranges::is_sorted(guild->Log, {}, [](auto& entry) { return entry->Time; }));
}

}  // namespace

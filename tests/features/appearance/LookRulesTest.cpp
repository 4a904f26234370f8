/*
 * Tests the rules behind the screen of looks without tapping through it, except where a visit or
 * an empty page matters. Small table rows written as JSON go through the functions for dots,
 * conditions, bonus texts and days left, and the results are compared with a list of cases. The
 * answers depend on the row and on what the client owns, so a test sets up items and looks before
 * it asks. The last test replaces the whole table to check how a page sorts, picks and switches
 * tabs.
 */
#include "data/AppearanceHandler.h"
#include "driver/Sight.h"
#include "engine/base/Calendar.h"
#include "engine/base/Time.h"
#include "features/appearance/AppearancePage.h"
#include "features/appearance/LookTexts.h"
#include "foundation/ConfigDataList.h"
#include "foundation/config/Hero.h"
#include "foundation/config/Props.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "tests/Dots.h"
#include "tests/Fixture.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;

struct LookRulesTest : VeteranTest {
  // Fields that a case leaves out keep their defaults, so a case names just what matters to it.
  static AppearanceConfig Row(const std::string& fields) {
    AppearanceConfig row;
    EXPECT_TRUE(Json::Read("{" + fields + "}", row));
    return row;
  }
  static void Own(int32_t id, int32_t level = 1, int64_t until = 0) {
    Client().AppearanceUnlockDict[id] = New<AppearanceUnlockData>(id, level, until);
  }
  static std::vector<int32_t> Ids(const Looks::Page& page) {
    std::vector<int32_t> ids;
    for (auto& row : page.Listed()) ids.push_back(row->Id);
    return ids;
  }
};

TEST_F(LookRulesTest, ADotNeedsAReadableCostThatThePlayerCanPay) {
  SetPropsCount(Props::Gems, 5);
  // With 5 gems a cost of 5 shows the dot and one of 6 doesn't. A cost in three parts counts as
  // unreadable, but an amount that isn't a number doesn't prevent the dot. A look that needs
  // another one depends on whether that one is owned: 101 is, 102 isn't.
  const std::pair<const char*, bool> cases[] = {
      {R"("Id": 101, "Type": 2, "LevelupCost": "10002,5")", true},
      {R"("Id": 101, "Type": 2, "LevelupCost": "10002,6")", false},
      {R"("Id": 101, "Type": 6, "LevelupCost": "10002,5")", false},
      {R"("Id": 101, "LevelupCost": "10002,3,1")", false},
      {R"("Id": 101, "LevelupCost": "10002,many")", true},
      {R"("UnlockNeeds": 3, "UnlockParameter": "10002,1")", false},
      {R"("UnlockNeeds": 6, "UnlockParameter": "101", "LevelupCost": "10002,5")", true},
      {R"("UnlockNeeds": 6, "UnlockParameter": "102", "LevelupCost": "10002,5")", false}};
  for (auto [fields, hasDot] : cases)
    EXPECT_EQ(AppearanceHandler::CheckIsHasNeedToUnLockOrUpgrade(Row(fields)), hasDot) << fields;
}

TEST_F(LookRulesTest, LevelsAndLooksForGemsOrStarDiamondsCallOnceAWeek) {
  for (int32_t item : {Props::Gems, Props::StarDiamonds, Props::Hourglass}) SetPropsCount(item, 5);
  // A rise calls weekly for item 10005 too, as long as the 5 in stock suffice. For a purchase the
  // same item doesn't count, while 10002 and 10201 do.
  const std::pair<const char*, bool> cases[] = {
      {R"("Id": 101, "Type": 2, "LevelupCost": "10005,5")", true},
      {R"("Id": 101, "Type": 2, "LevelupCost": "10005,6")", false},
      {R"("Type": 2, "UnlockNeeds": 2, "UnlockParameter": "10002,5")", true},
      {R"("Type": 2, "UnlockNeeds": 2, "UnlockParameter": "10201,5")", true},
      {R"("Type": 2, "UnlockNeeds": 2, "UnlockParameter": "10201,6")", false},
      {R"("Type": 2, "UnlockNeeds": 2, "UnlockParameter": "10005,5")", false}};
  for (auto [fields, isWeekly] : cases)
    EXPECT_EQ(AppearanceHandler::CallsOnceAWeek(Row(fields)), isWeekly) << fields;
}

struct NewLooksTest : NewPlayerTest {};

TEST_F(NewLooksTest, ALookForGemsRestsForAWeekAfterAVisit) {
  auto hasDot = [] { return DotsAt(RedPointConst::RoleInfo_Talent_APPEARANCE_AVATAR_AVATAR) > 0; };
  Play("give 10002 2000");
  EXPECT_TRUE(PassUntil(hasDot, 5));
  Play("open AppearanceUIContext\nuntil TabBtns\nwait 0.3");
  UIManager::Instance().RemoveAll();
  // The visit alone quiets the dot; nothing is bought, and the gems are still there.
  EXPECT_TRUE(PassUntil([&] { return !hasDot(); }, 5));
  Play("skip 1w");
  EXPECT_TRUE(PassUntil(hasDot, 5));
}

TEST_F(LookRulesTest, EachKindOfConditionIsTestedAndWorded) {
  // The player is at level 72, so 72 is open and 73 locks. Ids that the tables don't know, such as
  // 77, lock without a text, and so does the unknown kind 9. The price of 9000000000 is beyond 32
  // bits, so the amount has to be read as a wider number.
  const struct {
    int32_t needs;
    std::string parameter;
    bool isLocking;
    std::string text;
  } cases[] = {{1, "", false, ""},
               {2, "10002,1", false, ""},
               {2, "10002,9000000000", true, ""},
               {3, "72", false, "Comes at level 72"},
               {3, "73", true, "Comes at level 73"},
               {4, "10001", false, "Comes with the dragon <color=#D8DAE8>Pip</color>"},
               {4, "77", true, ""},
               {5, "10001", false, "Comes with the fairy <color=#B4EC7C>Dewdrop</color>"},
               {5, "77", true, ""},
               {6, "101", false, "Comes with the outfit Frost Ranger"},
               {6, "102", true, "Comes with the outfit Blossom Mage"},
               {6, "77", true, ""},
               {9, "", true, ""}};
  AppearanceConfig row;
  for (auto& each : cases) {
    SCOPED_TRACE(std::to_string(each.needs) + " " + each.parameter);
    row.UnlockNeeds = each.needs;
    row.UnlockParameter = each.parameter;
    auto status = AppearanceHandler::HandleAppearanceData(row);
    EXPECT_EQ(status.isLocking, each.isLocking);
    EXPECT_EQ(status.UnlockNeeds, each.needs);
    EXPECT_EQ(status.UnlockLimitStr, each.text);
  }
  row.UnlockNeeds = Looks::kItems;
  EXPECT_EQ(AppearanceHandler::HandleAppearanceData(row).UnlockNeeds, 0);
}

TEST_F(LookRulesTest, TheBonusLineFollowsTheLevelAndTheSizeOfTheValue) {
  Own(101, 3);
  // Value and step are added up by level: at level 3, 0.02 + 2 * 0.01 gives 4%, and the next level
  // 5%. Numbers up to 10 are shown as a percentage and larger ones whole: 9 + 2 * 0.5 is 10 and
  // reads 1000%, while the next 10.5 reads 10. A step of 0 has no next level to tell of.
  const std::pair<const char*, const char*> cases[] = {
      {R"("Id": 101, "Attribute": "1,0.02,0.01")", "Life +4%\n(Next level +5%)"},
      {R"("Id": 101, "Attribute": "0,100,50")", "Attack +200\n(Next level +250)"},
      {R"("Id": 101, "Attribute": "0,9,0.5")", "Attack +1000%\n(Next level +10)"},
      {R"("Id": 101, "Attribute": "40,1,1")", ""},
      {R"("Id": 101, "Attribute": "1,0.02,0")", "Life +2%"},
      {R"("Id": 101, "Attribute": "0,1")", ""},
      {R"("Id": 102, "Attribute": "2,0.125,1")",
       "Smells of the first of May.\nOwning it gives Defence +12.5%"},
      {R"("Id": 1, "Attribute": "0,1,1")", ""}};
  for (auto [fields, text] : cases)
    EXPECT_EQ(WithoutMarkup(Looks::DescribeEffect(Row(fields))), text) << fields;

  // Goes through the real table, so a new row with an attribute that can't be worded fails here.
  for (auto& row : ConfigManager::Instance().GetList<AppearanceConfig>())
    EXPECT_TRUE(row->Attribute.empty() || !Looks::DescribeEffect(*row).empty()) << row->Id;
}

TEST_F(LookRulesTest, TheDaysLeftAreOneMoreThanTheWholeDays) {
  int64_t now = Time::UnixSeconds();
  // Both 2.5 and exactly 2 days read 3, as the day under way counts. An end of 0 isn't a past
  // date: it gives 7, while an end that is now gives no text.
  const std::pair<int64_t, const char*> cases[] = {{0, "Days left: 7"},
                                                   {now + kSecondsOfDay * 5 / 2, "Days left: 3"},
                                                   {now + kSecondsOfDay * 2, "Days left: 3"},
                                                   {now + kSecondsOfDay * 9000, "Days left: 9001"},
                                                   {now, ""}};
  for (auto [until, text] : cases) {
    Own(1301, 1, until);
    EXPECT_EQ(Looks::DescribeDaysLeft(*Lookup<AppearanceConfig>(1301), "Common/days_left"), text);
  }
}

TEST_F(LookRulesTest, APageListsOwnedLooksFirstAndOpensOnTheWornOne) {
  auto& table = ConfigDataList<AppearanceConfig>::Instance();
  table.Clear();
  table.ParseJsonConfigData(R"([
      {"Id": 7, "Type": 5, "AppearanceType": 1}, {"Id": 3, "Type": 5, "AppearanceType": 1},
      {"Id": 9, "Type": 5, "AppearanceType": 1}, {"Id": 5, "Type": 5, "AppearanceType": 1},
      {"Id": 11, "Type": 5, "AppearanceType": 3}, {"Id": 12, "Type": 5, "AppearanceType": 4},
      {"Id": 21, "Type": 2, "AppearanceType": 4}, {"Id": 22, "Type": 2, "AppearanceType": 1},
      {"Id": 23, "Type": 2, "AppearanceType": 5}, {"Id": 31, "Type": 3}])");
  // Drops what the veteran owns, so that the four looks below are the whole wardrobe.
  Client().AppearanceUnlockDict = kEmpty;
  for (int32_t id : {9, 5, 11, 21}) Own(id);

  Looks::Page untitled(Looks::TitleTabContainer);
  // Owned titles come first, and within both halves the ids rise, whatever the order in the table.
  // With no title worn, the first one is picked but isn't in use.
  EXPECT_THAT(Ids(untitled), ElementsAre(5, 9, 3, 7));
  EXPECT_EQ(untitled.PickAppearanceConfig->Id, 5);
  EXPECT_FALSE(Looks::IsInUse(*untitled.PickAppearanceConfig));

  Client().Title = 11;
  Looks::Page titles(Looks::TitleTabContainer);
  EXPECT_EQ(titles.CurSelectTabIndex, 2);
  // The worn title stays picked on a tab that doesn't list it, so a pick can't be assumed to be
  // among the listed rows.
  titles.SwitchTab(0);
  EXPECT_EQ(titles.PickAppearanceConfig->Id, 11);
  EXPECT_FALSE(titles.IsPickListed());

  Client().Avatar = 21;
  Looks::Page avatars(Looks::AvatarTabContainer);
  // The owned and worn 21 still comes after 22 here, unlike the titles, and 23 isn't listed.
  EXPECT_THAT(Ids(avatars), ElementsAre(22, 21));
  avatars.SwitchTab(1);
  EXPECT_EQ(avatars.PickAppearanceConfig->Id, 31);
  // On this page the pick follows the tab, and coming back leads to the worn avatar again.
  avatars.SwitchTab(0);
  EXPECT_EQ(avatars.PickAppearanceConfig->Id, 21);

  // The new table has no outfits, so the screen opens on a page without looks and hides the
  // details.
  Play("open AppearanceUIContext\nuntil noLooks\ngone details 0");
}

}  // namespace

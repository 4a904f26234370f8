/*
 * Checks what the chapter map shows for a given current level, and when a battle started from it
 * is announced. OpenAt moves both client and server to a level and opens the map afresh, and
 * DescribeMarks turns the marks into one string that can be compared as a whole. The last test
 * goes on from the map into two battles with fixed outcomes and counts the events they raise.
 */
#include "engine/scene/Scene.h"
#include "engine/ui/ScrollView.h"
#include "features/campaign/AdventureBattleUIView.h"
#include "features/campaign/AdventureChapterMapItem.h"
#include "foundation/GameEventDef.h"
#include "tests/features/campaign/CampaignTest.h"

namespace {

struct ChapterMapTest : CampaignTest {
  Node* OpenAt(int32_t levelId) {
    // The old map is closed first, so a node returned by an earlier call must not be used after
    // this.
    UIManager::Instance().ClearUIAll();
    PlaceAt(levelId);
    Play("open AdventureChapterUIContext\nuntil ListContent/ItemPrefab");
    return Scene::Find("AdventureChapterUIView");
  }

  // A letter for each mark from the bottom up: passed, current or ahead, then its box if it has
  // one.
  static std::string DescribeMarks(Node* map) {
    // The order matters: the states come before the boxes, so a box's letter follows that of its
    // mark.
    const std::pair<const char*, char> parts[] = {{"FinishObject", 'p'},
                                                  {"FightingObject", 'C'},
                                                  {"UnFinishObject", 'a'},
                                                  {"GotTreasureBox", '_'},
                                                  {"UnGotTreasureBox", '$'}};
    std::string marks;
    Node* sections = map->Find("ListContent");
    // The last section is the lowest on the map, so the sections are read backwards.
    for (int index = sections->ChildCount(); index-- > 0;)
      for (auto& mark : sections->Child(index)->Get<AdventureChapterMapItem>()->LevelItems)
        for (auto [name, letter] : parts)
          if (mark->node->Find(name)->Active()) marks += letter;
    return marks;
  }
};

TEST_F(ChapterMapTest, TheMarksFollowTheCurrentLevel) {
  struct Case {
    int32_t levelId;
    const char *explored, *marks;
    float scrolled;
  };
  // A chapter here has 20 levels. Level 10033 is the 13th of its chapter, so 12 are explored and
  // the map is scrolled to 13 / 20 = 0.65. Level 10601 lies past the last one, so its map is shown
  // as fully passed.
  const Case cases[] = {{10033, "Explored: 12/20", "pppppppppp_ppCaaaaaaa$", 0.65f},
                        {10001, "Explored: 0/20", "Caaaaaaaaa$aaaaaaaaaa$", 0.05f},
                        {10020, "Explored: 19/20", "pppppppppp_pppppppppC$", 1},
                        {10601, "Explored: 20/20", "pppppppppp_pppppppppp_", 1}};
  for (auto& each : cases) {
    Node* map = OpenAt(each.levelId);
    EXPECT_EQ(TextOn(*map->Find("ChapterLevelText")), each.explored);
    EXPECT_EQ(DescribeMarks(map), each.marks);
    EXPECT_NEAR(map->GetInChildren<ScrollView>()->Position().y, each.scrolled, 0.001);
    EXPECT_EQ(map->Find("ListContent")->Child(0)->LocalScale().x, -1);
  }
}

TEST_F(ChapterMapTest, OnlyWholeTensAreDrawn) {
  // Five more levels make 25 in the chapter. The text counts them all, but the last five don't
  // fill a section of ten and get no marks.
  for (int32_t id = 10021; id <= 10025; ++id) Lookup<AdventureLevelConfig>(id)->Chapter = 1;
  EXPECT_EQ(DescribeMarks(OpenAt(10001)), "Caaaaaaaaa$aaaaaaaaaa$");
  Play(R"(expect ChapterLevelText "Explored: 0/25")");
}

TEST_F(ChapterMapTest, AVictoryIsAnnouncedAtOnceAndADefeatOnceItsScreenHasClosed) {
  int victories = 0, defeats = 0;
  Events.Register(GameEventDef::EVENT_ADVENTURE_LEVEL, [&] { ++victories; });
  Events.Register(GameEventDef::EVENT_PVP_END_FAILURE, [&] { ++defeats; });
  // The first level is made certain to be won and the second certain to be lost, so each event can
  // be counted on its own.
  Decide(10001, true);
  Decide(10002, false);
  OpenAt(10001);
  Play("tap ClickBtn\nwait 0.5\ntap BattleBtn\nuntil BattleSuccessUIView");
  EXPECT_EQ(victories, 1);

  Play("tap CloseBtn\nuntil BattleBtn\nwait 0.5\ntap BattleBtn\nuntil BattleFailuresUIView");
  // The failure screen is already open here, yet the defeat may be announced only after it has
  // been closed.
  EXPECT_EQ(defeats, 0);
  Play("tap CloseBtn\nuntil BattleBtn\nexpect TitleText \"Adventure 1-2\"");
  EXPECT_EQ(defeats, 1);
  EXPECT_EQ(victories, 1);
  EXPECT_FALSE(Shows("BattleUI"));
}

}  // namespace

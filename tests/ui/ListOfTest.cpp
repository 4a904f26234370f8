#include "engine/base/Guard.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "tests/engine/UiTest.h"
#include "ui/lists/ListOf.h"

namespace {

struct Letter {
  std::string text;
  float height = 100;
  const std::string& RowId() const { return text; }
};

class LetterRow : public ElementHost {
  COMPONENT(LetterRow, ElementHost)
 public:
  void Show(const Ptr<Letter>& letter, int32_t index) {
    node->SetName(std::to_string(index) + ":" + letter->text);
    body->SetSize(1, letter->height);
  }
  Element<Node> body{this, "body"};
};
COMPONENT_SOURCE(LetterRow)

class LetterBox : public ElementHost {
  COMPONENT(LetterBox, ElementHost)
 public:
  ListOf<LetterRow> letters{this, "letters"};
};
COMPONENT_SOURCE(LetterBox)

struct Poster {};

class PosterRow : public ElementHost {
  COMPONENT(PosterRow, ElementHost)
 public:
  void Show(const Poster&) {}
};
COMPONENT_SOURCE(PosterRow)

class PosterWall : public ElementHost {
  COMPONENT(PosterWall, ElementHost)
  ListOf<PosterRow> posters{this, "posters"};
};
COMPONENT_SOURCE(PosterWall)

struct ListOfTest : UiTest {
  LetterBox* box = nullptr;

  ListOf<LetterRow>& Make(const std::string& list, const std::string& itemSize) {
    box = Show<LetterBox>(
        "<Node><_LetterBox/><" + list +
        R"( name="letters" loop="true" empty="Common/no_bonus" width="700" height="500">)" +
        R"(<Column name="item" stretch="true" )" + itemSize + R"(><_LetterRow/><_TouchArea/>
             <TouchArea name="body" width="100"><_Button/></TouchArea></Column></)" +
        list + "></Node>");
    return box->letters;
  }
  static List<Ptr<Letter>> Letters(int count) {
    List<Ptr<Letter>> letters;
    for (int i = 0; i < count; ++i)
      letters.push_back(New<Letter>(std::to_string(i), float(50 + i % 3 * 50)));
    return letters;
  }
  Node* Find(const char* name) const { return box->node->Find(name, true); }
};

TEST_F(ListOfTest, KeepsItsRecordsAndIsEmptyOnlyOnceItKnows) {
  auto& list = Make("ScrollList", R"(height="100")");
  Frame();
  EXPECT_FALSE(Find("emptyState"));
  list.Show(List<Ptr<Letter>>{nullptr});
  EXPECT_TRUE(Find("emptyState"));

  auto letters = Letters(50);
  list.Show(letters);
  letters.clear();
  list->ScrollToEnd();
  EXPECT_TRUE(Find("49:49"));
  EXPECT_FALSE(Find("0:0"));
  EXPECT_FALSE(Find("emptyState"));
}

TEST_F(ListOfTest, AMissingListIsReportedOnce) {
  box = Show<LetterBox>("<Node><_LetterBox/></Node>");
  const std::function<void()> uses[] = {[&] { box->letters.OnTap("body", [](auto&) {}); },
                                        [&] { box->letters.Show(Letters(1)); },
                                        [&] { box->letters->ScrollToEnd(); }};
  for (auto& use : uses) EXPECT_FALSE(Guarded("screen", use));
  EXPECT_THAT(TakeErrors(), testing::ElementsAre("LetterBox: no fitting element letters"));
}

TEST_F(ListOfTest, ARowThatHandlesItsOwnTapsNeedsAnId) {
  const std::string list = R"(<Node><_PosterWall/><ScrollList name="posters" loop="true">)";
  Show<PosterWall>(list + R"(<Node name="item"><_PosterRow/></Node></ScrollList></Node>)");
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
  Show<PosterWall>(list +
                   R"(<Node name="item"><_PosterRow/><_Button/></Node></ScrollList></Node>)");
  EXPECT_THAT(
      TakeErrors(),
      testing::ElementsAre("The rows of posters can be tapped, so their record needs a RowId()"));
}

TEST_F(ListOfTest, ATapReachesTheRecordThatAReusedRowShowsNowOnce) {
  auto& list = Make("ScrollList", R"(height="100")");
  std::string heard;
  list.OnTap([&](const Ptr<Letter>& letter) { heard += "row " + letter->text; });
  list.Show(Letters(50));
  list.OnTap("body", [&](const Ptr<Letter>& letter) {
    list.Show({});
    heard += ", button " + letter->text;
  });
  list.Refresh();
  list->ScrollToEnd();
  Frame();
  Tap(On(Find("48:48"), {200, 0}));
  Tap(On(Find("47:47")->Find("body")));
  EXPECT_EQ(heard, "row 48, button 47");
}

TEST_F(ListOfTest, RowsKeepTheirPlacesUntilThePageOpensAgain) {
  auto& list = Make("ScrollList", R"(height="100")");
  auto all = Letters(5);
  auto pick = [&](std::vector<size_t> places) {
    std::vector<Ptr<Letter>> picked;
    for (size_t place : places) picked.push_back(all[place]);
    return picked;
  };
  auto shown = [&] {
    std::string texts;
    for (auto& letter : list.Records()) texts += letter->text;
    return texts;
  };
  list.Show(pick({1, 2, 3}));
  EXPECT_EQ(shown(), "123");
  list.Show(pick({4, 2, 3, 0, 1}));
  EXPECT_EQ(shown(), "12340");
  list.Show(pick({0, 4, 3, 1}));
  EXPECT_EQ(shown(), "1340");
  for (bool isOpen : {false, true}) list->node->SetActive(isOpen);
  EXPECT_EQ(shown(), "0431");
  EXPECT_TRUE(Find("0:0"));
  list.ShowInOrder(pick({2, 1, 0}));
  EXPECT_EQ(shown(), "210");
}

TEST_F(ListOfTest, RowsMayDifferInHeight) {
  auto& list = Make("ScrollList", R"(fit="height")");
  list.Show(Letters(30));
  list->ScrollToEnd();
  Frame();
  EXPECT_EQ(Find("content")->Size().y, 30 * 100 + 29 * 12 + 48);
  EXPECT_NEAR(On(Find("29:29")).y - 75 - 48, On(box->node).y - 250, 0.1);
}

TEST_F(ListOfTest, AGridsShortLineBeginsInTheFirstColumn) {
  auto& list = Make("ScrollGrid", "");
  list.Show(Letters(4));
  Layout::Finish();
  float firstColumn = On(Find("0:0")).x;
  EXPECT_EQ(On(Find("3:3")).x, firstColumn);
  list.Show(Letters(1));
  Layout::Finish();
  EXPECT_EQ(On(Find("0:0")).x, firstColumn);
}

}  // namespace

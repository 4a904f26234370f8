#include "engine/ui/Layout.h"
#include "tests/engine/UiTest.h"
#include "ui/lists/LoopScrollView.h"

namespace {

using testing::ElementsAre;

class ChoiceItem : public LoopSelectableItem {
  COMPONENT(ChoiceItem, LoopSelectableItem)
 public:
  bool lit = false;
  void ShowSelected(bool selected) override { lit = selected; }
  void Tap() { Select(); }
};
COMPONENT_SOURCE(ChoiceItem)

// A window 500 units high; rows of 100 and a gap of 10.
struct LoopScrollViewTest : UiTest {
  LoopScrollView* list = nullptr;
  Node* content = nullptr;
  std::vector<int> filled;

  void Make(const std::string& group,
            const std::string& size = R"(width="300" height="500" vertical="true")") {
    list =
        Show<LoopScrollView>("<ScrollView " + size + "><_LoopScrollView/><_Mask/>" + group +
                             R"(<Node name="item" width="100" height="100"><_ChoiceItem/></Node>)" +
                             "</" + group.substr(1, group.find(' ') - 1) + "></ScrollView>");
    content = list->node->Get<ScrollView>()->Content();
    list->SetRefreshHandler([this](int index, Node* row) {
      filled.push_back(index);
      row->SetName(std::to_string(index));
    });
  }
  void MakeColumn() {
    Make(R"(<Column name="content" anchor="fillx top" spacing="0,10" padding="0,0,0,20">)");
  }
  std::vector<int> Filled() { return std::exchange(filled, {}); }
  void ScrollTo(float place) {
    content->SetAnchoredPosition({0, place});
    Frame();
  }
  // The upper edge of a row below that of the window; -1 when it isn't there.
  int Place(int index) {
    Node* row = content->Child(std::to_string(index));
    if (!row || !row->Active()) return -1;
    Layout::Finish();
    return int(std::lround(list->node->LocalRect().Top() -
                           list->node->ToLocal(row->ToWorld(row->LocalRect().Max())).y));
  }
};

TEST_F(LoopScrollViewTest, FillsOnlyRowsThatComeIntoSightAndKeepsTheOthers) {
  MakeColumn();
  list->Fill(10000);
  EXPECT_THAT(Filled(), ElementsAre(0, 1, 2, 3, 4, 5));
  Frame();
  EXPECT_EQ(content->Size().y, 20 + 10000 * 110 - 10);
  EXPECT_EQ(Place(1), 130);

  Node* third = content->Child("3");
  ScrollTo(260);
  EXPECT_THAT(Filled(), ElementsAre(6, 7));
  EXPECT_EQ(content->Child("3"), third);
  EXPECT_EQ(Place(3), 350 - 260);
  ScrollTo(0);
  EXPECT_THAT(Filled(), ElementsAre(0, 1));
  EXPECT_EQ(content->Child("3"), third);

  ScrollTo(20 + 5000 * 110);
  EXPECT_THAT(Filled(), ElementsAre(5000, 5001, 5002, 5003, 5004, 5005));
  EXPECT_EQ(Place(5000), 0);
  EXPECT_EQ(content->ChildCount(), 7);
}

TEST_F(LoopScrollViewTest, ANewCountFillsEveryRowAnewAndStaysInPlace) {
  MakeColumn();
  list->Fill(2);
  EXPECT_THAT(Filled(), ElementsAre(0, 1));
  list->Fill(50);
  ScrollTo(20 + 40 * 110);
  Filled();
  list->Fill(45);
  EXPECT_THAT(Filled(), ElementsAre(39, 40, 41, 42, 43, 44));
  EXPECT_EQ(Place(40), 0);
  list->Fill(0);
  Frame();
  EXPECT_THAT(Filled(), ElementsAre());
  EXPECT_EQ(Place(40), -1);
}

TEST_F(LoopScrollViewTest, AHandlerMayChangeTheCount) {
  MakeColumn();
  list->SetRefreshHandler([this](int index, Node* row) {
    row->SetName(std::to_string(index));
    if (index == 1 && list->Count() == 5) list->Fill(3);
  });
  list->Fill(5);
  Frame();
  EXPECT_GT(Place(2), 0);
  EXPECT_EQ(Place(3), -1);
}

TEST_F(LoopScrollViewTest, RowsLieAsTheirGroupLaysThem) {
  // Upwards from the lower end.
  Make(R"(<Column name="content" anchor="fillx bottom" reverse="true">)");
  list->Fill(100);
  ScrollTo(-300);
  EXPECT_EQ(Place(3), 400);
  EXPECT_EQ(Place(7), 0);

  Make(R"(<Grid name="content" anchor="fillx top" cell="100,100" spacing="0,10">)");
  list->Fill(1000);
  Filled();
  ScrollTo(110 * 10);
  EXPECT_EQ(Place(30), 0);
  EXPECT_EQ(Place(32), 0);
  EXPECT_EQ(Place(33), 110);
  EXPECT_EQ(Filled().size(), 18);

  Make(R"(<Row name="content" anchor="left">)", R"(width="500" height="100" horizontal="true")");
  list->Fill(100);
  content->SetAnchoredPosition({-1000, 0});
  Filled();
  Frame();
  EXPECT_THAT(Filled(), ElementsAre(10, 11, 12, 13, 14, 15, 16));
}

TEST_F(LoopScrollViewTest, OneRowIsSelectedAlsoAfterItWasOutOfSight) {
  MakeColumn();
  std::vector<int> told;
  list->SetSelectChangeHandler([&](int index) { told.push_back(index); });
  list->Fill(100);
  auto part = [&](int index) { return content->Child(std::to_string(index))->Get<ChoiceItem>(); };
  part(2)->Tap();
  part(2)->Tap();
  EXPECT_TRUE(part(2)->lit);
  ScrollTo(5000);
  for (Node* row : content->Children()) EXPECT_FALSE(row->Get<ChoiceItem>()->lit);
  ScrollTo(0);
  EXPECT_TRUE(part(2)->lit);
  list->SetSelectedIndex(1);
  EXPECT_FALSE(part(2)->lit);
  EXPECT_THAT(told, ElementsAre(-1, 2, 1));
}

}  // namespace

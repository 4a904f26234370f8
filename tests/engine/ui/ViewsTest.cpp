#include <gmock/gmock.h>

#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "tests/Fixture.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class Pointing : public Component {
  COMPONENT(Pointing, Component, label, others)
 public:
  Ref<Text> label;
  std::vector<Ref<Node>> others;
};
COMPONENT_SOURCE(Pointing)

struct ViewsTest : CleanTest {
  Node* canvas;

  ViewsTest() {
    Scene::Clear();
    Views::Forget();
    canvas = Node::Make("canvas");
    canvas->Add<Canvas>();
    Views::Define("styles", R"(<Styles><colors><honey is="#FFC536"/></colors>
      <styles><name size="44" color="@honey"/></styles></Styles>)");
  }
  Node* Make(const char* text) {
    Views::Define("Test", text);
    return Views::Make("Test", canvas);
  }
};

TEST_F(ViewsTest, FilesTakeParametersChildrenAndAttributes) {
  Views::Define("Card", R"(<View title="none" note="no $title" icon="">
    <Node name="card" width="100"><Text name="title" text="a $title"/><Text name="note" text="$note"/>
    <Node if="$icon" name="icon"/><Slot/></Node></View>)");
  Node* view =
      Make(R"(<View><Node><Card title="b" width="300" name="first"><Node name="inside"/></Card>
    <Card icon="x"/></Node></View>)");
  Node* first = view->Child("first");
  EXPECT_EQ(first->Size().x, 300);
  EXPECT_EQ(first->Child("title")->Get<Text>()->GetText(), "a b");
  EXPECT_EQ(first->Child("note")->Get<Text>()->GetText(), "no b");
  EXPECT_FALSE(first->Child("icon"));
  EXPECT_TRUE(first->Child("inside"));
  EXPECT_TRUE(view->Child("card")->Child("icon"));
  EXPECT_THAT(TakeErrors(), ElementsAre());
}

TEST_F(ViewsTest, StylesGiveWayToOwnAttributes) {
  auto* text = Make(R"(<View><Text style="name" size="30"/></View>)")->Get<Text>();
  EXPECT_EQ(text->FontSize(), 30);
  EXPECT_EQ(text->GetColor(), Color::Hex(0xFFC536));
}

TEST_F(ViewsTest, NodesCountInwardsFromTheirEdges) {
  struct Case {
    const char* place;
    Rect expected;  // from the middle of a parent of 200 x 100
  };
  for (auto& each :
       {Case{"anchor='top left' x='10' y='20' width='40' height='10'", {-90, 20, 40, 10}},
        Case{"anchor='bottom right' x='10' y='20' width='40' height='10'", {50, -30, 40, 10}},
        Case{"x='10' width='40' height='10'", {-10, -5, 40, 10}},
        Case{"anchor='fillx top' margin='5,0' y='1' height='10'", {-95, 39, 190, 10}},
        Case{"anchor='fill' margin='1,2,3,4'", {-99, -48, 196, 94}}}) {
    Node* view = Make((std::string("<View><Node width='200' height='100'><Node ") + each.place +
                       "/></Node></View>")
                          .c_str());
    Node* node = view->Child(0);
    Rect local = node->LocalRect();
    Vec2 at = node->LocalPosition();
    EXPECT_EQ(Print(Rect{at.x + local.x, at.y + local.y, local.width, local.height}),
              Print(each.expected))
        << each.place;
  }
}

TEST_F(ViewsTest, ReferencesFindNodesByNameOrByTheNameOfTheirField) {
  Node* view = Make(R"(<View><Node><_Pointing others="a,b"/><Node name="a"/><Node name="b"/>
    <Text name="label"/></Node></View>)");
  auto* pointing = view->Get<Pointing>();
  EXPECT_EQ(pointing->label, view->Child("label")->Get<Text>());
  EXPECT_THAT(pointing->others, ElementsAre(view->Child("a"), view->Child("b")));
}

TEST_F(ViewsTest, MistakesAreNamedWithTheirPlaceAndLeftOut) {
  struct Case {
    const char* text;
    const char* problem;
  };
  Views::Define("Closed", "<View><Node/></View>");
  Views::Define("Framed", "<View>\n\n\n<Closed/></View>");
  for (auto& each :
       {Case{"<View><Node>\n<Text size='x'/></Node></View>", "line 2: <Text> can't read size"},
        Case{"<View><Node>\n\n<Nothing/></Node></View>", "line 3: <Nothing> is neither"},
        Case{"<View><Node shape='x'/></View>", "unknown attribute shape"},
        Case{"<View><Node pivot='x'/></View>", "unknown attribute pivot"},
        Case{"<View>\n<Framed shape='x'/></View>", "view Test, line 2: <Framed> has an unknown"},
        Case{"<View><Node><_Pointing others='c'/></Node></View>", "no fitting c for others"},
        Case{"<View><Closed><Node/></Closed></View>", "<Closed> has no slot"},
        Case{"<View><Test/></View>", "uses itself"}, Case{"<View><Node></View>", "view Test"}}) {
    Make(each.text);
    EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr(each.problem))) << each.text;
  }
}

TEST_F(ViewsTest, ComponentsMayAddOthersWhileTheyAreBound) {
  Node* view = Make(
      "<View><ScrollView width='100' height='100'><ScrollView "
      "name='content'/></ScrollView></View>");
  ASSERT_TRUE(view);
  Scene::Frame(0.1);
}

}  // namespace

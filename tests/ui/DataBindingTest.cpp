#include "tests/engine/UiTest.h"
#include "ui/support/DataBinding.h"

namespace {

class BoundData : public UIData {
  COMPONENT(BoundData, UIData)
 public:
  DataProperty<int64_t> level{this};
  DataProperty<std::string> title{this};
};
COMPONENT_SOURCE(BoundData)

struct DataBindingTest : UiTest {};

TEST_F(DataBindingTest, ValuesTellOfTheirChangesWhileTheyMay) {
  BoundData data;
  std::vector<int64_t> told;
  data.level.OnValueChaged(
      [&](int64_t before, int64_t now) { told.insert(told.end(), {before, now}); });
  data.level.SetValue(3);
  data.level.SetValue(3);
  data.level.Rewrite(3);
  EXPECT_THAT(told, testing::ElementsAre(0, 3, 3, 3));
  told.clear();

  data.OnClose();
  data.level.SetValue(5);
  EXPECT_THAT(told, testing::IsEmpty());
  data.EnableAllDataBinding();
  data.RefreshAllDataBinding();
  EXPECT_THAT(told, testing::ElementsAre(3, 5));
}

TEST_F(DataBindingTest, TextsShowBoundValuesUntilTheyGo) {
  BoundData data;
  auto* text = Show<Text>("<Node><Text name='level'/></Node>");
  UIProperty<Text, int64_t>(screen, "level").BindingData(data.level);
  data.level.SetValue(7);
  EXPECT_EQ(text->GetText(), "7");
  data.RemoveDataBinding(&data.level);
  data.level.SetValue(9);
  EXPECT_EQ(text->GetText(), "7");
  data.EnableAllDataBinding();
  text->node->Destroy();
  data.level.SetValue(8);
}

TEST_F(DataBindingTest, AValueMayBeBoundFromTheStart) {
  BoundData data;
  auto* text = Show<Text>("<Node><Text name='title'/></Node>");
  UIProperty<Text, std::string> label(screen, "title");
  DataProperty<std::string> title(&data, label);
  title.SetValue("Smith");
  EXPECT_EQ(text->GetText(), "Smith");
  EXPECT_EQ(label.Value(), "Smith");
}

}  // namespace

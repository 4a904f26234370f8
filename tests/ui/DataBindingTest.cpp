#include "tests/engine/UiTest.h"
#include "ui/DataBinding.h"

namespace {

struct ForgeData : UIData {
  DataProperty<int64_t> level{this};
  DataProperty<std::string> title{this};
};

struct DataBindingTest : UiTest {};

TEST_F(DataBindingTest, ValuesTellOfTheirChangesWhileTheyMay) {
  ForgeData data;
  std::vector<int64_t> told;
  data.level.OnValueChanged([&](int64_t before, int64_t now) {
    told.insert(told.end(), {before, now});
  });
  data.level.SetValue(3);
  data.level.SetValue(3);
  data.level.Rewrite(3);
  EXPECT_THAT(told, testing::ElementsAre(0, 3, 3, 3));
  told.clear();

  data.DisableAllDataBinding();
  data.level.SetValue(5);
  EXPECT_THAT(told, testing::IsEmpty());
  data.EnableAllDataBinding();
  data.RefreshAllDataBinding();
  EXPECT_THAT(told, testing::ElementsAre(3, 5));
}

TEST_F(DataBindingTest, TextsShowBoundValuesUntilTheyGo) {
  ForgeData data;
  auto* text = Show<Text>("<Text/>");
  data.level.BindingUI(text);
  data.level.SetValue(7);
  EXPECT_EQ(text->GetText(), "7");
  text->node->Destroy();
  data.level.SetValue(8);
}

}  // namespace

#include "engine/ui/Views.h"
#include "foundation/config/Props.h"
#include "records/Equipment.h"
#include "tests/Fixture.h"
#include "ui/common/PropsCells.h"

namespace {

struct PropsCellsTest : CleanTest {
  Node* node = nullptr;

  template <class Cell>
  Cell* Make(const char* view) {
    node = Views::Make(view);
    return node->Get<Cell>();
  }
  bool Shown(const char* part) const { return node->Find(part)->Active(); }
};

TEST_F(PropsCellsTest, ANamedCellGlowsForRareItemsUnlessItIsPlain) {
  auto* cell = Make<PropsWithAnim>("PropsWithAnim");
  cell->SetAdd({"10001:5"});
  EXPECT_TRUE(Shown("EmptyContainer"));
  cell->SetData(Props::Gems);
  EXPECT_TRUE(Shown("Name"));
  EXPECT_FALSE(Shown("EmptyContainer") || Shown("AnimSkel") || Shown("text"));
  cell->SetData(Props::SpecialKey, 3);
  EXPECT_TRUE(Shown("AnimSkel") && Shown("AnimSkel2") && Shown("text"));
  cell->SetPlain(Props::SpecialKey, 3);
  EXPECT_FALSE(Shown("AnimSkel") || Shown("AnimSkel2") || Shown("Name"));
  EXPECT_EQ(node->Find("border")->Get<Image>()->Sprite()->name, "firstrecharge_bg_01");
}

TEST_F(PropsCellsTest, AChoiceTellsWhatItShowsAndKeepsOneAction) {
  auto* cell = Make<PropsWithAnimNoName>("PropsWithAnimNoName");
  EXPECT_EQ(cell->GetSelectedId(), "");
  std::string taps;
  cell->SetAdd([&] { taps += "old"; });
  cell->SetAdd([&] { taps += "new"; });
  node->Find("EmptyContainer")->Get<Button>()->Click();
  EXPECT_EQ(taps, "new");
  cell->SetData(Props::Feather, 20);
  EXPECT_EQ(cell->GetSelectedId(), "10009,20");
  EXPECT_FALSE(Shown("EmptyContainer"));
}

TEST_F(PropsCellsTest, APieceShowsItsLevelAndItsLight) {
  auto* cell = Make<EquipmentPropsItem>("PieceCell");
  auto piece = New<EquipmentData>();
  piece->ConfigId = 10001;
  piece->Level = 48;
  piece->Quality = 12;
  cell->SetData(piece);
  EXPECT_TRUE(Shown("light"));
  EXPECT_EQ(node->Find("text")->Get<Text>()->GetText(), "Lv48");
  cell->SetData(nullptr);
  EXPECT_TRUE(Shown("EmptyContainer"));
  EXPECT_FALSE(Shown("light"));
}

}  // namespace

/*
 * Tries the slots, cards and looks of equipment on the field's views. Pieces from Draw reach the
 * client through DataManager or go straight into a window. The chosen and unlocked looks are kept
 * in the device choices, which outlive a window, so the tests that change them empty them at the
 * end.
 */
#include "data/DeviceChoices.h"
#include "data/Hooks.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "features/equipment/DragonPreviewUIView.h"
#include "features/equipment/DragonSelectUIView.h"
#include "features/equipment/DragonsPanel.h"
#include "field/territory/TerritoryUIView.h"
#include "records/Equipment.h"
#include "tests/field/FieldTest.h"

namespace {

using testing::ElementsAre;

struct EquipmentTest : FieldTest {};

TEST_F(EquipmentTest, AWornPieceShowsInItsSlotAndTellsMore) {
  Node* slot = field->node->Find("slot0");
  EXPECT_FALSE(slot->Find("icon")->Active());
  DataManager::Instance().SetupEquipment(Draw(5));
  Pass(0.5);
  EXPECT_EQ(TextOf(slot, "level"), "Lv3");
  slot->Get<Button>()->Click();
  Pass(0.1);
  Node* card = ui.Get<DragonSelectUIContext>()->GetView()->node;
  EXPECT_EQ(TextOf(card, "level"), "Lv3");
  Tap(card, "CommitBtn");
  Pass(0.1);
  EXPECT_TRUE(ui.Has<DragonPreviewUIContext>());
  EXPECT_FALSE(ui.Has<DragonSelectUIContext>());

  // Opened for RoleDetail, the same card offers nothing to commit.
  card = Open<DragonSelectUIContext>(Client().GetEquipment(0), "RoleDetail");
  EXPECT_FALSE(card->Find("CommitBtn")->Active());
}

TEST_F(EquipmentTest, TheGridOfSlotsTakesItsSizeFromTheCanvas) {
  Node* grid = Views::Make("DragonsGridView", field->node)->Find("grid");
  // Selected before it is worn, the piece brings the mark to child 0 once SetupEquipment puts it
  // there, while child 1 stays empty.
  auto piece = EditState().SelectDragonData = Draw(5);
  Pass(0.1);
  EXPECT_FLOAT_EQ(grid->Size().x, 486);
  EXPECT_FLOAT_EQ(grid->LocalPosition().x, -270);
  EXPECT_FLOAT_EQ(grid->Child(8)->Size().x, 133);
  DataManager::Instance().SetupEquipment(piece);
  Pass(0.5);
  EXPECT_TRUE(grid->Child(0)->Find("selectIcon")->Active());
  EXPECT_FALSE(grid->Child(1)->Find("icon")->Active());
}

TEST_F(EquipmentTest, AChosenLookLivesInTheTerritory) {
  auto& choices = *DataHooks::FindDeviceChoices();
  choices.UnlockDragonIds = {10003, 10001};
  auto piece = Draw(1);
  Node* view = Open<DragonPreviewUIContext>(piece);
  Node* list = view->Find("ListContent");
  auto shown = [&](const char* mark) {
    std::vector<int> places;
    for (int i = 1; i < list->ChildCount(); ++i)
      if (list->Child(i)->Find(mark)->Active()) places.push_back(i);
    return places;
  };
  EXPECT_THAT(shown("pickImage"), ElementsAre(1));
  // The unlocked looks come first and in the order of UnlockDragonIds: 10003 at place 1 and 10001
  // at place 2, which leaves 3 to 9 locked.
  EXPECT_THAT(shown("lockMask"), ElementsAre(3, 4, 5, 6, 7, 8, 9));
  EXPECT_EQ(choices.SelectPreviewDragonId, 0);
  list->Child(2)->Get<Button>()->Click();
  Tap(view, "HomeBtn");
  EXPECT_EQ(choices.SelectPreviewDragonId, 10001);
  EXPECT_EQ(choices.HomePreviewDragonId, 10001);
  EXPECT_THAT(shown("homeIcon"), ElementsAre(2));
  // The choice reaches the piece that the window was opened with, and the territory then shows the
  // same skeleton.
  EXPECT_EQ(piece->SkeletonName, "dragon_pip");
  Node* home = Open<TerritoryUIContext>();
  auto& figure = *home->Find("HomeSkeletonGraphic")->Get<SkeletonGraphic>();
  EXPECT_TRUE(figure.Active());
  EXPECT_EQ(Print(figure.State().Data()), "dragon_pip");
  choices = {};
}

TEST_F(EquipmentTest, TheForgeBringsLooksAsItGrows) {
  auto& choices = *DataHooks::FindDeviceChoices();
  // Set before the window opens, so that the list goes by this level: 4 gives three looks, and the
  // fourth waits for level 6.
  Client().GameData->BuildingDeviceLevel = 4;
  Node* list = Open<DragonPreviewUIContext>(Draw(1))->Find("ListContent");
  EXPECT_THAT(choices.UnlockDragonIds, ElementsAre(10001, 10002, 10003));
  EXPECT_EQ(TextOf(list->Child(3), "unlockLevel"), "");
  EXPECT_EQ(TextOf(list->Child(4), "unlockLevel"), "Forge Lv6");
  choices = {};
}

}  // namespace

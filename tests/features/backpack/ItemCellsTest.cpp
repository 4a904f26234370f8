/*
 * Tests the cells that show an item and the boxes that explain it, on a bare screen without a game
 * behind them. The fixture holds one item row, which the tests adjust before they hand it to a
 * cell or a popup. Cells come either from a one-line view or from the view that bears their name,
 * and popups are opened through the UI manager. Frames have to be run by hand before a popup has
 * its content and its place.
 */
#include "engine/assets/Assets.h"
#include "engine/scene/Scene.h"
#include "features/backpack/ItemCells.h"
#include "features/backpack/ItemDetailPopups.h"
#include "foundation/config/Items.h"
#include "tests/engine/UiTest.h"
#include "ui/UIManager.h"

namespace {

struct ItemCellsTest : UiTest {
  UIManager& ui = UIManager::Instance();
  Ptr<PropsConfig> item = New<PropsConfig>();

  ItemCellsTest() {
    // Screens left from an earlier test are cleared first, and the manager is set up only once the
    // assets are open and the old views are forgotten.
    ui.ClearUIAll();
    Assets::Open("build/package");
    Views::Forget();
    item->Id = 10001;
    item->TxtColor = "FFFFFF";
    ui.Init();
  }

  // Each call defines the view anew under the same name, so the tag may differ from test to test.
  // T has to be the component that the tag creates.
  template <class T>
  T* Make(const char* cell) {
    Views::Define("Cell", std::string("<View><") + cell + "/></View>");
    return Views::Make("Cell", screen)->Get<T>();
  }
  // Runs 30 frames before it hands out the node, so that callers measure a box that has settled.
  // The cell may be null.
  Node* Open(Node* cell, int64_t count) {
    ui.Open<BackpackItemDetailPopupUIContext>(item, Ref<Node>(cell), count);
    for (int i = 0; i < 30; ++i) Frame();
    return ui.Get<BackpackItemDetailPopupUIContext>()->View()->node;
  }
};

TEST_F(ItemCellsTest, ARewardIsClaimedWhenItCanBe) {
  auto* cell = Make<BackpackGoodsItem>("GoodsCell");
  auto& action = *cell->ClickListener.Get();
  auto shown = [&](const char* part) { return cell->node->Find(part)->Active(); };
  cell->SetGoods(item, 5);
  EXPECT_TRUE(shown("ClickDetailsr"));
  EXPECT_FALSE(shown("MaskReceived") || shown("LockMask"));
  // The same cell goes through all the states, so each call also has to undo what the one before
  // has set. While the reward can be claimed, the tap belongs to the action and not to the
  // details. A locked one still reacts, but a received one doesn't.
  cell->SetGoods(item, 5, {.animatiorEnum = BackpackGoodsAnimatiorEnum::RUN});
  EXPECT_TRUE(!shown("ClickDetailsr") && action.Interactable());
  cell->SetGoods(item, 5, {.isShowLock = true});
  EXPECT_TRUE(shown("LockMask") && action.Interactable());
  cell->SetGoods(item, 5, {.isShowMask = true});
  EXPECT_TRUE(shown("MaskReceived") && !action.Interactable());
}

TEST_F(ItemCellsTest, ARewardShowsItsWholeCountAndItsNameInItsOwnColour) {
  item->TxtColor = "FF0000";
  auto* cell = Views::Make("BackpackGoodsItem", screen)->Get<BackpackGoodsItem>();
  cell->SetGoods(item, 1234567);
  EXPECT_EQ(cell->node->Find("CountText")->Get<Text>()->GetText(), "1234567");
  EXPECT_TRUE(cell->Name->node->Active());
  EXPECT_EQ(cell->Name->GetColor(), Color::Hex(0xFF0000));
  // A name hidden by the owner of the cell must stay hidden when other goods are set.
  cell->Name->node->SetActive(false);
  cell->SetGoods(item, 5);
  EXPECT_FALSE(cell->Name->node->Active());
  EXPECT_EQ(cell->Count(), 5);
}

TEST_F(ItemCellsTest, ChoicesKeepToWhatThePackAllows) {
  item->Id = 7;
  auto* cell = Views::Make("RunePackItem", screen)->Get<RunePackItem>();
  cell->Show({item, 5});
  std::vector<int> asked;
  bool allowed = true;
  // Records each question as one number: 7 for one more of item 7, and -7 for one fewer.
  cell->canChanged = [&](int32_t id, bool plusOne) {
    asked.push_back(plusOne ? id : -id);
    return allowed;
  };
  auto tap = [&](const char* button) {
    cell->node->Find(button)->Get<Button>()->Click();
    Frame(1);
    return cell->Count();
  };
  EXPECT_EQ(tap("MinusBtn"), 0);
  EXPECT_EQ(tap("AddBtn"), 1);
  allowed = false;
  EXPECT_EQ(tap("AddBtn"), 1);
  EXPECT_EQ(tap("MinusBtn"), 0);
  // Four taps lead to three questions. Minus at 0 isn't asked about, and the second plus is asked
  // about and refused. The last minus is reported too, but it lowers the count to 0 although the
  // answer is no.
  EXPECT_THAT(asked, testing::ElementsAre(7, 7, -7));
}

TEST_F(ItemCellsTest, DetailsStandBesideTheCellAndOnTheScreen) {
  Node* cell = Make<PropsUI>("ItemCell")->node;
  // Twelve places, from the middle to near the edges of the 1080 by 1920 screen: 456 of 540
  // sideways and 876 of 960 up or down leave 84 each. There the box has to change sides to fit.
  for (float x : {-456.f, 0.f, 456.f})
    for (float y : {-876.f, 0.f, 500.f, 876.f}) {
      SCOPED_TRACE(fmt::format("{} {}", x, y));
      cell->SetLocalPosition({x, y});
      Node* box = Open(cell, 5)->Find("Container");
      auto onScreen = [](const Node* node) {
        Vec2 low = On(node, -node->Size() / 2);
        return Rect{low.x, low.y, node->Size().x, node->Size().y};
      };
      Rect area = onScreen(box);
      // An empty box would pass the two checks below without proving anything.
      EXPECT_GT(area.height, 200);
      // The intersection equals the box only if no part of it lies outside the screen.
      EXPECT_EQ(area.Intersect({0, 0, 1080, 1920}), area);
      EXPECT_FALSE(area.Overlaps(onScreen(cell)));
      ui.Close<BackpackItemDetailPopupUIContext>();
    }
}

TEST_F(ItemCellsTest, DetailsTakeARowAsItsBaseAndACountAsText) {
  // Text that isn't a number, whether empty or a word, hides the quantity and must not keep the
  // popup from opening.
  const struct {
    const char *screen, *count, *shown;
  } cases[] = {
      {"BackpackItemDetailPopupUIContext", "12", "Quantity: 12"},
      {"BackpackItemDetailPopupUIContext", "", ""},
      {"BackpackItemDetailPopupUIContext", "some", ""},
      {"RuneStoreItemDetailPopupUIContext", "12", "Quantity: 12"},
  };
  for (auto& [name, count, shown] : cases) {
    // The row is passed by its base type, so the popup has to find out by itself that it is an
    // item.
    Ref<UIContext> popup =
        ui.OpenScreen(name, Arguments::Of(Ptr<BaseConfig>(item), nullptr, count));
    Frame();
    Frame();
    ASSERT_TRUE(popup) << name << count;
    Node* amount = popup->GetView()->node->Find("AmountText");
    EXPECT_EQ(amount->Active() ? amount->Get<Text>()->GetText() : "", shown);
    ui.Close(popup.Get());
  }
}

TEST_F(ItemCellsTest, DetailsTellTheQuantity) {
  auto amount = [](Node* popup) { return popup->Find("AmountText"); };
  EXPECT_FALSE(amount(Open(nullptr, 0))->Active());
  ui.Close<BackpackItemDetailPopupUIContext>();
  auto* cell = Make<PropsUI>("ItemCell");
  // 2 to the power of 40 has only zeros in its low 32 bits. A count cut to 32 bits would become 0,
  // and the quantity would be hidden as it is above.
  cell->ShowItem(item, int64_t(1) << 40, true);
  cell->node->Get<Button>()->Click();
  Frame();
  Frame();
  EXPECT_TRUE(amount(ui.Get<BackpackItemDetailPopupUIContext>()->View()->node)->Active());
  ui.Close<BackpackItemDetailPopupUIContext>();
  // Without an item there is nothing to explain, so the popup must be gone after two frames.
  ui.Open<BackpackItemDetailPopupUIContext>(Ptr<PropsConfig>());
  Frame();
  Frame();
  EXPECT_FALSE(ui.Has<BackpackItemDetailPopupUIContext>());
}

}  // namespace

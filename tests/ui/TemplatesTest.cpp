#include <filesystem>

#include "engine/assets/Assets.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "tests/engine/UiTest.h"
#include "ui/lists/LoopScrollView.h"
#include "ui/widgets/ButtonLook.h"
#include "ui/widgets/PriceLabel.h"
#include "ui/widgets/QuantityPicker.h"

namespace {

struct TemplatesTest : UiTest {
  std::vector<std::string> logged;
  int log = Log::Subscribe([this](LogLevel level, const std::string& line) {
    if (level >= LogLevel::Warning) logged.push_back(line);
  });

  TemplatesTest() {
    Assets::Open("build/package");
    Views::Forget();
    logged.clear();
  }
  ~TemplatesTest() override { Log::Unsubscribe(log); }
};

// The samples are put together as screens are.
TEST_F(TemplatesTest, ScreensMadeOfThemHaveNoFlawsAndFitFingers) {
  const std::string folder = "tests/ui/samples";
  auto files = Files::List(folder);
  ASSERT_FALSE(files.empty());
  for (auto& file : files)
    Views::Define(std::filesystem::path(file).stem(), *Files::Read(folder + "/" + file));
  for (auto& file : files) {
    SCOPED_TRACE(file);
    Node* view = Views::Make(std::filesystem::path(file).stem().string(), screen);
    ASSERT_TRUE(view);
    Frame();
    view->EachInChildren<Pressable>([](Pressable* control) {
      bool fits = false;
      control->node->EachInChildren<Graphic>([&](Graphic* graphic) {
        Vec2 area = graphic->node->Size() + Vec2(2, 2) * graphic->Reach();
        fits |= graphic->Touchable() && area.x >= 96 && area.y >= 96;
      });
      EXPECT_TRUE(fits) << control->node->Name();
    });
    view->Destroy();
  }
  EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(TemplatesTest, AListMakesItsRowsFromOne) {
  auto* list = Show<LoopScrollView>(
      R"(<ScrollList width="900" height="800" loop="true"><ListRow name="item"/></ScrollList>)");
  list->Fill(1000);
  Frame();
  Node* content = list->node->Find("content");
  EXPECT_EQ(content->ChildCount(), 1 + 800 / 168 + 2);
  EXPECT_EQ(content->Child(1)->Size(), Vec2(900, 156));

  auto fadeAt = [&](const char* edge) {
    return list->node->Find(edge)->Get<Graphic>()->GetColor().a;
  };
  EXPECT_EQ(fadeAt("upperFade"), 0);
  EXPECT_EQ(fadeAt("lowerFade"), 1);
  list->ScrollToEnd();
  Frame();
  EXPECT_EQ(fadeAt("upperFade"), 1);
  EXPECT_EQ(fadeAt("lowerFade"), 0);
  EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(TemplatesTest, AQuantityStaysBetweenOneAndItsLimit) {
  auto* picker = Show<QuantityPicker>("<QuantityBar/>");
  auto* slider = picker->node->GetInChildren<Slider>();
  auto tap = [&](const char* name) { picker->node->Find(name)->Get<Button>()->Click(); };
  std::vector<int64_t> counts;
  picker->OnChange([&](int64_t count) { counts.push_back(count); });

  picker->SetLimit(3);
  for (auto* name : {"MinusBtn", "AddBtn", "AddBtn", "AddBtn", "MinusBtn"}) tap(name);
  picker->SetLimit(4);
  EXPECT_EQ(slider->Value(), 2);
  slider->SetValue(0);
  EXPECT_EQ(slider->Value(), 1);
  slider->SetValue(2.6f);
  EXPECT_EQ(picker->Count(), 3);
  slider->SetValue(1.4f);
  picker->SetLimit(0);
  tap("AddBtn");
  picker->SetLimit(5'000'000'001);
  slider->SetValue(slider->Max());
  tap("MinusBtn");
  EXPECT_THAT(counts,
              testing::ElementsAre(1, 2, 3, 2, 2, 1, 3, 1, 1, 1, 5'000'000'001, 5'000'000'000));
  EXPECT_THAT(logged, testing::IsEmpty());
}

TEST_F(TemplatesTest, AButtonSoundsAndActsOnceInHalfASecond) {
  int sounds = 0;
  auto before = std::exchange(Pressable::PlaySound, [&](std::string_view) { ++sounds; });
  for (std::string name : {"ButtonPrimary", "RoundButton", "SideButton", "SquareButton", "Tile"}) {
    SCOPED_TRACE(name);
    Pointer::Reset();
    auto* button = Show<Button>("<" + name + " width='200'/>");
    int clicks = sounds = 0;
    button->OnClick([&] { ++clicks; });
    for (int expected : {1, 1, 2}) {
      for (int frame = 0; frame < 20; ++frame) Frame();
      Tap(On(button->node));
      EXPECT_EQ(clicks, expected);
      EXPECT_EQ(sounds, expected);
    }
    button->node->Destroy();
  }
  Pressable::PlaySound = before;
}

TEST_F(TemplatesTest, ColoursForDarkSurfacesAreDarkOnPaper) {
  auto drawn = [this](const std::string& color) {
    Node* text = Show("<PaperText text='I' color='" + color + "'/>");
    DrawList list;
    Display::Collect(list);
    text->Destroy();
    return list.vertices.at(0).color;
  };
  EXPECT_EQ(drawn("#2B2450"), Color::Hex(0x2B2450).Packed());
  uint32_t violet = drawn("#D2B5FF");
  EXPECT_LT(violet & 255, 0x80u);
  EXPECT_GT(violet >> 16 & 255, violet & 255);
}

TEST_F(TemplatesTest, APriceTellsByItsColourWhetherThePlayerCanPay) {
  auto* button = Show<PriceLabel>(R"(<ButtonSecond text="Buy" price="price"/>)");
  auto* number = button->node->Find("number")->Get<Text>();
  const Color before = number->GetColor();
  button->Show("240", false);
  EXPECT_EQ(number->GetText(), "240");
  EXPECT_NE(number->GetColor(), before);
  button->Show("24", true);
  EXPECT_EQ(number->GetColor(), before);
}

TEST_F(TemplatesTest, AButtonIsGreyUntilItsChoiceIsMadeAndItsPriceCanBePaid) {
  auto* price = Show<PriceLabel>(R"(<ButtonSecond text="Buy" price="price"/>)");
  auto* look = price->node->GetInParents<ButtonLook>();
  auto shown = [look] { return look->node->Get<Image>()->Sprite()->name; };
  look->ShowChosen(false);
  price->Show("240", false);
  look->Show(ButtonPaint::Gold);
  look->ShowChosen(true);
  EXPECT_EQ(shown(), "button_primary_off");
  price->Show("24", true);
  EXPECT_EQ(shown(), "button_primary");
  look->Show(ButtonPaint::Own);
  EXPECT_EQ(shown(), "button_second");
}

}  // namespace

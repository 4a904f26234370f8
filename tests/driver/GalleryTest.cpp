#include <filesystem>
#include <set>

#include "boot/ads/RewardedAdProvider.h"
#include "driver/Gallery.h"
#include "driver/LayoutFaults.h"
#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "engine/anim/Tween.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "net/commands/Session.h"
#include "progress/redpoints/RedPointDisplay.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/world/Rivals.h"
#include "tests/Dots.h"
#include "tests/Fixture.h"
#include "ui/UIContext.h"
#include "ui/UIManager.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Makes the mistake that its argument names.
class UntidyUIView : public UIView {
  COMPONENT(UntidyUIView, UIView)
 public:
  void OnShow(std::string mistake) {
    if (mistake == "ask") Commands::InitPlayer("Twin", 10001, [](const std::string&) {});
    if (mistake != "leak") return;
    Node::Make("litter");
    Tween::LocalX(Scene::Root(), 0, 100);
  }

 private:
  Element<Text> label{this, "Label"};
};
SCREEN(UntidyUI, .AssetKey = "UntidyUIView")
SCREEN_SOURCE(UntidyUI)

struct GalleryTest : NewPlayerTest {
  std::vector<std::string> shown;

  std::vector<std::string> Inspect(const std::string& attributes,
                                   const std::string& content = "<Text name='Label'/>") {
    Views::Define("UntidyUIView", "<View " + attributes + "><Node>" + content + "</Node></View>");
    auto note = [this](const std::string& sample) { shown.push_back(sample); };
    return Gallery::Open(Pilot(), ComponentClass::Of<UntidyUIContext>(), note).problems;
  }
};

TEST_F(GalleryTest, ReportsWhatIsWrongWithAScreen) {
  EXPECT_THAT(Inspect(R"(sample='["tidy"]')"), IsEmpty());
  EXPECT_THAT(Inspect(""), ElementsAre(HasSubstr("no sample")));
  for (std::string broken : {"", "7", R"(["tidy",)", "[{a: 1}]"}) {
    EXPECT_THAT(Inspect("sample='" + broken + "'"), ElementsAre("the sample is no JSON list"));
  }
  EXPECT_THAT(Inspect("sample='[{}]'"), testing::Not(IsEmpty()));
  EXPECT_THAT(Inspect(R"(sample='["tidy"]')", ""), ElementsAre(HasSubstr("element Label")));
  EXPECT_THAT(Inspect(R"(sample='["ask"]')"),
              ElementsAre("sandbox: InitPlayer refused: This character exists"));
}

TEST_F(GalleryTest, ShowsEverySampleAndNamesTheFaultyOne) {
  EXPECT_THAT(Inspect(R"(sample='["tidy"]' sample-full='["leak"]'
                         sample-tab='["tidy"]' after-tab='wait 0; tap Nothing')"),
              ElementsAre("sample-full: it leaves 1 objects behind",
                          "sample-full: it leaves 1 tweens behind",
                          "sample-tab: after:2: tap Nothing: there is no such node"));
  EXPECT_THAT(shown, ElementsAre("", "full"));
}

TEST_F(GalleryTest, FindsFaultsOfTheLayout) {
  const std::string wide = "<Text text='A rather long line' width='400' height='50' ";
  const std::string button = "' width='99' height='99'><_Button operation='Close'/></Image>";
  const std::string arrow = "<Image sprite='back' x='-300" + button;
  const std::string cross = "<Image sprite='close' x='300" + button;
  const std::pair<std::string, const char*> cases[] = {
      {wide + "/>", ""},
      {"<Text text='A rather long line' width='100' height='50'/>", "leaves its box"},
      {"<Text text='A rather long line' width='100' height='50' wrap='true'/>", "leaves its box"},
      {"<Text text='A rather long line' width='200' height='50' smallest='10'/>", ""},
      {wide + "x='600'/>", "is cut off"},
      {wide + "x='600' active='false'/>", ""},
      {"<Node width='200' height='99'><_Mask/>" + wide + "/></Node>", "is cut off"},
      {"<Image width='200' height='99'>" + wide + "/></Image>", "leaves its background"},
      {wide + "/>" + wide + "y='20'/>", "lies over"},
      {wide + "/>" + wide + "y='50'/>", ""},
      {wide + "/><Image width='500' height='99'/>" + wide + "y='20'/>", ""},
      {"<Image x='530' width='99' height='99'><_Button operation='Close'/></Image>",
       "lies outside the screen"},
      {"<ScrollView vertical='true' width='500' height='99'><_Mask/><Node name='content'>" + wide +
           "y='-2000'><_Button operation='Close'/></Text></Node></ScrollView>",
       ""},
      {"<ScrollView content='rows' width='500' height='99'><Node name='rows' height='99'/>"
       "<Image sprite='fade_paper'/></ScrollView>",
       "fades out nothing"},
      {"<Image width='99' height='99'><_Button/></Image>", "does nothing when it is tapped"},
      {"<Image sprite='back'><_Button operation='OpenScreen' argument='Shop'/></Image>",
       "doesn't sound like it"},
      {arrow + cross, "both a back arrow and a close button"},
      {arrow + "<Image anchor='fill'/>" + cross, ""},
      {"<ClaimButton operation='Close'/>", ""},
      {"<UndoneMark/>", ""},
      {"<ButtonSecond text='Common/claim' operation='Close'/>", "isn't on a gold button"},
      {"<Image sprite='button_primary'><Text text='Free (1/3)'/></Image>", "can't be pressed"}};
  for (auto& [content, fault] : cases) {
    Views::Define("Case", "<View><Canvas>" + content + "</Canvas></View>");
    auto faults = FindLayoutFaults(*Views::Make("Case"));
    if (*fault) {
      EXPECT_THAT(faults, ElementsAre(HasSubstr(fault))) << content;
    } else {
      EXPECT_THAT(faults, IsEmpty()) << content;
    }
  }
}

TEST_F(GalleryTest, FindsWhatLiesUnderTheGestureBarAndPanelsThatEndOverIt) {
  Screen::SetUnsafeEdges(0, 90);
  const std::string panel = "<Image anchor='fillx bottom' height='500' y=";
  const std::string button = "<TouchArea width='99' height='99' anchor='bottom' y=",
                    action = "><_Button operation='Close'/></TouchArea>";
  for (auto& [content, faults] : {std::pair(panel + "'40'/>", 1u),
                                  {panel + "'-10'/>", 0u},
                                  {panel + "'40'/>" + panel + "'-10'/>", 0u},
                                  {button + "'40'" + action, 1u},
                                  {button + "'90'" + action, 0u}}) {
    Views::Define("Case", "<View><Canvas>" + content + "</Canvas></View>");
    EXPECT_EQ(FindLayoutFaults(*Views::Make("Case")).size(), faults) << content;
  }
  Screen::SetUnsafeEdges(0, 0);
}

TEST_F(GalleryTest, WritesOnlyTheWantedPicturesAndTheirSheet) {
  Launch({.size = {270, 480}});
  Play("start new");
  EXPECT_TRUE(Gallery::Show(Pilot(), TempFolder(), "common/Tip*UI"));
  std::vector<std::string> files;
  for (auto& each : std::filesystem::directory_iterator(TempFolder()))
    files.push_back(each.path().filename());
  EXPECT_THAT(files,
              testing::UnorderedElementsAre("TipsUI.png", "TipsUI-long.png", "sheet-common.png"));
}

bool BelongsToATest(const ComponentClass& screen) {
  std::unique_ptr<Component> made(screen.make());
  Component& component = *made;
  return std::string_view(typeid(component).name()).find("_GLOBAL__N_") != std::string_view::npos;
}

// The tests below would miss any other.
TEST(Screens, EachHasAViewInTheFolderOfAFeature) {
  for (auto* screen : Gallery::Screens()) {
    EXPECT_TRUE(BelongsToATest(*screen) || !Gallery::FeatureOf(*screen).empty()) << screen->name;
  }
}

// As long as a name can be.
constexpr const char* kNameWithMarkup = "<b>龙腾虎跃震山河天地";

void GiveEverybodyANameWithMarkup(GameTest& test) {
  for (auto* each : Sandbox::Everybody(*test.App().Server())) each->data.Name = kNameWithMarkup;
  test.PlayerOnServer().PushAll();
  test.Pass(0.5);
}

// A rich text gains characters when it is made plain, because its tags are then drawn.
void ExpectNamesShownAsTyped() {
  Scene::Root()->EachInChildren<Text>([](Text* text) {
    if (text->GetText().find(kNameWithMarkup) == std::string::npos) return;
    auto drawn = text->Laid().CharacterCount();
    text->SetRich(false);
    if (text->Laid().CharacterCount() != drawn)
      ADD_FAILURE() << PathOf(*text->node)
                    << " reads a player's name as markup: use Texts::Literal";
  });
}

// Notes when the press of a control ends.
class PressWatch : public Component {
  COMPONENT(PressWatch, Component)
 public:
  bool hasEnded = false;

 protected:
  void OnPointerUp(PointerEvent&) override { hasEnded = true; }
};
COMPONENT_SOURCE(PressWatch)

Node* FindDraggedNode(Node* from) {
  for (Node* each = from; each; each = each->Parent())
    for (Component* component : each->Components())
      if (component->Class().Has(ComponentClass::Drag)) return each;
  return nullptr;
}

// A finger that rolls on a control presses it all the same, unless something follows the finger.
void ExpectRollingFingerTaps(Autopilot& pilot) {
  using Kind = InputEvent::Kind;
  auto& screens = UIManager::Instance().Contexts();
  if (screens.empty() || !screens.back()->GetView()) return;
  std::vector<Ref<Node>> controls;
  for (Node* each : FindControls(*screens.back()->GetView()->node))
    if (each->Get<Button>()) controls.push_back(each);
  std::set<Node*> tried;  // one control in each list is enough
  for (auto& control : controls) {
    Node* dragged = control ? FindDraggedNode(control.Get()) : nullptr;
    auto place = dragged ? Cues::FindPointToTap(*control) : std::nullopt;
    if (!place || !tried.insert(dragged).second) continue;
    auto* press = control->GetOrAdd<PressWatch>();
    for (Vec2 way : {Vec2(30, 0), Vec2(0, 30)}) {
      press->hasEnded = false;
      Vec2 before = ScreenRect(*control).Center();
      pilot.Send({.kind = Kind::Down, .position = *place});
      for (float steps : {1.f, 2.f})
        pilot.Send({.kind = Kind::Move, .position = *place + way * steps});
      if (control && press->hasEnded && ScreenRect(*control).Center() == before)
        ADD_FAILURE() << PathOf(*control) << " loses the taps of a finger that rolls";
      pilot.Send({.kind = Kind::Cancel});
      pilot.Wait(0.3);
      if (!control) break;
    }
  }
}

// What can't be shown isn't offered: where no video can be played, the button for one is away, also
// on a part of the page that is hidden now, and its red point counts nothing.
void ExpectNoVideoIsOffered() {
  Scene::Root()->EachInChildren<Image>([](Image* picture) {
    auto* button = picture->node->GetInParents<Button>();
    if (!button || !picture->Sprite() || picture->Sprite()->name != "icon_video") return;
    if (button->node->ActiveSelf())
      ADD_FAILURE() << PathOf(*button->node) << " offers a video: it needs a <_VideoOffer/>";
    button->node->EachInChildren<RedPointDisplay>([](RedPointDisplay* dot) {
      EXPECT_EQ(DotsAt(dot->GetRedPointKey()), 0)
          << dot->GetRedPointKey() << " counts videos: it needs CountVideosLeft";
    });
  });
}

// In both languages, and in the two shapes between which most phones lie. The tall one has a notch
// and a gesture bar, and no videos.
void InspectScreensOf(const std::string& feature, GameTest& test) {
  auto screens = Gallery::ScreensInVisitingOrder();
  std::erase_if(screens, [&](auto* each) { return Gallery::FeatureOf(*each) != feature; });
  if (screens.empty()) return;
  for (auto [locale, height, notch, bar] :
       {std::tuple("en", 1920.f, 0.f, 0.f), std::tuple("zh", 2400.f, 130.f, 94.f)}) {
    test.Launch({.size = {1080, height}});
    bool hasVideos = notch == 0;
    if (!hasVideos) RewardedAdProvider::Library = {};
    Screen::SetUnsafeEdges(notch, bar);
    test.Play(std::string("language ") + locale + "\nstart veteran");
    GiveEverybodyANameWithMarkup(test);
    if (feature == "field") {
      EXPECT_THAT(FindLayoutFaults(*Scene::Find("MainScene")), IsEmpty()) << locale;
    }
    auto check = [&](const std::string&) {
      ExpectNamesShownAsTyped();
      if (!hasVideos) ExpectNoVideoIsOffered();
      ExpectRollingFingerTaps(test.Pilot());
    };
    for (auto* screen : screens)
      for (auto& problem : Gallery::Open(test.Pilot(), *screen, check).problems)
        ADD_FAILURE() << screen->name << " (" << locale << ", " << height << "): " << problem;
  }
  Screen::SetUnsafeEdges(0, 0);
}

// Whatever the server says, the game neither crashes nor fills the memory, and then recovers.
void OpenScreensWithExtremeNumbers(const std::string& feature, GameTest& test) {
  for (auto* screen : Gallery::Screens()) {
    if (Gallery::FeatureOf(*screen) != feature) continue;
    SCOPED_TRACE(screen->name);
    test.Launch();
    test.Play("start veteran\nserver extreme");
    // Values that make no sense may be reported, and their texts are too long.
    for (auto& problem : Gallery::Open(test.Pilot(), *screen).problems)
      EXPECT_THAT(problem, testing::Not(HasSubstr("std::")));
    test.Play("server clear\nserver reinit\nexpect synced");
  }
}

// One test for each folder of views: assets/views/field is Gallery.Field.
[[maybe_unused]] const bool galleriesAdded = [] {
  std::error_code noFolder;
  for (auto& folder : std::filesystem::directory_iterator("assets/views", noFolder)) {
    std::string feature = folder.path().filename();
    if (!folder.is_directory()) continue;
    AddGameTest("Gallery", feature, folder.path() / "",
                [feature](GameTest& test) { InspectScreensOf(feature, test); });
    AddGameTest("Extremes", feature, folder.path() / "",
                [feature](GameTest& test) { OpenScreensWithExtremeNumbers(feature, test); });
  }
  return true;
}();

}  // namespace

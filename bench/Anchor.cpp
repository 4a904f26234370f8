// Does the work that a mainstream engine does in its own benchmark, for comparison: the case that
// ANCHOR_CASE names. Samples go to standard error, a line each. Everything up to the finished list
// of what is to be drawn is measured; nothing is drawn.

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <unordered_map>

#include "engine/anim/Tween.h"
#include "engine/assets/Assets.h"
#include "engine/base/EventBus.h"
#include "engine/base/Files.h"
#include "engine/scene/Node.h"
#include "engine/scene/Scene.h"
#include "engine/text/FontSet.h"
#include "engine/text/PackageFonts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "foundation/ConfigManager.h"
#include "foundation/ConfigTables.h"

namespace {

using Clock = std::chrono::steady_clock;

// Step raises this ten times a frame, and the thirty handlers that Build registers receive it.
constexpr Event<int32_t> kChanged{"changed"};

// The milliseconds keep their fraction. The steady clock never runs backwards, so setting the
// system's time can't distort a sample.
double Since(Clock::time_point start) {
  return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

// Shared by all frames and cleared rather than made anew. It keeps the last collected frame while
// nothing changes.
DrawList picture;

// Advances the scene by a fixed sixtieth of a second, however long the work really takes, so every
// run animates alike. A frame in which nothing changed returns before the collection and costs
// only the poll and the scene's update.
void Frame() {
  Assets::Poll();
  Scene::Frame(1 / 60.0);
  if (!Scene::TakeChanged()) return;
  picture.Clear();
  Display::Collect(picture);
}

// Finds the package beside the executable, so the working directory doesn't matter. main calls
// this before the first frame and before any view names a sprite.
void OpenPackage() {
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "package";
  Assets::Open(folder);
  AddPackageFonts(Fonts());
}

// The busy main screen: 300 nodes, of which 60 labels, and everything on it that moves.
class MainScreen {
 public:
  // Building isn't timed, and the first 60 frames run without being printed, which leaves 600
  // samples. The printing itself falls outside each sample.
  void Measure() {
    Build();
    for (int i = 0; i < 60 + 600; ++i) {
      auto start = Clock::now();
      Step();
      Frame();
      if (i >= 60) std::fprintf(stderr, "frame_ms %.4f\n", Since(start));
    }
  }

 private:
  std::vector<Text*> labels;
  // The 60 nodes named "icon", five from each of the 12 panels. Build picks from them by index, so
  // they must be gathered before the images and tweens are added.
  std::vector<Node*> icons;
  std::vector<SpriteRef> pictures;
  std::vector<Image*> animated;
  EventBus bus;
  // Grows by 1350 a frame: the amounts 0 to 9 add up to 45, and each reaches 30 handlers.
  int64_t total = 0;
  int frame = 0;

  void Step() {
    ++frame;
    // Changes every third label, 0 to 57, to a number that differs from the last frame's. In frame
    // 1 label 0 gets 7919 and label 3 gets 7919 + 104729 = 112648.
    for (int i = 0; i < 20; ++i)
      labels[size_t(i) * 3]->SetText(int64_t(frame) * 7919 % 1000000 + i * 104729 % 1000000);
    for (int i = 0; i < 10; ++i) bus.Raise(kChanged, i);
    // Each image keeps a picture for six frames. The factor 3 puts neighbours half a period apart:
    // images with an even index switch at frames 6, 12, 18 and the others at 3, 9, 15, so the work
    // is spread out.
    for (size_t i = 0; i < animated.size(); ++i)
      animated[i]->SetSprite(pictures[(size_t(frame) + i * 3) / 6 % pictures.size()]);
  }

  // The views are defined before they are made, and AnchorSlot before AnchorPanel, which uses it
  // as a tag.
  void Build() {
    Views::Define("AnchorSlot", R"(<View><Row>
      <Image name="icon" sprite="coin" width="32" height="32"/>
      <Row padding="4"><Text name="label" size="28"/></Row></Row></View>)");
    Views::Define("AnchorPanel", R"(<View><Image sprite="panel_slot" stretch="true">
      <_Column padding="12"/>
      <Column spacing="0,8" stretch="true">
        <Image sprite="bar_track" height="36" stretch="true"/>
        <Grid cell="150,40" constraint="FixedColumns" count="2">
          <AnchorSlot/><AnchorSlot/><AnchorSlot/><AnchorSlot/><AnchorSlot/>
        </Grid></Column></Image></View>)");
    Views::Define("AnchorPanels",
                  R"(<View><Grid cell="340,300" constraint="FixedColumns" count="3"/></View>)");
    Views::Define("AnchorPage", R"(<View><Image sprite="button_second" width="130" height="112">
      <_Button/><Text name="label" size="28"/></Image></View>)");
    Node* screen = Node::Make("screen");
    screen->Add<Canvas>();
    Node* column = Node::Make("column", screen);
    column->Stretch();
    column->Add<Layouts::Column>();
    Node* panels = Views::Make("AnchorPanels", column);
    panels->SetHints({.grow = 1, .stretch = true});
    for (int i = 0; i < 12; ++i) Views::Make("AnchorPanel", panels);
    // The label's number is read before it is added, so the texts run from "Level 0" to "Level
    // 59".
    panels->EachInChildren<Text>([&](Text* label) {
      label->SetText("Level " + std::to_string(labels.size()));
      labels.push_back(label);
    });
    // The name tells the icons from the panels' backgrounds and bars, which are images too.
    panels->EachInChildren<Image>([&](Image* image) {
      if (image->node->Name() == "icon") icons.push_back(image->node);
    });
    Node* pages = Node::Make("pages", column);
    pages->MakeRect();
    pages->SetHints({.fitWidth = true, .fitHeight = true});
    pages->Add<Layouts::Row>();
    for (int i = 0; i < 8; ++i)
      Views::Make("AnchorPage", pages)->GetInChildren<Text>()->SetText("Page " + std::to_string(i));

    for (const char* key : {"coin", "star_diamond", "map", "rune"})
      pictures.push_back(Assets::Sprite(key));
    // Takes icons 0, 5, 10 up to 55, so at least 56 must have been found.
    for (size_t i = 0; i < 12; ++i) {
      Node* sprite = Node::Make("sprite", icons[i * 5]);
      sprite->MakeRect();
      sprite->SetSizeDelta({32, 32});
      animated.push_back(sprite->Add<Image>());
    }
    // Takes icons 1, 4, 7 up to 58. Ten change their scale and ten their opacity. Icons 10, 25, 40
    // and 55 also carry an animated image from the loop above.
    for (size_t i = 0; i < 20; ++i) {
      Node* icon = icons[i * 3 + 1];
      auto* image = icon->Get<Image>();
      if (i % 2 == 0) {
        // The closures copy the pointers, because they run in later frames, when these locals are
        // gone.
        Tween::To(
            icon, [=] { return icon->LocalScale(); },
            [=](Vec2 scale) { icon->SetLocalScale(scale); }, Vec2{1.2f, 1.2f}, 0.5f)
            .Ease(Ease::InOutSine)
            .Loops(-1);
      } else {
        Tween::To(
            icon, [=] { return image->GetColor(); }, [=](Color color) { image->SetColor(color); },
            Color{1, 1, 1, 0.4f}, 0.5f)
            .Ease(Ease::InOutSine)
            .Loops(-1);
      }
    }
    for (int i = 0; i < 30; ++i)
      bus.Register(kChanged, [this](int32_t amount) { total += amount; });
  }
};

// A scroll list of 200 rows of 8 nodes, opened and closed 50 times.
void MeasureList() {
  Views::Define("AnchorRow", R"(<View><Row name="row" spacing="8,0" stretch="true">
    <Image sprite="coin" width="64" height="64"/>
    <Column grow="1">
      <Text name="title" size="28"/>
      <Text name="detail" size="28"/>
      <Image name="progress" sprite="bar_sky" fill="Horizontal" height="36" stretch="true"/>
    </Column>
    <Text name="amount" size="28"/>
    <Image name="use" sprite="button_second" width="160" height="112"><_Button/><Text text="Use" size="28"/></Image>
  </Row></View>)");
  // The canvas stays for all rounds; only the list below it is made and destroyed.
  Node* canvas = Node::Make("canvas");
  canvas->Add<Canvas>();
  for (int round = 0; round < 50; ++round) {
    // Takes up what the last round left over, so that it isn't charged to this opening.
    Frame();
    // An opening covers making and filling the rows and the first frame that shows them.
    auto start = Clock::now();
    Node* list = Node::Make("list", canvas);
    list->MakeRect();
    list->SetSizeDelta({720, 1280});
    list->Add<Mask>();
    Node* rows = Node::Make("rows", list);
    rows->Stretch();
    rows->Add<Layouts::Column>();
    for (int i = 0; i < 200; ++i) {
      Node* row = Views::Make("AnchorRow", rows);
      row->Find("title")->Get<Text>()->SetText("Item " + std::to_string(i));
      row->Find("detail")->Get<Text>()->SetText("Level " + std::to_string(i % 60) + ", power " +
                                                std::to_string(i * 137));
      // Without the cast the division would be one of integers and give 0. Row 150 gets 0.5.
      row->Find("progress")->Get<Image>()->SetFillAmount(float(i % 100) / 100);
      row->Find("amount")->Get<Text>()->SetText("x" + std::to_string(i * 3));
    }
    Frame();
    std::fprintf(stderr, "open_ms %.4f\n", Since(start));
    // Runs between the two samples, so what the list still does in its second frame counts as
    // neither opening nor closing.
    Frame();
    start = Clock::now();
    list->Destroy();
    Frame();
    std::fprintf(stderr, "close_ms %.4f\n", Since(start));
  }
}

class AnchorConfig : public BaseConfig {
 public:
  std::string Name, Icon;
  int32_t Kind = 0, Quality = 0, Level = 0, Attack = 0, Defence = 0, Health = 0, Speed = 0;
  int32_t Price = 0, Stack = 0, Order = 0;
  float Chance = 0;
  int32_t Unlock = 0;
  std::string Reward, Note;
  // Repeats the fields declared above, so a new column has to be added in both places.
  FIELDS_OF(BaseConfig, Name, Icon, Kind, Quality, Level, Attack, Defence, Health, Speed, Price,
            Stack, Order, Chance, Unlock, Reward, Note)
};

void MeasureTables() {
  // Answers every table name with the file that ANCHOR_TABLE names. It has to be set before the
  // first Get, which needs the text.
  ConfigManager::ReadText = [](const std::string&) {
    return Files::Read(std::getenv("ANCHOR_TABLE")).value_or("");
  };
  auto& tables = ConfigManager::Instance();
  Frame();
  auto start = Clock::now();
  // The first access is timed on its own as the load. A table without row 1001 ends the run with
  // code 1.
  if (!tables.Get<AnchorConfig>(1001)) std::exit(1);
  std::fprintf(stderr, "load_ms %.4f\n", Since(start));

  std::vector<int32_t> ids;
  // Visits the rows in a scattered order: i = 1 gives 1001 + 3 * 7919 = 24758. As 7919 and 40000
  // share no factor, all 40000 ids from 1001 to 120998 in steps of 3 come up, and each must exist,
  // since the lookup below doesn't check for null. The list is made before the clock starts.
  for (int64_t i = 0; i < 100000; ++i) ids.push_back(int32_t(1001 + 3 * (i * 7919 % 40000)));
  int64_t total = 0;
  start = Clock::now();
  for (int32_t id : ids) total += tables.Get<AnchorConfig>(id)->Level;
  std::fprintf(stderr, "lookup_ms %.4f\n", Since(start));
  // Using the sum keeps the lookups from being optimized away.
  if (total == 0) std::exit(1);
}

}  // namespace

// Opens the package and runs one frame for every case, so neither counts in the samples of the
// other cases. An unset or unknown case ends with code 2.
int main() {
  const char* named = std::getenv("ANCHOR_CASE");
  std::string work = named ? named : "";
  OpenPackage();
  Frame();
  // This case is over once the first frame is done; the line marks that moment for whoever started
  // the process.
  if (work == "start") {
    std::fprintf(stderr, "first_frame\n");
  } else if (work == "main_screen") {
    MainScreen().Measure();
  } else if (work == "list") {
    MeasureList();
  } else if (work == "tables") {
    MeasureTables();
  } else {
    // The comma discards what fprintf returns, so the exit code is 2.
    return std::fprintf(stderr, "ANCHOR_CASE names no case\n"), 2;
  }
  return 0;
}

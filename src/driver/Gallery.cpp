#include "driver/Gallery.h"

#include <cmath>
#include <ctime>
#include <filesystem>

#include "data/DataManager.h"
#include "data/LocalDataManager.h"
#include "data/local/LocalData.h"
#include "driver/Application.h"
#include "driver/Script.h"
#include "engine/anim/Tween.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/render/Picture.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Camera.h"
#include "engine/ui/LayoutGroups.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "engine/ui/Views.h"
#include "foundation/config/Hero.h"
#include "records/Equipment.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "sandbox/Player.h"
#include "sandbox/Server.h"
#include "ui/UIManager.h"

namespace {

constexpr int kFrames = 10;       // until a screen has opened or gone
constexpr int kShownFrames = 90;  // until its entrance is over
constexpr int kThumbnail = 4;     // that many pixels become one
constexpr int kCaption = 40;

double WorkMilliseconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

struct Alive {
  size_t objects = Object::Alive(), subscriptions = Events.Count(), routines = Routines::Count(),
         tweens = Tweens::Count();
};

Arguments SampleFor(const ComponentClass& screen) {
  std::unique_ptr<Component> made(screen.make());
  auto* context = dynamic_cast<UIContext*>(made.get());
  std::string sample = context ? Views::Sample(context->Row().AssetKey) : "";
  if (size_t soon = sample.find("$soon"); soon != sample.npos)
    sample.replace(soon, 5, std::to_string(Time::UnixSeconds() + 5000));
  // Without the brackets around the list.
  if (sample.size() < 2) return {};
  return ReadArguments(SplitValues(std::string_view(sample).substr(1, sample.size() - 2)));
}

void Pass(Application& application, int frames) {
  for (int i = 0; i < frames; ++i) application.Frame();
}

Pixels Shrink(const Pixels& picture) {
  Pixels small{picture.width / kThumbnail, picture.height / kThumbnail, {}};
  for (int y = 0; y < small.height; ++y)
    for (int x = 0; x < small.width; ++x)
      for (int part = 0; part < 4; ++part) {
        int sum = 0;
        for (int i = 0; i < kThumbnail * kThumbnail; ++i) {
          int column = x * kThumbnail + i % kThumbnail, row = y * kThumbnail + i / kThumbnail;
          sum += picture.rgba[size_t(row * picture.width + column) * 4 + size_t(part)];
        }
        small.rgba.push_back(uint8_t(sum / (kThumbnail * kThumbnail)));
      }
  return small;
}

struct Thumbnail {
  std::string caption;
  Pixels picture;
};

// The sheet is a scene of its own.
Pixels DrawSheet(const std::vector<Thumbnail>& thumbnails) {
  Vec2 cell{float(thumbnails[0].picture.width), float(thumbnails[0].picture.height + kCaption)};
  float columns = std::ceil(std::sqrt(float(thumbnails.size()) * cell.y / cell.x));
  Vec2 size{columns * cell.x, std::ceil(float(thumbnails.size()) / columns) * cell.y};
  auto paper = MakeOffscreen(int(size.x), int(size.y));
  if (!paper) return {};
  Scene::Clear();
  Screen::Resize(size);
  float unit = 1 / Screen::PixelScale();
  Node* sheet = Node::Make("sheet");
  sheet->Add<Canvas>();
  auto* grid = sheet->Add<Grid>();
  grid->SetCell(cell * unit);
  for (auto& [caption, picture] : thumbnails) {
    Node* place = Node::Make(caption, sheet);
    place->MakeRect();
    Node* shown = Node::Make("picture", place);
    shown->Stretch(0, kCaption * unit);
    auto texture = std::make_shared<Texture>();
    texture->width = picture.width;
    texture->height = picture.height;
    texture->pixels = picture.rgba;
    shown->Add<RawImage>()->SetTexture(texture);
    Node* below = Node::Make("caption", place);
    below->Stretch(0, 0, 0, float(picture.height) * unit);
    auto* text = below->Add<Text>();
    text->SetFontSize(kCaption * unit / 2);
    text->SetAlign(TextAlign::Center);
    text->SetText(caption);
  }
  Scene::Frame(0);
  return Display::Capture(*paper);
}

}  // namespace

std::vector<const ComponentClass*> Gallery::Screens() {
  std::vector<const ComponentClass*> screens;
  for (auto* each : ComponentClass::All())
    if (UIManager::Exists(each->name)) screens.push_back(each);
  std::ranges::sort(screens, {}, &ComponentClass::name);
  return screens;
}

void Gallery::LogIn(Application& application) {
  if (!application.Server()) return;
  Script("log in", R"(
    until AccountInput
    type AccountInput "rowan"
    type PasswordInput "secret"
    tap LoginBtn
    until RoleNameInputField)")
      .Play(application);
  // Most screens show the player's state: here of one who has played for a while.
  auto& player = application.Server()->FindPlayer(DataManager::Instance().ServerData->RoleId).data;
  auto& game = *player.GameData;
  game.Level = 47;
  game.TotalExp = Lookup<GameLevelConfig>(10000 + game.Level)->PreviousExp + 12'345;
  game.Stage = game.BattleSpeed = 1;
  game.BuildingDeviceLevel = 12;
  game.Asserts = {{10001, 12'850'000}, {10002, 2480}, {10003, 328}, {10005, 8}};
  for (int32_t slot = 0; slot < 8; ++slot) {
    auto piece = New<EquipmentData>();
    piece->Id = std::to_string(slot);
    piece->ConfigId = 10001 + slot;
    piece->Index = slot;
    piece->Level = 45 + slot;
    piece->Quality = 4 + slot * 3;
    piece->Attack = piece->Hp = piece->Defense = piece->Speed = 900 + 70 * slot;
    game.Equipments[slot] = piece;
  }
  Script("begin", R"(
    tap LoginBtn
    until EggBox
    tap EggLevelUpgradeBtn
    until UpgradeBtn
    wait 0.5
    tap UpgradeBtn
    expect sent UpgradeBuildingDeviceLevel
    wait 0.5
    tap CloseBtn
    gone CloseBtn
    wait 1)")
      .Play(application);
  LocalDataManager::Instance().LocalData->UnlockDragonIds = {10001, 10002, 10003};
}

Gallery::Visit Gallery::Open(Application& application, const ComponentClass& screen,
                             const std::function<void()>& whileOpen) {
  auto& ui = UIManager::Instance();
  Visit visit;
  int listener = Log::Subscribe([&](LogLevel level, const std::string& line) {
    // The second time brings the same errors.
    if (level != LogLevel::Error || std::ranges::find(visit.problems, line) != visit.problems.end())
      return;
    visit.missing += line.find("no fitting element") != line.npos;
    visit.problems.push_back(line);
  });
  auto open = [&] {
    double start = WorkMilliseconds();
    ui.OpenScreen(screen.name, SampleFor(screen));
    Pass(application, 2);
    DrawList list;
    Display::Collect(list);
    visit.milliseconds = WorkMilliseconds() - start;
    Pass(application, kFrames);
    if (!ui.Find(screen.name)) Log::Error("{} has closed by itself", screen.name);
  };
  auto close = [&] {
    auto contexts = ui.Contexts();
    for (auto& each : contexts) ui.Close(each.Get());
    Pass(application, kFrames);
  };
  open();
  if (whileOpen) whileOpen();
  close();
  // What only the first time leaves behind is kept for the next one. What else lives in the scene
  // may have grown meanwhile, though hardly each time.
  std::vector<std::string> left;
  for (int i = 0; i == 0 || (i < 3 && !left.empty()); ++i) {
    left.clear();
    Alive before;
    open();
    close();
    Alive after;
    auto compare = [&](const char* what, size_t then, size_t now) {
      if (now > then) left.push_back(fmt::format("it leaves {} {} behind", now - then, what));
    };
    compare("objects", before.objects, after.objects);
    compare("subscriptions", before.subscriptions, after.subscriptions);
    compare("routines", before.routines, after.routines);
    compare("tweens", before.tweens, after.tweens);
  }
  visit.problems.insert(visit.problems.end(), left.begin(), left.end());
  Log::Unsubscribe(listener);
  return visit;
}

bool Gallery::Show(Application& application, const std::string& folder) {
  std::filesystem::create_directories(folder);
  std::vector<Thumbnail> thumbnails;
  bool clean = true;
  auto shoot = [&](const std::string& name) {
    Pixels picture = application.Picture();
    if (picture.rgba.empty()) return;
    SavePng(picture, folder + "/" + name + ".png");
    thumbnails.push_back({name, Shrink(picture)});
  };
  LogIn(application);
  shoot("MainScene");
  for (auto* screen : Screens()) {
    std::string name(
        screen->name.substr(0, screen->name.size() - std::string_view("Context").size()));
    Visit visit = Open(application, *screen, [&] {
      Pass(application, kShownFrames);
      shoot(name);
    });
    std::printf("%-40s %7.2f ms %3d missing\n", name.c_str(), visit.milliseconds, visit.missing);
    for (auto& each : visit.problems) std::printf("    %s\n", each.c_str());
    clean &= visit.problems.empty();
  }
  std::string sheet = folder + "/all.png";
  if (!thumbnails.empty() && SavePng(DrawSheet(thumbnails), sheet))
    std::printf("%s\n", sheet.c_str());
  return clean;
}

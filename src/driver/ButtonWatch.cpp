#include "driver/ButtonWatch.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <stdexcept>
#include <unordered_map>
#include <utility>

#include "driver/Autopilot.h"
#include "driver/Sight.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/Camera.h"
#include "engine/ui/QuickButton.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "ui/UIContext.h"
#include "ui/UIManager.h"
#include "ui/widgets/ChosenMark.h"

namespace {

constexpr int kTapsWatched = 4;  // for each button; watching takes time
// In seconds after a tap. The game also asks the server for news by itself.
constexpr double kLongestPause = 1.2, kSentWithin = 0.3;

struct Appearance {
  std::unordered_map<int32_t, size_t> nodes;  // what can be seen on each, by its id
  int32_t newestToast = 0;

  // A toast that goes away belongs to an earlier tap.
  bool HasChanged(const Appearance& now) const {
    return now.newestToast > newestToast || now.nodes != nodes;
  }
};

void Mix(size_t& hash, size_t value) { hash = hash * 1009 + value; }

// The digits of a time run on by themselves.
size_t HashOf(const std::string& text) {
  bool isTime = false;
  for (size_t i = 1; i < text.size(); ++i)
    isTime |= std::isdigit(uint8_t(text[i - 1])) &&
              std::string_view(":dhms").find(text[i]) != std::string_view::npos;
  std::string words;
  for (char each : text)
    if (!isTime || !std::isdigit(uint8_t(each))) words += each;
  return std::hash<std::string>()(words);
}

// The fight on the main screen goes on without the player.
bool IsScenery(const Node& node) {
  constexpr std::string_view kScenery[] = {"Fighters", "Drops", "BgCanvas", "Bg2Canvas"};
  return std::ranges::count(kScenery, node.Name()) > 0;
}

void Note(const Node& node, const Node* leftOut, Appearance& seen) {
  for (Node* child : node.Children()) {
    if (!child->ActiveSelf() || child == leftOut || IsScenery(*child)) continue;
    if (child->Name() == "ToastUIView") {
      seen.newestToast = std::max(seen.newestToast, child->InstanceId());
      continue;
    }
    size_t& look = seen.nodes[child->InstanceId()];
    // A button may bring a screen to the front that lay behind others.
    if (child->Get<UIContext>()) Mix(look, size_t(child->Index()));
    if (auto* text = child->Get<Text>()) Mix(look, HashOf(text->GetText()));
    if (auto* image = child->Get<Image>())
      Mix(look, image->Sprite() ? std::hash<std::string>()(image->Sprite()->name) : 0);
    if (auto* toggle = child->Get<Toggle>()) Mix(look, toggle->IsOn());
    if (auto* scroll = child->Get<ScrollView>()) {
      Vec2 place = scroll->Content()->LocalPosition();
      Mix(look, size_t(int64_t(place.x) * 4096 + int64_t(place.y)));
    }
    Note(*child, leftOut, seen);
  }
}

Button* ButtonAt(Vec2 point) {
  Node* node = ControlAt(point);
  Button* button = node ? node->Get<Button>() : nullptr;
  // What covers the screen only keeps touches from what lies below, and the hero's blows show only
  // on the field.
  bool strikes = node && node->Get<QuickButton>();
  return button && !strikes && !CoversScreen(*node) ? button : nullptr;
}

// The mark may be a small sign on the button, or a picture around it.
bool IsCurrentChoice(const Button& button, Vec2 point) {
  bool isMarked = false;
  if (auto* screen = button.node->GetInParents<UIView>())
    screen->node->EachInChildren<ChosenMark>([&](ChosenMark* mark) {
      const Node& sign = *mark->node;
      isMarked |= sign.Active() && (sign.IsUnder(button.node) || ScreenRect(sign).Contains(point));
    });
  return isMarked;
}

// What a touch causes that isn't on the screen.
class Echoes {
 public:
  int sounds = 0, links = 0;
  Echoes() = default;
  Echoes(const Echoes&) = delete;
  ~Echoes() {
    Pressable::PlaySound = playSound;
    Platform::OpenLink = openLink;
  }

 private:
  decltype(Pressable::PlaySound) playSound =
      std::exchange(Pressable::PlaySound, [this](std::string_view) { ++sounds; });
  decltype(Platform::OpenLink) openLink =
      std::exchange(Platform::OpenLink, [this](const std::string&) { ++links; });
};

}  // namespace

void ButtonWatch::Touch(Vec2 at) {
  Ref<Button> button = ButtonAt(at);
  if (!button || IsCurrentChoice(*button, at)) return pilot.Touch(at);
  std::string path = PathOf(*button->node);
  Taps& record = taps[path];
  if (record.watched >= kTapsWatched) return pilot.Touch(at);

  // The main screen's numbers change without the player, so they only count for its own buttons.
  Node* main = Scene::Find("MainScene");
  const Node* leftOut = main && !button->node->IsUnder(main) ? main : nullptr;
  auto look = [leftOut] {
    Appearance seen;
    Note(*Scene::Root(), leftOut, seen);
    return seen;
  };
  auto screens = UIManager::Instance().Contexts();
  Appearance before = look();
  size_t commands = pilot.CountCommands();
  {
    Echoes echoes;
    pilot.Touch(at);
    bool wasReady = echoes.sounds > 0;
    if (!wasReady || echoes.links > 0) return;
  }

  double tapped = Time::Real();
  auto hasActed = [&] {
    bool hasSent = Time::Real() < tapped + kSentWithin && pilot.CountCommands() != commands;
    return !button || button->Waiting() || hasSent || UIManager::Instance().Contexts() != screens ||
           before.HasChanged(look());
  };
  ++record.watched;
  if (pilot.WaitUntil(hasActed, kLongestPause)) return;
  ++record.silent;
  Log::Info("{} does nothing", path);
}

std::vector<std::string> ButtonWatch::FindSilentButtons() const {
  std::vector<std::string> silent;
  for (auto& [path, record] : taps)
    if (record.silent > 2 && record.silent == record.watched) silent.push_back(path);
  return silent;
}

void ButtonWatch::RejectSilentButtons() const {
  auto silent = FindSilentButtons();
  if (!silent.empty())
    throw std::runtime_error(
        fmt::format("these buttons do nothing:\n  {}", fmt::join(silent, "\n  ")));
}

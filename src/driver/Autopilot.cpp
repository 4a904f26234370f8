/*
 * Plays the game by feeding touches, keys and text into Application and running its frames. Input
 * and waits go through Frame, which turns a closed window or a logged error into an exception, so
 * a script stops close to the step that caused it. Standing orders are followed from inside Frame
 * and tap by the same path, so Frame re-enters itself; nextTap, which touches push ahead, holds
 * further orders off meanwhile. The constructor also hooks into the local server and the player's
 * data, to record commands and to know when the state is whole again.
 */
#include "driver/Autopilot.h"

#include <fmt/format.h>

#include <cmath>
#include <filesystem>
#include <stdexcept>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "driver/Application.h"
#include "driver/Differences.h"
#include "driver/LogWatch.h"
#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "engine/base/Calendar.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/render/Picture.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/Toggle.h"
#include "progress/guide/GuideManager.h"
#include "records/Settings.h"
#include "sandbox/Server.h"

namespace {

constexpr double kTapPause = 0.4;  // seconds between any touch and a tap by standing order

// Returns the option's index, or throws.
size_t FindOption(const Dropdown& dropdown, const std::string& option) {
  auto& options = dropdown.Options();
  size_t place = 0;
  // Places count from 1, so of five options "3" gives index 2. A number outside the list goes on
  // to the comparison with the texts.
  if (Utf8::ParseNumber(option, place) && place >= 1 && place <= options.size()) return place - 1;
  for (size_t i = 0; i < options.size(); ++i)
    if (WithoutMarkup(options[i]) == Unquoted(option)) return i;
  throw std::runtime_error(fmt::format("its options are: {}", fmt::join(options, ", ")));
}

}  // namespace

Autopilot::Autopilot(Application& application, LogWatch& log) : application(application), log(log) {
  GuideManager::SkipsTutorials = true;
  // A fresh load of the player's state closes the gaps that faults have left, unless faults are
  // still ordered, when new ones may open.
  stateListener = DataManager::Instance().Loaded.Add([this] { hasGaps = hasRandomFaults; });
  if (auto* server = application.Server())
    server->OnCommand = [this](auto& name, auto& arguments) {
      // The arguments are grouped by command and open to callers through Sent, while the total
      // only grows, so ButtonWatch can compare two totals to learn whether a tap sent something.
      sent[name].push_back(arguments);
      ++commands;
    };
}

Autopilot::~Autopilot() {
  GuideManager::SkipsTutorials = false;
  // This listener and the server's callback hold `this`, so both must go before the object does.
  DataManager::Instance().Loaded.Remove(stateListener);
  if (auto* server = application.Server()) server->OnCommand = nullptr;
}

void Autopilot::StartAs(const std::string& who) {
  if (who != "new" && who != "veteran") throw std::runtime_error("there are new and veteran");
  if (DataManager::Instance().ServerData) throw std::runtime_error("somebody plays already");
  // The server reads the tables, which may still be downloading until the login shows.
  Await([] {
    return WhyUntouchable(FindVisible("OtherAccountBtn") ? "OtherAccountBtn" : "AccountInput");
  });
  if (FindVisible("OtherAccountBtn")) Tap("OtherAccountBtn");
  account = Server().PrepareAccount(who == "new" ? Sandbox::Start::New : Sandbox::Start::Veteran);
  FillLoginForm();
  Tap("LoginBtn");
  Await([] { return WhyUntouchable("ServerMessageBtn"); });
  Tap("ServerMessageBtn");
  Await([] { return WhyHidden("MainScene"); });
  // The first pack and the check-in would cover the main screen, so today's count as seen.
  SettingDataManager::Change([](GameSettingData& settings) {
    settings.FirstPackDay = settings.SevenDaySigninDay = Calendar::Now().Day();
  });
  Wait(0.1);  // for the answers to what the main scene asks first
}

// The login form must be showing already, since nothing here waits for it. Before the first
// StartAs the account is "visitor".
void Autopilot::FillLoginForm() {
  FindVisible("AccountInput")->Get<TextInput>()->SetText(account);
  FindVisible("AgreeCheckbox")->Get<Toggle>()->SetOn(true);
}

// Orders come last, so a frame that closed the window or logged an error throws before another tap
// can blur the cause.
void Autopilot::Frame() {
  application.Frame();
  if (application.Closed()) throw std::runtime_error("the window was closed");
  ThrowIfErrorLogged();
  if (!orders.empty() && Time::Real() >= nextTap) FollowStandingOrders();
}

// The condition never holds, so the whole time passes. Zero or negative seconds run no frame, on
// which TouchHastily relies.
void Autopilot::Wait(double seconds) {
  WaitUntil([] { return false; }, seconds);
}

// The condition is tested before the first frame, so one that holds already costs none, and before
// the time limit, so one that comes true in the last frame still counts. Six frames of 1/60 s may
// add up to slightly less than 0.1 s; without the tiny amount taken off, Wait(0.1) could run a
// seventh.
bool Autopilot::WaitUntil(const std::function<bool()>& condition, double seconds) {
  // The lengths of frames add up with small rounding errors.
  for (double end = Time::Real() + seconds - 1e-6; !condition(); Frame())
    if (Time::Real() >= end) return false;
  return true;
}

void Autopilot::Await(const std::function<std::string()>& problem, double seconds) {
  std::string last;
  if (!WaitUntil([&] { return (last = problem()).empty(); }, seconds))
    throw std::runtime_error(fmt::format("in vain for {} s: {}", seconds, last));
}

void Autopilot::ThrowIfErrorLogged() {
  auto errors = log.TakeErrors();
  if (!errors.empty()) throw std::runtime_error("the log has an error: " + errors[0]);
}

void Autopilot::CheckDots() {
  // The dots of a new feature come once it has been announced.
  if (!watchesDots || hasGaps || GuideManager::IsGuiding()) return;
  auto wrong = FindWrongDots();
  for (auto& dot : Cues::FindLitDots(*Scene::Root()))
    if (Cues::IsGreyButton(*dot.control)) wrong.push_back("one is lit on the grey " + dot.path);
  if (!wrong.empty()) Log::Error("red dots are wrong: {}", fmt::join(wrong, ", "));
}

void Autopilot::SetRandomFaults(bool areOrdered) {
  hasRandomFaults = areOrdered;
  // Switching the faults off leaves hasGaps set: what was lost stays lost until the constructor's
  // listener sees a fresh load.
  hasGaps |= areOrdered;
}

void Autopilot::Send(InputEvent event) {
  // The maximum keeps a later time that a long press has set. The frame below therefore starts no
  // standing order between two events of one gesture.
  nextTap = std::max(nextTap, Time::Real() + kTapPause);
  application.Send(std::move(event));
  Frame();
}

void Autopilot::Touch(Vec2 at, double seconds) {
  if (haste.pause > 0) return TouchHastily(at, seconds);
  while (Pointer::IsStrayTap(at)) {
    // Without this, a standing order could tap during the wait and change what lies at the point.
    nextTap = Time::Real() + kTapPause;
    Frame();
  }
  Press(at, seconds);
}

// Logs what the later touches press in place of the control that was meant.
void Autopilot::TouchHastily(Vec2 at, double seconds) {
  constexpr int kTouches = 3;
  Node* meant = ControlAt(at);
  // Kept as text, because the first touch may destroy the node or put another in its place.
  std::string path = meant ? PathOf(*meant) : "";
  for (int count = 1; count <= kTouches; ++count) {
    // The pause runs from start to start: if it is 0.2 s and the touch took 0.05 s, the Wait below
    // lasts 0.15 s. After a touch longer than the pause it returns at once.
    double next = Time::Real() + haste.pause;
    Vec2 slip{Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f)};
    Vec2 place = at + slip * haste.tremble;
    Node* hit = ControlAt(place);
    if (hit && PathOf(*hit) != path && !Pointer::IsStrayTap(place))
      Log::Info("touch {} hits {}", count, PathOf(*hit));
    Press(place, seconds);
    if (count < kTouches) Wait(next - Time::Real());
  }
}

void Autopilot::Press(Vec2 at, double seconds) {
  Send({.kind = InputEvent::Kind::Down, .position = at});
  // Adds the time of holding: a press of 2 s that starts at 10.0 moves nextTap from 10.4 to 12.4,
  // past the moment when the finger lifts.
  nextTap += seconds;
  Wait(seconds);
  Send({.kind = InputEvent::Kind::Up, .position = at});
}

void Autopilot::Drag(Vec2 from, Vec2 way) {
  constexpr int kMoves = 12;
  Send({.kind = InputEvent::Kind::Down, .position = from});
  // Each move takes a frame, so a way of 240 units passes in steps of 20. The last move reaches
  // the goal, and lifting the finger adds no movement.
  for (int i = 1; i <= kMoves; ++i)
    Send({.kind = InputEvent::Kind::Move, .position = from + way * (float(i) / kMoves)});
  Send({.kind = InputEvent::Kind::Up, .position = from + way});
}

void Autopilot::Pinch(Vec2 middle, float ratio) {
  constexpr int kMoves = 12;
  constexpr float kWidestReach = 240;
  // Neither finger goes further than 240 units from the middle: a ratio of 2 leads from 120 to
  // 240, and 0.5 from 240 to 120. The ratio must be above zero.
  float first = ratio > 1 ? kWidestReach / ratio : kWidestReach;
  auto sendBoth = [&](InputEvent::Kind kind, float share) {
    Vec2 reach{0, first * std::pow(ratio, share)};
    // This only queues the first finger's event; the second one's Send runs the frame, so both
    // fingers move in the same frame.
    application.Send({.kind = kind, .position = middle + reach});
    Send({.kind = kind, .finger = 1, .position = middle - reach});
  };
  sendBoth(InputEvent::Kind::Down, 0);
  for (int i = 1; i <= kMoves; ++i) sendBoth(InputEvent::Kind::Move, float(i) / kMoves);
  sendBoth(InputEvent::Kind::Up, 1);
}

void Autopilot::Tap(const std::string& target, int place) {
  Vec2 at = TouchPoint(target, place);
  // What has just opened moves while it takes no touch yet, and an hourglass may cover it
  // meanwhile.
  constexpr double kLongestCover = 5;
  auto isReady = [&] {
    nextTap = Time::Real() + kTapPause;
    if (!WhyUntouchable(target).empty()) return false;
    // The target may have moved since the last frame, so its point is taken anew.
    at = TouchPoint(target, place);
    return !Pointer::IsStrayTap(at);
  };
  if (Pointer::IsStrayTap(at)) WaitUntil(isReady, kLongestCover);
  Touch(at);
}

void Autopilot::Type(std::string_view text) {
  // Each round handles one line: "a\nb" sends "a" and Enter, drops two characters, then sends "b"
  // without Enter. An empty line sends Enter alone.
  while (!text.empty()) {
    size_t end = std::min(text.find('\n'), text.size());
    if (end > 0) Send({.kind = InputEvent::Kind::Text, .text = std::string(text.substr(0, end))});
    if (end < text.size()) Send({.kind = InputEvent::Kind::KeyDown, .key = Key::Enter});
    text.remove_prefix(std::min(end + 1, text.size()));
  }
}

void Autopilot::Choose(const std::string& target, const std::string& option) {
  Node* field = FindTouchable(target);
  auto* dropdown = field->GetInChildren<Dropdown>();
  if (!dropdown) throw std::runtime_error("it is no drop-down");
  // Looked up before the tap, so a wrong option throws while the list is still closed.
  size_t index = FindOption(*dropdown, option);
  Tap(target);
  Node* list = Scene::Find("Options");
  if (!list) throw std::runtime_error("it doesn't open");
  std::vector<Ref<Node>> rows;
  list->EachInChildren<Toggle>([&](Toggle* row) {
    if (row->Active()) rows.push_back(row->node);
  });
  // At this position of the list the row lies within its window.
  if (auto* scroll = list->GetInChildren<ScrollView>(); scroll && rows.size() > 1)
    scroll->SetPosition(1, 1 - float(index) / float(rows.size() - 1));
  // The rows need a frame to follow the new position before their areas are measured. For the
  // third of five rows the position is 1 - 2/4 = 0.5.
  Frame();
  Touch(Sight(*rows.at(index)).area.Center());
}

void Autopilot::AlwaysTap(const std::string& target, const std::string& condition) {
  orders.push_back({target, condition});
}

// Drops every order for the target, whatever its condition.
void Autopilot::NeverTap(const std::string& target) {
  std::erase_if(orders, [&](auto& order) { return order.target == target; });
}

// There is only one finger, so the earliest order that can be followed wins.
void Autopilot::FollowStandingOrders() {
  // Set before the search, so that a vain one isn't repeated in each frame, and the frames that
  // Tap runs don't come back here.
  nextTap = Time::Real() + kTapPause;
  for (auto& [target, condition] : orders)
    if ((condition.empty() || FindVisible(condition)) && WhyUntouchable(target).empty())
      return Tap(target);
}

void Autopilot::SavePicture(const std::string& file) {
  if (!writesFiles) return;
  auto folder = std::filesystem::path(file).parent_path();
  if (!folder.empty()) std::filesystem::create_directories(folder);
  Pixels picture = application.TakePicture();
  if (picture.rgba.empty()) throw std::runtime_error("no picture");
  if (!SavePng(picture, file)) throw std::runtime_error("the file can't be written");
  std::printf("%s\n", file.c_str());
}

Sandbox::Server& Autopilot::Server() const {
  if (!application.Server()) throw std::runtime_error("this needs the local server");
  return *application.Server();
}

Sandbox::Player& Autopilot::PlayerOnServer() const { return Server().LoggedInPlayer(); }

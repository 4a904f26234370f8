#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <limits>
#include <map>
#include <set>

#include "data/SettingDataManager.h"
#include "driver/Sight.h"
#include "driver/guided/Cues.h"
#include "engine/base/Acting.h"
#include "engine/base/EventBus.h"
#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Toggle.h"
#include "foundation/GameEventDef.h"
#include "foundation/config/Props.h"
#include "records/Player.h"
#include "sandbox/Server.h"
#include "tests/driver/EveryControl.h"
#include "ui/common/CommonAlertUIView.h"

// Whoever presses a button once, and taps on there without looking, pays gems and star diamonds
// only for what he has pressed first.

namespace {

// A button and what it says, without numbers.
std::string DescribeControlAt(Vec2 place) {
  Node* control = Pointer::ControlAt(place);
  if (!control) return "nothing";
  std::string words = TextOn(*control);
  std::erase_if(words, [](char each) { return each >= '0' && each <= '9'; });
  std::ranges::replace(words, '\n', ' ');
  return fmt::format("{} '{}'", PathOf(*control), words);
}

// Returns the key under which the player may silence the question that is open, if any.
std::string FindSilenceKey(const UIContext* screen) {
  struct Question : CommonAlertUIView {
    static const std::string& KeyOf(const CommonAlertUIView& view) {
      return (view.*&Question::alert).saveKey;
    }
  };
  auto* view = screen ? dynamic_cast<CommonAlertUIView*>(screen->GetView()) : nullptr;
  return view ? Question::KeyOf(*view) : "";
}

// Notes what is paid, by which tap, and with which command.
class PaymentWatch {
 public:
  struct Payment {
    double tapTime;
    int64_t sum;
    std::string command;
  };
  std::vector<Payment> payments;

  bool HasSeenCommands() const { return !commands.empty(); }

  explicit PaymentWatch(GameTest& test) : test(test), before(test.Pilot().Server().OnCommand) {
    Compare();
    test.Pilot().Server().OnCommand = [this](auto& name, auto& arguments) {
      commands.push_back({name + " " + arguments, Count(this->test.Server())});
      before(name, arguments);
    };
    handle = Events.Register(GameEventDef::EVNET_UPDATE_ASSETS, [this] { Compare(); });
  }
  ~PaymentWatch() {
    handle.Unregister();
    test.Pilot().Server().OnCommand = before;
  }

 private:
  using Stock = std::array<int64_t, 2>;
  struct Command {
    std::string text;
    Stock before;
  };
  static Stock Count(const GamePlayerData& player) {
    auto& owned = player.GameData->Asserts;
    return {owned.Get(Props::Gems), owned.Get(Props::StarDiamonds)};
  }

  void Compare() {
    Stock now = Count(GameTest::Client()), last = std::exchange(owned, now);
    for (size_t i = 0; i < now.size(); ++i) {
      if (now[i] >= last[i]) continue;
      auto paid = std::find_if(commands.rbegin(), commands.rend(),
                               [&](const Command& each) { return each.before[i] > now[i]; });
      payments.push_back({Acting::Now().time, last[i] - now[i],
                          paid == commands.rend() ? "no command" : paid->text});
    }
  }

  GameTest& test;
  std::function<void(const std::string&, const std::string&)> before;
  EventBus::Handle handle;
  std::vector<Command> commands;
  Stock owned{};
};

struct Habit {
  const char* description;
  double pace;                       // seconds from tap to tap
  float tremble;                     // in units to each side: 17 are a millimetre
  int fewestPictures, mostPictures;  // that his phone shows in a second
};
constexpr Habit kHabits[] = {
    {"each 0.35 s with a thumb that strays by 3 mm", 0.35, 50, 30, 30},
    {"each 0.5 s with a steady thumb", 0.5, 20, 30, 30},
    {"each 0.6 s at 10 to 20 uneven pictures a second", 0.6, 20, 10, 20},
};

struct CarelessFingerLongTest : EveryControlTest {
  static inline std::map<const Habit*, int64_t> lost;  // on all screens
  const Habit* habit = nullptr;
  std::set<std::string> questions;        // that he has met, and can silence
  std::map<std::string, int64_t> losses;  // by what has paid them

  static void TearDownTestSuite() {
    for (auto& each : kHabits)
      std::printf("A careless finger has lost %lld gems and star diamonds by tapping %s\n",
                  (long long)lost[&each], each.description);
  }

  // Stops at the last picture before `time`. The next frame ends after it.
  void PassUpTo(double time) {
    for (;; App().Frame()) {
      int perSecond = Random::Range(habit->fewestPictures, habit->mostPictures + 1);
      App().SetFramesPerSecond(perSecond);
      if (Time::Real() + 1.0 / perSecond >= time) return;
    }
  }

  void TapOn(Node& control, bool isSilent) {
    constexpr double kSeconds = 10, kLeastSeconds = 3;
    constexpr float kUnevenness = 0.08f;
    App().SetFramesPerSecond(habit->mostPictures);
    Pointer::Reset();  // what he has paid for long ago
    ++taps;
    if (control.Get<Toggle>()) openPage = PathOf(control);
    for (auto& each : questions)
      if (isSilent && !SettingDataManager::IsSilenced(each))
        SettingDataManager::Silence(each, std::numeric_limits<int64_t>::max());
    Vec2 place = *Cues::FindPointToTap(control);
    const double begin = Time::Real();
    const std::string first = DescribeControlAt(place);
    std::map<double, std::string> pressed{{begin, first}};  // by the times of the taps
    PaymentWatch watch(*this);
    Pilot().Touch(place);
    // Where nothing comes of the first taps, nothing will.
    auto isIdle = [&] {
      return Time::Real() > begin + kLeastSeconds && !watch.HasSeenCommands() &&
             std::ranges::all_of(pressed, [&](auto& each) { return each.second == first; });
    };
    for (double time = Time::Real(); time < begin + kSeconds && !isIdle(); App().Frame()) {
      time += habit->pace + Random::Range(-kUnevenness, kUnevenness);
      PassUpTo(time);
      if (auto key = FindSilenceKey(TopScreen()); !key.empty()) questions.insert(key);
      Vec2 slip = Vec2{Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f)} * habit->tremble;
      pressed[Time::Real()] = DescribeControlAt(place + slip);
      TapNow(place + slip, time);
    }
    Pass(kReplySeconds);
    std::string how =
        fmt::format("{}, {}{}", first, habit->description, isSilent ? ", silenced" : "");
    AddLosses(watch.payments, pressed, how);
  }

  void AddLosses(const std::vector<PaymentWatch::Payment>& payments,
                 const std::map<double, std::string>& pressed, const std::string& burst) {
    std::set<std::string> wanted;  // the commands that the first tap has paid for
    for (auto& [time, sum, command] : payments) {
      auto next = pressed.upper_bound(time);
      std::string payer = next == pressed.begin() ? "no tap" : std::prev(next)->second;
      if (next == std::next(pressed.begin())) wanted.insert(command);
      if (payer == pressed.begin()->second && wanted.contains(command)) continue;
      lost[habit] += sum;
      losses[fmt::format("{}: {} by {}", burst, command, payer)] += sum;
    }
  }
};

TEST_P(CarelessFingerLongTest, PaysOnlyForWhatItHasPressedFirst) {
  for (bool isSilent : {false, true}) {
    if (isSilent && questions.empty()) break;
    for (auto& each : kHabits) {
      habit = &each;
      TapThroughSamples([=, this](Node& control) { TapOn(control, isSilent); });
    }
  }
  for (auto& [cause, sum] : losses) ADD_FAILURE() << sum << " are lost on " << cause;
}

FOR_EVERY_SCREEN(CarelessFingerLongTest);

}  // namespace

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

struct CarelessFingerLongTest : EveryControlTest {
  static inline int64_t lost = 0;         // on all screens
  std::set<std::string> questions;        // that he has met, and can silence
  std::map<std::string, int64_t> losses;  // by what has paid them

  static void TearDownTestSuite() {
    std::printf("A careless finger has lost %lld gems and star diamonds\n", (long long)lost);
  }

  void TapOn(Node& control, double pace, bool isSilent) {
    constexpr double kSeconds = 10, kLeastSeconds = 3;
    constexpr int kFramesPerSecond = 30;  // to save time
    constexpr float kTremble = 20;        // a good millimetre
    constexpr float kUnevenness = 0.08f, kHalfFrame = 0.5f / kFramesPerSecond;
    App().SetFramesPerSecond(kFramesPerSecond);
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
    while (Time::Real() < begin + kSeconds && !isIdle()) {
      Pass(pace + Random::Range(-kUnevenness, kUnevenness) - kHalfFrame);
      if (auto key = FindSilenceKey(TopScreen()); !key.empty()) questions.insert(key);
      Vec2 slip{Random::Range(-kTremble, kTremble), Random::Range(-kTremble, kTremble)};
      pressed[Time::Real()] = DescribeControlAt(place + slip);
      TapNow(place + slip);
    }
    Pass(kReplySeconds);
    std::string how = fmt::format("{}, each {} s{}", first, pace, isSilent ? ", silenced" : "");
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
      lost += sum;
      losses[fmt::format("{}: {} by {}", burst, command, payer)] += sum;
    }
  }
};

TEST_P(CarelessFingerLongTest, PaysOnlyForWhatItHasPressedFirst) {
  for (bool isSilent : {false, true}) {
    if (isSilent && questions.empty()) break;
    for (double pace : {0.35, 0.5, 0.6})
      TapThroughSamples([=, this](Node& control) { TapOn(control, pace, isSilent); });
  }
  for (auto& [cause, sum] : losses) ADD_FAILURE() << sum << " are lost on " << cause;
}

FOR_EVERY_SCREEN(CarelessFingerLongTest);

}  // namespace

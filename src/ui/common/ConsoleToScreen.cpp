#include <fmt/format.h>

#include <deque>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

namespace {

constexpr size_t kLines = 50, kLineLength = 120;
constexpr Color kSlow = Color::Hex(0xFF0000), kFair = Color::Hex(0xFFEB04),
                kSmooth = Color::Hex(0x00FF00);

// The end of the log and the frame rate over everything else, to find faults on a phone. It
// listens to the operations OpenLog and CloseLog.
class ConsoleToScreen : public ElementHost {
  COMPONENT(ConsoleToScreen, ElementHost)
 public:
  bool Invoke(std::string_view operation, std::string_view) override {
    if (operation != "OpenLog" && operation != "CloseLog") return false;
    panel->SetActive(operation == "OpenLog");
    return true;
  }

 protected:
  void OnActivate() override {
    listener = Log::Subscribe([this](LogLevel, const std::string& message) { Add(message); });
  }
  void OnDeactivate() override { Log::Unsubscribe(listener); }

  void OnFrame() override {
    if (!panel->Active()) return;
    frameTime += (Time::RealDelta() - frameTime) * 0.1f;
    float frames = frameTime > 0 ? 1 / frameTime : 0;
    rate->SetText(Format("{0:0.} FPS  {1:0.0} MS", frames, frameTime * 1000));
    rate->SetColor(frames < 10 ? kSlow : frames < 28 ? kFair : kSmooth);
    log->SetText(fmt::format("{}", fmt::join(lines, "\n")));
  }

 private:
  void Add(const std::string& message) {
    for (auto line : Utf8::Split(message, '\n')) {
      for (; !line.empty(); line.remove_prefix(lines.back().size()))
        lines.emplace_back(Utf8::Head16(line, kLineLength));
    }
    while (lines.size() > kLines) lines.pop_front();
  }

  Element<Node> panel{this, "panel"};
  Element<Text> rate{this, "rate"}, log{this, "log"};
  std::deque<std::string> lines;
  float frameTime = 0;
  int listener = 0;
};

}  // namespace

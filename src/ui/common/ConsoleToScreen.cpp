/*
 * Holds two displays for debugging: the smoothed frame rate, and the latest lines of the log.
 * ConsoleToScreen listens to the log while it is active and stores messages as short lines even
 * when its panel is hidden, but builds the text only in frames where the panel is shown.
 * ShowLogConsole finds it by the name of its node and switches the panel, or does nothing if there
 * is no such node.
 */
#include "ui/common/ConsoleToScreen.h"

#include <fmt/format.h>

#include <deque>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Element.h"
#include "engine/ui/Text.h"

namespace {

constexpr size_t kMaxLines = 50, kMaxLineLength = 120;
constexpr Color kSlow = Color::Hex(0xFF0000), kFair = Color::Hex(0xFFEB04),
                kSmooth = Color::Hex(0x00FF00);

// Shows the frame rate and the frame time, smoothed.
class DebugSystemStatas : public ElementHost {
  COMPONENT(DebugSystemStatas, ElementHost)
 protected:
  void OnFrame() override {
    // Each frame moves the mean a tenth of the way: from 20 ms, one frame of 120 ms brings it to
    // 30 ms. It starts at 0, so the rate reads too high during the first frames.
    frameTime += (Time::RealDelta() - frameTime) * 0.1f;
    float rate = frameTime > 0 ? 1 / frameTime : 0;
    fpsText->SetText(Format("{0:0.} FPS", rate));
    fpsText->SetColor(rate < 10 ? kSlow : rate < 28 ? kFair : kSmooth);
    msText->SetText(Format("{0:0.0} MS", frameTime * 1000));
  }

 private:
  Element<Text> fpsText{this, "fpsText"}, msText{this, "msText"};
  float frameTime = 0;
};
COMPONENT_SOURCE(DebugSystemStatas)

class ConsoleToScreen : public ElementHost {
  COMPONENT(ConsoleToScreen, ElementHost)
 public:
  void Show(bool isShown) { panel->SetActive(isShown); }

 protected:
  void OnActivate() override {
    listener =
        Log::Subscribe([this](LogLevel, const std::string& message) { AddMessage(message); });
  }
  void OnDeactivate() override { Log::Unsubscribe(listener); }

  void OnFrame() override {
    if (panel->Active()) log->SetText(fmt::format("{}", fmt::join(lines, "\n")));
  }

 private:
  void AddMessage(const std::string& message) {
    for (auto line : Utf8::Split(message, '\n')) {
      // The body runs at least once, so an empty line in a message stays an empty line on the
      // screen.
      do {
        lines.emplace_back(Utf8::Head16(line, kMaxLineLength));
        // Drops exactly the bytes that were stored, as their number may differ from
        // kMaxLineLength.
        line.remove_prefix(lines.back().size());
      } while (!line.empty());
    }
    while (lines.size() > kMaxLines) lines.pop_front();
  }

  Element<Node> panel{this, "panel"};
  Element<Text> log{this, "log"};
  std::deque<std::string> lines;
  int listener = 0;
};
COMPONENT_SOURCE(ConsoleToScreen)

}  // namespace

void ShowLogConsole(bool isShown) {
  if (Node* console = Scene::Find("ConsoleToScreen"))
    console->GetInChildren<ConsoleToScreen>()->Show(isShown);
}

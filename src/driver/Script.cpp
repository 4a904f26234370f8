#include "driver/Script.h"

#include <SDL_keycode.h>
#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <stdexcept>

#include "driver/Application.h"
#include "driver/Sight.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/base/Utf8.h"
#include "engine/render/Picture.h"
#include "engine/scene/Node.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Graphic.h"
#include "sandbox/Server.h"
#include "ui/UIManager.h"

namespace {

using Words = std::vector<std::string>;
using Input = InputEvent::Kind;
using Failure = std::runtime_error;

constexpr double kPatience = 30;
constexpr double kTapPause = 0.4;  // before a standing order is followed

double Number(const std::string& word) {
  double number = 0;
  Utf8::ParseNumber(word, number);
  return number;
}

std::string Unquoted(const std::string& word) {
  std::string text;
  return word.starts_with('"') && Json::Read(word, text) ? text : word;
}

// The node that a touch of this one reaches.
const Node* Receiver(const Node* node) {
  using Hook = ComponentClass::Hook;
  for (; node; node = node->Parent())
    for (auto* each : node->Components())
      if (each->Active() && each->Class().Has(Hook::Click | Hook::Down | Hook::Drag)) return node;
  return nullptr;
}

std::ofstream Create(const std::string& path) {
  auto folder = std::filesystem::path(path).parent_path();
  if (!folder.empty()) std::filesystem::create_directories(folder);
  std::ofstream file(path);
  if (!file) throw Failure("the file can't be written");
  return file;
}

}  // namespace

// Words in capitals stand for what a script puts there; SECONDS, DX and DY are numbers.
struct Script::Form {
  std::string_view usage;
  void (Player::*run)(const Words&);

  // False when the words don't fit; leaves those that the script chose.
  bool Take(Words& words) const {
    Words chosen;
    size_t next = 0;
    bool optional = false, fits = true;
    for (auto part : Utf8::Split(usage, ' ')) {
      optional |= part.starts_with('[');
      bool rest = part.find("...") != part.npos, fixed = part[0] >= 'a';
      if (next == words.size()) {
        fits &= optional || rest;
        continue;
      }
      if (fixed) {
        fits &= words[next++] == part;
        continue;
      }
      for (size_t end = rest ? words.size() : next + 1; next < end; ++next) {
        bool number = part.find("SECONDS") != part.npos || part == "DX" || part == "DY";
        double ignored;
        fits &= !number || Utf8::ParseNumber(words[next], ignored);
        chosen.push_back(rest ? words[next] : Unquoted(words[next]));
      }
    }
    if (!fits || next < words.size()) return false;
    words = std::move(chosen);
    return true;
  }
};

class Script::Player {
 public:
  Player(const Script& script, Application& application) : application(application) {
    for (auto& step : script.steps)
      if (step.form->run == &Player::ExpectLog) expected.push_back(step.words[0]);
    listener = Log::Subscribe([this](LogLevel level, const std::string& line) {
      log.push_back(line);
      auto foreseen = [&](auto& text) { return line.find(text) != line.npos; };
      if (level == LogLevel::Error && mistake.empty() && std::ranges::none_of(expected, foreseen))
        mistake = line;
    });
    if (auto* server = application.Server())
      server->OnCommand = [this](auto& name, auto& arguments) { sent[name] = arguments; };
  }
  ~Player() {
    Log::Unsubscribe(listener);
    if (auto* server = application.Server()) server->OnCommand = nullptr;
  }

  void Do(const Step& step) {
    (this->*step.form->run)(step.words);
    Check();
  }

  void Wait(const Words& words) { Pass(Number(words[0])); }
  void Until(const Words& words) {
    Await(
        words, [&] { return Visible(words[0]) != nullptr; }, [&] { return WhyHidden(words[0]); });
  }
  void Gone(const Words& words) {
    Await(
        words, [&] { return !Visible(words[0]); }, [] { return "it is still there"; });
  }

  void Tap(const Words& words) { Hold({words[0], "0"}); }
  void Hold(const Words& words) { Touch(Reach(words[0]), Number(words[1])); }
  void AlwaysTap(const Words& words) { orders.push_back(words); }
  void NeverTap(const Words& words) {
    std::erase_if(orders, [&](auto& order) { return order[0] == words[0]; });
  }
  void Drag(const Words& words) {
    constexpr int kMoves = 12;
    Vec2 from = Reach(words[0]), way{float(Number(words[1])), float(Number(words[2]))};
    Send({.kind = Input::Down, .position = from});
    for (int i = 1; i <= kMoves; ++i)
      Send({.kind = Input::Move, .position = from + way * (float(i) / kMoves)});
    Send({.kind = Input::Up, .position = from + way});
  }
  void Type(const Words& words) {
    Tap(words);
    for (std::string_view rest = words[1]; !rest.empty();) {
      size_t end = std::min(rest.find('\n'), rest.size());
      if (end > 0) Send({.kind = Input::Text, .text = std::string(rest.substr(0, end))});
      if (end < rest.size()) Send({.kind = Input::KeyDown, .key = SDLK_RETURN});
      rest.remove_prefix(std::min(end + 1, rest.size()));
    }
  }

  void Open(const Words& words) {
    if (!UIManager::Exists(words[0])) throw Failure("there is no such screen");
    UIManager::Instance().OpenScreen(words[0], ReadArguments({words.begin() + 1, words.end()}));
  }

  void Expect(const Words& words) {
    Node* first = nullptr;
    for (Node* each : FindNodes(words[0])) {
      if (Sight(*each).hidden) continue;
      if (TextOn(*each).find(words[1]) != std::string::npos) return;
      if (!first) first = each;
    }
    if (!first) throw Failure(WhyHidden(words[0]));
    throw Failure(fmt::format("it says \"{}\"", TextOn(*first)));
  }
  void ExpectLog(const Words& words) {
    for (auto& line : log)
      if (line.find(words[0]) != line.npos) return;
    throw Failure("the log has no such line");
  }

  // The server hears of a packet some frames after it was sent.
  void ExpectSent(const Words& words) {
    Server();
    auto arrived = [&] {
      auto found = sent.find(words[0]);
      return found != sent.end() && (words.size() == 1 || found->second == words[1]);
    };
    Await({"", "1"}, arrived, [&] {
      return sent.contains(words[0]) ? "it was sent with \"" + sent[words[0]] + "\""
                                     : "it wasn't sent";
    });
  }
  void Fault(const Words& words) { Server().Fault(fmt::format("{}", fmt::join(words, " "))); }

  void Shot(const Words& words) {
    Create(words[0]);
    Pixels picture = application.Picture();
    if (picture.rgba.empty() || !SavePng(picture, words[0])) throw Failure("no picture");
    std::printf("%s\n", words[0].c_str());
  }
  void Tree(const Words& words) { Create(words[0]) << DescribeScene(); }

 private:
  void Check() {
    if (!mistake.empty()) throw Failure("the log has an error: " + mistake);
  }
  void Frame() {
    application.Frame();
    if (application.Closed()) throw Failure("the window was closed");
    Check();
    if (Time::Real() >= nextTap) Obey();
  }
  // There is one finger, and earlier orders come first.
  void Obey() {
    nextTap = Time::Real() + kTapPause;
    for (auto& order : orders) {
      Vec2 at;
      if ((order.size() == 1 || Visible(order[1])) && Obstacle(order[0], at).empty())
        return Touch(at, 0);
    }
  }
  void Pass(double seconds) {
    // Frames add up with rounding errors far below a frame's length.
    for (double end = Time::Real() + seconds - 1e-6; Time::Real() < end;) Frame();
  }
  void Touch(Vec2 at, double seconds) {
    Send({.kind = Input::Down, .position = at});
    nextTap += seconds;
    Pass(seconds);
    Send({.kind = Input::Up, .position = at});
  }
  void Send(InputEvent event) {
    nextTap = std::max(nextTap, Time::Real() + kTapPause);
    application.Send(std::move(event));
    Frame();
  }

  Sandbox::Server& Server() {
    if (!application.Server()) throw Failure("only the local server can tell and obey");
    return *application.Server();
  }

  template <class Done, class Why>
  void Await(const Words& words, Done done, Why why) {
    double patience = words.size() > 1 ? Number(words[1]) : kPatience;
    for (double end = Time::Real() + patience; !done(); Frame())
      if (Time::Real() >= end) throw Failure(fmt::format("in vain for {} s: {}", patience, why()));
  }

  static Node* Visible(const std::string& name) {
    for (Node* each : FindNodes(name))
      if (!Sight(*each).hidden) return each;
    return nullptr;
  }
  static std::string WhyHidden(const std::string& name) {
    auto nodes = FindNodes(name);
    return nodes.empty() ? "there is no such node" : Sight(*nodes[0]).hidden;
  }

  // Where a finger would touch a node of this name.
  static Vec2 Reach(const std::string& name) {
    Vec2 at;
    if (auto obstacle = Obstacle(name, at); !obstacle.empty()) throw Failure(obstacle);
    return at;
  }
  // Why it can't; nothing when it can.
  static std::string Obstacle(const std::string& name, Vec2& at) {
    std::string covered;
    for (Node* each : FindNodes(name)) {
      Sight sight(*each);
      if (sight.hidden) continue;
      at = sight.area.Center();
      Graphic* hit = Display::Touched(at);
      if (!hit || hit->node->IsUnder(each)) return "";
      if (auto* receiver = Receiver(each); receiver && receiver == Receiver(hit->node)) return "";
      if (covered.empty()) covered = PathOf(*hit->node) + " would be touched instead";
    }
    return covered.empty() ? WhyHidden(name) : covered;
  }

  Application& application;
  int listener;
  Words log, expected;
  std::map<std::string, std::string> sent;  // the last arguments of each command
  std::string mistake;
  std::vector<Words> orders;  // what to tap, and perhaps only while something else is visible
  double nextTap = 0;
};

const std::vector<Script::Form> Script::forms = {
    {"wait SECONDS", &Player::Wait},
    {"until NODE [SECONDS]", &Player::Until},
    {"gone NODE [SECONDS]", &Player::Gone},
    {"tap NODE", &Player::Tap},
    {"always tap NODE", &Player::AlwaysTap},
    {"always tap NODE while NODE", &Player::AlwaysTap},
    {"never tap NODE", &Player::NeverTap},
    {"hold NODE SECONDS", &Player::Hold},
    {"drag NODE DX DY", &Player::Drag},
    {"type NODE TEXT", &Player::Type},
    {"open CLASS ARGUMENTS...", &Player::Open},
    {"expect sent COMMAND [PARAM]", &Player::ExpectSent},
    {"expect log TEXT", &Player::ExpectLog},
    {"expect NODE TEXT", &Player::Expect},
    {"server FAULT...", &Player::Fault},
    {"shot FILE", &Player::Shot},
    {"tree FILE", &Player::Tree},
};

std::string Script::Usage() {
  std::string lines;
  for (auto& form : forms) lines += fmt::format("  {}\n", form.usage);
  return lines;
}

Script::Script(std::string name, std::string_view text) {
  int number = 0;
  for (auto line : Utf8::Split(text, '\n')) {
    std::string place = fmt::format("{}:{}: {}", name, ++number, Utf8::Trim(line));
    try {
      Words words = SplitValues(line);
      if (words.empty()) continue;
      std::string known;
      auto fits = [&](const Form& form) {
        if (form.usage.starts_with(words[0] + " ")) known += fmt::format("\n  {}", form.usage);
        return form.Take(words);
      };
      auto form = std::ranges::find_if(forms, fits);
      if (form == forms.end())
        throw Failure(known.empty() ? "there is no such step" : "it should read" + known);
      steps.push_back({place, &*form, std::move(words)});
    } catch (const Failure& failure) {
      throw Failure(fmt::format("{}: {}", place, failure.what()));
    }
  }
}

void Script::Play(Application& application) const {
  Player player(*this, application);
  player.Wait({"0.1"});  // the first frame loads the first scene
  for (auto& step : steps) {
    try {
      player.Do(step);
    } catch (const std::exception& failure) {
      throw Failure(fmt::format("{}: {}", step.place, failure.what()));
    }
  }
}

Arguments ReadArguments(const std::vector<std::string>& values) {
  Arguments arguments;
  for (auto& each : values) arguments.Add(Arguments::Json{each});
  return arguments;
}

std::vector<std::string> SplitValues(std::string_view text) {
  Words values;
  std::string value;
  int depth = 0;
  bool quoted = false;
  for (size_t i = 0; i < text.size(); ++i) {
    char each = text[i];
    if (quoted) {
      if (each == '\\' && i + 1 < text.size())
        value += text[i++];
      else
        quoted = each != '"';
    } else if (depth == 0 && (each == ',' || isspace(uint8_t(each)))) {
      if (!value.empty()) values.push_back(std::exchange(value, {}));
      continue;
    } else if (value.empty() && each == '#') {
      break;
    } else {
      quoted = each == '"';
      depth += each == '[' || each == '{';
      depth -= each == ']' || each == '}';
    }
    value += text[i];
  }
  if (quoted || depth != 0) throw Failure("a quote or a bracket is left open");
  if (!value.empty()) values.push_back(value);
  return values;
}

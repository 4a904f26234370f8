#include "driver/Script.h"

#include <fmt/format.h>

#include <optional>
#include <stdexcept>

#include "driver/Autopilot.h"
#include "driver/LogWatch.h"
#include "driver/Sight.h"
#include "engine/base/Files.h"
#include "engine/base/Utf8.h"
#include "engine/json/Json.h"
#include "sandbox/fights/Samples.h"

namespace {

bool StandsForNumber(std::string_view placeholder) {
  for (std::string_view name :
       {"SECONDS", "DX", "DY", "ID", "COUNT", "PLACE", "SEED", "X", "Y", "RATIO", "UNITS"})
    if (placeholder == name) return true;
  return false;
}

// Returns the words that stand in the places of the form's placeholders, if all words fit it.
std::optional<Words> MatchForm(const StepForm& form, const Words& words) {
  Words chosen;
  size_t next = 0;
  for (auto part : Utf8::Split(form.usage, ' ')) {
    bool optional = part.starts_with('[');
    if (optional) part = part.substr(1, part.size() - 2);
    if (part.ends_with("...")) {
      while (next < words.size()) chosen.push_back(words[next++]);
      break;
    }
    if (next == words.size()) return optional ? std::optional(chosen) : std::nullopt;
    const std::string& word = words[next++];
    bool isKeyword = part[0] >= 'a';
    double number;
    if (isKeyword && word != part) return std::nullopt;
    if (StandsForNumber(part) && !Utf8::ParseNumber(word, number)) return std::nullopt;
    // Quotes tell a text from a node's name or an option's place.
    bool keepsQuotes = part == "NODE" || part == "OPTION";
    if (!isKeyword) chosen.push_back(keepsQuotes ? word : Unquoted(word));
  }
  return next == words.size() ? std::optional(chosen) : std::nullopt;
}

}  // namespace

Script::Script(std::string name, std::string_view text) {
  int number = 0;
  for (auto line : Utf8::Split(text, '\n')) {
    std::string place = fmt::format("{}:{}: {}", name, ++number, Utf8::Trim(line));
    try {
      if (Words words = SplitValues(line); !words.empty()) AddStep(place, words);
    } catch (const std::runtime_error& failure) {
      throw std::runtime_error(fmt::format("{}: {}", place, failure.what()));
    }
  }
}

Script Script::Load(const std::string& file) {
  auto text = Files::Read(file);
  if (!text) throw std::runtime_error("There is no file " + file);
  return Script(file, *text);
}

void Script::AddStep(const std::string& place, const Words& words) {
  std::string similar;
  for (auto& form : StepForms()) {
    if (auto chosen = MatchForm(form, words)) return steps.push_back({place, &form, *chosen});
    if (form.usage.starts_with(words[0] + " ")) similar += fmt::format("\n  {}", form.usage);
  }
  throw std::runtime_error(similar.empty() ? "there is no such step" : "it should read" + similar);
}

void Script::Play(Autopilot& pilot) const {
  for (auto& step : steps)
    if (step.form->usage.starts_with("expect log ")) pilot.log.Allow(step.words[0]);
  for (auto& step : steps) {
    try {
      step.form->run(pilot, step.words);
      pilot.CheckDots();
      pilot.ThrowIfErrorLogged();
    } catch (const std::exception& failure) {
      throw std::runtime_error(fmt::format("{}: {}", step.place, failure.what()));
    }
  }
}

void Script::Play(Application& application) const {
  LogWatch log;
  Autopilot pilot(application, log);
  pilot.Wait(0.1);  // the first frame loads the first scene
  Play(pilot);
}

std::string Script::Usage() {
  std::string lines;
  for (auto& form : StepForms()) lines += fmt::format("  {:<36}{}\n", form.usage, form.help);
  return lines + "A NODE is a name, the end of a path (RewardUIView/CloseBtn), or a \"text\".\n";
}

std::string WithSampleFights(std::string json) {
  constexpr std::string_view kOpening = "$fight(";
  for (size_t at; (at = json.find(kOpening)) != json.npos;) {
    size_t name = at + kOpening.size(), end = json.find(')', name);
    if (end == json.npos) throw std::runtime_error("$fight( isn't closed");
    auto record = Sandbox::SampleFight(json.substr(name, end - name));
    json.replace(at, end + 1 - at, Json::Write(record));
  }
  return json;
}

Arguments ReadArguments(const std::vector<std::string>& values) {
  Arguments arguments;
  for (auto& each : values) arguments.Add(Argument::Json{WithSampleFights(each)});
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
  if (quoted || depth != 0) throw std::runtime_error("a quote or a bracket is left open");
  if (!value.empty()) values.push_back(value);
  return values;
}

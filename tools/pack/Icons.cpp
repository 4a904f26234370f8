#include "tools/pack/Icons.h"

#include <fmt/core.h>
#include <rapidjson/document.h>

#include <stdexcept>

#include "tools/pack/Files.h"

struct Icons::Set {
  std::string text;  // the document lies in it
  rapidjson::Document json;
};

Icons::Icons(std::string modules, std::string palette)
    : modules(std::move(modules)), palette(std::move(palette)) {}
Icons::~Icons() = default;

std::string Icons::SetVersion(const std::string& set) const {
  return ReadFile(modules + "/@iconify-json/" + set + "/package.json");
}

std::string Icons::Svg(const std::string& set, const std::string& icon, const std::string& ramp) {
  auto& loaded = sets[set];
  if (!loaded) {
    loaded = std::make_unique<Set>();
    loaded->text = ReadFile(modules + "/@iconify-json/" + set + "/icons.json");
    loaded->json.ParseInsitu(loaded->text.data());
  }
  auto& json = loaded->json;
  auto fail = [&](const char* why) {
    throw std::runtime_error(fmt::format("{}:{} {}", set, icon, why));
  };
  if (!json.IsObject()) fail("needs its set: run tools/install");
  auto icons = json["icons"].FindMember(icon.c_str());
  if (icons == json["icons"].MemberEnd() && json.HasMember("aliases") &&
      json["aliases"].HasMember(icon.c_str()))
    icons = json["icons"].FindMember(json["aliases"][icon.c_str()]["parent"]);
  if (icons == json["icons"].MemberEnd()) fail("does not exist");
  const auto& found = icons->value;
  auto side = [&](const char* key) {
    return found.HasMember(key)  ? found[key].GetDouble()
           : json.HasMember(key) ? json[key].GetDouble()
                                 : 16;
  };
  std::string body = found["body"].GetString(),
              box = fmt::format("0 0 {} {}", side("width"), side("height"));
  constexpr const char* kHead =
      R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="128" height="128" viewBox="0 0 128 128">)";
  const std::string kFace =
      R"(<linearGradient id="face" x2="0" y2="1"><stop stop-color="#FFF"/><stop offset="1" stop-color="#FFF0BF"/></linearGradient>)";
  constexpr std::string_view kOwnColour = "fill=\"currentColor\"";
  bool plain = body.find("currentColor") == body.npos;
  for (size_t at; (at = body.find(kOwnColour)) != body.npos;) body.erase(at, kOwnColour.size());
  auto layer = [&](double x, double y, double size, const std::string& fill) {
    return fmt::format(R"(<svg x="{}" y="{}" width="{}" height="{}" viewBox="{}"{}>{}</svg>)", x, y,
                       size, size, box, fill, body);
  };
  if (plain) return kHead + layer(4, 4, 120, "") + "</svg>";
  if (ramp.empty()) return kHead + layer(4, 4, 120, R"( fill="#FFF")") + "</svg>";

  rapidjson::Document colours;
  colours.Parse(palette.c_str());
  if (!colours["ramps"].HasMember(ramp.c_str())) fail("wants a colour that the palette lacks");
  return kHead + kFace +
         layer(8, 8.5, 112,
               fmt::format(R"( fill="{}")", colours["ramps"][ramp.c_str()][3].GetString())) +
         layer(8, 4, 112, R"~( fill="url(#face)")~") + "</svg>";
}

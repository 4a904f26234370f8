/*
 * Turns a name like "set:icon #colour" into a complete SVG text. A set's JSON is parsed when first
 * asked for and stays in `sets`, so later names from it cost only lookups. Svg fills that map
 * without a lock, so its calls must not overlap.
 */
#include "tools/pack/Icons.h"

#include <fmt/core.h>
#include <rapidjson/document.h>

#include <stdexcept>

#include "tools/pack/Sources.h"

struct Icons::Set {
  std::string text;  // the document lies in it
  rapidjson::Document json;

  // Parsing in place rewrites `text` and leaves values pointing into it, so it must not change
  // afterwards.
  explicit Set(const std::string& file) : text(ReadFile(file)) { json.ParseInsitu(text.data()); }
};

Icons::Icons(std::string modules) : modules(std::move(modules)) {}
Icons::~Icons() = default;

std::string Icons::Svg(const std::string& wanted) {
  size_t colon = wanted.find(':'), blank = wanted.find(' ');
  if (colon == wanted.npos) throw std::runtime_error(wanted + " names no set");
  // In "ab:cd #F00" the colon is at 2 and the blank at 5, so the icon has 5 - 2 - 1 = 2 letters.
  // Without a blank the length is huge, and substr stops at the end.
  std::string set = wanted.substr(0, colon), icon = wanted.substr(colon + 1, blank - colon - 1);
  std::string colour = blank == wanted.npos ? "" : wanted.substr(blank + 1);

  auto& loaded = sets[set];
  if (!loaded)
    loaded = std::make_unique<Set>(fmt::format("{}/@iconify-json/{}/icons.json", modules, set));
  auto& json = loaded->json;
  auto& icons = json["icons"];
  auto found = icons.FindMember(icon.c_str());
  // An alias is followed for one step only, so its parent must be an icon itself.
  if (found == icons.MemberEnd() && json.HasMember("aliases") &&
      json["aliases"].HasMember(icon.c_str()))
    found = icons.FindMember(json["aliases"][icon.c_str()]["parent"]);
  if (found == icons.MemberEnd()) throw std::runtime_error("there is no icon " + wanted);

  auto side = [&](const char* key) {
    return found->value.HasMember(key) ? found->value[key].GetDouble()
           : json.HasMember(key)       ? json[key].GetDouble()
                                       : 16;
  };
  std::string body = found->value["body"].GetString();
  constexpr std::string_view kTinted = "fill=\"currentColor\"";
  bool tinted = body.find(kTinted) != body.npos;
  // Without their own fill, these shapes inherit the one that `layer` sets around them.
  for (size_t at; (at = body.find(kTinted)) != body.npos;) body.erase(at, kTinted.size());

  auto layer = [&](double x, double y, double size, std::string_view fill) {
    return fmt::format(
        R"(<svg x="{}" y="{}" width="{}" height="{}" viewBox="0 0 {} {}" fill="{}">{}</svg>)", x, y,
        size, size, side("width"), side("height"), fill, body);
  };
  auto drawing = [](int size, const std::string& content) {
    return fmt::format(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{0}" )"
        R"(xmlns:xlink="http://www.w3.org/1999/xlink" viewBox="0 0 {0} {0}">{1}</svg>)",
        size, content);
  };
  // An icon with its own colours keeps them; black is only for shapes that name none.
  if (!tinted) return drawing(128, layer(4, 4, 120, "#000"));
  if (colour.empty()) return drawing(64, layer(2, 2, 60, "#FFF"));
  // The coloured copy lies 4.5 lower than the face and shows as an edge beneath it.
  return drawing(128, R"(<linearGradient id="face" x2="0" y2="1"><stop stop-color="#FFF"/>)"
                      R"(<stop offset="1" stop-color="#FFF0BF"/></linearGradient>)" +
                          layer(8, 8.5, 112, colour) + layer(8, 4, 112, "url(#face)"));
}

#include "engine/anim/SkeletonData.h"

#include <fmt/format.h>
#include <rapidjson/document.h>
#include <rapidjson/error/en.h>

#include <algorithm>
#include <map>

#include "engine/base/Log.h"

namespace {

struct Damage {
  std::string place, what;
};

// A value of the file that knows the ones around it, for messages.
class Json {
 public:
  explicit Json(const rapidjson::Value& value, const Json* outer = nullptr)
      : value(value), outer(outer) {}

  [[noreturn]] void Fail(std::string what) const { throw Damage{Place(), std::move(what)}; }

  float Number() const {
    if (!value.IsNumber()) Fail("not a number");
    return value.GetFloat();
  }
  std::string_view Text() const {
    if (!value.IsString()) Fail("not a text");
    return {value.GetString(), value.GetStringLength()};
  }
  // Calls use(name, value) for each member.
  template <class Use>
  void EachMember(Use use) const {
    if (!value.IsObject()) Fail("not an object");
    for (auto& member : value.GetObject()) use(Name(member), Json(member.value, this));
  }
  template <class Use>
  void EachItem(Use use) const {
    if (!value.IsArray()) Fail("not a list");
    for (auto& item : value.GetArray()) use(Json(item, this));
  }
  // Calls use(value) if there is such a member.
  template <class Use>
  bool With(std::string_view name, Use use) const {
    if (!value.IsObject()) Fail("not an object");
    auto found = value.FindMember(rapidjson::StringRef(name.data(), name.size()));
    if (found == value.MemberEnd()) return false;
    use(Json(found->value, this));
    return true;
  }
  float Number(std::string_view name) const {
    float number = 0;
    With(name, [&](const Json& each) { number = each.Number(); });
    return number;
  }
  std::string_view Text(std::string_view name) const {
    std::string_view text;
    With(name, [&](const Json& each) { text = each.Text(); });
    return text;
  }
  bool Flag(std::string_view name) const {
    bool flag = false;
    With(name, [&](const Json& each) { flag = each.value.IsTrue(); });
    return flag;
  }
  uint32_t Size() const { return value.IsArray() ? value.Size() : 0; }
  Json Item(uint32_t index) const {
    if (index >= Size()) Fail("too short a list");
    return Json(value[index], this);
  }

 private:
  template <class Member>
  static std::string_view Name(const Member& member) {
    return {member.name.GetString(), member.name.GetStringLength()};
  }
  std::string Place() const {
    if (!outer) return "";
    std::string place = outer->Place();
    if (outer->value.IsArray()) return fmt::format("{}[{}]", place, &value - outer->value.Begin());
    for (auto& member : outer->value.GetObject())
      if (&member.value == &value) return fmt::format("{}/{}", place, Name(member));
    return place;
  }

  const rapidjson::Value& value;
  const Json* outer;
};

template <class T>
int IndexOf(const std::vector<T>& list, std::string_view name) {
  auto found = std::find_if(list.begin(), list.end(), [&](const T& each) {
    if constexpr (std::is_same_v<T, std::string>)
      return each == name;
    else
      return each.name == name;
  });
  return found == list.end() ? -1 : int(found - list.begin());
}

template <class T>
uint32_t Known(const std::vector<T>& list, std::string_view name, const Json& at) {
  int index = IndexOf(list, name);
  if (index < 0) at.Fail(fmt::format("\"{}\" is unknown", name));
  return uint32_t(index);
}

class Reader {
 public:
  Reader(SkeletonData& data, const SkeletonData::FindSprite& find) : data(data), find(find) {}

  void Read(const Json& rig) {
    SkeletonData::View& first = data.views.emplace_back();
    first.name = "front";
    rig.With("bones", [&](const Json& list) {
      list.EachItem([&](const Json& bone) { ReadBone(bone, first); });
    });
    rig.With("slots", [&](const Json& list) { ReadSlots(list, first); });
    rig.With("animations", [&](const Json& list) {
      list.EachMember([&](std::string_view name, const Json& animation) {
        first.animations.push_back(uint32_t(data.animations.size()));
        ReadAnimation(name, animation);
      });
    });
    rig.With("views", [&](const Json& list) {
      list.EachMember([&](std::string_view name, const Json& view) { ReadView(name, view); });
    });
    ReadLooks(rig);
  }

 private:
  void ReadBone(const Json& json, SkeletonData::View& view) {
    std::string_view parent = json.Text("parent");
    SkeletonData::Bone bone{-1, {}, 0};
    if (!parent.empty()) bone.parent = int32_t(Known(data.bones, parent, json));
    Place(json, bone);
    data.bones.emplace_back(json.Text("name"));
    view.bones.push_back(bone);
  }

  // What is absent stays as it is.
  static void Place(const Json& json, SkeletonData::Bone& bone) {
    json.With("x", [&](const Json& x) { bone.position.x = x.Number(); });
    json.With("y", [&](const Json& y) { bone.position.y = -y.Number(); });
    json.With("rotate", [&](const Json& turn) { bone.rotation = -turn.Number(); });
  }

  void ReadSlots(const Json& list, SkeletonData::View& view) {
    view.slots.clear();
    list.EachItem([&](const Json& json) {
      SkeletonData::Slot slot{Part(json.Text("part")),
                              Known(data.bones, json.Text("bone"), json),
                              json.Flag("hidden"),
                              false,
                              {}};
      json.With("size", [&](const Json& size) {
        slot.area.width = size.Item(0).Number();
        slot.area.height = size.Item(1).Number();
      });
      slot.placed = json.With("pivot", [&](const Json& pivot) {
        slot.area.x = -pivot.Item(0).Number();
        slot.area.y = pivot.Item(1).Number() - slot.area.height;
      });
      view.slots.push_back(slot);
    });
  }

  void ReadAnimation(std::string_view name, const Json& json) {
    SkeletonData::Animation animation{std::string(name), json.Number("duration")};
    json.With("tracks", [&](const Json& tracks) {
      tracks.EachMember([&](std::string_view bone, const Json& keys) {
        animation.motions.push_back({Known(data.bones, bone, keys), ReadKeys(keys, "rotate", -1),
                                     ReadKeys(keys, "x", 1), ReadKeys(keys, "y", -1),
                                     ReadKeys(keys, "scaleX", 1), ReadKeys(keys, "scaleY", 1)});
      });
    });
    json.With("show", [&](const Json& parts) {
      parts.EachMember([&](std::string_view part, const Json&) {
        animation.switches.push_back({Part(part), ReadKeys(parts, part, 1)});
      });
    });
    json.With("events", [&](const Json& events) {
      events.EachItem([&](const Json& event) {
        animation.events.push_back({event.Item(0).Number(), std::string(event.Item(1).Text())});
      });
    });
    std::stable_sort(animation.events.begin(), animation.events.end(),
                     [](auto& a, auto& b) { return a.time < b.time; });
    data.animations.push_back(std::move(animation));
  }

  SkeletonData::Keys ReadKeys(const Json& json, std::string_view name, float sign) {
    SkeletonData::Keys keys{uint32_t(data.keys.size()), 0};
    json.With(name, [&](const Json& list) {
      list.EachItem([&](const Json& key) {
        Ease ease = key.Size() > 2 ? ReadEase(key.Item(2)) : Ease::InOutSine;
        data.keys.push_back({key.Item(0).Number(), sign * key.Item(1).Number(), ease});
      });
    });
    keys.count = uint32_t(data.keys.size()) - keys.first;
    return keys;
  }

  static Ease ReadEase(const Json& json) {
    std::string_view name = json.Text();
    if (name == "linear") return Ease::Linear;
    if (name == "in") return Ease::InQuad;
    if (name == "out") return Ease::OutQuad;
    if (name == "sine") return Ease::InOutSine;
    json.Fail(fmt::format("\"{}\" is unknown", name));
  }

  void ReadView(std::string_view name, const Json& json) {
    SkeletonData::View view = data.views[0];
    view.name = name;
    json.With("bones", [&](const Json& bones) {
      bones.EachMember([&](std::string_view bone, const Json& place) {
        Place(place, view.bones[Known(data.bones, bone, place)]);
      });
    });
    json.With("slots", [&](const Json& list) { ReadSlots(list, view); });
    json.With("animations", [&](const Json& list) {
      list.EachMember([&](std::string_view replaced, const Json& animation) {
        uint32_t index = Known(data.animations, replaced, animation);
        view.animations[index] = uint32_t(data.animations.size());
        ReadAnimation(replaced, animation);
      });
    });
    data.views.push_back(std::move(view));
  }

  void ReadLooks(const Json& rig) {
    rig.With("attachments", [&](const Json& parts) {
      parts.EachMember([&](std::string_view part, const Json& drawings) {
        drawings.EachMember([&](std::string_view name, const Json& drawing) {
          data.attachments.push_back({Part(part), std::string(name), Sprite(drawing.Text())});
        });
      });
    });
    rig.With("skins", [&](const Json& skins) {
      skins.EachMember([&](std::string_view name, const Json& skin) { AddSkin(name, &skin); });
    });
    if (data.skins.empty()) AddSkin("", nullptr);

    rig.With("look", [&](const Json& look) {
      look.EachMember([&](std::string_view what, const Json& name) {
        if (what == "view")
          data.view = Known(data.views, name.Text(), name);
        else if (what == "skin")
          data.skin = Known(data.skins, name.Text(), name);
        else
          data.attached.push_back(Attached(Part(what), name));
      });
    });
  }

  uint32_t Attached(uint32_t part, const Json& name) {
    for (uint32_t i = 0; i < data.attachments.size(); ++i)
      if (data.attachments[i].part == part && data.attachments[i].name == name.Text()) return i;
    name.Fail(fmt::format("\"{}\" is unknown", name.Text()));
  }

  // A part shows the drawing of its own name unless the skin has another for it.
  void AddSkin(std::string_view name, const Json* drawings) {
    SkeletonData::Skin skin{std::string(name), {}};
    for (uint32_t part = 0; part < data.parts.size(); ++part) {
      std::string_view drawing = data.parts[part];
      bool listed =
          drawings && drawings->With(drawing, [&](const Json& own) { drawing = own.Text(); });
      bool attached = std::any_of(data.attachments.begin(), data.attachments.end(),
                                  [&](auto& each) { return each.part == part; });
      skin.sprites.push_back(listed || !attached ? Sprite(drawing) : -1);
    }
    data.skins.push_back(std::move(skin));
  }

  int32_t Sprite(std::string_view drawing) {
    if (drawing.empty()) return -1;
    auto [found, added] = sprites.try_emplace(std::string(drawing), int32_t(data.sprites.size()));
    if (added) data.sprites.push_back(find(drawing));
    return found->second;
  }

  uint32_t Part(std::string_view name) {
    int index = IndexOf(data.parts, name);
    if (index >= 0) return uint32_t(index);
    data.parts.emplace_back(name);
    return uint32_t(data.parts.size() - 1);
  }

  SkeletonData& data;
  const SkeletonData::FindSprite& find;
  std::map<std::string, int32_t> sprites;
};

}  // namespace

SkeletonRef SkeletonData::Read(std::string name, std::string_view json, const FindSprite& find) {
  rapidjson::Document document;
  document.Parse(json.data(), json.size());
  if (document.HasParseError()) {
    auto line = std::count(json.begin(), json.begin() + ptrdiff_t(document.GetErrorOffset()), '\n');
    Log::Error("{}: {} In line {}.", name, rapidjson::GetParseError_En(document.GetParseError()),
               line + 1);
    return nullptr;
  }
  auto data = std::make_shared<SkeletonData>();
  data->name = std::move(name);
  try {
    Reader(*data, find).Read(Json(document));
  } catch (const Damage& damage) {
    Log::Error("{}: {}: {}", data->name, damage.place, damage.what);
    return nullptr;
  }
  return data;
}

int SkeletonData::FindAnimation(std::string_view animation) const {
  int index = IndexOf(animations, animation);
  return index < int(views[0].animations.size()) ? index : -1;
}

int SkeletonData::FindBone(std::string_view bone) const { return IndexOf(bones, bone); }

float SkeletonData::Duration(std::string_view animation) const {
  int index = FindAnimation(animation);
  return index < 0 ? 0 : animations[size_t(index)].duration;
}

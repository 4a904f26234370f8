/*
 * Turns the JSON of a rig into skeleton data, or logs an error and returns null. The text is
 * parsed first; then the reader walks it through values that know their place, and a mistake
 * throws out of the whole reading. Names become indices as they are read, so the sections come in
 * a fixed order: bones, slots and animations of the front view, then the other views, which start
 * as copies of it, then attachments, skins and the default look. Keys of all animations share one
 * list, and each channel keeps just a range of it.
 */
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

// A JSON value that knows its parents, so that an error can name its path.
class Value {
 public:
  // Keeps only references to the JSON and the outer value, so it must outlive neither. Values are
  // therefore passed down into callbacks, while the outer ones are still on the stack.
  explicit Value(const rapidjson::Value& json, const Value* outer = nullptr)
      : json(json), outer(outer) {}

  [[noreturn]] void Fail(std::string what) const { throw Damage{Place(), std::move(what)}; }

  float Number() const {
    if (!json.IsNumber()) Fail("not a number");
    return json.GetFloat();
  }
  std::string_view Text() const {
    if (!json.IsString()) Fail("not a text");
    return {json.GetString(), json.GetStringLength()};
  }
  // Calls use(name, value) for each member.
  template <class Use>
  void EachMember(Use use) const {
    if (!json.IsObject()) Fail("not an object");
    for (auto& member : json.GetObject()) use(Name(member), Value(member.value, this));
  }
  template <class Use>
  void EachItem(Use use) const {
    if (!json.IsArray()) Fail("not a list");
    for (auto& item : json.GetArray()) use(Value(item, this));
  }
  // Calls use(value) if there is such a member.
  template <class Use>
  bool With(std::string_view name, Use use) const {
    if (!json.IsObject()) Fail("not an object");
    auto found = json.FindMember(rapidjson::StringRef(name.data(), name.size()));
    if (found == json.MemberEnd()) return false;
    use(Value(found->value, this));
    return true;
  }
  // A missing member counts as 0, but one of another type is an error.
  float Number(std::string_view name) const {
    float number = 0;
    With(name, [&](const Value& each) { number = each.Number(); });
    return number;
  }
  std::string_view Text(std::string_view name) const {
    std::string_view text;
    With(name, [&](const Value& each) { text = each.Text(); });
    return text;
  }
  bool Flag(std::string_view name) const {
    bool flag = false;
    With(name, [&](const Value& each) { flag = each.json.IsTrue(); });
    return flag;
  }
  // 0 for what isn't a list, so Item then fails instead of reading past it.
  uint32_t Size() const { return json.IsArray() ? json.Size() : 0; }
  Value Item(uint32_t index) const {
    if (index >= Size()) Fail("too short a list");
    return Value(json[index], this);
  }

 private:
  template <class Member>
  static std::string_view Name(const Member& member) {
    return {member.name.GetString(), member.name.GetStringLength()};
  }
  // Built from the outermost value inwards, such as /animations/walk/events[2][0]. A value doesn't
  // hold its own name; its member is found by comparing addresses.
  std::string Place() const {
    if (!outer) return "";
    std::string place = outer->Place();
    if (outer->json.IsArray()) return fmt::format("{}[{}]", place, &json - outer->json.Begin());
    for (auto& member : outer->json.GetObject())
      if (&member.value == &json) return fmt::format("{}/{}", place, Name(member));
    return place;
  }

  const rapidjson::Value& json;
  const Value* outer;
};

const std::string& NameOf(const std::string& name) { return name; }
template <class T>
const std::string& NameOf(const T& item) {
  return item.name;
}

template <class T>
int IndexOf(const std::vector<T>& list, std::string_view name) {
  // The first match wins. FindAnimation and ReadView rely on it: a view's version has the name of
  // the front one, but comes later.
  for (size_t i = 0; i < list.size(); ++i)
    if (NameOf(list[i]) == name) return int(i);
  return -1;
}

template <class T>
uint32_t RequireIndex(const std::vector<T>& list, std::string_view name, const Value& at) {
  int index = IndexOf(list, name);
  if (index < 0) at.Fail(fmt::format("\"{}\" is unknown", name));
  return uint32_t(index);
}

class Reader {
 public:
  Reader(SkeletonData& data, const SkeletonData::FindSprite& find) : data(data), find(find) {}

  void Read(const Value& rig) {
    // This reference is good only until views are added, which may move the list, so everything
    // for the front view is read before.
    SkeletonData::View& first = data.views.emplace_back();
    first.name = "front";
    rig.With("bones", [&](const Value& list) {
      list.EachItem([&](const Value& bone) { ReadBone(bone, first); });
    });
    rig.With("slots", [&](const Value& list) { ReadSlots(list, first); });
    rig.With("animations", [&](const Value& list) {
      list.EachMember([&](std::string_view name, const Value& animation) {
        first.animations.push_back(uint32_t(data.animations.size()));
        ReadAnimation(name, animation);
      });
    });
    rig.With("views", [&](const Value& list) {
      list.EachMember([&](std::string_view name, const Value& view) { ReadView(name, view); });
    });
    ReadLooks(rig);
  }

 private:
  void ReadBone(const Value& json, SkeletonData::View& view) {
    std::string_view parent = json.Text("parent");
    SkeletonData::Bone bone{-1, {}, 0};
    // Only bones read so far are found, so a parent must be listed before its children. The pose
    // is computed in that order.
    if (!parent.empty()) bone.parent = int32_t(RequireIndex(data.bones, parent, json));
    Place(json, bone);
    data.bones.emplace_back(json.Text("name"));
    view.bones.push_back(bone);
  }

  // Members that the JSON lacks keep the bone's current values.
  static void Place(const Value& json, SkeletonData::Bone& bone) {
    json.With("x", [&](const Value& x) { bone.position.x = x.Number(); });
    // The file counts y downwards and turns the other way, so both change sign: y 10 becomes -10.
    json.With("y", [&](const Value& y) { bone.position.y = -y.Number(); });
    json.With("rotate", [&](const Value& turn) { bone.rotation = -turn.Number(); });
  }

  void ReadSlots(const Value& list, SkeletonData::View& view) {
    // A view that lists slots replaces those copied from the front one, and doesn't add to them.
    view.slots.clear();
    list.EachItem([&](const Value& json) {
      SkeletonData::Slot slot{FindOrAddPart(json.Text("part")),
                              RequireIndex(data.bones, json.Text("bone"), json),
                              json.Flag("hidden"),
                              false,
                              {}};
      // Read before the pivot, which needs the height: size 40 by 100 and pivot 20, 90 give x =
      // -20 and y = 90 - 100 = -10, so the top is at 90. Without a pivot the area is unused and
      // the sprite's own size applies.
      json.With("size", [&](const Value& size) {
        slot.area.width = size.Item(0).Number();
        slot.area.height = size.Item(1).Number();
      });
      slot.placed = json.With("pivot", [&](const Value& pivot) {
        slot.area.x = -pivot.Item(0).Number();
        slot.area.y = pivot.Item(1).Number() - slot.area.height;
      });
      view.slots.push_back(slot);
    });
  }

  void ReadAnimation(std::string_view name, const Value& json) {
    SkeletonData::Animation animation{std::string(name), json.Number("duration")};
    json.With("tracks", [&](const Value& tracks) {
      tracks.EachMember([&](std::string_view bone, const Value& keys) {
        animation.motions.push_back({RequireIndex(data.bones, bone, keys),
                                     ReadKeys(keys, "rotate", -1), ReadKeys(keys, "x", 1),
                                     ReadKeys(keys, "y", -1), ReadKeys(keys, "scaleX", 1),
                                     ReadKeys(keys, "scaleY", 1)});
      });
    });
    json.With("show", [&](const Value& parts) {
      parts.EachMember([&](std::string_view part, const Value&) {
        animation.switches.push_back({FindOrAddPart(part), ReadKeys(parts, part, 1)});
      });
    });
    json.With("opacity", [&](const Value& parts) {
      parts.EachMember([&](std::string_view part, const Value& keys) {
        // Unlike the show list, this adds no part: the name must be known from a slot or show list
        // read before.
        animation.fades.push_back({RequireIndex(data.parts, part, keys), ReadKeys(parts, part, 1)});
      });
    });
    json.With("events", [&](const Value& events) {
      events.EachItem([&](const Value& event) {
        animation.events.push_back({event.Item(0).Number(), std::string(event.Item(1).Text())});
      });
    });
    // The skeleton only counts events as they pass, so it needs them in order of time. Those at
    // the same time keep the order of the file.
    std::stable_sort(animation.events.begin(), animation.events.end(),
                     [](auto& a, auto& b) { return a.time < b.time; });
    data.animations.push_back(std::move(animation));
  }

  SkeletonData::Keys ReadKeys(const Value& json, std::string_view name, float sign) {
    // The range is all that is added up to the count below, so nothing else may add keys in
    // between. A missing channel gets an empty range, for which SampleKeys returns the rest value.
    SkeletonData::Keys keys{uint32_t(data.keys.size()), 0};
    json.With(name, [&](const Value& list) {
      list.EachItem([&](const Value& key) {
        // An entry [0.5, 10] with sign -1 gives the time 0.5, the value -10 and the sine easing.
        // Keys aren't sorted, so the file must list them by time.
        Ease ease = key.Size() > 2 ? ReadEase(key.Item(2)) : Ease::InOutSine;
        data.keys.push_back({key.Item(0).Number(), sign * key.Item(1).Number(), ease});
      });
    });
    keys.count = uint32_t(data.keys.size()) - keys.first;
    return keys;
  }

  static Ease ReadEase(const Value& json) {
    std::string_view name = json.Text();
    if (name == "linear") return Ease::Linear;
    if (name == "in") return Ease::InQuad;
    if (name == "out") return Ease::OutQuad;
    if (name == "sine") return Ease::InOutSine;
    json.Fail(fmt::format("\"{}\" is unknown", name));
  }

  void ReadView(std::string_view name, const Value& json) {
    SkeletonData::View view = data.views[0];
    view.name = name;
    json.With("bones", [&](const Value& bones) {
      bones.EachMember([&](std::string_view bone, const Value& place) {
        Place(place, view.bones[RequireIndex(data.bones, bone, place)]);
      });
    });
    json.With("slots", [&](const Value& list) { ReadSlots(list, view); });
    json.With("animations", [&](const Value& list) {
      list.EachMember([&](std::string_view replaced, const Value& animation) {
        uint32_t index = RequireIndex(data.animations, replaced, animation);
        // The index has to be taken before ReadAnimation adds one: with 5 animations so far, a new
        // version of number 2 puts 5 in place 2, and the other views keep theirs.
        view.animations[index] = uint32_t(data.animations.size());
        ReadAnimation(replaced, animation);
      });
    });
    data.views.push_back(std::move(view));
  }

  // Attachments come before the skins, because they can add parts, and each skin needs an entry
  // for every part. A new part under look can't upset this: it has no attachment, so the reading
  // fails.
  void ReadLooks(const Value& rig) {
    rig.With("attachments", [&](const Value& parts) {
      parts.EachMember([&](std::string_view part, const Value& drawings) {
        drawings.EachMember([&](std::string_view name, const Value& drawing) {
          data.attachments.push_back(
              {FindOrAddPart(part), std::string(name), Sprite(drawing.Text())});
        });
      });
    });
    rig.With("skins", [&](const Value& skins) {
      skins.EachMember([&](std::string_view name, const Value& skin) { AddSkin(name, &skin); });
    });
    // Ensures that there is a skin 0, the default.
    if (data.skins.empty()) AddSkin("", nullptr);

    rig.With("look", [&](const Value& look) {
      look.EachMember([&](std::string_view what, const Value& name) {
        if (what == "view")
          data.view = RequireIndex(data.views, name.Text(), name);
        else if (what == "skin")
          data.skin = RequireIndex(data.skins, name.Text(), name);
        else
          data.attached.push_back(FindAttachment(FindOrAddPart(what), name));
      });
    });
  }

  uint32_t FindAttachment(uint32_t part, const Value& name) {
    for (uint32_t i = 0; i < data.attachments.size(); ++i)
      if (data.attachments[i].part == part && data.attachments[i].name == name.Text()) return i;
    name.Fail(fmt::format("\"{}\" is unknown", name.Text()));
  }

  // A part shows the drawing of its own name unless the skin has another for it.
  void AddSkin(std::string_view name, const Value* drawings) {
    SkeletonData::Skin skin{std::string(name), {}};
    for (uint32_t part = 0; part < data.parts.size(); ++part) {
      std::string_view drawing = data.parts[part];
      bool listed =
          drawings && drawings->With(drawing, [&](const Value& own) { drawing = own.Text(); });
      bool attached = std::any_of(data.attachments.begin(), data.attachments.end(),
                                  [&](auto& each) { return each.part == part; });
      // A part with attachments shows nothing unless the skin lists it, and waits for one of them
      // to be attached.
      skin.sprites.push_back(listed || !attached ? Sprite(drawing) : -1);
    }
    data.skins.push_back(std::move(skin));
  }

  int32_t Sprite(std::string_view drawing) {
    if (drawing.empty()) return -1;
    // The map gives each drawing one index, the next free one, so for a drawing that several skins
    // share, find is called once.
    auto [found, added] = sprites.try_emplace(std::string(drawing), int32_t(data.sprites.size()));
    if (added) data.sprites.push_back(find(drawing));
    return found->second;
  }

  uint32_t FindOrAddPart(std::string_view name) {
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
    Reader(*data, find).Read(Value(document));
  } catch (const Damage& damage) {
    Log::Error("{}: {}: {}", data->name, damage.place, damage.what);
    return nullptr;
  }
  return data;
}

int SkeletonData::FindAnimation(std::string_view animation) const {
  int index = IndexOf(animations, animation);
  // A name leads to the front view's version; AnimationOf then picks the one for the current view.
  return index < int(views[0].animations.size()) ? index : -1;
}

float SkeletonData::Duration(std::string_view animation) const {
  int index = FindAnimation(animation);
  // The length of the front view's version, even if another view has its own.
  return index < 0 ? 0 : animations[size_t(index)].duration;
}

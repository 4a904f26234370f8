#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/Ease.h"
#include "engine/render/DrawList.h"

struct SkeletonData;
using SkeletonRef = std::shared_ptr<const SkeletonData>;

// The contents of a rig file, with every name turned into an index: bones, the parts that hang
// on them, the drawings that the parts can show, and animations. The file counts y down and turns
// clockwise; here y is up and turns are counter-clockwise.
struct SkeletonData {
  using FindSprite = std::function<SpriteRef(std::string_view drawing)>;
  // Returns nullptr and logs the place when the file is damaged.
  static SkeletonRef Read(std::string name, std::string_view json, const FindSprite& find);

  float Duration(std::string_view animation) const;  // 0 when there is none
  int FindAnimation(std::string_view animation) const;

  struct Bone {
    int32_t parent;  // stands before its children; -1: none
    Vec2 position;
    float rotation;
  };
  struct Slot {
    uint32_t part, bone;
    bool hidden;
    bool placed;  // at `area` around its bone; otherwise the drawing knows its place
    Rect area;
  };
  struct Key {
    float time, value;
    Ease ease;  // into this key
  };
  struct Keys {  // a stretch of `keys`
    uint32_t first = 0, count = 0;
  };
  struct Motion {
    uint32_t bone;
    Keys rotation, x, y, scaleX, scaleY;  // positions and turns are added to the bone's own
  };
  struct Switch {
    uint32_t part;
    Keys shown;  // steps
  };
  struct Fade {
    uint32_t part;
    Keys opacity;  // from 0 to 1
  };
  struct Event {
    float time;
    std::string name;
  };
  struct Animation {
    std::string name;
    float duration = 0;
    std::vector<Motion> motions;
    std::vector<Switch> switches;
    std::vector<Fade> fades;
    std::vector<Event> events;
  };
  struct View {
    std::string name;
    std::vector<Bone> bones;
    std::vector<Slot> slots;           // back to front
    std::vector<uint32_t> animations;  // what this view plays for each of the first view's
  };
  struct Skin {
    std::string name;
    std::vector<int32_t> sprites;  // of each part; -1: none
  };
  struct Attachment {
    uint32_t part;
    std::string name;
    int32_t sprite;
  };

  std::string name;
  std::vector<std::string> bones, parts;
  std::vector<View> views;  // the first one is the front view
  std::vector<Skin> skins;
  std::vector<Attachment> attachments;
  std::vector<Animation> animations;
  std::vector<Key> keys;
  std::vector<SpriteRef> sprites;

  uint32_t view = 0, skin = 0;     // the defaults
  std::vector<uint32_t> attached;  // the default attachments
};

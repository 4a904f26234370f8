#include "engine/anim/Skeleton.h"

namespace {

// Sums of frame times don't hit a moment exactly.
constexpr float kRounding = 1e-4f;
// So that a chain of empty animations takes time, and ends.
constexpr float kShortest = 1e-3f;

float Sample(const SkeletonData& data, SkeletonData::Keys keys, float time, float rest) {
  if (keys.count == 0) return rest;
  const SkeletonData::Key *key = &data.keys[keys.first], *last = key + keys.count - 1;
  if (time <= key->time) return key->value;
  while (key != last) {
    const SkeletonData::Key& from = *key++;
    if (time <= key->time)
      return Lerp(from.value, key->value,
                  Eased(key->ease, (time - from.time) / (key->time - from.time)));
  }
  return last->value;
}

bool IsShown(const SkeletonData& data, SkeletonData::Keys steps, float time) {
  bool shown = false;
  for (uint32_t i = 0; i < steps.count && data.keys[steps.first + i].time <= time; ++i)
    shown = data.keys[steps.first + i].value != 0;
  return shown;
}

}  // namespace

void Skeleton::Reset(SkeletonRef figure, bool keepHandlers) {
  data = std::move(figure);
  entries.clear();
  if (!keepHandlers)
    for (auto* each : {&onStart, &onComplete, &onEvent}) each->Clear();
  if (data) {
    view = data->view;
    skin = data->skin;
    SetupPose();
  }
  Changing();
}

// Tracks

size_t Skeleton::First(int track) const {
  size_t at = 0;
  while (at < entries.size() && entries[at].track < track) ++at;
  return at;
}

void Skeleton::Start(const Entry& entry) {
  Clear(entry.track);
  entries.insert(entries.begin() + ptrdiff_t(First(entry.track)), entry);
  Tell(onStart, entry.track, entry.animation);
}

void Skeleton::Play(int track, std::string_view animation, bool loop) {
  int found = data ? data->FindAnimation(animation) : -1;
  if (found >= 0) Start({track, found, loop, 0});
}

void Skeleton::PlayEmpty(int track) {
  if (data) Start({track, -1, false, 0});
}

void Skeleton::Queue(int track, std::string_view animation, bool loop, float delay) {
  int found = data ? data->FindAnimation(animation) : -1;
  if (found < 0) return;
  size_t behind = Behind(track);
  if (behind == First(track)) return Start({track, found, loop, 0});
  entries.insert(entries.begin() + ptrdiff_t(behind), {track, found, loop, delay});
}

bool Skeleton::HasNext(int track) const { return Behind(track) > First(track) + 1; }

std::string_view Skeleton::Playing(int track) const {
  size_t first = First(track);
  if (first == Behind(track) || entries[first].animation < 0) return {};
  return Find(entries[first])->name;
}

void Skeleton::DropQueue(int track) {
  if (HasNext(track))
    entries.erase(entries.begin() + ptrdiff_t(First(track)) + 1,
                  entries.begin() + ptrdiff_t(Behind(track)));
}

void Skeleton::Clear(int track) {
  entries.erase(entries.begin() + ptrdiff_t(First(track)),
                entries.begin() + ptrdiff_t(Behind(track)));
  Changing();
}

void Skeleton::ClearAll() {
  entries.clear();
  Changing();
}

void Skeleton::Tell(const Signal<const SkeletonEvent&>& signal, int track, int animation,
                    std::string_view name) {
  SkeletonRef held = data;  // a handler may put another figure here
  std::string_view played;
  if (animation >= 0) played = held->animations[size_t(animation)].name;
  signal({track, played, name});
}

// Time

const SkeletonData::Animation* Skeleton::Find(const Entry& entry) const {
  if (entry.animation < 0) return nullptr;
  return &data->animations[data->views[view].animations[size_t(entry.animation)]];
}

float Skeleton::Length(const Entry& entry) const {
  auto* animation = Find(entry);
  return std::max(animation ? animation->duration : 0, kShortest);
}

template <class Use>
bool Skeleton::EachPlaying(Use use) {
  for (size_t i = 0; i < entries.size(); ++i) {
    if (i > 0 && entries[i - 1].track == entries[i].track) continue;
    bool more = i + 1 < entries.size() && entries[i + 1].track == entries[i].track;
    if (use(entries[i], more ? &entries[i + 1] : nullptr)) return true;
  }
  return false;
}

void Skeleton::Update(float seconds) {
  // From one happening to the next, so that frames of any length tell the same story.
  while (seconds > 0 && !entries.empty()) {
    float step = UntilNext(seconds);
    Advance(step);
    seconds -= step;
    while (TellNext()) {
    }
  }
}

float Skeleton::UntilNext(float most) {
  EachPlaying([&](Entry& entry, const Entry* next) {
    if (entry.ended && entry.loop) {
      entry.time -= Length(entry);
      entry.events = 0;
      entry.ended = false;
    }
    if (!entry.ended && timeScale > 0) {
      float moment = Length(entry);
      auto* animation = Find(entry);
      if (animation && entry.events < animation->events.size())
        moment = std::min(moment, animation->events[entry.events].time);
      most = std::min(most, (moment - entry.time) / timeScale);
    }
    if (next && next->delay > 0) most = std::min(most, next->delay - entry.age);
    return false;
  });
  return std::max(most, 0.f);
}

void Skeleton::Advance(float seconds) {
  EachPlaying([&](Entry& entry, const Entry*) {
    entry.age += seconds;
    if (entry.ended || timeScale <= 0) return false;
    entry.time += seconds * timeScale;
    Changing();
    return false;
  });
}

// Tells one thing that is due. A handler may have changed everything by then.
bool Skeleton::TellNext() {
  return EachPlaying([&](Entry& entry, const Entry* next) {
    auto* animation = Find(entry);
    bool eventLeft = !entry.ended && animation && entry.events < animation->events.size();
    if (eventLeft && entry.time >= animation->events[entry.events].time - kRounding) {
      auto& event = animation->events[entry.events++];
      Tell(onEvent, entry.track, entry.animation, event.name);
      return true;
    }
    if (!entry.ended && entry.time >= Length(entry) - kRounding) {
      entry.ended = true;
      Tell(onComplete, entry.track, entry.animation);
      return true;
    }
    if (next && (next->delay > 0 ? entry.age >= next->delay - kRounding : entry.ended)) {
      Entry started = *next;
      entries.erase(entries.begin() + (&entry - entries.data()));
      Changing();
      Tell(onStart, started.track, started.animation);
      return true;
    }
    return false;
  });
}

// Looks

void Skeleton::SetView(std::string_view name) {
  for (uint32_t i = 0; data && i < data->views.size(); ++i)
    if (data->views[i].name == name) view = i;
  Changing();
}

void Skeleton::SetSkin(std::string_view name) {
  for (uint32_t i = 0; data && i < data->skins.size(); ++i)
    if (data->skins[i].name == name) skin = i;
  Dress();
}

void Skeleton::SetAttachment(std::string_view part, std::string_view name) {
  if (data && name.empty())
    std::erase_if(attached,
                  [&](uint32_t old) { return data->parts[data->attachments[old].part] == part; });
  for (uint32_t i = 0; data && i < data->attachments.size(); ++i) {
    auto& found = data->attachments[i];
    if (found.name != name || data->parts[found.part] != part) continue;
    std::erase_if(attached,
                  [&](uint32_t old) { return data->attachments[old].part == found.part; });
    attached.push_back(i);
  }
  Dress();
}

void Skeleton::SetupPose() {
  if (data) attached = data->attached;
  Dress();
}

void Skeleton::SetMirrored(bool value) {
  if (mirrored != value) Changing();
  mirrored = value;
}

void Skeleton::Dress() {
  if (!data) return;
  sprites = data->skins[skin].sprites;
  for (uint32_t each : attached)
    sprites[data->attachments[each].part] = data->attachments[each].sprite;
  Changing();
}

// Pose

void Skeleton::Pose() {
  if (posed || !data) return;
  posed = true;
  const SkeletonData::View& form = data->views[view];
  struct Source {
    const SkeletonData::Motion* motion = nullptr;
    float time = 0;
  };
  static std::vector<Source> sources;  // highest track that moves the bone
  sources.assign(form.bones.size(), {});
  shown.assign(data->parts.size(), -1);
  EachPlaying([&](Entry& entry, const Entry*) {
    if (auto* animation = Find(entry)) {
      for (auto& motion : animation->motions) sources[motion.bone] = {&motion, entry.time};
      for (auto& each : animation->switches)
        shown[each.part] = IsShown(*data, each.shown, entry.time);
    }
    return false;
  });

  places.resize(form.bones.size());
  for (size_t i = 0; i < form.bones.size(); ++i) {
    const SkeletonData::Bone& bone = form.bones[i];
    Vec2 position = bone.position, scale{1, 1};
    float rotation = bone.rotation;
    if (auto [motion, time] = sources[i]; motion) {
      position.x += Sample(*data, motion->x, time, 0);
      position.y += Sample(*data, motion->y, time, 0);
      rotation += Sample(*data, motion->rotation, time, 0);
      scale = {Sample(*data, motion->scaleX, time, 1), Sample(*data, motion->scaleY, time, 1)};
    }
    places[i] = Affine::Make(position, rotation, scale);
    if (bone.parent >= 0)
      places[i] = places[size_t(bone.parent)] * places[i];
    else if (mirrored)
      places[i] = Affine{-1} * places[i];
  }
}

Affine Skeleton::BonePlace(std::string_view name) {
  Pose();
  int bone = data ? data->FindBone(name) : -1;
  return bone < 0 ? Affine() : places[size_t(bone)];
}

const Skeleton::Picture& Skeleton::Draw() {
  if (drawn) return picture;
  drawn = true;
  picture.vertices.clear();
  picture.runs.clear();
  picture.bounds = {};
  if (!data) return picture;
  Pose();
  Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
  for (const SkeletonData::Slot& slot : data->views[view].slots) {
    int32_t index = sprites[slot.part];
    const SpriteData* sprite = index < 0 ? nullptr : data->sprites[size_t(index)].get();
    if (!sprite || (shown[slot.part] < 0 ? slot.hidden : !shown[slot.part])) continue;
    Rect area = slot.placed
                    ? slot.area
                    : Rect{-sprite->pivot.x * sprite->size.x, -sprite->pivot.y * sprite->size.y,
                           sprite->size.x, sprite->size.y};
    const Rect& uv = sprite->uv;
    const Affine& place = places[slot.bone];
    auto add = [&](float x, float y, float u, float v) {
      Vec2 at = place * Vec2{x, y};
      min = {std::min(min.x, at.x), std::min(min.y, at.y)};
      max = {std::max(max.x, at.x), std::max(max.y, at.y)};
      picture.vertices.push_back({at.x, at.y, u, v, 0xffffffff});
    };
    if (picture.runs.empty() || picture.runs.back().texture != sprite->texture.get())
      picture.runs.push_back({sprite->texture.get(), uint32_t(picture.vertices.size()), 0});
    picture.runs.back().count += 4;
    // Rows of a texture lie from the top down.
    add(area.x, area.y, uv.x, uv.Top());
    add(area.x, area.Top(), uv.x, uv.y);
    add(area.Right(), area.Top(), uv.Right(), uv.y);
    add(area.Right(), area.y, uv.Right(), uv.Top());
  }
  if (!picture.vertices.empty()) picture.bounds = {min.x, min.y, max.x - min.x, max.y - min.y};
  return picture;
}

/*
 * Plays a figure's animations and turns the pose into textured quads. Entries lie in one list
 * sorted by track, the playing one first on its track. Update moves time from event to event and
 * raises them one by one, while the pose is only marked as outdated; Draw computes it when asked,
 * first the bones, then a quad for each visible slot. The view picks bones, slots and versions of
 * animations, the skin and attachments pick sprites. Handlers run in the middle of Update, so the
 * entries must be in order before each call.
 */
#include "engine/anim/Skeleton.h"

namespace {

// Tolerance for rounding errors in sums of frame times.
constexpr float kRounding = 1e-4f;
// The least length of an animation, so that a loop of empty ones can't hang a frame.
constexpr float kShortest = 1e-3f;

// Before the first key its value holds, after the last one that one's. In between, the later key's
// easing applies; time is past from.time there, so the divisor is above 0 even if two keys share a
// time.
float SampleKeys(const SkeletonData& data, SkeletonData::Keys keys, float time, float rest) {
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

// The last step up to the time decides, and before the first step the part is hidden: with a
// single step at 0.5, it is hidden at 0.4.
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
  InvalidatePose();
}

// Tracks

size_t Skeleton::TrackBegin(int track) const {
  // For a track without entries this is where they would go: with tracks 0, 0 and 2, track 1
  // begins and ends at 2.
  size_t at = 0;
  while (at < entries.size() && entries[at].track < track) ++at;
  return at;
}

// The entry must not lie in the list, as Clear would destroy it. onStart comes last, when the
// tracks are complete, since its handler may change them.
void Skeleton::StartEntry(const Entry& entry) {
  Clear(entry.track);
  entries.insert(entries.begin() + ptrdiff_t(TrackBegin(entry.track)), entry);
  RaiseEvent(onStart, entry.track, entry.animation);
}

void Skeleton::Play(int track, std::string_view animation, bool loop) {
  int found = data ? data->FindAnimation(animation) : -1;
  if (found >= 0) StartEntry({track, found, loop, 0});
}

// The empty entry moves nothing, so lower tracks show through, and bones that none of them moves
// go back to their setup.
void Skeleton::PlayEmpty(int track) {
  if (data) StartEntry({track, -1, false, 0});
}

void Skeleton::Queue(int track, std::string_view animation, bool loop, float delay) {
  int found = data ? data->FindAnimation(animation) : -1;
  if (found < 0) return;
  size_t behind = TrackEnd(track);
  if (behind == TrackBegin(track)) return StartEntry({track, found, loop, 0});
  entries.insert(entries.begin() + ptrdiff_t(behind), {track, found, loop, delay});
}

bool Skeleton::HasNext(int track) const { return TrackEnd(track) > TrackBegin(track) + 1; }

std::string_view Skeleton::Playing(int track) const {
  size_t first = TrackBegin(track);
  if (first == TrackEnd(track) || entries[first].animation < 0) return {};
  return AnimationOf(entries[first])->name;
}

void Skeleton::DropQueue(int track) {
  // On an empty track, begin + 1 would lie past its end.
  if (HasNext(track))
    entries.erase(entries.begin() + ptrdiff_t(TrackBegin(track)) + 1,
                  entries.begin() + ptrdiff_t(TrackEnd(track)));
}

void Skeleton::Clear(int track) {
  entries.erase(entries.begin() + ptrdiff_t(TrackBegin(track)),
                entries.begin() + ptrdiff_t(TrackEnd(track)));
  InvalidatePose();
}

void Skeleton::ClearAll() {
  entries.clear();
  InvalidatePose();
}

void Skeleton::RaiseEvent(const Signal<const SkeletonEvent&>& signal, int track, int animation,
                          std::string_view name) {
  SkeletonRef held = data;  // a handler may put another figure here
  std::string_view played;
  // The index isn't taken through the view: a view's version of an animation is read under the
  // same name.
  if (animation >= 0) played = held->animations[size_t(animation)].name;
  signal({track, played, name});
}

// Time

const SkeletonData::Animation* Skeleton::AnimationOf(const Entry& entry) const {
  if (entry.animation < 0) return nullptr;
  return &data->animations[data->views[view].animations[size_t(entry.animation)]];
}

float Skeleton::Length(const Entry& entry) const {
  auto* animation = AnimationOf(entry);
  return std::max(animation ? animation->duration : 0, kShortest);
}

template <class Use>
bool Skeleton::EachPlaying(Use use) {
  for (size_t i = 0; i < entries.size(); ++i) {
    if (i > 0 && entries[i - 1].track == entries[i].track) continue;
    bool more = i + 1 < entries.size() && entries[i + 1].track == entries[i].track;
    // The callback may change the list if it then returns true, because entry and next are not
    // touched afterwards.
    if (use(entries[i], more ? &entries[i + 1] : nullptr)) return true;
  }
  return false;
}

void Skeleton::Update(float seconds) {
  // Steps from event to event, so that their order doesn't depend on the frame's length.
  while (seconds > 0 && !entries.empty()) {
    // An event at 0.2 seconds splits a frame of 0.5 into steps of 0.2 and 0.3. A step may be 0 if
    // something is already due.
    float step = TimeUntilNextEvent(seconds);
    AdvanceTracks(step);
    seconds -= step;
    while (RaiseNextDueEvent()) {
    }
  }
}

float Skeleton::TimeUntilNextEvent(float most) {
  EachPlaying([&](Entry& entry, const Entry* next) {
    // A repeating turn begins only here, at the next step. Until then ended stays true, so a
    // follower without a delay can take over at the end of the turn.
    if (entry.ended && entry.loop) {
      entry.time -= Length(entry);
      entry.events = 0;
      entry.ended = false;
    }
    if (!entry.ended && timeScale > 0) {
      float moment = Length(entry);
      auto* animation = AnimationOf(entry);
      if (animation && entry.events < animation->events.size())
        moment = std::min(moment, animation->events[entry.events].time);
      // From animation time to game time: 1 second left at a scale of 2 takes 0.5.
      most = std::min(most, (moment - entry.time) / timeScale);
    }
    if (next && next->delay > 0) most = std::min(most, next->delay - entry.age);
    return false;
  });
  return std::max(most, 0.f);
}

void Skeleton::AdvanceTracks(float seconds) {
  EachPlaying([&](Entry& entry, const Entry*) {
    // Age grows even when the animation has ended or the time scale is 0, because delays are
    // measured by it.
    entry.age += seconds;
    if (entry.ended || timeScale <= 0) return false;
    entry.time += seconds * timeScale;
    InvalidatePose();
    return false;
  });
}

// Raises one event that is due and returns whether there was one. Only one, because its handler may
// change the tracks.
bool Skeleton::RaiseNextDueEvent() {
  return EachPlaying([&](Entry& entry, const Entry* next) {
    auto* animation = AnimationOf(entry);
    bool eventLeft = !entry.ended && animation && entry.events < animation->events.size();
    if (eventLeft && entry.time >= animation->events[entry.events].time - kRounding) {
      // Counted before the call, because its handler may destroy the entry.
      auto& event = animation->events[entry.events++];
      RaiseEvent(onEvent, entry.track, entry.animation, event.name);
      return true;
    }
    if (!entry.ended && entry.time >= Length(entry) - kRounding) {
      entry.ended = true;
      RaiseEvent(onComplete, entry.track, entry.animation);
      return true;
    }
    if (next && (next->delay > 0 ? entry.age >= next->delay - kRounding : entry.ended)) {
      // A copy, because erasing the finished entry moves the next one into its place, and the
      // references to both are no longer valid.
      Entry started = *next;
      entries.erase(entries.begin() + (&entry - entries.data()));
      InvalidatePose();
      RaiseEvent(onStart, started.track, started.animation);
      return true;
    }
    return false;
  });
}

// Looks

void Skeleton::SetView(std::string_view name) {
  for (uint32_t i = 0; data && i < data->views.size(); ++i)
    if (data->views[i].name == name) view = i;
  InvalidatePose();
}

void Skeleton::SetSkin(std::string_view name) {
  for (uint32_t i = 0; data && i < data->skins.size(); ++i)
    if (data->skins[i].name == name) skin = i;
  UpdateSprites();
}

void Skeleton::SetAttachment(std::string_view part, std::string_view name) {
  if (data && name.empty())
    std::erase_if(attached,
                  [&](uint32_t old) { return data->parts[data->attachments[old].part] == part; });
  for (uint32_t i = 0; data && i < data->attachments.size(); ++i) {
    auto& found = data->attachments[i];
    if (found.name != name || data->parts[found.part] != part) continue;
    // A part has at most one attachment, so the older one goes first.
    std::erase_if(attached,
                  [&](uint32_t old) { return data->attachments[old].part == found.part; });
    attached.push_back(i);
  }
  UpdateSprites();
}

void Skeleton::SetupPose() {
  if (data) attached = data->attached;
  UpdateSprites();
}

void Skeleton::SetMirrored(bool value) {
  if (mirrored != value) InvalidatePose();
  mirrored = value;
}

void Skeleton::UpdateSprites() {
  if (!data) return;
  sprites = data->skins[skin].sprites;
  for (uint32_t each : attached)
    sprites[data->attachments[each].part] = data->attachments[each].sprite;
  InvalidatePose();
}

// Pose

void Skeleton::UpdatePose() {
  if (posed || !data) return;
  posed = true;
  const SkeletonData::View& form = data->views[view];
  struct Source {
    const SkeletonData::Motion* motion = nullptr;
    float time = 0;
  };
  // Static, hence shared by all figures, so poses must be computed on one thread.
  static std::vector<Source> sources;  // highest track that moves the bone
  sources.assign(form.bones.size(), {});
  shown.assign(data->parts.size(), -1);
  opacities.assign(data->parts.size(), 1);
  EachPlaying([&](Entry& entry, const Entry*) {
    if (auto* animation = AnimationOf(entry)) {
      // Tracks come in ascending order, so a higher one replaces the whole motion: a bone that it
      // only turns loses the shift from below.
      for (auto& motion : animation->motions) sources[motion.bone] = {&motion, entry.time};
      for (auto& each : animation->switches)
        shown[each.part] = IsShown(*data, each.shown, entry.time);
      for (auto& each : animation->fades)
        opacities[each.part] = std::clamp(SampleKeys(*data, each.opacity, entry.time, 1), 0.f, 1.f);
    }
    return false;
  });

  places.resize(form.bones.size());
  for (size_t i = 0; i < form.bones.size(); ++i) {
    const SkeletonData::Bone& bone = form.bones[i];
    Vec2 position = bone.position, scale{1, 1};
    float rotation = bone.rotation;
    if (auto [motion, time] = sources[i]; motion) {
      // Keys of position and rotation are offsets from the setup; missing ones add 0, while a
      // missing scale is 1.
      position.x += SampleKeys(*data, motion->x, time, 0);
      position.y += SampleKeys(*data, motion->y, time, 0);
      rotation += SampleKeys(*data, motion->rotation, time, 0);
      scale = {SampleKeys(*data, motion->scaleX, time, 1),
               SampleKeys(*data, motion->scaleY, time, 1)};
    }
    places[i] = Affine::Make(position, rotation, scale);
    // Parents precede their children in the list, as the reader requires, so their place is final
    // here. Mirroring the roots is enough, since the others inherit it.
    if (bone.parent >= 0)
      places[i] = places[size_t(bone.parent)] * places[i];
    else if (mirrored)
      places[i] = Affine{-1} * places[i];
  }
}

const Skeleton::Picture& Skeleton::Draw() {
  if (drawn) return picture;
  drawn = true;
  picture.vertices.clear();
  picture.runs.clear();
  picture.bounds = {};
  if (!data) return picture;
  UpdatePose();
  Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
  for (const SkeletonData::Slot& slot : data->views[view].slots) {
    int32_t index = sprites[slot.part];
    const SpriteData* sprite = index < 0 ? nullptr : data->sprites[size_t(index)].get();
    if (!sprite || (shown[slot.part] < 0 ? slot.hidden : !shown[slot.part])) continue;
    uint32_t alpha = uint32_t(opacities[slot.part] * 255 + 0.5f);
    if (alpha == 0) continue;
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
      // The opacity goes to the highest byte, over white: 0.5 becomes 128, so 0x80ffffff.
      picture.vertices.push_back({at.x, at.y, u, v, alpha << 24 | 0xffffff});
    };
    // Only neighbours share a run, which keeps the order of the slots: textures A, A, B, A give
    // runs of 8, 4 and 4 vertices.
    if (picture.runs.empty() || picture.runs.back().texture != sprite->texture.get())
      picture.runs.push_back({sprite->texture.get(), uint32_t(picture.vertices.size()), 0});
    picture.runs.back().count += 4;
    // Rows of a texture lie from the top down.
    add(area.x, area.y, uv.x, uv.Top());
    add(area.x, area.Top(), uv.x, uv.y);
    add(area.Right(), area.Top(), uv.Right(), uv.y);
    add(area.Right(), area.y, uv.Right(), uv.Top());
  }
  // Without vertices, min and max still hold their extreme starting values.
  if (!picture.vertices.empty()) picture.bounds = {min.x, min.y, max.x - min.x, max.y - min.y};
  return picture;
}

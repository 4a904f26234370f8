#pragma once

#include "engine/anim/SkeletonData.h"
#include "engine/base/Math.h"
#include "engine/base/Signal.h"

// What happened on a track. The texts last as long as the call.
struct SkeletonEvent {
  int track;
  std::string_view animation;
  std::string_view name;  // of a custom event
};

// A figure in motion. It plays one animation on each track; a higher track overrides lower ones for
// the bones and parts that it animates. An animation that doesn't repeat holds its last pose until
// something else comes to its track. Every handler may change anything here. Unknown names are
// ignored.
class Skeleton {
 public:
  // Clears the tracks, and the handlers unless `keepHandlers` is set.
  void Reset(SkeletonRef figure, bool keepHandlers = false);
  const SkeletonRef& Data() const { return data; }

  void Play(int track, std::string_view animation, bool loop);
  // After the last animation of the track: `delay` game seconds after that one began, or at its
  // end when 0.
  void Queue(int track, std::string_view animation, bool loop, float delay = 0);
  void PlayEmpty(int track);
  bool HasNext(int track) const;
  std::string_view Playing(int track) const;  // empty if nothing
  void DropQueue(int track);
  void Clear(int track);
  void ClearAll();

  // An animation that repeats completes at the end of each turn.
  Signal<const SkeletonEvent&> onStart, onComplete, onEvent;

  float TimeScale() const { return timeScale; }
  void SetTimeScale(float value) { timeScale = value; }
  void Update(float seconds);

  void SetView(std::string_view view);
  void SetSkin(std::string_view skin);
  void SetAttachment(std::string_view part, std::string_view attachment);  // "": none
  void SetupPose();  // restores the default attachments
  void SetMirrored(bool value);
  bool Mirrored() const { return mirrored; }

  // The quads of the current pose, with the origin on the ground under the figure. They are
  // computed on demand and cached until the pose changes.
  struct Run {
    const Texture* texture;
    uint32_t first, count;
  };
  struct Picture {
    std::vector<Vertex> vertices;  // bottom left, top left, top right, bottom right
    std::vector<Run> runs;         // of vertices with the same texture
    Rect bounds;
  };
  const Picture& Draw();
  bool Changed() const { return !drawn; }

 private:
  // The first entry of a track is playing, those behind it wait.
  struct Entry {
    int track;
    int animation;  // -1: the empty one
    bool loop;
    float delay;
    float time = 0;       // within the animation
    float age = 0;        // in game seconds
    uint32_t events = 0;  // that have happened in this turn
    bool ended = false;   // stands at its end
  };

  void RaiseEvent(const Signal<const SkeletonEvent&>& signal, int track, int animation,
                  std::string_view name = {});
  void StartEntry(const Entry& entry);
  size_t TrackBegin(int track) const;  // where the track's entries begin
  size_t TrackEnd(int track) const { return TrackBegin(track + 1); }
  // Calls use(entry, next) with what plays on each track; until it returns true.
  template <class Use>
  bool EachPlaying(Use use);
  const SkeletonData::Animation* AnimationOf(const Entry& entry) const;
  float Length(const Entry& entry) const;
  float TimeUntilNextEvent(float most);
  void AdvanceTracks(float seconds);
  bool RaiseNextDueEvent();
  void InvalidatePose() { posed = drawn = false; }
  void UpdateSprites();
  void UpdatePose();

  SkeletonRef data;
  std::vector<Entry> entries;  // by track
  float timeScale = 1;
  bool mirrored = false;

  uint32_t view = 0, skin = 0;
  std::vector<uint32_t> attached;
  std::vector<int32_t> sprites;  // of the parts, for the current skin and attachments

  bool posed = false, drawn = false;
  std::vector<Affine> places;    // of the bones
  std::vector<int8_t> shown;     // of the parts: yes, no, or -1 for what the slot says
  std::vector<float> opacities;  // of the parts
  Picture picture;
};

#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"

// A sound as it lies in its file: OGG (Vorbis) or WAV.
class AudioClip {
 public:
  // nullptr with the reason in `error` when the bytes are no sound.
  static std::shared_ptr<AudioClip> Make(std::string bytes, std::string& error);
  ~AudioClip();

  double Length() const;  // in seconds
  // Frees what was decoded for playing. It is decoded again when it is played again.
  void Unload();

 private:
  friend class AudioSource;
  struct Data;
  explicit AudioClip(std::unique_ptr<Data> data);
  std::unique_ptr<Data> data;
};

// Plays one clip at a time, while its node is active. Sounds last as long by the game's clock as
// they do in the loudspeaker, so that all goes the same without one.
class AudioSource : public Component {
  COMPONENT(AudioSource, Component, loop, volume)
 public:
  bool loop = false;  // of the next Play

  const std::shared_ptr<AudioClip>& Clip() const { return clip; }
  void SetClip(std::shared_ptr<AudioClip> value);
  float Volume() const { return volume; }
  void SetVolume(float value);  // 0 to 1

  void Play();  // from the start
  void Pause();
  void Resume();
  void Stop();
  bool IsPlaying() const;

 protected:
  void OnDeactivate() override { Stop(); }

 private:
  Routine Sound();
  void HearOn(int free);
  bool Heard() const;

  std::shared_ptr<AudioClip> clip;
  float volume = 1;
  bool playing = false, paused = false;
  double begun = 0, length = 0;  // while paused, `begun` is the time that has passed
  int channel = -1;
  RoutineHandle starting;
};

// The loudspeaker, while this exists. Without sound hardware it says so and stays silent.
class AudioDevice {
 public:
  AudioDevice();
  ~AudioDevice();
};

#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"

namespace Mixer {
struct Voice;
}

// A sound as it lies in its file: OGG (Vorbis) or WAV.
class AudioClip {
 public:
  // nullptr with the reason in `error` when the bytes are no sound.
  static std::shared_ptr<AudioClip> Make(std::string bytes, std::string& error);
  ~AudioClip();

  double Length() const;  // in seconds

 private:
  friend class AudioSource;
  struct Data;
  explicit AudioClip(std::unique_ptr<Data> data);
  std::unique_ptr<Data> data;
};

// Plays one clip at a time, while its node is active. Whether it is playing follows the game's
// clock and not the device, so the game behaves the same without sound hardware.
class AudioSource : public Component {
  COMPONENT(AudioSource, Component, loop, volume)
 public:
  bool loop = false;  // of the next Play

  const std::shared_ptr<AudioClip>& Clip() const { return clip; }
  void SetClip(std::shared_ptr<AudioClip> value);
  float Volume() const { return volume; }
  void SetVolume(float value);  // 0 to 1

  void Play();  // from the start
  void Stop();
  bool IsPlaying() const;

 protected:
  void OnDeactivate() override { Stop(); }

 private:
  Routine PlayWhenDecoded();

  std::shared_ptr<AudioClip> clip;
  float volume = 1;
  bool playing = false;
  double begun = 0, length = 0;
  std::shared_ptr<Mixer::Voice> voice;  // while the device has been given the sound
  RoutineHandle starting;
};

// Keeps the audio device open. Without sound hardware it logs that and stays silent.
class AudioDevice {
 public:
  AudioDevice();
  ~AudioDevice();
  // For while nobody sees the game. The sounds go on unheard.
  void SetSilent(bool isSilent);

 private:
  bool isSilent = false;
};

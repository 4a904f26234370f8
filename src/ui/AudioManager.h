#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/base/Shared.h"
#include "engine/scene/Component.h"

class AudioClip;
class AudioSource;
struct SoundConfig;

// Plays the sounds of SoundConfig by their ids. Each id sounds once at a time, different ones
// together, and one piece of music behind them.
class AudioManager : public Component {
  COMPONENT(AudioManager, Component)
 public:
  // Lives on a node of its own through all scenes.
  static AudioManager& Instance();

  // Holds while a FieldSilence is on (ui/common/Sounds.h). It mutes sounds played with
  // `pauseInBattle`.
  bool isNeedPause() const { return silences > 0; }

  // Returns the sound's source, or nullptr when nothing is played.
  AudioSource* PlaySound(int32_t soundId, bool pauseInBattle = false);
  // Plays the sound on the node's own source.
  void PlaySound(Node* target, int32_t soundId);

  // The first music played is the main one. Later ones form a stack, whose top is heard; when it is
  // empty, the main music plays again.
  void PlayBackgroundMusic(int32_t soundId);
  void RemoveBackgroundMusic(int32_t soundId);
  void ShouldPlayBGM(bool on);
  void StopAllAudio();

  // The player's settings. Without a role, sound and music are on.
  static bool ShouldPlaySound();
  static float GetBGMVolume();

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  friend class FieldSilence;
  void Play(AudioSource* source, Ptr<SoundConfig> sound);
  void PlayMusic(Ptr<SoundConfig> sound);

  // By sound id.
  std::map<int32_t, Ref<AudioSource>> sounds;
  std::map<int32_t, std::shared_ptr<AudioClip>> clips;

  Ref<AudioSource> backgroundAudio;
  int32_t music = 0, mainMusic = 0;
  std::vector<int32_t> otherMusic;  // in the order in which it was asked for
  int onDropped = 0, silences = 0;
};

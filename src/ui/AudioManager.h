#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/base/Shared.h"
#include "engine/scene/Component.h"

class AudioClip;
class AudioSource;
enum class Sound : int32_t;
struct SoundConfig;

// Plays the sounds of SoundConfig. Each is heard once at a time, different ones together, and one
// piece of music behind them.
class AudioManager : public Component {
  COMPONENT(AudioManager, Component)
 public:
  // Lives on a node of its own through all scenes.
  static AudioManager& Instance();

  // Holds while a FieldSilence is on (ui/common/Sounds.h). It mutes sounds played with
  // `pauseInBattle`.
  bool isNeedPause() const { return silences > 0; }

  // Returns the sound's source, or nullptr when nothing is played.
  AudioSource* PlaySound(Sound sound, bool pauseInBattle = false);
  // Plays the sound on the node's own source.
  void PlaySound(Node* target, Sound sound);
  // Plays the chime for news, unless it is still heard.
  void PlayNewsChime();

  // The first music played is the main one. Later ones form a stack, whose top is heard; when it is
  // empty, the main music plays again.
  void PlayBackgroundMusic(Sound sound);
  void RemoveBackgroundMusic(Sound sound);
  void ShouldPlayBGM(bool on);
  void StopAllAudio();

  // The player's settings; before the login those of the last player.
  static bool ShouldPlaySound();
  static float GetBGMVolume();

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  friend class FieldSilence;
  void ListenToNews();
  void Play(AudioSource* source, Ptr<SoundConfig> row);
  void PlayMusic(Ptr<SoundConfig> row);
  Routine PlayValeMusic();

  std::map<Sound, Ref<AudioSource>> sources;
  std::map<Sound, std::shared_ptr<AudioClip>> clips;

  Ref<AudioSource> backgroundAudio;
  Sound music{}, mainMusic{};
  std::vector<Sound> otherMusic;  // in the order in which it was asked for
  RoutineHandle valeMusic;
  int onDropped = 0, silences = 0;
};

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

  // While a battle or a screen hides the field: its sounds, which ask for that, are left out.
  bool isNeedPause = false;

  // Returns what plays it, or nullptr when nothing does.
  AudioSource* PlaySound(int32_t soundId, bool pauseInBattle = false);
  // From the node's own source.
  void PlaySound(Node* target, int32_t soundId);

  // The first music is the main one. Every other stays until it is removed as often as it was
  // played; the last of those that are left is heard, and without any the main one.
  void PlayBackgroundMusic(int32_t soundId);
  void RemoveBackgroundMusic(int32_t soundId);
  void ShouldPlayBGM(bool on);
  void StopAllAudio();

  // What the player has chosen. Before a role is there, everything is on.
  static bool ShouldPlaySound();
  static float GetBGMVolume();

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void Play(AudioSource* source, Ptr<SoundConfig> sound);
  void PlayMusic(Ptr<SoundConfig> sound);

  // By sound id.
  std::map<int32_t, Ref<AudioSource>> sounds;
  std::map<int32_t, std::shared_ptr<AudioClip>> clips;

  Ref<AudioSource> backgroundAudio;
  int32_t music = 0, mainMusic = 0;
  std::vector<int32_t> otherMusic;  // in the order in which it was asked for
  int onDropped = 0;
};

#pragma once

#include "engine/anim/Particles.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Component.h"
#include "foundation/config/Ids.h"

class AudioManager;
class Figure;

// Components for view files that play rows of SoundConfig, so that no screen has to. Buttons and
// other controls have a field `sound` themselves.

// Plays its sound once, when its node is made.
class SoundEffect : public Component {
  COMPONENT(SoundEffect, Component, SoundId)
 protected:
  void OnCreate() override;

 private:
  Sound SoundId{};
};

// Plays its sound together with the particles on the same node.
class SoundParticle : public Component {
  COMPONENT(SoundParticle, Component, SoundId)
 public:
  void Play();
  void Stop();  // stops only the particles

 private:
  Sound SoundId{};
};

// Plays the sounds that SkeletonSoundConfig lists for the figure on the same node: one when the
// figure appears, and one for each event of its animations.
class SoundSkeleton : public Component {
  COMPONENT(SoundSkeleton, Component, pauseInBattle)
 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void ListenToEvents(Figure* figure);
  AudioSource* PlayRandomSound(Figure& figure, const std::string& event) const;

  bool pauseInBattle = false;
  Ref<AudioSource> showSound;
  int listener = 0;
};

// Plays a screen's music until the screen closes. Without `IsLoop` it plays a sound once.
class BackgroundMusicBinder : public Component {
  COMPONENT(BackgroundMusicBinder, Component, SoundId, IsLoop)
 protected:
  void OnActivate() override;
  void Dispose() override;

 private:
  Sound SoundId{};
  bool IsLoop = true;
  bool playing = false;
};

// Mutes the sounds of the field while its node exists: in screens and battles that hide the field.
class FieldSilence : public Component {
  COMPONENT(FieldSilence, Component)
 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  Ref<AudioManager> audio;  // none until it counts
};

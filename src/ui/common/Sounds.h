#pragma once

#include "engine/anim/Particles.h"
#include "engine/audio/Audio.h"
#include "engine/scene/Component.h"

class Figure;

// Components for view files that play rows of SoundConfig, so that no screen has to. Buttons and
// other controls have a field `sound` themselves.

// Once, when its node is made.
class SoundEffect : public Component {
  COMPONENT(SoundEffect, Component, SoundId)
 protected:
  void OnCreate() override;

 private:
  int32_t SoundId = 0;
};

// With the particles on the same node.
class SoundParticle : public Component {
  COMPONENT(SoundParticle, Component, SoundId)
 public:
  void Play();
  void Stop();  // the particles; the sound rings out

 private:
  int32_t SoundId = 0;
};

// What SkeletonSoundConfig has for the figure on the same node: one of the sounds with which it
// shows up, and one for each event of its animations.
class SoundSkeleton : public Component {
  COMPONENT(SoundSkeleton, Component, pauseInBattle)
 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void Listen(Figure* figure);
  AudioSource* PlayOne(Figure& figure, const std::string& event) const;

  bool pauseInBattle = false;
  Ref<AudioSource> shown;
  int listener = 0;
};

// The music of a screen, until it closes. Without a loop it is a sound that plays once.
class BackgroundMusicBinder : public Component {
  COMPONENT(BackgroundMusicBinder, Component, SoundId, IsLoop)
 protected:
  void OnActivate() override;
  void Dispose() override;

 private:
  int32_t SoundId = 0;
  bool IsLoop = true;
  bool playing = false;
};

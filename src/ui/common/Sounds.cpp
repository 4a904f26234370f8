#include "ui/common/Sounds.h"

#include "engine/anim/Figures.h"
#include "engine/anim/SkeletonData.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Node.h"
#include "foundation/ConfigManager.h"
#include "foundation/config/Progress.h"
#include "ui/AudioManager.h"

COMPONENT_SOURCE(SoundEffect)
COMPONENT_SOURCE(SoundParticle)
COMPONENT_SOURCE(SoundSkeleton)
COMPONENT_SOURCE(BackgroundMusicBinder)
COMPONENT_SOURCE(FieldSilence)

void SoundEffect::OnCreate() { AudioManager::Instance().PlaySound(SoundId); }

void SoundParticle::Play() {
  AudioManager::Instance().PlaySound(SoundId);
  if (auto* particles = node->Get<ParticleSystem>()) particles->Play();
}
void SoundParticle::Stop() {
  if (auto* particles = node->Get<ParticleSystem>()) particles->Stop();
}

void SoundSkeleton::OnCreate() {
  auto* figure = node->Get<Figure>();
  if (!figure) return Log::Warning("{}: the skeleton animation state is missing", node->Name());
  ListenToEvents(figure);
  figure->onRebuild.Add([this, figure] { ListenToEvents(figure); });
}

void SoundSkeleton::ListenToEvents(Figure* figure) {
  auto& onEvent = figure->State().onEvent;
  onEvent.Remove(listener);
  listener = onEvent.Add([this, figure](const SkeletonEvent& event) {
    PlayRandomSound(*figure, std::string(event.name));
  });
  if (showSound) showSound->Stop();
  showSound = PlayRandomSound(*figure, "");
}

AudioSource* SoundSkeleton::PlayRandomSound(Figure& figure, const std::string& event) const {
  auto& data = figure.State().Data();
  auto row = data ? SkeletonSoundCollection::Get(data->name, event) : nullptr;
  if (!row || row->SoundId.empty()) return nullptr;
  Log::Debug("Skeleton {} sounds its event {}", data->name, event);
  int32_t sound = row->SoundId[size_t(Random::Range(0, int32_t(row->SoundId.size())))];
  return AudioManager::Instance().PlaySound(Sound(sound), pauseInBattle);
}

void SoundSkeleton::OnDestroy() {
  if (showSound) showSound->Stop();
}

void BackgroundMusicBinder::OnActivate() {
  auto& audio = AudioManager::Instance();
  if (!IsLoop) {
    audio.PlaySound(SoundId);
  } else if (!std::exchange(playing, true)) {
    audio.PlayBackgroundMusic(SoundId);
  }
}

void BackgroundMusicBinder::Dispose() {
  if (std::exchange(playing, false)) AudioManager::Instance().RemoveBackgroundMusic(SoundId);
}

void FieldSilence::OnStart() {
  audio = &AudioManager::Instance();
  ++audio->silences;
}

void FieldSilence::OnDestroy() {
  if (audio) --audio->silences;
}

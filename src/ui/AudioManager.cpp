#include "ui/AudioManager.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/base/Guard.h"
#include "engine/scene/Node.h"
#include "engine/ui/Control.h"
#include "foundation/ConfigManager.h"
#include "foundation/PersistentInstance.h"
#include "foundation/config/Progress.h"
#include "records/Player.h"
#include "records/Settings.h"

COMPONENT_SOURCE(AudioManager)

namespace {

constexpr int32_t kTap = 10010;  // the default sound of controls

// Logs a warning and returns null when there is no such sound.
Ptr<SoundConfig> FindSound(int32_t soundId) {
  Ptr<SoundConfig> sound;
  Guarded("sound", [&] { sound = ConfigManager::Instance().Get<SoundConfig>(soundId); });
  if (sound && !sound->FileName.empty()) return sound;
  Log::Warning("SoundConfig is invail, soundId = {}", soundId);
  return nullptr;
}

// The sound settings belong to a role, so they apply only once there is one.
bool IsGetRoleData() {
  auto& player = DataManager::Instance().ServerData;
  return player && player->IsRoleInit && !player->RoleId.empty();
}

bool IsOn(bool GameSettingData::* chosen) {
  if (!IsGetRoleData()) return true;
  auto& settings = SettingDataManager::Instance().SettingData;
  return settings && settings.Get()->*chosen;
}

}  // namespace

AudioManager& AudioManager::Instance() { return PersistentInstance<AudioManager>("AudioManager"); }

void AudioManager::OnCreate() {
  backgroundAudio = node->Add<AudioSource>();
  backgroundAudio->loop = true;
  Pressable::PlaySound = [this](int32_t sound) { PlaySound(sound ? sound : kTap); };
  onDropped = DataManager::Instance().Dropped.Add([this] { StopAllAudio(); });
}

void AudioManager::OnDestroy() {
  Pressable::PlaySound = nullptr;
  DataManager::Instance().Dropped.Remove(onDropped);
}

bool AudioManager::ShouldPlaySound() { return IsOn(&GameSettingData::soundEffect); }
float AudioManager::GetBGMVolume() { return IsOn(&GameSettingData::music) ? 1 : 0; }

AudioSource* AudioManager::PlaySound(int32_t soundId, bool pauseInBattle) {
  if (soundId == 0 || !ShouldPlaySound() || (pauseInBattle && isNeedPause())) return nullptr;
  auto sound = FindSound(soundId);
  if (!sound) return nullptr;
  auto& source = sounds[soundId];
  if (!source) source = Node::Make(sound->FileName, node)->Add<AudioSource>();
  Play(source.Get(), sound);
  return source.Get();
}

void AudioManager::PlaySound(Node* target, int32_t soundId) {
  if (!ShouldPlaySound()) return;
  if (auto sound = FindSound(soundId)) Play(target->GetOrAdd<AudioSource>(), sound);
}

void AudioManager::Play(AudioSource* source, Ptr<SoundConfig> sound) {
  Assets::Forget(source);
  auto play = [=](const std::shared_ptr<AudioClip>& clip) {
    source->SetClip(clip);
    source->Play();
  };
  auto known = clips.find(sound->Id);
  if (known != clips.end()) return play(known->second);
  Assets::Load(sound->FileName, source)->Then([=, this](const AssetLoad& load) {
    std::string problem;
    auto clip = AudioClip::Make(load.bytes, problem);
    if (!clip) return Log::Warning("AudioClip is null, soundId = {}", sound->Id);
    clips[sound->Id] = clip;
    play(clip);
  });
}

void AudioManager::PlayBackgroundMusic(int32_t soundId) {
  auto sound = soundId ? FindSound(soundId) : nullptr;
  if (!sound) return;
  if (mainMusic)
    otherMusic.push_back(soundId);
  else
    mainMusic = soundId;
  PlayMusic(sound);
}

void AudioManager::RemoveBackgroundMusic(int32_t soundId) {
  auto last = std::find(otherMusic.rbegin(), otherMusic.rend(), soundId);
  // Whoever ends its music after the end of the session must not start another one.
  if (last == otherMusic.rend()) return;
  otherMusic.erase(std::next(last).base());
  int32_t next = otherMusic.empty() ? mainMusic : otherMusic.back();
  if (next == music) return;
  if (auto sound = FindSound(next)) PlayMusic(sound);
}

// The old music goes on until the new one is there.
void AudioManager::PlayMusic(Ptr<SoundConfig> sound) {
  clips.erase(music);  // music is large, and the source still holds it while it is heard
  music = sound->Id;
  ShouldPlayBGM(GetBGMVolume() > 0);
  Play(backgroundAudio.Get(), sound);
}

void AudioManager::ShouldPlayBGM(bool on) { backgroundAudio->SetVolume(on ? 1 : 0); }

void AudioManager::StopAllAudio() {
  for (auto& [id, source] : sounds) {
    Assets::Forget(source);
    source->SetClip(nullptr);
  }
  Assets::Forget(backgroundAudio);
  backgroundAudio->SetClip(nullptr);
  clips.clear();
  otherMusic.clear();
}

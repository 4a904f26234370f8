#include "ui/AudioManager.h"

#include <algorithm>

#include "data/DataManager.h"
#include "data/SettingDataManager.h"
#include "engine/assets/Assets.h"
#include "engine/audio/Audio.h"
#include "engine/base/Guard.h"
#include "engine/scene/Node.h"
#include "engine/ui/Control.h"
#include "foundation/GameEventDef.h"
#include "foundation/PersistentInstance.h"
#include "foundation/config/Ids.h"
#include "foundation/config/Progress.h"
#include "records/Lookup.h"
#include "records/Player.h"
#include "records/Settings.h"

COMPONENT_SOURCE(AudioManager)

namespace {

// Logs a warning and returns null when there is no such sound.
Ptr<SoundConfig> FindRow(Sound sound) {
  Ptr<SoundConfig> row;
  Guarded("sound", [&] { row = Lookup<SoundConfig>(int32_t(sound)); });
  if (row && !row->FileName.empty()) return row;
  Log::Warning("SoundConfig is invail, soundId = {}", int32_t(sound));
  return nullptr;
}

bool IsOn(bool GameSettingData::* chosen) {
  auto& settings = SettingDataManager::Instance().SettingData;
  return !settings || settings.Get()->*chosen;
}

}  // namespace

AudioManager& AudioManager::Instance() { return PersistentInstance<AudioManager>("AudioManager"); }

void AudioManager::OnCreate() {
  backgroundAudio = node->Add<AudioSource>();
  Pressable::PlaySound = [this](std::string_view name) {
    auto sound = Sound::Tap;
    if (!name.empty() && !FromText(TypeOf<Sound>(), &sound, name))
      Log::Error("There is no sound {}", name);
    PlaySound(sound);
  };
  ListenToNews();
  onDropped = DataManager::Instance().Dropped.Add([this] {
    StopAllAudio();
    ListenToNews();
  });
}

void AudioManager::ListenToNews() {
  Events.Register(GameEventDef::EVENT_EMAIL_RECEIVE_CHANGE, this, [this] { PlayNewsChime(); });
  Events.Register(GameEventDef::EVENT_CHEST_LEVEL_UP, this,
                  [this] { PlaySound(Sound::ForgeReady); });
}

void AudioManager::OnDestroy() {
  Pressable::PlaySound = nullptr;
  DataManager::Instance().Dropped.Remove(onDropped);
}

bool AudioManager::ShouldPlaySound() { return IsOn(&GameSettingData::soundEffect); }
float AudioManager::GetBGMVolume() { return IsOn(&GameSettingData::music) ? 1 : 0; }

AudioSource* AudioManager::PlaySound(Sound sound, bool pauseInBattle) {
  if (sound == Sound::None || !ShouldPlaySound() || (pauseInBattle && isNeedPause()))
    return nullptr;
  auto row = FindRow(sound);
  if (!row) return nullptr;
  auto& source = sources[sound];
  if (!source) source = Node::Make(row->FileName, node)->Add<AudioSource>();
  Play(source.Get(), row);
  return source.Get();
}

void AudioManager::PlaySound(Node* target, Sound sound) {
  if (!ShouldPlaySound()) return;
  if (auto row = FindRow(sound)) Play(target->GetOrAdd<AudioSource>(), row);
}

void AudioManager::PlayNewsChime() {
  auto chime = sources.find(Sound::News);
  if (chime == sources.end() || !chime->second->IsPlaying()) PlaySound(Sound::News);
}

void AudioManager::Play(AudioSource* source, Ptr<SoundConfig> row) {
  Assets::Forget(source);
  auto play = [=](const std::shared_ptr<AudioClip>& clip) {
    source->SetClip(clip);
    source->Play();
  };
  auto known = clips.find(Sound(row->Id));
  if (known != clips.end()) return play(known->second);
  Assets::Load(row->FileName, source)->Then([=, this](const AssetLoad& load) {
    std::string problem;
    auto clip = AudioClip::Make(load.bytes, problem);
    if (!clip) return Log::Warning("AudioClip is null, soundId = {}", row->Id);
    clips[Sound(row->Id)] = clip;
    play(clip);
  });
}

void AudioManager::PlayBackgroundMusic(Sound sound) {
  auto row = sound == Sound::None ? nullptr : FindRow(sound);
  if (!row) return;
  if (mainMusic != Sound::None)
    otherMusic.push_back(sound);
  else
    mainMusic = sound;
  PlayMusic(row);
}

void AudioManager::RemoveBackgroundMusic(Sound sound) {
  auto last = std::find(otherMusic.rbegin(), otherMusic.rend(), sound);
  // Whoever ends its music after the end of the session must not start another one.
  if (last == otherMusic.rend()) return;
  otherMusic.erase(std::next(last).base());
  Sound next = otherMusic.empty() ? mainMusic : otherMusic.back();
  if (next == music) return;
  if (auto row = FindRow(next)) PlayMusic(row);
}

// The old music goes on until the new one is there.
void AudioManager::PlayMusic(Ptr<SoundConfig> row) {
  clips.erase(music);  // music is large, and the source still holds it while it is heard
  music = Sound(row->Id);
  ShouldPlayBGM(GetBGMVolume() > 0);
  valeMusic.Stop();
  backgroundAudio->loop = music != Sound::ValeMusic;
  Play(backgroundAudio.Get(), row);
  if (music == Sound::ValeMusic) valeMusic = Start(PlayValeMusic());
}

// What is heard most has two pieces, which take turns with a pause between them.
Routine AudioManager::PlayValeMusic() {
  constexpr double kPause = 20;
  auto isPlaying = [this] { return backgroundAudio->IsPlaying(); };
  auto hasEnded = [this] { return !backgroundAudio->IsPlaying(); };
  for (Sound next = Sound::BrookMusic;;
       next = next == Sound::ValeMusic ? Sound::BrookMusic : Sound::ValeMusic) {
    co_await NextFrame();  // the source still plays the music before
    co_await Until(isPlaying);
    co_await Until(hasEnded);
    co_await RealSeconds(kPause);
    if (auto row = FindRow(next)) Play(backgroundAudio.Get(), row);
  }
}

void AudioManager::ShouldPlayBGM(bool on) { backgroundAudio->SetVolume(on ? 1 : 0); }

void AudioManager::StopAllAudio() {
  for (auto& [sound, source] : sources) {
    Assets::Forget(source);
    source->SetClip(nullptr);
  }
  Assets::Forget(backgroundAudio);
  backgroundAudio->SetClip(nullptr);
  valeMusic.Stop();
  clips.clear();
  otherMusic.clear();
}

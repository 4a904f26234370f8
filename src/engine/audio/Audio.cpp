#include "engine/audio/Audio.h"

#include <SDL_mixer.h>

#include <chrono>
#include <cstring>
#include <future>
#include <limits>

#include "engine/base/Log.h"
#include "engine/base/Time.h"

namespace {

constexpr int kChannels = 32;
// Looping sounds are long: the mixer streams one of them, beside its channels.
constexpr int kStream = kChannels;

struct Free {
  void operator()(Mix_Chunk* chunk) const { Mix_FreeChunk(chunk); }
  void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};
using Chunk = std::unique_ptr<Mix_Chunk, Free>;

bool open = false;
const AudioSource* heard[kChannels + 1];  // the source that last played on each channel
std::unique_ptr<Mix_Music, Free> stream;

template <class T>
T ReadAt(std::string_view bytes, size_t at) {
  T value = 0;
  if (at + sizeof(T) <= bytes.size()) std::memcpy(&value, bytes.data() + at, sizeof(T));
  return value;
}

bool HasTextAt(std::string_view bytes, size_t at, std::string_view text) {
  return at < bytes.size() && bytes.substr(at).starts_with(text);
}

// Returns the length in seconds, or 0 when the bytes are neither OGG nor WAV.
double LengthInSeconds(std::string_view bytes) {
  if (HasTextAt(bytes, 0, "OggS") && HasTextAt(bytes, 28, "\x01vorbis")) {
    // The last page says how many samples there are up to its end.
    auto samples = ReadAt<int64_t>(bytes, bytes.rfind("OggS") + 6);
    auto rate = ReadAt<uint32_t>(bytes, 40);
    return rate ? double(samples) / rate : 0;
  }
  if (!HasTextAt(bytes, 0, "RIFF") || !HasTextAt(bytes, 8, "WAVE")) return 0;
  uint32_t rate = 0;  // bytes per second
  for (size_t at = 12; at + 8 <= bytes.size();) {
    auto size = ReadAt<uint32_t>(bytes, at + 4);
    if (HasTextAt(bytes, at, "fmt ")) rate = ReadAt<uint32_t>(bytes, at + 16);
    if (HasTextAt(bytes, at, "data")) return rate ? double(size) / rate : 0;
    at += 8 + size_t(size) + size % 2;
  }
  return 0;
}

}  // namespace

struct AudioClip::Data {
  std::string bytes;
  double length = 0;
  Chunk decoded;
  std::future<Chunk> decoding;

  SDL_RWops* Open() const { return SDL_RWFromConstMem(bytes.data(), int(bytes.size())); }

  // Starts decoding on another thread. Returns whether it has finished.
  bool Decoded() {
    if (decoded) return true;
    if (!decoding.valid()) {
      decoding = std::async(std::launch::async, [this] {
        Chunk chunk(Mix_LoadWAV_RW(Open(), 1));
        if (!chunk) throw std::runtime_error(SDL_GetError());
        return chunk;
      });
    }
    if (decoding.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    decoded = decoding.get();
    return true;
  }
};

AudioClip::AudioClip(std::unique_ptr<Data> data) : data(std::move(data)) {}
AudioClip::~AudioClip() = default;

std::shared_ptr<AudioClip> AudioClip::Make(std::string bytes, std::string& error) {
  auto data = std::make_unique<Data>();
  data->length = LengthInSeconds(bytes);
  data->bytes = std::move(bytes);
  if (data->length > 0) return std::shared_ptr<AudioClip>(new AudioClip(std::move(data)));
  error = "neither OGG nor WAV";
  return nullptr;
}

double AudioClip::Length() const { return data->length; }

void AudioClip::Unload() {
  data->decoding = {};
  data->decoded = nullptr;
}

void AudioSource::SetClip(std::shared_ptr<AudioClip> value) {
  Stop();
  clip = std::move(value);
}

void AudioSource::SetVolume(float value) {
  volume = std::clamp(value, 0.f, 1.f);
  int level = int(volume * MIX_MAX_VOLUME);
  if (OwnsChannel()) channel == kStream ? Mix_VolumeMusic(level) : Mix_Volume(channel, level);
}

void AudioSource::Play() {
  Stop();
  if (!clip || !Active()) return;
  playing = true;
  begun = Time::Real();
  length = loop ? std::numeric_limits<double>::infinity() : clip->Length();
  if (!open) return;
  if (!loop) {
    starting = Start(PlayWhenDecoded());
    return;
  }
  stream.reset(Mix_LoadMUS_RW(clip->data->Open(), 1));
  PlayOnChannel(kStream);
  if (!stream || Mix_PlayMusic(stream.get(), -1) != 0) {
    Log::Warning("music not played: {}", SDL_GetError());
  }
}

Routine AudioSource::PlayWhenDecoded() {
  std::function<bool()> ready = [this] { return !paused && clip->data->Decoded(); };
  co_await Until(ready);
  PlayOnChannel(Mix_PlayChannel(-1, clip->data->decoded.get(), 0));
}

void AudioSource::PlayOnChannel(int free) {
  channel = free;
  if (channel < 0) return;  // too many sounds at once
  heard[channel] = this;
  SetVolume(volume);
}

bool AudioSource::OwnsChannel() const { return channel >= 0 && heard[channel] == this; }

void AudioSource::Pause() {
  if (!playing || paused) return;
  paused = true;
  begun = Time::Real() - begun;
  if (OwnsChannel()) channel == kStream ? Mix_PauseMusic() : Mix_Pause(channel);
}

void AudioSource::Resume() {
  if (!paused) return;
  paused = false;
  begun = Time::Real() - begun;
  if (OwnsChannel()) channel == kStream ? Mix_ResumeMusic() : Mix_Resume(channel);
}

void AudioSource::Stop() {
  playing = paused = false;
  starting.Stop();
  if (OwnsChannel()) {
    if (channel == kStream)
      stream = nullptr;
    else
      Mix_HaltChannel(channel);
  }
  channel = -1;
}

bool AudioSource::IsPlaying() const { return playing && !paused && Time::Real() - begun < length; }

AudioDevice::AudioDevice() {
  Mix_Init(MIX_INIT_OGG);
  open = Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
  if (open)
    Mix_AllocateChannels(kChannels);
  else
    Log::Warning("no sound: {}", SDL_GetError());
}

AudioDevice::~AudioDevice() {
  stream = nullptr;
  std::fill(std::begin(heard), std::end(heard), nullptr);
  if (std::exchange(open, false)) Mix_CloseAudio();
  Mix_Quit();
}

#include "engine/audio/Mixer.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <limits>
#include <utility>

#include "engine/audio/Decoder.h"
#include "engine/audio/Voices.h"
#include "engine/base/Log.h"

namespace {

constexpr int kFrames = 1024;  // that the device asks for at once

SDL_AudioDeviceID device = 0;
// Only touched while the device is locked. Never destroyed, as the device's thread still plays when
// the program exits because its display is gone.
auto& voices = *new Voices;

struct Lock {
  Lock() { SDL_LockAudioDevice(device); }
  ~Lock() { SDL_UnlockAudioDevice(device); }
};

void Mix(void*, uint8_t* bytes, int size) {
  std::array<float, kFrames * Decoder::kChannels> sum{};
  size_t count = std::min(size_t(size) / sizeof(int16_t), sum.size());
  voices.Mix({sum.data(), count});
  constexpr float kLoudest = std::numeric_limits<int16_t>::max();
  auto* samples = reinterpret_cast<int16_t*>(bytes);
  for (size_t i = 0; i < count; ++i) samples[i] = int16_t(std::clamp(sum[i], -kLoudest, kLoudest));
}

}  // namespace

void Mixer::Open() {
  SDL_AudioSpec spec{};
  spec.freq = Decoder::kRate;
  spec.format = AUDIO_S16SYS;
  spec.channels = Decoder::kChannels;
  spec.samples = kFrames;
  spec.callback = Mix;
  if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
    device = SDL_OpenAudioDevice(nullptr, 0, &spec, nullptr, 0);
  if (device)
    SDL_PauseAudioDevice(device, 0);
  else
    Log::Warning("no sound: {}", SDL_GetError());
}

void Mixer::Close() {
  if (device) SDL_CloseAudioDevice(std::exchange(device, 0));
  voices = {};
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Mixer::IsOpen() { return device != 0; }

void Mixer::SetSilent(bool isSilent) {
  Lock lock;
  voices.SetSilent(isSilent);
}

std::shared_ptr<Mixer::Voice> Mixer::Play(Reader reader, float volume) {
  Lock lock;
  return voices.Add(std::move(reader), volume);
}

void Mixer::Stop(const std::shared_ptr<Voice>& voice) {
  Lock lock;
  voice->Stop();
}

void Mixer::SetVolume(Voice& voice, float volume) {
  Lock lock;
  voice.volume = volume;
}

#include "engine/audio/Mixer.h"

#include <emscripten.h>

#include <algorithm>
#include <vector>

#include "engine/audio/Decoder.h"

extern "C" {
void WebOpenSound(int rate);
void WebCloseSound();
void WebPlaySound(const float* samples, int frames);
}

struct Mixer::Voice {
  Reader read;
  float volume;
  bool hasEnded = false;
};

namespace {

constexpr size_t kMostVoices = 32;

bool isOpen = false;
std::vector<std::shared_ptr<Mixer::Voice>> voices;

}  // namespace

// Called by the page, several times before what it has runs out.
extern "C" EMSCRIPTEN_KEEPALIVE void WebMixSound(int frames) {
  static std::vector<int16_t> piece;
  static std::vector<float> sum;
  piece.resize(size_t(frames) * Decoder::kChannels);
  sum.assign(piece.size(), 0);
  bool isSilent = true;
  for (auto& voice : voices) {
    if (voice->hasEnded) continue;
    size_t read = voice->read(piece.data(), piece.size());
    voice->hasEnded = read < piece.size();
    isSilent = false;
    for (size_t i = 0; i < read; ++i) sum[i] += float(piece[i]) * voice->volume / 32768;
  }
  if (!isSilent) WebPlaySound(sum.data(), frames);
}

void Mixer::Open() {
  WebOpenSound(Decoder::kRate);
  isOpen = true;
}

void Mixer::Close() {
  WebCloseSound();
  isOpen = false;
  voices.clear();
}

bool Mixer::IsOpen() { return isOpen; }
void Mixer::SetSilent(bool) {}  // the page does it while it is hidden

std::shared_ptr<Mixer::Voice> Mixer::Play(Reader reader, float volume) {
  std::erase_if(voices, [](auto& voice) { return voice->hasEnded; });
  if (voices.size() == kMostVoices) return nullptr;
  return voices.emplace_back(std::make_shared<Voice>(std::move(reader), volume));
}

void Mixer::Stop(const std::shared_ptr<Voice>& voice) { std::erase(voices, voice); }
void Mixer::SetVolume(Voice& voice, float volume) { voice.volume = volume; }

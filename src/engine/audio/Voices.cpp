#include "engine/audio/Voices.h"

#include <algorithm>

#include "engine/audio/Decoder.h"

namespace {

constexpr ptrdiff_t kMostVoices = 32;
constexpr float kStep = 1 / (0.02f * Decoder::kRate);  // of a volume, in each frame

}  // namespace

std::shared_ptr<Mixer::Voice> Voices::Add(Mixer::Reader reader, float volume) {
  std::erase_if(voices, [](auto& voice) { return voice->hasEnded; });
  if (std::ranges::count(voices, false, &Mixer::Voice::isStopped) == kMostVoices) return nullptr;
  auto voice = std::make_shared<Mixer::Voice>(std::move(reader), volume);
  if (isSilent) voice->heard = 0;
  return voices.emplace_back(std::move(voice));
}

void Mixer::Voice::Stop() {
  volume = 0;
  isStopped = true;
  // A page mixes nothing before the first touch, so there it would never fade.
  if (!hasBegun) hasEnded = true;
}

bool Voices::Mix(std::span<float> sum) {
  bool hasSamples = false;
  piece.resize(sum.size());
  for (auto& voice : voices) {
    if (voice->hasEnded) continue;
    size_t read = voice->read(piece.data(), piece.size());
    hasSamples = voice->hasBegun = true;
    const float wanted = isSilent ? 0 : voice->volume;
    for (size_t i = 0; i < read; ++i) {
      if (i % Decoder::kChannels == 0)
        voice->heard += std::clamp(wanted - voice->heard, -kStep, kStep);
      sum[i] += float(piece[i]) * voice->heard;
    }
    voice->hasEnded = read < piece.size() || (voice->isStopped && voice->heard == 0);
  }
  return hasSamples;
}

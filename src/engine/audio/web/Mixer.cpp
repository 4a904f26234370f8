#include "engine/audio/Mixer.h"

#include <emscripten.h>

#include <vector>

#include "engine/audio/Decoder.h"
#include "engine/audio/Voices.h"

extern "C" {
void WebOpenSound(int rate);
void WebCloseSound();
void WebPlaySound(const float* samples, int frames);
}

namespace {

bool isOpen = false;
Voices voices;

}  // namespace

// Called by the page, several times before what it has runs out.
extern "C" EMSCRIPTEN_KEEPALIVE void WebMixSound(int frames) {
  static std::vector<float> sum;
  sum.assign(size_t(frames) * Decoder::kChannels, 0);
  if (!voices.Mix(sum)) return;
  for (float& sample : sum) sample /= 32768;
  WebPlaySound(sum.data(), frames);
}

void Mixer::Open() {
  WebOpenSound(Decoder::kRate);
  isOpen = true;
}

void Mixer::Close() {
  WebCloseSound();
  isOpen = false;
  voices = {};
}

bool Mixer::IsOpen() { return isOpen; }
void Mixer::SetSilent(bool) {}  // the page does it while it is hidden

std::shared_ptr<Mixer::Voice> Mixer::Play(Reader reader, float volume) {
  return voices.Add(std::move(reader), volume);
}

void Mixer::Stop(const std::shared_ptr<Voice>& voice) { voice->Stop(); }
void Mixer::SetVolume(Voice& voice, float volume) { voice.volume = volume; }

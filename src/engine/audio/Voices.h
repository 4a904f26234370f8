#pragma once

#include <span>
#include <vector>

#include "engine/audio/Mixer.h"

struct Mixer::Voice {
  Reader read;
  float volume;
  float heard = volume;  // follows `volume`, which may jump
  bool hasBegun = false, isStopped = false, hasEnded = false;

  void Stop();  // ends it when it has faded
};

// The sounds that are heard together. A jump of the volume would click, so each change takes up to
// 20 ms.
class Voices {
 public:
  // Returns nullptr when too many sounds are heard already.
  std::shared_ptr<Mixer::Voice> Add(Mixer::Reader reader, float volume);
  // While it is silent, the sounds go on unheard.
  void SetSilent(bool value) { isSilent = value; }
  // Adds the next samples of all sounds. Returns whether there were any.
  bool Mix(std::span<float> sum);

 private:
  std::vector<std::shared_ptr<Mixer::Voice>> voices;
  std::vector<int16_t> piece;
  bool isSilent = false;
};

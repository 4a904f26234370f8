#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>

// Plays several sounds at once on the device, which asks for them on a thread of its own.
namespace Mixer {

// Writes the next samples of a sound and returns how many, as Decoder::Read does.
using Reader = std::function<size_t(int16_t* samples, size_t count)>;
struct Voice;

void Open();  // without a sound device it logs that, and nothing is heard
void Close();
bool IsOpen();
void SetSilent(bool isSilent);  // the sounds go on unheard

// Returns nullptr when too many sounds are heard already. Changes of the volume are smooth.
std::shared_ptr<Voice> Play(Reader reader, float volume);
// These do nothing once the sound has ended or the device was closed.
void Stop(const std::shared_ptr<Voice>& voice);
void SetVolume(Voice& voice, float volume);

}  // namespace Mixer

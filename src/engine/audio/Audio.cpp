#include "engine/audio/Audio.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <limits>

#include "engine/audio/Decoder.h"
#include "engine/audio/Mixer.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/base/Workers.h"

COMPONENT_SOURCE(AudioSource)

namespace {

constexpr double kLongSound = 20;  // seconds

using Samples = std::vector<int16_t>;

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

std::shared_ptr<const Samples> Decode(std::string_view bytes) {
  auto samples = std::make_shared<Samples>();
  Decoder decoder(bytes);
  std::array<int16_t, 8192> piece;
  size_t count;
  do {
    count = decoder.Read(piece.data(), piece.size());
    samples->insert(samples->end(), piece.begin(), piece.begin() + count);
  } while (count == piece.size());
  return samples;
}

Mixer::Reader ReadOnce(std::shared_ptr<const Samples> samples) {
  return [samples, at = size_t(0)](int16_t* to, size_t count) mutable {
    count = std::min(count, samples->size() - at);
    std::copy_n(samples->begin() + ptrdiff_t(at), count, to);
    at += count;
    return count;
  };
}

// Decodes a long sound while it is heard.
Mixer::Reader ReadPiecewise(std::shared_ptr<const std::string> bytes, bool loops) {
  auto decoder = std::make_shared<Decoder>(*bytes);
  return [bytes, decoder, loops](int16_t* to, size_t count) {
    size_t read = decoder->Read(to, count);
    while (loops && read < count) {
      decoder->Rewind();
      size_t more = decoder->Read(to + read, count - read);
      if (more == 0) break;
      read += more;
    }
    return read;
  };
}

}  // namespace

struct AudioClip::Data {
  std::shared_ptr<const std::string> bytes;
  double length = 0;
  std::shared_ptr<const Samples> samples;
  Outcome<std::shared_ptr<const Samples>> decoding;

  // Starts decoding beside the frames. Returns whether it has finished.
  bool Decoded() {
    static Workers decoder(1);
    if (samples) return true;
    if (!decoding.IsExpected()) decoding = decoder.Run([bytes = bytes] { return Decode(*bytes); });
    if (!decoding.IsReady()) return false;
    samples = decoding.Take();
    return true;
  }
};

AudioClip::AudioClip(std::unique_ptr<Data> data) : data(std::move(data)) {}
AudioClip::~AudioClip() = default;

std::shared_ptr<AudioClip> AudioClip::Make(std::string bytes, std::string& error) {
  auto data = std::make_unique<Data>();
  data->length = LengthInSeconds(bytes);
  data->bytes = std::make_shared<const std::string>(std::move(bytes));
  if (data->length > 0) return std::shared_ptr<AudioClip>(new AudioClip(std::move(data)));
  error = "neither OGG nor WAV";
  return nullptr;
}

double AudioClip::Length() const { return data->length; }

void AudioSource::SetClip(std::shared_ptr<AudioClip> value) {
  Stop();
  clip = std::move(value);
}

void AudioSource::SetVolume(float value) {
  volume = std::clamp(value, 0.f, 1.f);
  if (voice) Mixer::SetVolume(*voice, volume);
}

void AudioSource::Play() {
  Stop();
  if (!clip || !Active()) return;
  playing = true;
  begun = Time::Real();
  length = loop ? std::numeric_limits<double>::infinity() : clip->Length();
  if (!Mixer::IsOpen()) return;
  if (!loop && length < kLongSound) {
    starting = Start(PlayWhenDecoded());
    return;
  }
  try {
    // Music may begin in the middle of a wave, so it fades in.
    voice = Mixer::Play(ReadPiecewise(clip->data->bytes, loop), 0);
    if (voice) Mixer::SetVolume(*voice, volume);
  } catch (const std::exception& error) {
    Log::Warning("music not played: {}", error.what());
  }
}

Routine AudioSource::PlayWhenDecoded() {
  std::function<bool()> ready = [this] { return clip->data->Decoded(); };
  co_await Until(ready);
  voice = Mixer::Play(ReadOnce(clip->data->samples), volume);
}

void AudioSource::Stop() {
  playing = false;
  starting.Stop();
  if (voice) Mixer::Stop(std::exchange(voice, nullptr));
}

bool AudioSource::IsPlaying() const { return playing && Time::Real() - begun < length; }

AudioDevice::AudioDevice() { Mixer::Open(); }
AudioDevice::~AudioDevice() { Mixer::Close(); }

void AudioDevice::SetSilent(bool value) {
  if (std::exchange(isSilent, value) != value) Mixer::SetSilent(value);
}

#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string_view>

// Reads an OGG (Vorbis) or WAV sound piece by piece, as the device plays it: in stereo, with 44,100
// frames a second.
class Decoder {
 public:
  static constexpr int kRate = 44100, kChannels = 2;

  // The bytes must outlive it. Throws when they are no sound.
  explicit Decoder(std::string_view bytes);
  ~Decoder();

  // Writes up to `count` samples and returns how many. Fewer mean that the sound has ended.
  size_t Read(int16_t* samples, size_t count);
  void Rewind();

 private:
  struct Source;
  struct OggSource;
  struct WavSource;
  size_t Convert(int16_t* samples, size_t count);
  bool ReadFrame();

  std::unique_ptr<Source> source;
  // While a sound of another rate is converted: its two frames around the next one of the device,
  // and how far that lies behind the first of them.
  int16_t frames[2][kChannels] = {};
  double place = 2;
};

#include "engine/audio/Decoder.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <bit>
#include <cstring>
#include <stdexcept>

#include "engine/base/Math.h"

namespace {

// A file in memory, as the Vorbis library reads it.
struct MemoryFile {
  std::string_view bytes;
  size_t at = 0;

  static size_t Read(void* to, size_t size, size_t count, void* file) {
    auto& self = *static_cast<MemoryFile*>(file);
    size_t length = std::min(size * count, self.bytes.size() - self.at);
    std::memcpy(to, self.bytes.data() + self.at, length);
    self.at += length;
    return length / size;
  }
  static int Seek(void* file, ogg_int64_t offset, int origin) {
    auto& self = *static_cast<MemoryFile*>(file);
    if (origin == SEEK_CUR) offset += ogg_int64_t(self.at);
    if (origin == SEEK_END) offset += ogg_int64_t(self.bytes.size());
    if (offset < 0 || offset > ogg_int64_t(self.bytes.size())) return -1;
    self.at = size_t(offset);
    return 0;
  }
  static long Tell(void* file) { return long(static_cast<MemoryFile*>(file)->at); }
};

}  // namespace

// The samples as they are stored.
struct Decoder::Source {
  int channels = 0, rate = 0;

  virtual ~Source() = default;
  virtual size_t Read(int16_t* samples, size_t count) = 0;
  virtual void Rewind() = 0;
};

struct Decoder::OggSource : Source {
  MemoryFile file;
  OggVorbis_File vorbis{};

  explicit OggSource(std::string_view bytes) : file{bytes} {
    ov_callbacks callbacks{MemoryFile::Read, MemoryFile::Seek, nullptr, MemoryFile::Tell};
    if (ov_open_callbacks(&file, &vorbis, nullptr, 0, callbacks) != 0)
      throw std::runtime_error("broken OGG");
    const vorbis_info* info = ov_info(&vorbis, -1);
    channels = info->channels;
    rate = int(info->rate);
  }
  ~OggSource() override { ov_clear(&vorbis); }

  size_t Read(int16_t* samples, size_t count) override {
    constexpr bool isBigEndian = std::endian::native == std::endian::big;
    size_t read = 0;
    while (read < count) {
      int section = 0;
      long size = ov_read(&vorbis, reinterpret_cast<char*>(samples + read),
                          int((count - read) * sizeof *samples), isBigEndian, 2, 1, &section);
      if (size == OV_HOLE) continue;  // the next page may be sound
      if (size <= 0) break;
      read += size_t(size) / sizeof *samples;
    }
    return read;
  }
  void Rewind() override { ov_pcm_seek(&vorbis, 0); }
};

struct Decoder::WavSource : Source {
  std::string_view samples;
  size_t at = 0;

  explicit WavSource(std::string_view bytes) {
    uint16_t format = 0, bits = 0;
    for (size_t chunk = 12; chunk + 8 <= bytes.size() && samples.empty();) {
      auto name = bytes.substr(chunk, 4), content = bytes.substr(chunk + 8);
      auto size = Number<uint32_t>(bytes, chunk + 4);
      if (name == "fmt ") {
        format = Number<uint16_t>(content, 0);
        channels = Number<uint16_t>(content, 2);
        rate = int(Number<uint32_t>(content, 4));
        bits = Number<uint16_t>(content, 14);
      }
      if (name == "data") samples = content.substr(0, size);
      chunk += 8 + size_t(size) + size % 2;
    }
    if (format != 1 || bits != 16 || channels < 1 || rate < 1)
      throw std::runtime_error("no WAV with 16 bits");
  }

  size_t Read(int16_t* to, size_t count) override {
    count = std::min(count, (samples.size() - at) / sizeof *to);
    std::memcpy(to, samples.data() + at, count * sizeof *to);
    at += count * sizeof *to;
    return count;
  }
  void Rewind() override { at = 0; }

  template <class T>
  static T Number(std::string_view bytes, size_t at) {
    T value = 0;
    if (at + sizeof value <= bytes.size()) std::memcpy(&value, bytes.data() + at, sizeof value);
    return value;
  }
};

Decoder::Decoder(std::string_view bytes) {
  if (bytes.starts_with("OggS"))
    source = std::make_unique<OggSource>(bytes);
  else
    source = std::make_unique<WavSource>(bytes);
}

Decoder::~Decoder() = default;

size_t Decoder::Read(int16_t* samples, size_t count) {
  bool isInForm = source->channels == kChannels && source->rate == kRate;
  return isInForm ? source->Read(samples, count) : Convert(samples, count);
}

size_t Decoder::Convert(int16_t* samples, size_t count) {
  size_t written = 0;
  while (written + kChannels <= count) {
    for (; place >= 1; --place)
      if (!ReadFrame()) return written;
    for (int channel = 0; channel < kChannels; ++channel)
      samples[written++] =
          int16_t(Lerp(float(frames[0][channel]), float(frames[1][channel]), float(place)));
    place += double(source->rate) / kRate;
  }
  return written;
}

// One channel is heard on both sides, and of more than two only the first two are.
bool Decoder::ReadFrame() {
  std::copy_n(frames[1], kChannels, frames[0]);
  int16_t read[256];
  auto channels = size_t(source->channels);
  if (source->Read(read, channels) < channels) return false;
  frames[1][0] = read[0];
  frames[1][1] = read[channels > 1];
  return true;
}

void Decoder::Rewind() {
  source->Rewind();
  place = 2;
}

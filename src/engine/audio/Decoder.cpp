#include "engine/audio/Decoder.h"

#include <SDL.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <stdexcept>
#include <utility>

namespace {

struct FreeStream {
  void operator()(SDL_AudioStream* stream) const { SDL_FreeAudioStream(stream); }
};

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

// The samples as they are stored, which the converter brings into the device's form.
struct Decoder::Source {
  std::unique_ptr<SDL_AudioStream, FreeStream> converter;

  virtual ~Source() = default;
  // Gives the converter some more. Returns false at the end.
  virtual bool Feed() = 0;
  virtual void Rewind() = 0;

  void ConvertFrom(SDL_AudioFormat format, int channels, int rate) {
    converter.reset(SDL_NewAudioStream(format, uint8_t(channels), rate, AUDIO_S16SYS,
                                       Decoder::kChannels, Decoder::kRate));
    if (!converter) throw std::runtime_error(SDL_GetError());
  }
};

struct Decoder::OggSource : Source {
  MemoryFile file;
  OggVorbis_File vorbis{};

  explicit OggSource(std::string_view bytes) : file{bytes} {
    ov_callbacks callbacks{MemoryFile::Read, MemoryFile::Seek, nullptr, MemoryFile::Tell};
    if (ov_open_callbacks(&file, &vorbis, nullptr, 0, callbacks) != 0)
      throw std::runtime_error("broken OGG");
    const vorbis_info* info = ov_info(&vorbis, -1);
    ConvertFrom(AUDIO_S16SYS, info->channels, int(info->rate));
  }
  ~OggSource() override { ov_clear(&vorbis); }

  bool Feed() override {
    std::array<char, 4096> piece;
    int section = 0;
    constexpr bool isBigEndian = SDL_BYTEORDER == SDL_BIG_ENDIAN;
    long size = ov_read(&vorbis, piece.data(), int(piece.size()), isBigEndian, 2, 1, &section);
    if (size > 0) SDL_AudioStreamPut(converter.get(), piece.data(), int(size));
    return size > 0 || size == OV_HOLE;  // after a hole the next page may be sound
  }
  void Rewind() override { ov_pcm_seek(&vorbis, 0); }
};

struct Decoder::WavSource : Source {
  uint8_t* samples = nullptr;
  uint32_t size = 0;
  bool isFed = false;

  explicit WavSource(std::string_view bytes) {
    SDL_AudioSpec spec;
    SDL_RWops* file = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
    if (!SDL_LoadWAV_RW(file, 1, &spec, &samples, &size)) throw std::runtime_error(SDL_GetError());
    ConvertFrom(spec.format, spec.channels, spec.freq);
  }
  ~WavSource() override { SDL_FreeWAV(samples); }

  bool Feed() override {
    if (std::exchange(isFed, true)) return false;
    return SDL_AudioStreamPut(converter.get(), samples, int(size)) == 0;
  }
  void Rewind() override { isFed = false; }
};

Decoder::Decoder(std::string_view bytes) {
  if (bytes.starts_with("OggS"))
    source = std::make_unique<OggSource>(bytes);
  else
    source = std::make_unique<WavSource>(bytes);
}

Decoder::~Decoder() = default;

size_t Decoder::Read(int16_t* samples, size_t count) {
  SDL_AudioStream* converter = source->converter.get();
  int wanted = int(count * sizeof *samples);
  while (SDL_AudioStreamAvailable(converter) < wanted) {
    if (source->Feed()) continue;
    SDL_AudioStreamFlush(converter);
    break;
  }
  return size_t(std::max(0, SDL_AudioStreamGet(converter, samples, wanted))) / sizeof *samples;
}

void Decoder::Rewind() {
  SDL_AudioStreamClear(source->converter.get());
  source->Rewind();
}

/*
 * Packs bytes into one zstd frame with a checksum, and unpacks such a frame into a string or a
 * byte vector. The frame's header states the unpacked size, so the caller's limit is checked
 * before any memory is taken for the result.
 */
#include "engine/assets/Compress.h"

#include <zstd.h>

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <vector>

std::string Compress(std::string_view plain) {
  std::unique_ptr<ZSTD_CCtx, decltype(&ZSTD_freeCCtx)> context(ZSTD_createCCtx(), ZSTD_freeCCtx);
  // Two levels more save 3 % and take three times as long.
  ZSTD_CCtx_setParameter(context.get(), ZSTD_c_compressionLevel, 17);
  ZSTD_CCtx_setParameter(context.get(), ZSTD_c_checksumFlag, 1);
  std::string packed(ZSTD_compressBound(plain.size()), 0);
  size_t size =
      ZSTD_compress2(context.get(), packed.data(), packed.size(), plain.data(), plain.size());
  if (ZSTD_isError(size)) throw std::runtime_error(ZSTD_getErrorName(size));
  packed.resize(size);
  return packed;
}

template <class Bytes>
bool Decompress(std::string_view packed, Bytes& plain, size_t limit) {
  thread_local std::unique_ptr<ZSTD_DCtx, decltype(&ZSTD_freeDCtx)> context(ZSTD_createDCtx(),
                                                                            ZSTD_freeDCtx);
  auto size = ZSTD_getFrameContentSize(packed.data(), packed.size());
  // For a damaged header or an unstated size zstd returns one of the two largest 64-bit values, so
  // a limit of ordinary size refuses those too.
  if (size > limit) return false;
  plain.resize(size);
  return ZSTD_decompressDCtx(context.get(), plain.data(), size, packed.data(), packed.size()) ==
         size;
}

template bool Decompress(std::string_view, std::string&, size_t);
template bool Decompress(std::string_view, std::vector<uint8_t>&, size_t);

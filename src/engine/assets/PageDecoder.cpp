#include "engine/assets/PageDecoder.h"

#include <webp/decode.h>

#include <stdexcept>

#include "engine/assets/Compress.h"
#include "engine/base/Memory.h"

std::vector<uint8_t> DecodePage(const PackedPage& page) {
  size_t row = size_t(page.width) * 4, all = row * size_t(page.height);
  auto content = ReserveBytes<std::vector<uint8_t>>(page.size);
  if (!Decompress(page.bytes, content, page.size) || content.size() != page.size)
    throw std::runtime_error("damaged");
  if (content.size() == all) return content;

  auto pixels = ReserveBytes<std::vector<uint8_t>>(all);
  pixels.resize(all);
  WebPDecoderConfig config;
  WebPInitDecoderConfig(&config);
  config.output.colorspace = MODE_rgbA;  // with alpha multiplied in
  config.output.is_external_memory = 1;
  config.output.u.RGBA = {pixels.data(), int(row), all};
  if (WebPDecode(content.data(), content.size(), &config) != VP8_STATUS_OK)
    throw std::runtime_error("no picture");
  return pixels;
}

/*
 * Tells the duration of a sound from its headers, without decoding it. The first bytes pick the
 * parser for WAV or Ogg, and whatever matches neither is searched for an MP3 frame. A parser that
 * finds no usable rate returns 0.
 */
#include "engine/audio/clip.h"

#include <cstdint>

namespace engine {
namespace {

// Bytes beyond the end count as zero, so a cut-off file gives a wrong number at worst, not a read
// outside it.
uint64_t Little(std::string_view s, size_t at, int bytes) {
  uint64_t v = 0;
  for (int i = 0; i < bytes && at + i < s.size(); ++i) v |= uint64_t(uint8_t(s[at + i])) << 8 * i;
  return v;
}

double WavSeconds(std::string_view s) {
  double rate = 0;  // bytes a second
  for (size_t at = 12; at + 8 <= s.size();) {
    const std::string_view chunk = s.substr(at, 4);
    const uint64_t size = Little(s, at + 4, 4);
    if (chunk == "fmt ") rate = double(Little(s, at + 16, 4));
    // A size that claims more than the file holds is cut to the bytes present.
    if (chunk == "data") return rate > 0 ? double(std::min<uint64_t>(size, s.size() - at - 8)) / rate : 0;
    // Chunks are padded to an even length: one of 5 bytes moves on by 8 + 5 + 1 = 14.
    at += 8 + size + size % 2;
  }
  return 0;
}

double OggSeconds(std::string_view s) {
  const size_t head = s.find("\x01vorbis"), last = s.rfind("OggS");
  if (head == s.npos) return 0;
  // Before the rate come the mark, a version and the channel count: 7 + 4 + 1 = 12 bytes.
  const uint64_t rate = Little(s, head + 12, 4);
  return rate ? double(Little(s, last + 6, 8)) / double(rate)
              : 0;  // the last page tells the sample it ends at
}

// Of a constant bit rate, or of the number of frames that an encoder noted for a changing one.
double Mp3Seconds(std::string_view s) {
  size_t at = 0;
  // The tag's size has 7 bits in each byte: 0, 0, 2, 1 means 2 * 128 + 1 = 257, and its header
  // adds 10.
  if (s.starts_with("ID3") && s.size() > 10)
    for (int i = 6; i < 10; ++i) at = at << 7 | (s[i] & 0x7f);
  at += at ? 10 : 0;
  auto byte = [&](size_t i) { return i < s.size() ? uint8_t(s[i]) : 0; };
  while (at + 4 < s.size() && !(byte(at) == 0xff && (byte(at + 1) & 0xe6) == 0xe2)) ++at;  // layer 3
  if (at + 4 >= s.size()) return 0;
  static constexpr int kBits[2][16] = {
      {0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160, 0},       // kbit/s of versions 2 and 2.5
      {0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320, 0}};  // of version 1
  static constexpr int kRates[] = {44100, 48000, 32000, 0};
  const int version = byte(at + 1) >> 3 & 3;  // 3: version 1, 2: version 2, 0: version 2.5
  const int bits = kBits[version == 3][byte(at + 2) >> 4] * 1000;
  const int rate = kRates[byte(at + 2) >> 2 & 3] / (version == 3 ? 1 : version == 2 ? 2 : 4);
  if (!bits || !rate) return 0;
  // Where neither mark exists, both searches give npos, which fails the next test.
  const size_t note = std::min(s.find("Xing", at), s.find("Info", at));
  if (note < at + 64 && byte(note + 7) & 1) {
    uint32_t frames = 0;
    for (int i = 8; i < 12; ++i) frames = frames << 8 | byte(note + i);
    return double(frames) * (version == 3 ? 1152 : 576) / rate;
  }
  // 160000 bytes at 128 kbit/s last 10 seconds.
  return double(s.size() - at) * 8 / bits;
}

}  // namespace

double ClipSeconds(std::string_view file) {
  if (file.starts_with("RIFF")) return WavSeconds(file);
  if (file.starts_with("OggS")) return OggSeconds(file);
  return Mp3Seconds(file);
}

}  // namespace engine

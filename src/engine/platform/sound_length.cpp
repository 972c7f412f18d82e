/*
 * Works out how long a sound file lasts from the sizes and rates in it, choosing the format by its
 * first four bytes. WAV takes bytes over bytes a second, OGG samples over samples a second.
 * Numbers beyond the end read as 0, and a rate of 0 gives a length of 0.
 */
#include "engine/platform/sound_length.h"

#include <algorithm>
#include <cstdint>

namespace tidewheel {

namespace {

// Little-endian; 0 beyond the end.
uint64_t NumberAt(std::string_view file, size_t place, size_t bytes) {
  if (place > file.size() || file.size() - place < bytes) return 0;
  uint64_t number = 0;
  while (bytes-- > 0) number = number << 8 | static_cast<uint8_t>(file[place + bytes]);
  return number;
}

double SecondsOf(uint64_t amount, uint64_t eachSecond) {
  return eachSecond ? static_cast<double>(amount) / static_cast<double>(eachSecond) : 0;
}

double WavLength(std::string_view file) {
  uint64_t bytesEachSecond = 0;
  for (size_t chunk = 12; chunk + 8 <= file.size();) {
    std::string_view name = file.substr(chunk, 4);
    // A size beyond the end is cut to what is there, so a truncated file gives the length of the
    // sound that is left.
    uint64_t size = std::min<uint64_t>(NumberAt(file, chunk + 4, 4), file.size() - chunk - 8);
    if (name == "fmt ") bytesEachSecond = NumberAt(file, chunk + 16, 4);
    if (name == "data") return SecondsOf(size, bytesEachSecond);
    // Chunks are padded to an even size: one of 5 bytes takes 8 + 5 + 1 = 14.
    chunk += 8 + size + size % 2;
  }
  return 0;
}

// The first packet has the rate, and each page says how many samples have come up to its end.
double OggLength(std::string_view file) {
  size_t header = file.find("\x01vorbis");
  if (header == file.npos) return 0;
  uint64_t samples = 0;
  for (size_t page = 0; page + 27 <= file.size() && file.substr(page, 4) == "OggS";) {
    // All bits set means that no packet ends on this page, so the count before it stands.
    if (uint64_t reached = NumberAt(file, page + 6, 8); reached != UINT64_MAX) samples = reached;
    size_t segments = NumberAt(file, page + 26, 1), next = page + 27 + segments;
    // The table holds the size of each segment: with 255 and 10, the page takes 27 + 2 + 265 = 294
    // bytes.
    for (size_t i = 0; i < segments; ++i) next += NumberAt(file, page + 27 + i, 1);
    page = next;
  }
  return SecondsOf(samples, NumberAt(file, header + 12, 4));
}

}  // namespace

double SoundLength(std::string_view file) {
  if (file.starts_with("RIFF")) return WavLength(file);
  return file.starts_with("OggS") ? OggLength(file) : 0;
}

}  // namespace tidewheel

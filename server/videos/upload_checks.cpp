/*
 * Judges uploads by their headers, without decoding a picture. IsThumbnail walks the segments of a
 * JPEG up to the one with its size; IsReplayFilm goes down the nested boxes of an MP4 to its
 * length, tracks and size. NumberAt and TakeBox give 0 or nothing where the bytes end, so headers
 * that are cut off fail the checks.
 */
#include "server/videos/upload_checks.h"

#include <cstdint>

namespace tidewheel::server {
namespace {

constexpr size_t largestThumbnail = 500'000;  // bytes

// Big-endian; 0 where the bytes end before.
uint64_t NumberAt(std::string_view bytes, size_t at, size_t size) {
  if (bytes.size() < at + size) return 0;
  uint64_t number = 0;
  for (unsigned char byte : bytes.substr(at, size)) number = number << 8 | byte;
  return number;
}

// The boxes that an MP4 file, or one of them, consists of.
struct Box {
  std::string_view type, content;
};
Box TakeBox(std::string_view& bytes) {
  // The size includes the 8 bytes of size and type. One that is smaller or goes beyond the bytes
  // empties them, which ends the callers' loops. So "moov" has to come before film data that
  // exceeds the first part.
  const uint64_t size = NumberAt(bytes, 0, 4);
  if (size < 8 || size > bytes.size()) {
    bytes = {};
    return {};
  }
  const Box box{bytes.substr(4, 4), bytes.substr(8, size - 8)};
  bytes.remove_prefix(size);
  return box;
}
std::string_view Find(std::string_view type, std::string_view bytes) {
  while (!bytes.empty()) {
    if (const Box box = TakeBox(bytes); box.type == type) return box.content;
  }
  return {};
}

bool IsWithin(uint64_t width, uint64_t height, uint64_t longest) {
  return width > 0 && height > 0 && width <= longest && height <= longest;
}

double SecondsOf(std::string_view header) {
  // Version 1 has times of 8 bytes instead of 4, which moves the ticks per second from byte 12 to
  // 20. A duration of 90,000 at 1,000 ticks is 90 seconds.
  const bool isLong = NumberAt(header, 0, 1) == 1;
  const uint64_t ticks = NumberAt(header, isLong ? 20 : 12, 4);
  const uint64_t duration = isLong ? NumberAt(header, 24, 8) : NumberAt(header, 16, 4);
  return ticks ? static_cast<double>(duration) / static_cast<double>(ticks) : 0;
}

}  // namespace

bool IsThumbnail(std::string_view bytes) {
  if (!bytes.starts_with("\xFF\xD8") || bytes.size() > largestThumbnail) return false;
  // A segment's length counts its own two bytes but not the marker's: from 2, a length of 16 leads
  // to 20.
  for (size_t at = 2; NumberAt(bytes, at, 1) == 0xFF; at += 2 + NumberAt(bytes, at + 2, 2)) {
    const uint64_t marker = NumberAt(bytes, at + 1, 1);
    if (marker == 0xC0) return IsWithin(NumberAt(bytes, at + 7, 2), NumberAt(bytes, at + 5, 2), 320);
    if (marker == 0xC2 || marker == 0xDA) return false;  // one that refines itself may do so for hours
  }
  return false;
}

bool IsReplayFilm(std::string_view bytes) {
  const std::string_view about = Find("moov", bytes);
  const double seconds = SecondsOf(Find("mvhd", about));
  int tracks = 0;
  for (std::string_view rest = about; !rest.empty();) tracks += TakeBox(rest).type == "trak";
  const std::string_view track = Find("tkhd", Find("trak", about));
  if (track.size() < 8) return false;
  // Width and height end the box in both versions, so they are counted from its end. The first two
  // bytes of each are whole pixels.
  const std::string_view size = track.substr(track.size() - 8);  // in parts of 65,536
  return bytes.substr(4, 4) == "ftyp" && seconds > 0 && seconds <= 3600 && tracks == 1 &&
         IsWithin(NumberAt(size, 0, 2), NumberAt(size, 4, 2), 852);
}

}  // namespace tidewheel::server

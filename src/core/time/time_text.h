#pragma once

#include <cstdint>
#include <string>

namespace tidewheel::core {

// Durations are seconds. Negative ones have an empty clock text, and count as 0 in the other forms.

// 01:02:05. The short form has two parts: minutes and seconds (62:05), from three hours on hours and minutes
// (03:20).
std::string TimeText(int64_t duration, bool fullDisplay = false);
inline std::string DateTimeTextMaxWithHour(int64_t duration, bool fullDisplay = true) {
  return TimeText(duration, fullDisplay);
}
// 1d 01:02:05, in the player's language. The short form leaves out the days when there are none, otherwise
// the seconds.
std::string ToDateTimeStr(int64_t duration, bool fullDisplay);

// The two largest units, in the player's language: 1d2h, 3m20s.
std::string ToAutoFormatCountdownText(int64_t duration);
// The largest unit, in the player's language: 2 days ago.
std::string ToAutoFormatPastTime(int64_t duration);

// "March", or "3 月"; empty for 0.
std::string MonthTxt(int month);

// In whole "Bytes", "K Bytes" or "M Bytes".
std::string ToFileSizeString(int64_t bytes);

}  // namespace tidewheel::core

/*
 * Turns durations, months and file sizes into text. The clock forms are built on TimeText, while
 * the countdown and the past time split the duration with Parts and take their words from the
 * table for the current language. What depends on the language asks the shared LocalizeManager, so
 * it needs a Utils object to be alive.
 */
#include "core/time/time_text.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>

#include "core/text/localize.h"

namespace tidewheel::core {
namespace {

// For days, hours, minutes and seconds.
struct Words {
  std::array<const char*, 4> left;
  // No entry for seconds: ToAutoFormatPastTime says justNow for those.
  std::array<const char*, 3> oneAgo, manyAgo;
  const char* justNow;
};
constexpr Localize<Words> words = {
    {{"d", "h", "m", "s"},
     {" day ago", "hour ago", "minute ago"},
     {" days ago", "hours ago", "minutes ago"},
     "a moment ago"},
    {{"天", "小时", "分", "秒"}, {"天前", "小时前", "分钟前"}, {"天前", "小时前", "分钟前"}, "刚刚"},
    {{"天", "小時", "分", "秒"}, {"天前", "小時前", "分鐘前"}, {"天前", "小時前", "分鐘前"}, "剛剛"}};

// 93,784 seconds are 1, 2, 3 and 4 here, and largest is 0. It stops at 3 even when all are 0, so
// it is a valid index.
struct Parts {
  explicit Parts(int64_t duration) {
    duration = std::max<int64_t>(duration, 0);
    values = {duration / 86400, duration / 3600 % 24, duration / 60 % 60, duration % 60};
    while (largest < 3 && values[largest] == 0) ++largest;
  }

  std::array<int64_t, 4> values;
  size_t largest = 0;
};

}  // namespace

std::string TimeText(int64_t duration, bool fullDisplay) {
  if (duration < 0) return {};
  int64_t hours = duration / 3600, minutes = duration / 60 % 60, seconds = duration % 60;
  // The hours go on past a day: 90,000 seconds are 25:00:00.
  if (fullDisplay) return fmt::format("{:02}:{:02}:{:02}", hours, minutes, seconds);
  if (hours < 3) return fmt::format("{:02}:{:02}", duration / 60, seconds);
  return fmt::format("{:02}:{:02}", hours, minutes);
}

std::string ToDateTimeStr(int64_t duration, bool fullDisplay) {
  if (duration < 0) return {};
  int64_t days = duration / 86400;
  std::string clock = TimeText(duration % 86400, true);
  if (!fullDisplay) {
    if (days == 0) return clock;
    clock.resize(5);  // no seconds
  }
  return fmt::format("{}{} {}", days, Localized("Widgets/days"), clock);
}

std::string ToAutoFormatCountdownText(int64_t duration) {
  Parts parts(duration);
  std::string text;
  // The second unit appears even when it is 0: two hours are 2h0m. Nothing follows the seconds, so
  // 45 gives 45s.
  for (size_t i = parts.largest; i < std::min<size_t>(parts.largest + 2, 4); ++i) {
    text += std::to_string(parts.values[i]) + words.Current().left[i];
  }
  return text;
}

std::string ToAutoFormatPastTime(int64_t duration) {
  Parts parts(duration);
  if (parts.largest == 3) return words.Current().justNow;
  int64_t value = parts.values[parts.largest];
  auto& ago = value == 1 ? words.Current().oneAgo : words.Current().manyAgo;
  return std::to_string(value) + ago[parts.largest];
}

std::string MonthTxt(int month) {
  static constexpr std::array<const char*, 13> english = {
      "",     "January", "February",  "March",   "April",    "May",     "June",
      "July", "August",  "September", "October", "November", "December"};
  GameLanguage language = Utils::LocalizeManager().CurrentLanguage();
  if (language == GameLanguage::ChineseSimplified || language == GameLanguage::ChineseTradition) {
    return fmt::format("{} 月", month);
  }
  // A negative month becomes a huge index, so at throws for it as for those above 12.
  return english.at(static_cast<size_t>(month));
}

std::string ToFileSizeString(int64_t bytes) {
  if (bytes < 1 << 10) return fmt::format("{} Bytes", bytes);
  // The shifts round down: 1,048,575 bytes are 1023K Bytes.
  if (bytes < 1 << 20) return fmt::format("{}K Bytes", bytes >> 10);
  return fmt::format("{}M Bytes", bytes >> 20);
}

}  // namespace tidewheel::core

/*
 * Checks the texts for durations, past times, months and file sizes, and the way from a timestamp
 * to a local date and back. Durations are in seconds and go through several formats side by side,
 * so that the tables show where each format changes its units. The language comes from Services,
 * the time zone from the environment of the process.
 */
#include "core/time/time_text.h"

#include <gtest/gtest.h>

#include <cstdlib>

#include "core/time/date_time.h"
#include "tests/core/services.h"

namespace tidewheel::core {
namespace {

// The brief clock shows minutes and seconds below three hours, then hours and minutes: 10'799 is
// 179:59, and one second more is 03:00. The brief form with days drops the seconds once there is a
// day to show. A negative duration gives no text at all.
TEST(TimeText, Clock) {
  Services services;
  struct {
    int64_t duration;
    const char *full, *brief, *fullDays, *briefDays;
  } cases[] = {
      {-1, "", "", "", ""},
      {0, "00:00:00", "00:00", "0d 00:00:00", "00:00:00"},
      {3725, "01:02:05", "62:05", "0d 01:02:05", "01:02:05"},
      {10'799, "02:59:59", "179:59", "0d 02:59:59", "02:59:59"},
      {10'800, "03:00:00", "03:00", "0d 03:00:00", "03:00:00"},
      {90'061, "25:01:01", "25:01", "1d 01:01:01", "1d 01:01"},
      {360'000, "100:00:00", "100:00", "4d 04:00:00", "4d 04:00"},
  };
  for (auto& c : cases) {
    EXPECT_EQ(DateTimeTextMaxWithHour(c.duration), c.full);
    EXPECT_EQ(TimeText(c.duration), c.brief);
    EXPECT_EQ(ToDateTimeStr(c.duration, true), c.fullDays);
    EXPECT_EQ(ToDateTimeStr(c.duration, false), c.briefDays);
  }
}

// A countdown names two units and stops at zero, while a past time names just the largest: 90'061
// seconds are 1d1h left, but 1 day ago.
TEST(TimeText, Languages) {
  Services services;
  struct {
    int64_t duration;
    const char* texts[3][2];  // left and past, by language
  } cases[] = {
      {-3, {{"0s", "a moment ago"}, {"0秒", "刚刚"}, {"0秒", "剛剛"}}},
      {59, {{"59s", "a moment ago"}, {"59秒", "刚刚"}, {"59秒", "剛剛"}}},
      {61, {{"1m1s", "1minute ago"}, {"1分1秒", "1分钟前"}, {"1分1秒", "1分鐘前"}}},
      {7200, {{"2h0m", "2hours ago"}, {"2小时0分", "2小时前"}, {"2小時0分", "2小時前"}}},
      {90'061, {{"1d1h", "1 day ago"}, {"1天1小时", "1天前"}, {"1天1小時", "1天前"}}},
      {172'800, {{"2d0h", "2 days ago"}, {"2天0小时", "2天前"}, {"2天0小時", "2天前"}}},
  };
  const char* months[] = {"March", "3 月", "3 月"};
  const char* languages[] = {"en", "zh-CN", "zh-TW"};
  for (int i = 0; i < 3; ++i) {
    services.Speak(languages[i]);
    for (auto& c : cases) {
      EXPECT_EQ(ToAutoFormatCountdownText(c.duration), c.texts[i][0]);
      EXPECT_EQ(ToAutoFormatPastTime(c.duration), c.texts[i][1]);
    }
    EXPECT_EQ(MonthTxt(3), months[i]);
  }
}

// Units step by 1024 and the fraction is cut off, so 1536 bytes are 1K.
TEST(TimeText, FileSizes) {
  struct {
    int64_t bytes;
    const char* text;
  } cases[] = {{1023, "1023 Bytes"}, {1536, "1K Bytes"}, {5'242'880, "5M Bytes"}};
  for (auto& c : cases) EXPECT_EQ(ToFileSizeString(c.bytes), c.text);
}

// Each date has the offset of its own season and year, not today's or that of 1970.
TEST(DateTime, FollowsTheTimeZone) {
  // One hour ahead of UTC in winter and two in summer. The C library takes up the new TZ with
  // tzset.
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  struct {
    int64_t timestamp;
    int day, hour, minute;
  } cases[] = {
      {1'700'000'000, 14, 23, 13},  // November
      {1'720'000'000, 3, 11, 46},   // July
      {1'729'990'799, 27, 2, 59},   // the last second of summer time
      {1'729'994'399, 27, 2, 59},   // an hour later
      {-1, 1, 0, 59},
  };
  for (auto& c : cases) {
    std::tm date = ToDateTime(c.timestamp);
    EXPECT_EQ(date.tm_mday, c.day) << c.timestamp;
    EXPECT_EQ(date.tm_hour, c.hour) << c.timestamp;
    EXPECT_EQ(date.tm_min, c.minute) << c.timestamp;
    // Both moments in October read 2:59 on the 27th, so the date must also carry which of the two
    // it is, or the way back would be an hour off for one of them.
    EXPECT_EQ(ToTimestamp(date), c.timestamp);
  }
  // The zone holds for the whole process and would reach the tests that run later.
  unsetenv("TZ");
  tzset();
}

}  // namespace
}  // namespace tidewheel::core

/*
 * Checks how amounts become text and how text becomes amounts again. The full form groups by
 * thousands, and the short forms scale by a unit that depends on the language or comes from the
 * caller. Services stands in for the device where its number format or the current language
 * matters; the other tests pass all they need as arguments. Parsing is strict: text that is no
 * number, or too big for the type, throws JsonError.
 */
#include "core/text/number_text.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/json/json.h"
#include "tests/core/services.h"

namespace tidewheel::core {
namespace {

constexpr int64_t most = std::numeric_limits<int64_t>::max();

TEST(NumberText, FullForm) {
  EXPECT_EQ(ToThousandFormatString(0), "0");
  EXPECT_EQ(ToThousandFormatString(-123), "-123");
  EXPECT_EQ(ToThousandFormatString(-1234), "-1,234");
  EXPECT_EQ(ToThousandFormatString(1234567), "1,234,567");
  EXPECT_EQ(ToThousandFormatString(most), "9,223,372,036,854,775,807");
  // Fractions are rounded before the digits are grouped, and what rounds to zero loses its minus
  // sign.
  EXPECT_EQ(ToThousandFormatString(1499.5f), "1,500");
  EXPECT_EQ(ToThousandFormatString(-0.2f), "0");
  EXPECT_EQ(ParseThousandFormatToNumber("9,223,372,036,854,775,807"), most);
}

// English steps by thousands, Chinese by ten thousands, which is why 1000 is 1K in one and stays
// 1000 in the other. 12'345 is 1.2345万 and is cut to three digits, 1.23万, but whole digits are
// never dropped: 12'345'678 gives 1235万. Past the last unit the number itself grows, so 1e26 is
// 100000Z.
TEST(NumberText, ShortForm) {
  struct {
    double value;
    const char *english, *simplified, *traditional;
  } cases[] = {
      {0, "0", "0", "0"},
      {0.00005, "0", "0", "0"},
      {0.5, ".5", ".5", ".5"},
      {999, "999", "999", "999"},
      {1000, "1K", "1000", "1000"},
      {1045, "1.05K", "1045", "1045"},
      {-1500, "-1.5K", "-1500", "-1500"},
      {12'345, "12.3K", "1.23万", "1.23萬"},
      {999'960, "1000K", "100万", "100萬"},
      {12'345'678, "12.3M", "1235万", "1235萬"},
      {99'999'999, "100M", "1亿", "1億"},
      {350'000'000, "350M", "3.5亿", "3.5億"},
      {999'999'999, "1B", "10亿", "10億"},
      {10'450'000'000, "10.5B", "105亿", "105億"},
      {1'234'567'890'123, "1.23T", "1.23万亿", "1.23萬億"},
      {30'000'000'000'000'000, "30P", "3亿亿", "3億億"},
      {static_cast<double>(most), "9.22E", "922亿亿", "922億億"},
      {1e26, "100000Z", "1000000万亿亿", "1000000萬億億"},
  };
  for (auto& c : cases) {
    EXPECT_EQ(NumberWithUnit(c.value, "en"), c.english);
    EXPECT_EQ(NumberWithUnit(c.value, "zh-CN"), c.simplified);
    EXPECT_EQ(NumberWithUnit(c.value, "zh-TW"), c.traditional);
    EXPECT_EQ(NumberWithUnit(c.value, "zh-HK"), c.traditional);
  }
}

// Groups of three keep three digits and groups of four keep four: 12'345 is 12.3k but 1.235w. The
// list of units may be short, and its last one then takes all the rest, as in 2e9, which is 2000m.
TEST(NumberText, UnitsOfTheCaller) {
  struct {
    double value;
    const char *of3, *of4;
  } cases[] = {{999, "999", "999"},
               {1'234, "1.23k", "1234"},
               {12'345, "12.3k", "1.235w"},
               {123'456, "123k", "12.35w"},
               {1'500'000, "1.5m", "150w"},
               {2e9, "2000m", "20y"},
               {12'345'678, "12.3m", "1235w"},
               {123'456'789'000, "123457m", "1235y"}};
  for (auto& c : cases) {
    EXPECT_EQ(SeperateFor3Digits(c.value, {"k", "m"}), c.of3);
    EXPECT_EQ(SeperateFor4Digits(c.value, {"w", "y"}), c.of4);
  }
}

// Whatever the device's format and the language: an amount that is read back from its label is the one shown.
TEST(NumberText, ShortFormAndBack) {
  Services services({.numbers = {.decimal = ",", .group = "."}});
  for (const char* language : {"en", "zh-CN", "zh-TW"}) {
    services.Speak(language);
    // Three digits are what each short form can keep, so nothing may be lost on the way. The
    // largest value, 999 times 10^15, still fits in int64_t.
    for (int64_t unit = 1; unit <= 1'000'000'000'000'000; unit *= 10) {
      for (int64_t digits = 100; digits < 1000; ++digits) {
        int64_t value = digits * unit;
        ASSERT_EQ(ParseShortNumber(ToShortNumber(value)), value) << ToShortNumber(value);
        ASSERT_EQ(ParseShortNumber(ToShortNumber(-value)), -value);
      }
    }
  }
  // The last language of the loop, zh-TW, is still the current one.
  EXPECT_EQ(ToShortNumber(1'500'000), "150萬");
}

// The cases expect three digits of positive amounts, so 42.25 is 42.3, but two decimals of
// negative ones, so -5 is -5.00.
TEST(NumberText, DeviceFormat) {
  struct {
    double value;
    const char *english, *german;
  } cases[] = {{3.14159, "3.14", "3,14"},
               {42.25, "42.3", "42,3"},
               {1234.6, "1,235", "1.235"},
               {-5, "-5.00", "-5,00"},
               {-1234.5, "-1,234.50", "-1.234,50"}};
  for (auto& c : cases) {
    {
      // The inner block ends these Services before the ones with the other format are made.
      Services services;
      EXPECT_EQ(ToFormatNumber(c.value), c.english);
    }
    Services services({.numbers = {.decimal = ",", .group = "."}});
    EXPECT_EQ(ToFormatNumber(c.value), c.german);
  }
}

TEST(NumberText, Parse) {
  EXPECT_EQ(ToLong(""), 0);
  EXPECT_EQ(ToLong(" 1,234 "), 1234);
  EXPECT_EQ(ToInteger("-12"), -12);
  EXPECT_EQ(ToThousandFormatString(ToUlong("18,446,744,073,709,551,615")), "18,446,744,073,709,551,615");
  EXPECT_EQ(ToFloat("1,234.5"), 1234.5f);
  EXPECT_EQ(ParseShortNumber(""), 0);
  EXPECT_EQ(ParseShortNumber("1,234"), 1234);
  EXPECT_EQ(ParseShortNumber("9,223,372,036,854,775,807"), most);
  // The short form drops a fraction towards zero, while ToLong below refuses one.
  EXPECT_EQ(ParseShortNumber("-1.9"), -1);
  EXPECT_EQ(ParseShortNumber("2.25万"), 22'500);
  // 1.5Z, 10E and 5万亿亿 are well written but exceed int64_t; 10E is 10^19, and the limit is about
  // 9.22 times 10^18.
  for (const char* text : {"abc", "1.5Z", "K1.5", "K", "1.5K1", "10E", "5万亿亿", "nan"}) {
    EXPECT_THROW(ParseShortNumber(text), JsonError) << text;
  }
  EXPECT_THROW(ToInteger("3000000000"), JsonError);
  EXPECT_THROW(ToLong("1.5"), JsonError);
}

// Each character gets a tag of its own, and 万 counts as one although it takes several bytes. The
// flag chooses the form with a quoted name.
TEST(NumberText, Sprites) {
  EXPECT_EQ(ToRichTextString("+25", false), "<sprite=+><sprite=2><sprite=5>");
  EXPECT_EQ(ToRichTextString("3万", true), R"(<sprite name="3"><sprite name="万">)");
}

}  // namespace
}  // namespace tidewheel::core

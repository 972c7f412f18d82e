/*
 * Writes numbers as text and reads them back. The writers combine a few helpers: Rounded for a
 * fixed number of decimals, WithoutLastZeros, and Grouped for the separators. The readers drop the
 * commas and let the JSON code convert the rest, so its errors are theirs. ToFormatNumber follows
 * the device's format, while ToShortNumber takes its units from the language code.
 */
#include "core/text/number_text.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <span>

#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/json/record.h"
#include "engine/text/characters.h"

namespace tidewheel::core {
namespace {

// The index is the number of steps taken, so the first is empty: a step is 1,000 for the letters
// and 10,000 for the Chinese units.
constexpr std::string_view letters[] = {"", "K", "M", "B", "T", "P", "E", "Z"};
constexpr std::string_view simplified[] = {"", "万", "亿", "万亿", "亿亿", "万亿亿"};
constexpr std::string_view traditional[] = {"", "萬", "億", "萬億", "億億", "萬億億"};

// Those that end with another one stand before it.
constexpr std::pair<std::string_view, const char*> exponents[] = {
    {"K", "e3"},     {"M", "e6"},     {"B", "e9"},     {"T", "e12"}, {"P", "e15"},
    {"E", "e18"},    {"亿亿", "e16"}, {"万亿", "e12"}, {"亿", "e8"}, {"万", "e4"},
    {"億億", "e16"}, {"萬億", "e12"}, {"億", "e8"},    {"萬", "e4"}};

int DecimalsFor(double value) { return value < 10 ? 2 : value < 100 ? 1 : 0; }

// So many ones, with their decimals. Halves go away from zero, as people expect: 1.045 becomes 1.05.
std::string Rounded(double value, int decimals, double one = 1) {
  double scale = std::pow(10, decimals);
  // Adding 0.0 turns a negative zero into a plain one: -0.3 without decimals is "0", not "-0".
  return fmt::format("{:.{}f}", std::round(value * scale / one) / scale + 0.0, decimals);
}

std::string WithoutLastZeros(std::string number) {
  if (number.find('.') != number.npos) {
    number.resize(number.find_last_not_of('0') + 1);
    if (number.ends_with('.')) number.pop_back();
  }
  return number;
}

// With three digits and the units K and M, 12345 takes one step: 12.345 has two digits before the
// point, which leaves one decimal, so 12.3K. The last unit takes whatever is larger. Unlike the
// lists above, units has no empty first entry, hence unit - 1.
std::string Separated(double value, int digits, const std::vector<std::string>& units) {
  double step = std::pow(10, digits), one = 1;
  size_t unit = 0;
  for (; value / one >= step && unit < units.size(); ++unit) one *= step;
  if (unit == 0) return fmt::format("{}", static_cast<float>(value));
  int decimals = std::max(0, digits - 1 - static_cast<int>(std::log10(value / one)));
  return WithoutLastZeros(Rounded(value, decimals, one)) + units[unit - 1];
}

std::string Grouped(std::string number, const NumberFormat& format) {
  size_t point = std::min(number.find('.'), number.size());
  if (point < number.size()) number.replace(point, 1, format.decimal);
  // Separators go in from the right, so the positions to the left stay valid: 1234567 becomes
  // 1234,567, then 1,234,567. A minus sign is no digit: -123 gets none.
  size_t first = number.starts_with('-') ? 1 : 0;
  while (point > first + 3) number.insert(point -= 3, format.group);
  return number;
}

std::string WithoutCommas(std::string_view text) {
  std::string number(text);
  std::erase(number, ',');
  return number;
}

template <class T>
T Parse(std::string_view text) {
  std::string number = WithoutCommas(text);
  return number.empty() ? T() : FromJson<T>(Json(number));
}

}  // namespace

std::string ToThousandFormatString(int64_t value) { return Grouped(std::to_string(value), {}); }
std::string ToThousandFormatString(uint64_t value) { return Grouped(std::to_string(value), {}); }
std::string ToThousandFormatString(double value) { return Grouped(Rounded(value, 0), {}); }

// Goes by the code, not by GameLanguage: "zh-HK" is Other there, yet has the traditional units
// here.
std::string ToShortNumber(double value) {
  return NumberWithUnit(value, Utils::LocalizeManager().CurrentLanguageCode());
}

std::string NumberWithUnit(double value, std::string_view languageCode) {
  bool isChinese = languageCode.starts_with("zh");
  double step = isChinese ? 10'000 : 1'000;
  std::span<const std::string_view> names = letters;
  if (isChinese) names = languageCode == "zh-CN" ? simplified : traditional;

  // Only the first seven digits count: 999,999,999 is 1B, not 1000M.
  double size = FromJson<double>(Json(fmt::format("{:.6e}", std::abs(value)))), one = 1;
  size_t unit = 0;
  // 1,234,567 takes two steps in English: 1.234567 is left, which gets two decimals, so 1.23M.
  for (; size / one >= step && unit + 1 < names.size(); ++unit) one *= step;

  std::string number = WithoutLastZeros(Rounded(size, DecimalsFor(size / one), one));
  // What rounds to nothing leaves before the sign is added, so -0.001 is "0".
  if (number == "0") return number;
  if (number.starts_with("0.")) number.erase(0, 1);
  return (value < 0 ? "-" : "") + number.append(names[unit]);
}

std::string SeperateFor3Digits(double value, const std::vector<std::string>& units) {
  return Separated(value, 3, units);
}
std::string SeperateFor4Digits(double value, const std::vector<std::string>& units) {
  return Separated(value, 4, units);
}

std::string ToFormatNumber(double value) {
  return Grouped(Rounded(value, DecimalsFor(value)), Utils::LocalizeManager().Numbers());
}

std::string ToFormatNumber(int64_t value) {
  return Grouped(std::to_string(value), Utils::LocalizeManager().Numbers());
}

int32_t ToInteger(std::string_view text) { return Parse<int32_t>(text); }
int64_t ToLong(std::string_view text) { return Parse<int64_t>(text); }
uint64_t ToUlong(std::string_view text) { return Parse<uint64_t>(text); }
float ToFloat(std::string_view text) { return Parse<float>(text); }

int64_t ParseShortNumber(std::string_view text) {
  std::string number = WithoutCommas(text);
  // A double would lose digits beyond 2 to the power of 53.
  if (number.find_first_not_of("+-0123456789") == number.npos) return ToLong(number);  // to the last digit
  for (auto& [unit, exponent] : exponents) {
    // "2.5万亿" becomes "2.5e12". Were 亿 tried first, "2.5万e8" would be left, which is no number.
    if (!number.ends_with(unit)) continue;
    // Not multiplied: 2.01 * 1000 is a little less than 2010.
    number.replace(number.size() - unit.size(), unit.size(), exponent);
    break;
  }
  return FromJson<int64_t>(Json(std::trunc(FromJson<double>(Json(number)))));
}

std::string ToRichTextString(std::string_view text, bool withOtherSymbols) {
  std::string tags;
  for (size_t start = 0, end = 0; start < text.size(); start = end) {
    // ReadUtf8 moves end behind the character, so one of several bytes goes into its tag in whole.
    ReadUtf8(text, end);
    tags += withOtherSymbols ? "<sprite name=\"" : "<sprite=";
    tags += text.substr(start, end - start);
    tags += withOtherSymbols ? "\">" : ">";
  }
  return tags;
}

}  // namespace tidewheel::core

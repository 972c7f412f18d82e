#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace tidewheel::core {

// The whole number, the same on every device: 1,234,567.
std::string ToThousandFormatString(int64_t value);
std::string ToThousandFormatString(double value);
std::string ToThousandFormatString(uint64_t value);
inline std::string ToThousandFormatString(int32_t value) { return ToThousandFormatString(int64_t{value}); }

// At most four digits and a unit: 1.23K, 45.6M; in Chinese 1.23万. Always with a point, as ParseShortNumber
// reads it.
std::string ToShortNumber(double value);
std::string NumberWithUnit(double value, std::string_view languageCode);

// The same of at most three or four digits with units of the caller's, from thousands or ten thousands on.
std::string SeperateFor3Digits(double value, const std::vector<std::string>& units);
std::string SeperateFor4Digits(double value, const std::vector<std::string>& units);

// In the device's format, the smaller the more exact: 3.14, 42.3, 1,235. Whole numbers have no decimals.
std::string ToFormatNumber(double value);
std::string ToFormatNumber(int64_t value);

// These ignore each ","; an empty text is 0. What is no number, or too large a one, throws a JsonError.
int32_t ToInteger(std::string_view text);
int64_t ToLong(std::string_view text);
uint64_t ToUlong(std::string_view text);
float ToFloat(std::string_view text);
inline int64_t ParseThousandFormatToNumber(std::string_view text) { return ToLong(text); }
// Reads a short form of any language, to its last digit; what is below 1 is dropped.
int64_t ParseShortNumber(std::string_view text);

// For labels that draw their characters from sprites: a tag for each, by number, or by name where there are
// signs too.
std::string ToRichTextString(std::string_view text, bool withOtherSymbols);

}  // namespace tidewheel::core

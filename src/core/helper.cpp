/*
 * Small conversions of text and numbers that keep no state, and the opening of a mail program
 * through the platform's service.
 */
#include "core/helper.h"

#include <array>
#include <regex>

#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/platform/url_opener.h"
#include "engine/web/web_request.h"

namespace tidewheel::core {

std::string RomaText(int number) {
  static constexpr std::array<const char*, 6> texts = {"", "I", "II", "III", "IV", "V"};
  // A negative number becomes a huge index, so the one comparison covers both ends: 4 gives "IV",
  // while -1 and 6 are written as digits.
  auto index = static_cast<size_t>(number);
  return index < texts.size() ? texts[index] : std::to_string(number);
}

std::map<std::string, std::string> ToDictionary(const std::vector<std::string>& keyValues) {
  std::map<std::string, std::string> dictionary;
  if (keyValues.size() % 2 != 0) return dictionary;
  for (size_t i = 0; i < keyValues.size(); i += 2) dictionary[keyValues[i]] = keyValues[i + 1];
  return dictionary;
}

std::string ParseError(std::string_view text) {
  // The search heeds case: only "CONNECTION" in capitals counts as a failure of the connection.
  return Localized(text.find("CONNECTION") == text.npos ? "unknown_error" : "connection_failure");
}

bool IsUrl(std::string_view text) {
  static const std::regex server(R"((https?|ftp)://([\w.-]{1,250}\.[a-zA-Z]{2}|(\d{1,3}\.){3}\d))");
  return text.starts_with("file://") || std::regex_search(text.begin(), text.end(), server);
}

bool OpenEmail(std::string_view address, std::string_view subject, std::string_view body) {
  WebFields fields = {{"subject", std::string(subject)}};
  if (!body.empty()) fields.emplace_back("body", body);
  // An address mustn't bring fields of its own: some programs attach files that these name.
  std::string plain(address.substr(0, address.find('?')));
  return Utils::Services().Get<IUrlOpener>().Open("mailto:" + plain + '?' + WriteFields(fields));
}

}  // namespace tidewheel::core

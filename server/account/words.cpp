#include "server/account/words.h"

#include <fmt/chrono.h>
#include <fmt/format.h>

namespace tidewheel::server {

std::string Grouped(int64_t amount) {
  return amount < 1000 ? std::to_string(amount)
                       : fmt::format("{},{:03}", Grouped(amount / 1000), amount % 1000);
}

std::string DateText(int64_t seconds) { return fmt::format("{:%F}", fmt::gmtime(seconds)); }

std::string DateAndMinuteText(int64_t seconds) { return fmt::format("{:%F %R}", fmt::gmtime(seconds)); }

Json InHisLanguage(Casino& casino, const Json& texts) {
  if (texts.Kind() == JsonKind::Text) return texts;
  const Json own = texts[casino.Kept("player")["profile"]["locale"].Text()];
  return own.IsNone() ? texts["en"] : own;
}

std::string InHisWords(Casino& casino, const Json& texts, int64_t amount) {
  std::string text = InHisLanguage(casino, texts).Text();
  if (const size_t at = text.find("{N}"); at != text.npos) text.replace(at, 3, Grouped(amount));
  return text;
}

}  // namespace tidewheel::server

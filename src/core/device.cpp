/*
 * Finds out the language, the number format and the time from the environment and the C library.
 * Read collects the three into one value, and what can't be found out falls back to English and
 * the usual separators.
 */
#include "core/device.h"

#include <langinfo.h>
#include <locale.h>

#include <chrono>
#include <cmath>
#include <cstdlib>
#include <string_view>

namespace tidewheel::core {
namespace {

// From a name such as "zh_TW.UTF-8".
std::string ReadLanguage() {
  // The first variable that isn't empty decides, in the order of precedence that POSIX gives them.
  // "zh_HK.UTF-8" gives "zh-TW", "zh_CN.UTF-8" gives "zh-CN", and "de_DE.UTF-8" ends the search
  // with "en".
  for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(variable);
    if (!value || !*value) continue;
    std::string_view name = value;
    if (!name.starts_with("zh")) break;
    for (const char* traditional : {"TW", "HK", "MO", "Hant"}) {
      if (name.find(traditional) != name.npos) return "zh-TW";
    }
    return "zh-CN";
  }
  return "en";
}

NumberFormat ReadNumberFormat() {
  NumberFormat format;
  if (locale_t device = newlocale(LC_NUMERIC_MASK, "", nullptr)) {
    // The plain "C" locale doesn't group; people do.
    std::string group = nl_langinfo_l(THOUSEP, device);
    if (!group.empty()) format = {nl_langinfo_l(RADIXCHAR, device), group};
    freelocale(device);
  }
  return format;
}

}  // namespace

Device Device::Read() {
  std::chrono::duration<double> now = std::chrono::system_clock::now().time_since_epoch();
  return {ReadLanguage(), ReadNumberFormat(), std::lrint(now.count())};
}

}  // namespace tidewheel::core

#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "core/device.h"
#include "engine/stream/property.h"

namespace tidewheel {
class Preferences;
}

namespace tidewheel::core {

// Other is shown as English.
enum class GameLanguage { English, ChineseSimplified, ChineseTradition, Other };

// The player's language, its texts, and how the device writes numbers.
class LocalizeManager : public Scoped {
 public:
  // Begins with the language that was set last, in any run; without one, with the device's.
  LocalizeManager(const Device& device, Preferences* preferences);

  // Adds the texts of all files in <folder>/en, /zh-CN or /zh-TW: {"Dialog/download_error": "…"}. They follow
  // the language.
  void AddTexts(std::string folder);

  GameLanguage CurrentLanguage() const { return _currentLanguage.Current(); }
  // The current one, then each change; the texts have changed before.
  Stream<GameLanguage> CurrentLanguageObservable() const { return _currentLanguage.Values(); }
  // May be one that the game has no texts for, such as "zh-HK".
  const std::string& CurrentLanguageCode() const { return _code; }
  void SetCurrentLanguageCode(std::string code);
  std::string CurrentLanguageAcronym() const;  // "en", "sc" or "tc"
  std::string CurrentLanguageName() const;     // such as "Chinese (Simplified)"

  // A term's text in the current language; the term itself when it has none.
  std::string Get(std::string_view term) const;
  // Calls the function with the term's text, now and after each change of language.
  template <class F>
  Subscription Subscribe(std::string term, F onChanged) const {
    auto text = [this, term = std::move(term)] { return Get(term); };
    return _currentLanguage.Values().Map(std::move(text)).Subscribe(std::move(onChanged));
  }

  const NumberFormat& Numbers() const { return _numbers; }

 private:
  void Read(const std::string& folder);

  Preferences* _preferences;
  std::string _code;
  NumberFormat _numbers;
  Property<GameLanguage> _currentLanguage;
  std::vector<std::string> _folders;
  std::unordered_map<std::string, std::string> _texts;
};

// A term's text in the player's language.
std::string Localized(std::string_view term);
// The same with values in the places that it has for them: Localized("bet_from_to", {{"{F}", "1K"}, …}).
std::string Localized(std::string_view term,
                      std::initializer_list<std::pair<std::string_view, std::string_view>> values);

}  // namespace tidewheel::core

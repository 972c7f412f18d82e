#pragma once

#include <boost/describe/class.hpp>
#include <string>

#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/json/record.h"

namespace tidewheel::core {

// Something that there is for each language: a text, a picture, a key.
template <class T>
struct Localize {
  T En{}, Sc{}, Tc{};

  const T& GetCurrent(GameLanguage language) const {
    if (language == GameLanguage::ChineseTradition) return Tc;
    return language == GameLanguage::ChineseSimplified ? Sc : En;
  }
  const T& Current() const { return GetCurrent(Utils::LocalizeManager().CurrentLanguage()); }
  operator const T&() const { return Current(); }
  // That of the current language, then of each that the player changes to.
  Stream<T> CurrentObservable() const {
    return Utils::LocalizeManager().CurrentLanguageObservable().Map(
        [all = *this](GameLanguage language) { return all.GetCurrent(language); });
  }
};

// A text from the server; mostly the same in every language.
struct LocalizeString : Localize<std::string> {
  LocalizeString() = default;
  explicit LocalizeString(const std::string& all) : Localize{all, all, all} {}
};

// Lists of these are searched by the name.
template <class T>
struct LocalizeWithName : Localize<T> {
  std::string Name;
};

// A message of the server in all languages.
struct MessageI18n {
  std::string ZHCN, EN, ZHTW;
  std::string Type = "normal";  // or "trumpet": an official one
  static constexpr JsonKey JsonKeys[] = {
      {"ZHCN", "zh-CN"}, {"EN", "en"}, {"ZHTW", "zh-TW"}, {"Type", "type"}};
};
BOOST_DESCRIBE_STRUCT(MessageI18n, (), (ZHCN, EN, ZHTW, Type))

inline std::string GetMessage(const MessageI18n& message) {
  return Localize<std::string>{message.EN, message.ZHCN, message.ZHTW}.Current();
}

}  // namespace tidewheel::core

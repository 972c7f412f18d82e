#pragma once

#include <string>

#include "core/localize_manager.h"
#include "core/utils.h"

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
};

// A text from the server; mostly the same in every language.
struct LocalizeString : Localize<std::string> {
  LocalizeString() = default;
  explicit LocalizeString(const std::string& all) : Localize{all, all, all} {}
};

}  // namespace tidewheel::core

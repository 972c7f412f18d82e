/*
 * Keeps the language code, the texts read for it and the folders they come from. AddTexts reads a
 * folder's files for the current language and remembers the folder, so that SetCurrentLanguageCode
 * can read all folders again. That method refills _texts before it sets _currentLanguage, whose
 * subscribers then look their terms up in the new texts. Localized goes through the shared manager
 * in Utils, so it needs a Utils object to be alive.
 */
#include "core/text/localize_manager.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>

#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/json/record.h"
#include "engine/platform/preferences.h"

namespace tidewheel::core {
namespace {

using Texts = std::unordered_map<std::string, std::string>;

constexpr const char* key = "language";  // in the preferences

constexpr const char* codes[] = {"en", "zh-CN", "zh-TW"};  // in the order of GameLanguage

// An unknown code gives the end of the list, index 3, which is Other: "zh-HK" does so, since only
// whole codes match.
GameLanguage LanguageOf(std::string_view code) {
  return static_cast<GameLanguage>(std::find(std::begin(codes), std::end(codes), code) - codes);
}

// In the order of their names, which is the same everywhere.
std::vector<std::string> FilesIn(const std::string& folder) {
  std::vector<std::string> files;
  std::error_code failure;
  for (auto& entry : std::filesystem::directory_iterator(folder, failure)) files.push_back(entry.path());
  if (failure) LogError("LocalizeManager", "{}: {}", folder, failure.message());
  std::sort(files.begin(), files.end());
  return files;
}

// A broken file is logged and counts as empty, so the other files still give their texts.
Texts ReadFile(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  try {
    return FromJson<Texts>(Json::Parse((std::ostringstream() << file.rdbuf()).str()));
  } catch (const JsonError& failure) {
    LogError("LocalizeManager", "{}: {}", path, failure.what());
    return {};
  }
}

}  // namespace

// LanguageOf needs _code, which is ready because the members are declared, and so made, in this
// order.
LocalizeManager::LocalizeManager(const Device& device, Preferences* preferences)
    : _preferences(preferences),
      _code(preferences ? preferences->GetText(key, device.language) : device.language),
      _numbers(device.numbers),
      _currentLanguage(LanguageOf(_code)) {}

void LocalizeManager::AddTexts(std::string folder) {
  Read(folder);
  _folders.push_back(std::move(folder));
}

void LocalizeManager::SetCurrentLanguageCode(std::string code) {
  _code = std::move(code);
  if (_preferences) _preferences->SetText(key, _code);
  _texts.clear();
  for (auto& folder : _folders) Read(folder);
  _currentLanguage.Set(LanguageOf(_code));
}

std::string LocalizeManager::CurrentLanguageAcronym() const {
  constexpr const char* acronyms[] = {"en", "sc", "tc", "en"};
  return acronyms[static_cast<int>(CurrentLanguage())];
}

std::string LocalizeManager::CurrentLanguageName() const {
  constexpr const char* names[] = {"English", "Chinese (Simplified)", "Chinese (Traditional)", "English"};
  return names[static_cast<int>(CurrentLanguage())];
}

std::string LocalizeManager::Get(std::string_view term) const {
  auto found = _texts.find(std::string(term));
  return found == _texts.end() || found->second.empty() ? std::string(term) : found->second;
}

void LocalizeManager::Read(const std::string& folder) {
  size_t language = static_cast<size_t>(LanguageOf(_code)) % std::size(codes);  // Other is English
  for (auto& file : FilesIn(folder + '/' + codes[language])) {
    Texts texts = ReadFile(file);
    // merge moves over only the terms that are still missing and leaves the others in texts. So
    // the first file by name wins, and what remains is what to warn of.
    _texts.merge(texts);
    for (auto& [term, text] : texts) {
      LogWarning("LocalizeManager", "{}: another file has a text for \"{}\" too", file, term);
    }
  }
}

std::string Localized(std::string_view term) { return Utils::LocalizeManager().Get(term); }

std::string Localized(std::string_view term,
                      std::initializer_list<std::pair<std::string_view, std::string_view>> values) {
  std::string text = Localized(term);
  for (auto [place, value] : values) {
    // Going on behind the inserted value keeps a place inside it from being replaced again. Later
    // pairs do search the values put in before them.
    for (size_t at = 0; (at = text.find(place, at)) != text.npos; at += value.size()) {
      text.replace(at, place.size(), value);
    }
  }
  return text;
}

}  // namespace tidewheel::core

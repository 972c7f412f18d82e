/*
 * Builds the list of what a content folder holds, with size, hash and direct needs of each file,
 * and checks such a list when it arrives as bytes. Of goes over the folder twice: the first pass
 * fills the list and a map from keys to names, the second looks up the texts of each JSON file in
 * that map. The map has to be complete by then, since a file may name one that sorts after it.
 */
#include "engine/platform/content_index.h"

#include <algorithm>
#include <set>
#include <stdexcept>

#include "engine/platform/hash.h"

namespace tidewheel {
namespace {

constexpr int64_t largestFile = int64_t{1} << 30;

bool IsHash(std::string_view text) {
  return text.size() == 64 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

bool IsJson(std::string_view name) { return name.ends_with(".json"); }

// Cuts at the first dot after the last slash: "art/cat.small.png" gives "art/cat". Without a dot
// the whole name is the key.
std::string KeyOf(std::string_view name) {
  return std::string(name.substr(0, name.find('.', name.rfind('/') + 1)));
}

void CollectTexts(const Json& value, std::set<std::string>& texts) {
  if (value.Kind() == JsonKind::Text) texts.insert(value.Text());
  for (Json element : value) CollectTexts(element, texts);
  for (auto [name, member] : value.Members()) CollectTexts(member, texts);
}

}  // namespace

std::vector<std::string> ContentIndex::NamesIn(const Folder& folder) {
  std::vector<std::string> names = folder.List();
  // The whole path is compared, so "sub/index.json" still counts, while anything within a hidden
  // folder, as "a/.b/c", is left out.
  std::erase_if(names, [](const std::string& each) {
    return each == name || each == hashName || each.starts_with('.') || each.find("/.") != each.npos;
  });
  return names;
}

ContentIndex ContentIndex::Of(const Folder& folder) {
  ContentIndex index;
  std::multimap<std::string, std::string> byKey;
  for (const std::string& each : NamesIn(folder)) {
    index.files[each] = {folder.Size(each), HashOfFile(folder.PathOf(each)), {}};
    byKey.emplace(KeyOf(each), each);
  }
  for (auto& [each, file] : index.files) {
    if (!IsJson(each)) continue;
    std::set<std::string> texts, needs;
    CollectTexts(Json::Parse(*folder.Read(each)), texts);
    for (const std::string& text : texts) {
      // A template is named as "@key", a part of an atlas as "key#part".
      size_t start = text.starts_with('@');
      // Without a "#", find gives npos and substr takes all that is left: "@cat" looks up "cat",
      // and "atlas#leaf" looks up "atlas".
      auto [first, last] = byKey.equal_range(text.substr(start, text.find('#') - start));
      // Where a JSON file describes a picture, that one needs it.
      bool isDescribed = std::any_of(first, last, [](const auto& named) { return IsJson(named.second); });
      for (; first != last; ++first) {
        if (!isDescribed || IsJson(first->second)) needs.insert(first->second);
      }
    }
    // With cat.json and cat.png side by side, cat.json needs cat.png even if it doesn't name it.
    // Others that name "cat" get cat.json alone and reach the picture through it.
    for (auto [beside, last] = byKey.equal_range(KeyOf(each)); beside != last; ++beside) {
      if (!IsJson(beside->second)) needs.insert(beside->second);
    }
    file.needs.assign(needs.begin(), needs.end());
  }
  return index;
}

ContentIndex ContentIndex::Read(std::string_view bytes) {
  auto index = FromJson<ContentIndex>(Json::Parse(bytes));
  for (const auto& [name, file] : index.files) {
    // Files are kept by their hashes, so these must not lead anywhere else.
    if (!IsHash(file.hash)) throw std::runtime_error("the content index has no hash for " + name);
    if (file.size < 0 || file.size > largestFile)
      throw std::runtime_error("the content index has an impossible size for " + name);
  }
  return index;
}

}  // namespace tidewheel

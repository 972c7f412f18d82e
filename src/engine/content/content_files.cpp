/*
 * Turns kinds and keys into file names and finds these in the packaged folders or the remote
 * content. Find keeps one lasting record for each file and notes it as a need of the file being
 * read at that time. TakeChanged follows these noted needs backwards to tell what must be read
 * anew. Missing can't rely on them, as it is asked before reading, and follows the needs in the
 * remote index.
 */
#include "engine/content/content_files.h"

#include <fmt/format.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "engine/task/loop.h"

namespace tidewheel {

template <class Test>
std::string ContentFiles::First(ContentKind kind, std::string_view key, const Test& test) {
  for (const ContentEnding& each : contentEndings) {
    // A sprite may also be a plain picture: for "ui/coin" the names ending in .sprite.json, .svg,
    // .png, .jpg and .jpeg are tried in this order.
    if (each.kind != kind && !(kind == ContentKind::Sprite && each.kind == ContentKind::Picture)) continue;
    std::string name(key);
    name += each.ending;
    if (test(name)) return name;
  }
  return {};
}

const Folder* ContentFiles::FindPackaged(const std::string& name) const {
  try {
    auto found = std::ranges::find_if(_packaged, [&](const Folder& folder) { return folder.Has(name); });
    return found == _packaged.end() ? nullptr : &*found;
  } catch (const std::invalid_argument&) {
    return nullptr;  // it leads out of the folder
  }
}

bool ContentFiles::IsHere(const std::string& name) const {
  return (_remote && _remote->IsHere(name)) || FindPackaged(name);
}

bool ContentFiles::Has(ContentKind kind, std::string_view key) const {
  if (kind == ContentKind::Sprite && key.starts_with("emoji:")) return true;
  // For "icons#coin" this tells whether there is an atlas "icons", not whether "coin" is in it.
  if (size_t part = key.find('#'); part != key.npos) return Has(ContentKind::Atlas, key.substr(0, part));
  return !First(kind, key, [this](const std::string& name) {
            return FindPackaged(name) || (_remote && _remote->Find(name));
          }).empty();
}

std::vector<std::string> ContentFiles::Missing(std::string_view key, bool isCloseLook) const {
  std::vector<std::string> missing, open;
  if (!_remote) return missing;
  key = key.substr(0, key.find('#'));
  // The kind isn't known here, so the key is tried with every ending; names that the remote
  // content doesn't list drop out below.
  for (const ContentEnding& each : contentEndings) open.push_back(std::string(key).append(each.ending));
  std::set<std::string> seen;
  while (!open.empty()) {
    std::string name = std::move(open.back());
    open.pop_back();
    const ContentIndex::File* file = _remote->Find(name);
    if (!file || !seen.insert(name).second) continue;
    // Needs are followed even when the file itself is here, since they may still be missing. The
    // set of seen names ends circles and keeps shared needs from being listed twice.
    open.insert(open.end(), file->needs.begin(), file->needs.end());
    bool isHere = IsHere(name);
    // An empty path means that the copy on this device can't be used after all. Packaged files are
    // spared this look.
    if (isHere && isCloseLook && !FindPackaged(name)) isHere = !_remote->PathOf(name).empty();
    if (!isHere) missing.push_back(name);
  }
  return missing;
}

ContentFile* ContentFiles::Find(ContentKind kind, std::string_view key) {
  std::string name = First(kind, key, [this](const std::string& name) { return IsHere(name); });
  if (name.empty()) return nullptr;
  // Records in a std::map keep their address when others are added, which the pointers in
  // _byNumber and in the needs rely on.
  auto [place, isNew] = _asked.try_emplace(name);
  ContentFile& file = place->second;
  if (isNew) {
    _byNumber.push_back(&file);
    file.name = std::move(name);
    // Taken after the record was added, so the first file gets 1, and Asked(1) finds it at index
    // 0.
    file.number = static_cast<int>(_byNumber.size());
    if (_isWatching) file.time = TimeOf(file);
  }
  // Also for a file that is known already, because another file may be reading it now.
  Need(file);
  return &file;
}

ContentFile* ContentFiles::Asked(std::string_view name) {
  auto found = _asked.find(name);
  return found == _asked.end() ? nullptr : &found->second;
}

std::string ContentFiles::PathOf(const ContentFile& file) const {
  if (const Folder* folder = FindPackaged(file.name)) return folder->PathOf(file.name);
  return _remote ? _remote->PathOf(file.name) : "";
}

std::string ContentFiles::Read(const ContentFile& file, int64_t most) const {
  // Opened at its end, so that the position is the size, and a file that is too large is refused
  // before memory is taken for it.
  std::ifstream in(PathOf(file), std::ios::binary | std::ios::ate);
  if (!in) throw std::runtime_error(std::string("it can't be opened: ") + std::strerror(errno));
  auto size = static_cast<int64_t>(in.tellg());
  if (size > most) {
    throw std::runtime_error(
        fmt::format("it has {} MB; {} is the most that such a file may have", size >> 20, most >> 20));
  }
  // A failed tellg gives -1; it is raised to 0 here just so that the string can be made, and then
  // throws below.
  std::string bytes(static_cast<size_t>(std::max(int64_t{0}, size)), '\0');
  if (size < 0 || !in.seekg(0).read(bytes.data(), size)) throw std::runtime_error("it can't be read");
  return bytes;
}

int64_t ContentFiles::TimeOf(const ContentFile& file) const {
  std::error_code gone;
  // With an error code, a file that is gone gives the earliest time instead of throwing.
  return std::filesystem::last_write_time(PathOf(file), gone).time_since_epoch().count();
}

std::set<ContentFile*> ContentFiles::TakeChanged() {
  std::set<ContentFile*> changed;
  if (!_isWatching || std::exchange(_lookedIn, Time::Frame()) == Time::Frame()) return changed;
  for (ContentFile* file : _byNumber) {
    if (std::exchange(file->time, TimeOf(*file)) != file->time) changed.insert(file);
  }
  // Repeats until a pass adds nothing, since a file often comes before what it needs. Say a
  // template needs an atlas, which needs a picture, numbered 1, 2 and 3, and the picture changed:
  // the first pass adds the atlas, the second the template, and the third ends it.
  for (size_t before = 0; before != changed.size();) {
    before = changed.size();
    for (ContentFile* file : _byNumber) {
      if (std::ranges::any_of(file->needs, [&](ContentFile* needed) { return changed.contains(needed); }))
        changed.insert(file);
    }
  }
  return changed;
}

}  // namespace tidewheel

/*
 * Serves templates, scenes, assets, data and sounds from the content files, and keeps template
 * trees for as long as something needs them. A request from outside first drops what has changed,
 * then reads, then publishes the faults that the readers have gathered in _newFaults. While a tree
 * is read, the scene reader calls back into FindTemplate and ReadAsset; these neither drop nor
 * publish, since the outer request does both. ReleaseUnused goes the other way, from living
 * objects back to the files they came from.
 */
#include "engine/content/content_reader.h"

#include <fmt/core.h>

#include <algorithm>
#include <functional>
#include <stdexcept>

namespace tidewheel {
namespace {

// The shifts are made in int before they are widened: 10 << 20 is 10,485,760 and 100 << 20 is
// 104,857,600. From 2048 on, the left number would need to be an int64_t.
constexpr int64_t largestText = 10 << 20, largestSound = 100 << 20;

// Marks a whole tree with the number of its file. ReleaseUnused follows these numbers back, and
// takes 0 as no file.
void SetOrigin(Object& object, int origin) {
  object.SetOrigin(origin);
  for (Object* child : object.Children()) SetOrigin(*child, origin);
}

}  // namespace

// Reads the file of a key, with all that it names. A failure says what it was that can't be read.
template <class Read>
auto ContentReader::ReadWhole(std::string_view what, ContentKind kind, std::string_view key,
                              const Read& read) {
  // Comes before the search, so that a template whose file has changed isn't served from
  // _templates.
  DropChanged();
  struct Publish {
    // Runs on return and on throw alike, so that the faults of a failed read are published too.
    ~Publish() { reader.PublishFaults(); }
    ContentReader& reader;
  } publish{*this};
  try {
    if (ContentFile* file = _files.Find(kind, key)) return read(*file);
    throw std::runtime_error("there is none of that name");
  } catch (const std::exception& failure) {
    throw std::runtime_error(fmt::format("{} \"{}\": {}", what, key, failure.what()));
  }
}

std::shared_ptr<Object> ContentReader::GetTemplate(std::string_view key) {
  return ReadWhole("template", ContentKind::Template, key, [this](ContentFile& file) {
    if (!_templates.contains(&file)) ReadTree(file);
    return _templates[&file];
  });
}

Object& ContentReader::ReadScene(std::string_view key) {
  // Without its scene the game shows nothing, so it has to say why.
  if (!_files.Find(ContentKind::Scene, key))
    _newFaults.push_back({.file = std::string(key) + ".scene.json", .problem = "there is no such scene"});
  // For a missing scene, ReadWhole fails on the same key, and publishes the fault noted above on
  // its way out.
  return *ReadWhole("scene", ContentKind::Scene, key, [this](ContentFile& file) { return &ReadTree(file); });
}

// The asset reader returns its problem as text, empty for none, so this does without ReadWhole.
// The faults have to be published before the throw.
void ContentReader::GetAsset(TypeMark type, std::string_view key, void* asset) {
  DropChanged();
  std::string problem = _assets.Read(type, key, asset);
  PublishFaults();
  if (!problem.empty()) throw std::runtime_error(problem);
}

Json ContentReader::GetData(std::string_view key) {
  return ReadWhole("data", ContentKind::Data, key,
                   [this](ContentFile& file) { return _assets.ReadJson(file); });
}

std::string ContentReader::GetSound(std::string_view key) {
  return ReadWhole("sound", ContentKind::Sound, key,
                   [this](ContentFile& file) { return _files.Read(file, largestSound); });
}

Object* ContentReader::FindTemplate(std::string_view key) {
  ContentFiles::Reading asking(_files, _files.Asked(_scenes.CurrentFile()));
  ContentFile* file = _files.Find(ContentKind::Template, key);
  if (!file) return nullptr;
  auto known = _templates.find(file);
  // A template that is still being read isn't in _templates yet. If it is asked for again from
  // within itself, it goes through ReadTree a second time, which copes with that.
  return known == _templates.end() ? &ReadTree(*file) : known->second.get();
}

std::string ContentReader::ReadAsset(TypeMark type, const Json& value, void* asset) {
  if (value.Kind() != JsonKind::Text) return "needs a key of the content";
  ContentFiles::Reading asking(_files, _files.Asked(_scenes.CurrentFile()));
  return _assets.Read(type, value.View(), asset);
}

Object& ContentReader::ReadTree(ContentFile& file) {
  // The scene reader knows those that it has begun.
  bool isNew = !_underWay.contains(&file);
  // A tree that is under way gets an empty Json and comes back as far as it is; the outer call
  // still sets its origin and keeps it.
  Json tree = isNew ? _assets.ReadJson(file) : Json();
  if (isNew) _underWay.insert(&file);
  std::string_view name = file.name;
  // Leaves the folder and cuts at the first dot after it: "ui/shop.big.template.json" becomes
  // "ui/shop", and the root is named "shop". Without a slash, rfind gives npos, and npos + 1 is 0,
  // so the search starts at the beginning.
  name = name.substr(0, name.find('.', name.rfind('/') + 1));
  Object& root = _scenes.Read(file.name, tree, std::string(name.substr(name.rfind('/') + 1)));
  if (!isNew) return root;
  _underWay.erase(&file);
  SetOrigin(root, file.number);
  // Only templates are kept. The pointer's deleter does nothing: its count just tells whether
  // somebody holds the template, and ReleaseUnused is what has the world release the tree.
  if (file.name.ends_with(".template.json"))
    _templates[&file] = std::shared_ptr<Object>(&root, [](Object*) {});  // it is the world's
  return root;
}

void ContentReader::ReleaseUnused() {
  _assets.ReleaseUnused();
  std::set<const ContentFile*> used;
  std::vector<const ContentFile*> open;
  auto use = [&](const ContentFile* file) {
    // A file is queued only the first time it is met, so files that need each other don't keep the
    // loop below going for ever.
    if (used.insert(file).second) open.push_back(file);
  };
  std::function<void(const Object&)> visit = [&](const Object& object) {
    if (object.Origin()) use(&_files.Asked(object.Origin()));
    for (const Object* child : object.Children()) visit(*child);
  };
  World& world = World::Get();
  for (const Object* root : world.Lasting().Roots()) visit(*root);
  for (const Scene* scene : world.Scenes()) {
    for (const Object* root : scene->Roots()) visit(*root);
  }
  for (const auto& [file, tree] : _templates) {
    // The map holds one pointer itself, so a second one means that somebody outside has the
    // template.
    if (tree.use_count() > 1) use(file);
  }
  while (!open.empty()) {
    const ContentFile* file = open.back();
    open.pop_back();
    for (const ContentFile* needed : file->needs) use(needed);
  }
  std::erase_if(_templates, [&](const auto& known) {
    if (used.contains(known.first)) return false;
    // Erasing the entry alone would leave the tree in the world, as its deleter does nothing.
    world.Release(*known.second);
    return true;
  });
}

// Old templates stay in the world, for those who still refer to them.
void ContentReader::DropChanged() {
  std::set<ContentFile*> changed = _files.TakeChanged();
  if (changed.empty()) return;
  _assets.Forget();
  for (ContentFile* file : changed) {
    _templates.erase(file);
    // Goes from the last to the first, so that a removal doesn't shift those still to be looked
    // at.
    for (int i = _faults.Count().Current(); i-- > 0;) {
      if (_faults.Current()[i].file == file->name) _faults.RemoveAt(i);
    }
  }
}

void ContentReader::PublishFaults() {
  std::string textOf, text;
  // The list is taken out first: a fault that is added during the loop goes into the fresh list
  // and can't disturb this one.
  for (ContentFault& fault : std::exchange(_newFaults, {})) {
    if (!fault.path.empty()) {
      // Faults of the same file that follow each other share one reading of its text.
      if (textOf != fault.file) text = TextOf(textOf = fault.file);
      fault.line = LineOf(text, fault.path);
    }
    // Compared once the line is set. A scene that is read twice would otherwise list its faults
    // twice.
    auto isSame = [said = fault.Text()](const ContentFault& known) { return known.Text() == said; };
    if (std::ranges::none_of(_faults.Current(), isSame)) _faults.Add(std::move(fault));
  }
}

std::string ContentReader::TextOf(std::string_view file) const {
  try {
    return _files.Read(*_files.Asked(file), largestText);
  } catch (const std::exception&) {
    return {};  // it has gone meanwhile
  }
}

}  // namespace tidewheel

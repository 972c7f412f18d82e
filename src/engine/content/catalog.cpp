#include "engine/content/catalog.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/log.h"

namespace tidewheel {
namespace {

constexpr int64_t largestText = 10 << 20, largestSound = 100 << 20;

void SetOrigin(Object& object, int origin) {
  object.SetOrigin(origin);
  for (Object* child : object.Children()) SetOrigin(*child, origin);
}

}  // namespace

int64_t Catalog::MissingBytes(std::string_view key) const {
  int64_t bytes = 0;
  for (const std::string& name : _files.Missing(key)) bytes += _remote->Find(name)->size;
  return bytes;
}

ContentDownload Catalog::Download(std::string_view key) {
  if (_remote) return _remote->Download(_files.Missing(key));
  return {std::make_shared<ContentDownload::Bytes>(), [] -> Task<bool> { co_return true; }()};
}

Task<bool> Catalog::IsHereAsync(std::string key) {
  co_return _files.Missing(key).empty() || co_await Download(key).End();
}

Task<Ref<Scene>> Catalog::LoadSceneAsync(std::string key) {
  std::shared_ptr<Object> tree = co_await ReadSceneAsync(key);
  Ref<Scene> scene = World::Get().Load(key, *tree);
  World::Get().Release(*tree);
  co_return scene;
}

Task<Ref<Scene>> Catalog::LoadSceneAloneAsync(std::string key) {
  std::shared_ptr<Object> tree = co_await ReadSceneAsync(key);
  Ref<Scene> scene = World::Get().LoadAlone(key, *tree);
  World::Get().Release(*tree);
  ReleaseUnused();
  co_return scene;
}

// Nobody else needs the tree of a scene: it is read anew each time.
Task<std::shared_ptr<Object>> Catalog::ReadSceneAsync(std::string key) {
  if (!co_await IsHereAsync(key)) throw std::runtime_error("scene \"" + key + "\" can't be downloaded");
  std::shared_ptr<Object> tree = ReadTree(ContentKind::Scene, key);
  std::erase_if(_trees, [&](const auto& known) { return known.second == tree; });
  co_return tree;
}

Task<Ref<Object>> Catalog::InstantiateAsync(std::string key, Object* parent) {
  Ref<Object> place = parent;
  if (!co_await IsHereAsync(key)) co_return nullptr;
  std::shared_ptr<Object> original = GetTemplate(key);
  if (!original || (parent && !place)) co_return nullptr;
  co_return World::Get().Copy(*original, place.Get());
}

std::shared_ptr<Object> Catalog::GetTemplate(std::string_view key) {
  try {
    return ReadTree(ContentKind::Template, key);
  } catch (const std::exception& failure) {
    LogWarning("Catalog", "{}", failure.what());
    return nullptr;
  }
}

void Catalog::Read(TypeMark type, std::string_view key, void* asset) {
  DropChanged();
  std::string problem = _assets.Read(type, key, asset);
  PublishFaults();
  if (!problem.empty()) LogWarning("Catalog", "{}", problem);
}

std::string Catalog::GetSound(std::string_view key) {
  ContentFile* file = _files.Find(ContentKind::Sound, key);
  try {
    if (!file) throw std::runtime_error("there is none of that name");
    return _files.Read(*file, largestSound);
  } catch (const std::exception& failure) {
    LogWarning("Catalog", "sound \"{}\": {}", key, failure.what());
    return {};
  }
}

Json Catalog::GetData(std::string_view key) {
  ContentFile* file = _files.Find(ContentKind::Data, key);
  Json data;
  try {
    if (!file) throw std::runtime_error("there is none of that name");
    data = _assets.ReadJson(*file);
  } catch (const std::exception& failure) {
    LogWarning("Catalog", "data \"{}\": {}", key, failure.what());
  }
  PublishFaults();
  return data;
}

std::shared_ptr<Object> Catalog::ReadTree(ContentKind kind, std::string_view key) {
  DropChanged();
  std::string problem = "there is none of that name";
  Object* root = nullptr;
  try {
    root = FindTree(kind, key);
  } catch (const std::exception& failure) {
    problem = failure.what();
  }
  PublishFaults();
  if (root) return _trees.at(_files.Find(kind, key));
  throw std::runtime_error((kind == ContentKind::Scene ? "scene \"" : "template \"") + std::string(key) +
                           "\": " + problem);
}

Object* Catalog::FindTree(ContentKind kind, std::string_view key) {
  ContentFiles::Reading asking(_files, _files.Asked(_reader.CurrentFile()));
  ContentFile* file = _files.Find(kind, key);
  if (!file) return nullptr;
  if (auto known = _trees.find(file); known != _trees.end()) return known->second.get();

  std::string name(key.substr(key.rfind('/') + 1));
  // The reader knows those that it has begun.
  if (_underWay.contains(file)) return &_reader.Read(file->name, {}, name);
  Json tree = _assets.ReadJson(*file);
  _underWay.insert(file);
  Object& root = _reader.Read(file->name, tree, name);
  _underWay.erase(file);
  SetOrigin(root, file->number);
  _trees[file] = std::shared_ptr<Object>(&root, [](Object*) {});
  return &root;
}

std::string Catalog::ReadAsset(TypeMark type, const Json& value, void* asset) {
  if (value.Kind() != JsonKind::Text) return "needs a key of the content";
  ContentFiles::Reading asking(_files, _files.Asked(_reader.CurrentFile()));
  return _assets.Read(type, value.View(), asset);
}

void Catalog::ReleaseUnused() {
  std::set<const ContentFile*> used;
  std::vector<const ContentFile*> open;
  auto use = [&](const ContentFile* file) {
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
  for (const auto& [file, tree] : _trees) {
    if (tree.use_count() > 1) use(file);
  }
  while (!open.empty()) {
    const ContentFile* file = open.back();
    open.pop_back();
    for (const ContentFile* needed : file->needs) use(needed);
  }
  std::erase_if(_trees, [&](const auto& known) {
    if (used.contains(known.first)) return false;
    world.Release(*known.second);
    return true;
  });
}

// Old trees stay in the world, for those who still refer to them.
void Catalog::DropChanged() {
  std::set<ContentFile*> changed = _files.TakeChanged();
  if (changed.empty()) return;
  _assets.Forget();
  for (ContentFile* file : changed) {
    _trees.erase(file);
    for (int i = _faults.Count().Current(); i-- > 0;) {
      if (_faults.Current()[i].file == file->name) _faults.RemoveAt(i);
    }
  }
}

void Catalog::PublishFaults() {
  for (ContentFault& fault : std::exchange(_newFaults, {})) {
    if (!fault.path.empty())
      fault.line = LineOf(_files.Read(*_files.Asked(fault.file), largestText), fault.path);
    std::string text = fault.Text();
    if (std::ranges::any_of(_faults.Current(),
                            [&](const ContentFault& known) { return known.Text() == text; }))
      continue;
    LogError("Catalog", "{}", text);
    _faults.Add(std::move(fault));
  }
}

}  // namespace tidewheel

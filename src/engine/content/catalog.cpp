/*
 * Answers by key through two parts: the files, which know what is here and what must still come,
 * and the reader, which makes scenes, templates and assets of them. The loading tasks first await
 * what is missing and then read as the direct calls do. A scene that can't be had throws before
 * the world is touched, while templates, assets, data and sounds go through Try and come out
 * empty. Released templates wait for the scenes that are read but not yet loaded.
 */
#include "engine/content/catalog.h"

#include <stdexcept>

#include "engine/base/log.h"
#include "engine/content/content_reader.h"
#include "engine/task/waits.h"

namespace tidewheel {
namespace {

// The lambdas assign to a variable of the caller, so after a failure that variable keeps its empty
// starting value, and this is what the caller returns.
template <class Read>
void Try(const Read& read) {
  try {
    read();
  } catch (const std::exception& failure) {
    LogWarning("Catalog", "{}", failure.what());
  }
}

}  // namespace

// The order of the members counts: the reader is built from the files, so these must be declared
// before it.
struct Catalog::Parts {
  Parts(const Types& types, Folder packaged, RemoteContent* remote)
      : remote(remote), files(std::move(packaged), remote), reader(types, files) {}

  RemoteContent* remote;
  ContentFiles files;
  ContentReader reader;
  int waitingScenes = 0;  // read, but not yet in the world
};

Catalog::Catalog(const Types& types, Folder packaged, RemoteContent* remote)
    : _parts(std::make_unique<Parts>(types, std::move(packaged), remote)) {
  Faults()
      .Changes()
      .Subscribe([](const ListChange<ContentFault>& change) {
        if (change.kind == ChangeKind::Added) LogError("Catalog", "{}", change.item.Text());
      })
      .EndWith(*this);
}

Catalog::~Catalog() = default;

bool Catalog::Has(ContentKind kind, std::string_view key) const { return _parts->files.Has(kind, key); }

int64_t Catalog::MissingBytes(std::string_view key, bool isCloseLook) const {
  int64_t bytes = 0;
  // Missing names just what the remote content knows, and nothing when there is no remote content,
  // so each name can be looked up there.
  for (const std::string& name : _parts->files.Missing(key, isCloseLook))
    bytes += _parts->remote->Find(name)->size;
  return bytes;
}

ContentDownload Catalog::Download(std::string_view key) {
  if (_parts->remote) return _parts->remote->Download(_parts->files.Missing(key));
  // Without remote content nothing can come: the download has 0 bytes, which counts as full
  // progress, and has ended already.
  Completion<bool> end;
  end.Set(true);
  return {std::make_shared<ContentDownload::Bytes>(), end.GetTask()};
}

Task<bool> Catalog::IsHereAsync(std::string key) {
  co_return _parts->files.Missing(key, true).empty() || co_await Download(key).End();
}

Task<Object*> Catalog::ReadSceneAsync(std::string key) {
  if (!co_await IsHereAsync(key)) throw std::runtime_error("scene \"" + key + "\" can't be downloaded");
  Object& tree = _parts->reader.ReadScene(key);
  // Counted before the first wait below, since ReleaseUnusedAsync could otherwise run between
  // reading the tree and loading it. The subscription takes the count back however this coroutine
  // ends.
  ++_parts->waitingScenes;
  auto end = Subscription::AtEnd([this] { --_parts->waitingScenes; });
  for (const Task<>& painting : _parts->reader.Assets().TakePaintings()) co_await painting.WhenEnded();
  co_return &tree;
}

Task<Ref<Scene>> Catalog::LoadSceneAsync(std::string key) {
  Object* tree = co_await ReadSceneAsync(key);
  co_return World::Get().Load(key, *tree);
}

Task<Ref<Scene>> Catalog::LoadSceneAloneAsync(std::string key) {
  Object* tree = co_await ReadSceneAsync(key);
  Ref<Scene> scene = World::Get().LoadAlone(key, *tree);
  ReleaseUnused();
  co_return scene;
}

Task<std::shared_ptr<Object>> Catalog::LoadTemplateAsync(std::string key) {
  // The answer is not needed: if the download failed, GetTemplate tries with what is here, logs
  // the failure and gives null.
  co_await IsHereAsync(key);
  co_return GetTemplate(key);
}

Task<Ref<Object>> Catalog::InstantiateAsync(std::string key, Object* parent) {
  // The parent can be destroyed during the wait. The reference then becomes empty, while the bare
  // pointer still tells that a parent was asked for, so that no copy ends up as a root instead.
  Ref<Object> place = parent;
  std::shared_ptr<Object> original = co_await LoadTemplateAsync(key);
  if (!original || (parent && !place)) co_return nullptr;
  co_return World::Get().Copy(*original, place.Get());
}

std::shared_ptr<Object> Catalog::GetTemplate(std::string_view key) {
  std::shared_ptr<Object> found;
  Try([&] { found = _parts->reader.GetTemplate(key); });
  return found;
}

void Catalog::Fill(TypeMark type, std::string_view key, void* asset) {
  Try([&] { _parts->reader.GetAsset(type, key, asset); });
}

Json Catalog::GetData(std::string_view key) {
  Json data;
  Try([&] { data = _parts->reader.GetData(key); });
  return data;
}

std::string Catalog::GetSound(std::string_view key) {
  std::string bytes;
  Try([&] { bytes = _parts->reader.GetSound(key); });
  return bytes;
}

void Catalog::ReleaseUnused() { ReleaseUnusedAsync().Forget(); }

Task<> Catalog::ReleaseUnusedAsync() {
  // At least one end of frame is awaited, even when no scene is waiting.
  do co_await EndOfFrame();
  while (_parts->waitingScenes > 0);  // nothing tells yet that they need their templates
  _parts->reader.ReleaseUnused();
}

const ObservableList<ContentFault>& Catalog::Faults() const { return _parts->reader.Faults(); }
void Catalog::PaintAhead() { _parts->reader.Assets().PaintAhead(); }
void Catalog::WatchFiles() { _parts->files.Watch(); }

}  // namespace tidewheel

#include "engine/content/catalog.h"

#include <stdexcept>

namespace tidewheel {

Catalog::Catalog(const Types& types, Folder packaged, RemoteContent* remote)
    : _files(std::move(packaged), remote), _remote(remote), _reader(types, _files) {
  Faults()
      .Changes()
      .Subscribe([](const ListChange<ContentFault>& change) {
        if (change.kind == ChangeKind::Added) LogError("Catalog", "{}", change.item.Text());
      })
      .EndWith(*this);
}

int64_t Catalog::MissingBytes(std::string_view key) const {
  int64_t bytes = 0;
  for (const std::string& name : _files.Missing(key)) bytes += _remote->Find(name)->size;
  return bytes;
}

ContentDownload Catalog::Download(std::string_view key) {
  if (_remote) return _remote->Download(_files.Missing(key));
  Completion<bool> end;
  end.Set(true);
  return {std::make_shared<ContentDownload::Bytes>(), end.GetTask()};
}

Task<bool> Catalog::IsHereAsync(std::string key) {
  co_return _files.Missing(key).empty() || co_await Download(key).End();
}

Task<Object*> Catalog::ReadSceneAsync(std::string key) {
  if (!co_await IsHereAsync(key)) throw std::runtime_error("scene \"" + key + "\" can't be downloaded");
  co_return &_reader.ReadScene(key);
}

Task<Ref<Scene>> Catalog::LoadSceneAsync(std::string key) {
  Object* tree = co_await ReadSceneAsync(key);
  Ref<Scene> scene = World::Get().Load(key, *tree);
  World::Get().Release(*tree);
  co_return scene;
}

Task<Ref<Scene>> Catalog::LoadSceneAloneAsync(std::string key) {
  Object* tree = co_await ReadSceneAsync(key);
  Ref<Scene> scene = World::Get().LoadAlone(key, *tree);
  World::Get().Release(*tree);
  ReleaseUnused();
  co_return scene;
}

Task<std::shared_ptr<Object>> Catalog::LoadTemplateAsync(std::string key) {
  co_await IsHereAsync(key);
  co_return GetTemplate(key);
}

Task<Ref<Object>> Catalog::InstantiateAsync(std::string key, Object* parent) {
  Ref<Object> place = parent;
  std::shared_ptr<Object> original = co_await LoadTemplateAsync(key);
  if (!original || (parent && !place)) co_return nullptr;
  co_return World::Get().Copy(*original, place.Get());
}

void Catalog::Try(const std::function<void()>& read) {
  try {
    read();
  } catch (const std::exception& failure) {
    LogWarning("Catalog", "{}", failure.what());
  }
}

std::shared_ptr<Object> Catalog::GetTemplate(std::string_view key) {
  std::shared_ptr<Object> found;
  Try([&] { found = _reader.GetTemplate(key); });
  return found;
}

Json Catalog::GetData(std::string_view key) {
  Json data;
  Try([&] { data = _reader.GetData(key); });
  return data;
}

std::string Catalog::GetSound(std::string_view key) {
  std::string bytes;
  Try([&] { bytes = _reader.GetSound(key); });
  return bytes;
}

}  // namespace tidewheel

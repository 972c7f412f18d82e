#pragma once

#include "engine/content/asset_reader.h"
#include "engine/object/scene_reader.h"
#include "engine/object/world.h"
#include "engine/stream/observable_list.h"

namespace tidewheel {

// The content of the game by key: scenes, templates and all that they show, sounds and data. It is read when
// somebody first asks for it. Nothing that is wrong in a file ends more than that part of it: see Faults.
class Catalog : public Scoped, private ISceneSource {
 public:
  // What is in the folder is always taken from there, all else from the remote content, if there is one.
  explicit Catalog(const Types& types, Folder packaged, RemoteContent* remote = nullptr)
      : _files(std::move(packaged), remote), _remote(remote), _reader(types, *this, _newFaults) {}

  // Whether there is something of this kind, here or on the server.
  bool Has(ContentKind kind, std::string_view key) const { return _files.Has(kind, key); }
  // How many bytes must still be downloaded before all with this key can be used.
  int64_t MissingBytes(std::string_view key) const;
  ContentDownload Download(std::string_view key);

  // These download first what is missing, and end at once when nothing is.
  //
  // A scene, beside those that are there or in place of them. Throws a std::runtime_error when there is none
  // of that name, or it can't be read or downloaded; then the others stay. World::Unload takes it away again.
  Task<Ref<Scene>> LoadSceneAsync(std::string key);
  Task<Ref<Scene>> LoadSceneAloneAsync(std::string key);
  // A copy of a template; without a parent, a root of the active scene. None when there is no such template,
  // or the parent has gone meanwhile.
  Task<Ref<Object>> InstantiateAsync(std::string key, Object* parent = nullptr);
  // A Sprite, or a std::shared_ptr to a const SpriteAtlas, Texture or Material, or to a RenderTarget. An
  // empty one when it isn't to be had.
  template <class T>
  Task<T> LoadAsync(std::string key) {
    if (co_await IsHereAsync(key)) co_return Get<T>(key);
    co_return T();
  }

  // The same of what is here. What isn't is logged, and none or empty.
  //
  // A template is there as long as this is kept, or something lives that was made of it, or of what refers to
  // it.
  std::shared_ptr<Object> GetTemplate(std::string_view key);
  template <class T>
  T Get(std::string_view key) {
    T asset{};
    Read(&typeMark<T>, key, &asset);
    return asset;
  }
  std::string GetSound(std::string_view key);
  Json GetData(std::string_view key);

  // Lets templates go that nobody needs any more, with their pictures. For after a scene has been unloaded.
  void ReleaseUnused();

  // All that is wrong in the files as they were read last.
  const ObservableList<ContentFault>& Faults() const { return _faults; }

  // For development: what has changed in the folder is read anew when it is next loaded.
  void WatchFiles() { _files.Watch(); }

 private:
  Object* FindTemplate(std::string_view key) override { return FindTree(ContentKind::Template, key); }
  std::string ReadAsset(TypeMark type, const Json& value, void* asset) override;

  Object* FindTree(ContentKind kind, std::string_view key);
  void Read(TypeMark type, std::string_view key, void* asset);
  Task<bool> IsHereAsync(std::string key);
  Task<std::shared_ptr<Object>> ReadSceneAsync(std::string key);
  std::shared_ptr<Object> ReadTree(ContentKind kind, std::string_view key);
  void DropChanged();
  void PublishFaults();

  ContentFiles _files;
  RemoteContent* _remote;
  std::vector<ContentFault> _newFaults;
  AssetReader _assets{_files, _newFaults};
  SceneReader _reader;
  std::unordered_map<const ContentFile*, std::shared_ptr<Object>> _trees;
  std::set<const ContentFile*> _underWay;  // trees that are being read
  ObservableList<ContentFault> _faults;
};

}  // namespace tidewheel

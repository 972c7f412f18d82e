#pragma once

#include "engine/content/content_download.h"
#include "engine/content/content_kind.h"
#include "engine/object/content_fault.h"
#include "engine/object/world.h"
#include "engine/platform/folder.h"
#include "engine/stream/observable_list.h"

namespace tidewheel {

class RemoteContent;

// The content of the game by key: scenes, templates and what they show, sounds and data.
class Catalog : public Scoped {
 public:
  // What is in the folder is always taken from there, all else from the remote content, if there is one.
  explicit Catalog(const Types& types, Folder packaged, RemoteContent* remote = nullptr);
  ~Catalog() override;

  // Whether there is something of this kind, here or on the server.
  bool Has(ContentKind kind, std::string_view key) const;
  // How many bytes must still be downloaded before all with this key can be used. At once; a close look,
  // which also finds what was damaged on this device, takes its time.
  int64_t MissingBytes(std::string_view key, bool isCloseLook = false) const;
  ContentDownload Download(std::string_view key);

  // These download first what is missing, and end at once when nothing is.
  //
  // A scene, beside those that are there, or in place of all others: these stay when it can't be had, which
  // throws a std::runtime_error. World::Unload takes it away again.
  Task<Ref<Scene>> LoadSceneAsync(std::string key);
  Task<Ref<Scene>> LoadSceneAloneAsync(std::string key);
  // The template itself, as GetTemplate gives it.
  Task<std::shared_ptr<Object>> LoadTemplateAsync(std::string key);
  // A copy of a template; without a parent, a root of the active scene. None, and logged, when it can't be
  // had; none also when the parent has gone meanwhile.
  Task<Ref<Object>> InstantiateAsync(std::string key, Object* parent = nullptr);
  // A Sprite, or a std::shared_ptr to a const SpriteAtlas, Texture or Material, or to a RenderTarget. Empty,
  // and logged, when it can't be had.
  template <class T>
  Task<T> LoadAsync(std::string key) {
    co_await IsHereAsync(key);
    co_return Get<T>(key);
  }

  // The same of what is here already.
  //
  // The template stays as long as this is kept, or something lives that was made of it, or of what refers to
  // it.
  std::shared_ptr<Object> GetTemplate(std::string_view key);
  template <class T>
  T Get(std::string_view key) {
    T asset{};
    Fill(&typeMark<T>, key, &asset);
    return asset;
  }
  Json GetData(std::string_view key);
  std::string GetSound(std::string_view key);  // the bytes of its file

  // Lets templates go that nobody needs any more, and their pictures with them. For after a scene was
  // unloaded: it happens at the end of the frame, when what has ended keeps its templates no longer.
  void ReleaseUnused();

  // All that is wrong in the files that were read. Each is logged too.
  const ObservableList<ContentFault>& Faults() const;

  // For a game that draws every frame: from now on SVG pictures are painted on workers as soon as they are
  // read, and a scene loads until its own are. Otherwise each is painted in the frame that first draws it.
  void PaintAhead();

  // For development: what has changed in the folder is read anew when it is next loaded.
  void WatchFiles();

 private:
  void Fill(TypeMark type, std::string_view key, void* asset);
  Task<bool> IsHereAsync(std::string key);
  Task<Object*> ReadSceneAsync(std::string key);
  Task<> ReleaseUnusedAsync();

  struct Parts;
  std::unique_ptr<Parts> _parts;
};

}  // namespace tidewheel

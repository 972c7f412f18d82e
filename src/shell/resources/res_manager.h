#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/content/catalog.h"
#include "engine/task/waits.h"
#include "engine/ui/graphics/image.h"
#include "shell/resources/resource_data_source.h"

namespace tidewheel::shell {

// What the game shows, by key: from the content that came with the app, or that a server offers. Where names
// are taken, the server may have other keys for them (see ResourceDataSource).
class ResManager : public Scoped {
 public:
  ResManager(const ResourceDataSource& names, Catalog& catalog, RemoteContent& remote)
      : _names(names), _catalog(catalog), _remote(remote) {}

  // Takes the content that lies at this web address, as it is now. When that can't be had, also after some
  // tries, there is only what is known already.
  Task<> Initialize(std::string url);
  // Whether the server has newer content; taking it over.
  Task<bool> IsNeedUpdateCatalogs();
  Task<> TryUpdateCatalogs();

  bool ContainsScene(std::string_view name) const;
  // How many bytes must be downloaded first: 0 when it can be used at once.
  int64_t IsNeedDownload(std::string_view name) const;

  // Somebody who shows how downloads go.
  class IDownloadListener {
   public:
    virtual ~IDownloadListener() = default;
    virtual void OnStartDownload(size_t index, size_t count) = 0;
    virtual void OnProgress(float part) = 0;
    // However it has ended.
    virtual void OnDownloadCompleted() = 0;
    // After a failure: ends when it is to be tried again.
    virtual Task<> EnsureRetry() = 0;
  };
  // One after the other, each until it is there. Nothing more is downloaded when the listener has gone.
  Task<> DownloadDependenciesAsync(std::vector<std::string> names, Ref<IDownloadListener> listener);
  // A single one, by its key. Ends with whether all of it is there.
  Task<bool> DownloadDependenciesAsync(std::string key, std::function<void(float)> progress);

  // The template of a window or another view; none, and logged, when it can't be had.
  Task<std::shared_ptr<Object>> LoadTemplateAsync(std::string name) {
    return _catalog.LoadTemplateAsync(_names.Get(name));
  }
  // An asset by its key; none when there is no such thing. A download that fails is tried again, for as long
  // as there is who called this.
  template <class T>
  Task<T> LoadAssetAsync(std::string key) const {
    return LoadAsync<T>(&_catalog, std::move(key), 0.5);
  }

  // Of all pictures that an image is given, the latest wins, whenever they come. An empty key changes
  // nothing.
  void SetSprite(Image& image, std::string key) { SetSpriteAsync(image, std::move(key)).Forget(); }
  void SetSprite(Image& image, const Stream<std::string>& keys);
  // Ends when it is shown, as cancelled if that never happens.
  Task<> SetSpriteAsync(Image& image, std::string key);

  // A player's picture, one of the game's own by its name, or one from the web. The placeholder shows until
  // it is there.
  void SetAvatar(Image& image, std::string nameOrUri);
  void SetAvatarPlaceholder(Image& image);
  // By the two letters of a country; none clears the image.
  void SetNationalFlag(Image& image, std::string_view nation);

 private:
  using Avatars = std::shared_ptr<const SpriteAtlas>;

  // Static, so that it belongs to the caller.
  template <class T>
  static Task<T> LoadAsync(Catalog* catalog, std::string key, double pause) {
    if (key.empty()) co_return T();
    for (;; co_await Seconds(pause)) {
      T asset = co_await catalog->LoadAsync<T>(key);
      if (asset || catalog->MissingBytes(key) == 0) co_return asset;
    }
  }
  Task<bool> TakeContentAsync(std::string url);
  void BeginAvatars();
  Task<Sprite> GetAvatarAsync(std::string nameOrUri);

  const ResourceDataSource& _names;
  Catalog& _catalog;
  RemoteContent& _remote;
  Task<Avatars> _avatars;
};

}  // namespace tidewheel::shell

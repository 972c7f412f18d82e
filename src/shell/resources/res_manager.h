#pragma once

#include <functional>
#include <set>
#include <string>
#include <vector>

#include "engine/content/catalog.h"
#include "engine/stream/subject.h"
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

  // Takes the content that lies at this web address, as it is now. Ends after 5 seconds at the latest, for a
  // player waits: what can't be had by then comes later.
  Task<> Initialize(std::string url);
  // Whether the server has newer content; taking it over, which says so, too.
  Task<bool> IsNeedUpdateCatalogs();
  Task<bool> TryUpdateCatalogs();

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
  };
  // Shown one after the other. What can't be had is left out, and comes as soon as it can be had.
  Task<> DownloadDependenciesAsync(std::vector<std::string> names, Ref<IDownloadListener> listener);
  // Whether this key was left out since the last `Initialize`, and is still missing.
  bool IsLeftOut(const std::string& key) const { return _leftOut.contains(key); }
  // When some of that has come, or the list of what there is.
  const Stream<Nothing>& CameLate() const { return _cameLate; }
  // A single one, by its key, if need be as the server has it by now. Ends with what kept it from coming.
  Task<ContentProblem> DownloadDependenciesAsync(std::string key, std::function<void(float)> progress);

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
  Task<> TakeContentAsync(std::string url);
  Task<> CatchUpAsync(std::vector<std::string> names);
  bool IsKnown(std::string_view key) const;
  void BeginAvatars();
  Task<Sprite> GetAvatarAsync(std::string nameOrUri);

  const ResourceDataSource& _names;
  Catalog& _catalog;
  RemoteContent& _remote;
  Task<> _content, _catchingUp;
  int _failures = 0;  // since the last `Initialize`, to ask for it
  std::set<std::string> _leftOut;
  Signal _cameLate;
  Task<Avatars> _avatars;
};

}  // namespace tidewheel::shell

#pragma once

#include <map>

#include "core/pictures/web_request_wrapper.h"
#include "engine/content/catalog.h"
#include "engine/ui/graphics/image.h"

namespace tidewheel::core {

// Pictures by the place where they are: an address of the web, a file ("file:///…"), or else a key of the
// content. Those of the web are downloaded once, for however many want them; those used last stay here.
class SpriteManager : public Scoped {
 public:
  SpriteManager(Catalog& catalog, WebRequestWrapper& web, const AppFolders& folders);

  // Shows a placeholder until it is there, and for good when it can't be had. Of several pictures asked for
  // one image, the latest wins.
  void Set(Image& image, std::string pathOrUri);
  void SetFromFile(Image& image, const std::string& path);

  // None when it can't be had; that is logged.
  Task<Sprite> GetSpriteAsync(std::string pathOrUri);
  Task<std::shared_ptr<const Texture>> GetTextureAsync(std::string pathOrUri);

  // Of the web: whether it would have to be downloaded first, where its file (a PNG) is, and the download
  // itself, which nobody awaits.
  bool IsNeedDownload(std::string_view uri) const { return !TryGetDownloadedFilePath(uri); }
  std::optional<std::string> TryGetDownloadedFilePath(std::string_view uri) const;
  void Download(std::string uri) { GetSpriteAsync(std::move(uri)).Forget(); }

 private:
  using TexturePtr = std::shared_ptr<Texture>;

  // Of a file or the web.
  Task<TexturePtr> LoadAsync(std::string uri);
  Task<TexturePtr> FetchAsync(std::string uri);
  Task<std::optional<Pixels>> ReadAsync(std::string path);
  Task<> KeepAsync(std::string name, Pixels picture);

  Catalog& _catalog;
  WebRequestWrapper& _web;
  Folder _cache;
  Sprite _placeholder;
  std::shared_ptr<Object> _loadingMark;
  std::map<std::string, std::weak_ptr<Texture>> _textures;  // by address
  std::map<std::string, Task<TexturePtr>> _coming;
};

}  // namespace tidewheel::core

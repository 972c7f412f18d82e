/*
 * Gets pictures by key, file or web address and puts them on images. Keys go to the catalog and
 * files are read anew each time, while a web picture is looked for among the textures in use, then
 * among the downloads under way, then in the folder on disk, and only then on the web. Set adds
 * the placeholder and the loading mark, and leaves it to ImageLoader to decide which request wins.
 * Reading, encoding and trimming run on workers.
 */
#include "core/pictures/sprite_manager.h"

#include <charconv>
#include <filesystem>

#include "core/pictures/image_loader.h"
#include "core/retry.h"
#include "core/scene/scene_objects.h"
#include "engine/draw/pictures.h"
#include "engine/object/world.h"
#include "engine/platform/hash.h"
#include "engine/task/worker.h"

namespace tidewheel::core {
namespace {

namespace fs = std::filesystem;

constexpr const char *who = "SpriteManager", *loadingMark = "placeholder_loading";

constexpr int tries = 3;
constexpr double retryDelay = 1, timeout = 30;  // seconds
constexpr int64_t mostKept = 100'000'000;       // bytes of pictures from the web

bool IsFile(std::string_view place) { return HasScheme(place, "file:"); }

// Where an address has %20, the path has a space.
std::string PathOf(std::string_view fileAddress) {
  fileAddress.remove_prefix(std::string_view("file:").size());
  if (fileAddress.starts_with("//")) fileAddress.remove_prefix(2);
  std::string path;
  for (size_t i = 0; i < fileAddress.size(); ++i) {
    std::string_view code = fileAddress.substr(i + 1, 2);
    const char* end = code.data() + code.size();
    uint8_t value = 0;
    // Both digits must be read to the end for a code: "a%20b" gives "a b", while "%2g" and a
    // percent sign at the end stay as they are.
    bool isCode =
        fileAddress[i] == '%' && code.size() == 2 && std::from_chars(code.data(), end, value, 16).ptr == end;
    path += isCode ? static_cast<char>(value) : fileAddress[i];
    if (isCode) i += 2;
  }
  return path;
}

// A hash gives a name of plain characters for any address. The ending fits because KeepAsync
// writes PNG, whatever format was downloaded.
std::string CacheName(std::string_view uri) {
  std::string name = HashOf(uri);
  for (char& c : name) c = static_cast<char>(std::toupper(c));
  return name + ".png";
}

// A file's time is that of its latest use.
void Touch(const std::string& path) {
  std::error_code ignored;
  fs::last_write_time(path, fs::file_time_type::clock::now(), ignored);
}

// Removes those that weren't used for the longest time, until the rest isn't too much.
void Trim(const Folder& cache) {
  std::vector<std::pair<fs::file_time_type, std::string>> files;
  std::error_code ignored;
  for (const std::string& name : cache.List())
    files.emplace_back(fs::last_write_time(cache.PathOf(name), ignored), name);
  // The latest use comes first, so the files to keep are counted before those to remove.
  std::ranges::sort(files, std::greater());
  int64_t kept = 0;
  for (const auto& [used, name] : files) {
    kept += cache.Size(name);
    // The sum isn't taken back after a removal, so everything older goes too: with 60, 30, 20 and
    // 5 MB it runs to 60, 90, 110 and 115, and the last two files are removed.
    if (kept > mostKept) cache.Remove(name);
  }
}

// What shows on an image while its picture is under way.
class LoadingMark {
 public:
  LoadingMark(Ref<Image> image, const Sprite& placeholder, const Object* mark) : _image(image) {
    image->SetSprite(placeholder);
    if (mark) World::Get().Copy(*mark, &image->GetObject()).SetName(loadingMark);
  }
  LoadingMark(const LoadingMark&) = delete;
  ~LoadingMark() {
    if (_image) DestroyChildren(_image->GetObject(), loadingMark);
  }

 private:
  Ref<Image> _image;
};

}  // namespace

SpriteManager::SpriteManager(Catalog& catalog, WebRequestWrapper& web, const AppFolders& folders)
    : _catalog(catalog),
      _web(web),
      _cache(folders.cache.Within("pictures")),
      _placeholder(catalog.Get<Sprite>("sprite_placeholder")),
      _loadingMark(catalog.GetTemplate(loadingMark)) {}

void SpriteManager::Set(Image& image, std::string pathOrUri) {
  auto load = [this, image = Ref<Image>(image), place = std::move(pathOrUri)]() -> Task<Sprite> {
    Task<Sprite> sprite = GetSpriteAsync(place);
    std::optional<LoadingMark> mark;
    // Only a load that has to wait gets the mark; a picture that is there at once replaces the old
    // one without a flash of the placeholder.
    if (sprite.IsRunning()) mark.emplace(image, _placeholder, _loadingMark.get());
    Sprite found = co_await std::move(sprite);
    co_return found ? found : _placeholder;
  };
  ImageLoader::Of(image).ShowAsync(std::move(load)).Forget();
}

void SpriteManager::SetFromFile(Image& image, const std::string& path) {
  std::string address = "file://";
  // PathOf will decode the address, so percent signs are escaped here: a file "50%20.png" is sent
  // as "50%2520.png" and comes back whole, where it would otherwise become "50 .png".
  for (char c : path) c == '%' ? address += "%25" : address += c;
  Set(image, std::move(address));
}

Task<Sprite> SpriteManager::GetSpriteAsync(std::string pathOrUri) {
  if (pathOrUri.empty()) co_return Sprite();
  if (!IsFile(pathOrUri) && !IsWebAddress(pathOrUri))
    co_return co_await _catalog.LoadAsync<Sprite>(pathOrUri);
  TexturePtr texture = co_await LoadAsync(pathOrUri);
  co_return texture ? Sprite(texture) : Sprite();
}

Task<std::shared_ptr<const Texture>> SpriteManager::GetTextureAsync(std::string pathOrUri) {
  using Result = std::shared_ptr<const Texture>;
  if (pathOrUri.empty()) co_return nullptr;
  if (!IsFile(pathOrUri) && !IsWebAddress(pathOrUri))
    co_return co_await _catalog.LoadAsync<Result>(pathOrUri);
  co_return co_await LoadAsync(pathOrUri);
}

std::optional<std::string> SpriteManager::TryGetDownloadedFilePath(std::string_view uri) const {
  std::string name = CacheName(uri);
  if (!_cache.Has(name)) return std::nullopt;
  return _cache.PathOf(name);
}

Task<SpriteManager::TexturePtr> SpriteManager::LoadAsync(std::string uri) {
  if (IsFile(uri)) {
    std::optional<Pixels> picture = co_await ReadAsync(PathOf(uri));
    co_return picture ? MakeTexture(*picture) : nullptr;
  }
  // The map holds weak pointers, so an entry may outlive its texture; lock tells, and an expired
  // one is fetched again.
  if (auto known = _textures.find(uri); known != _textures.end()) {
    if (TexturePtr texture = known->second.lock()) co_return texture;
  }
  // Callers that want the same address meanwhile find the running task here and wait for it, so it
  // is fetched once.
  Task<TexturePtr>& coming = _coming[uri];
  if (!coming.IsRunning()) coming = FetchAsync(uri);
  // Awaits a copy of the task, since the entry in the map may be erased or replaced before this
  // caller goes on.
  TexturePtr texture = co_await Task<TexturePtr>(coming);
  // Whoever got it first may have asked for it again.
  std::erase_if(_coming, [](const auto& each) { return !each.second.IsRunning(); });
  std::erase_if(_textures, [](const auto& each) { return each.second.expired(); });
  // Stored weakly: the texture lives only as long as somebody uses it, and after that the file on
  // disk serves.
  if (texture) _textures[uri] = texture;
  co_return texture;
}

Task<SpriteManager::TexturePtr> SpriteManager::FetchAsync(std::string uri) {
  std::string name = CacheName(uri);
  std::optional<Pixels> picture;
  if (_cache.Has(name)) {
    Touch(_cache.PathOf(name));
    picture = co_await ReadAsync(_cache.PathOf(name));
    // A file that can't be read is removed, or it would fail again each time; the download below
    // replaces it.
    if (!picture) _cache.Remove(name);
  }
  if (!picture) {
    picture =
        co_await RetryAsync([this, uri] { return _web.GetPictureAsync(uri, timeout); }, retryDelay, tries);
    if (!picture) co_return nullptr;
    // Not awaited, so the picture needn't wait for the disk. It gets a copy, because the texture
    // is still to be made from this one.
    KeepAsync(name, *picture).Forget();
  }
  co_return MakeTexture(*picture);
}

Task<std::optional<Pixels>> SpriteManager::ReadAsync(std::string path) {
  try {
    co_return co_await OnWorker([path] { return LoadPicture(path, longestSide); });
  } catch (const std::exception& failure) {
    LogWarning(who, "{}", failure.what());  // it names the file
    co_return std::nullopt;
  }
}

Task<> SpriteManager::KeepAsync(std::string name, Pixels picture) {
  try {
    // The job owns copies of the folder, the name and the pixels, and so doesn't depend on this
    // object or the coroutine while it runs. It trims after writing, so that the new file counts
    // towards the limit.
    co_await OnWorker([cache = _cache, name, picture = std::move(picture)] {
      cache.Write(name, EncodePng(picture));
      Trim(cache);
    });
  } catch (const std::exception& failure) {
    LogWarning(who, "create file failed. {}", failure.what());
  }
}

}  // namespace tidewheel::core

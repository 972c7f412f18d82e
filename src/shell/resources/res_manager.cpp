/*
 * Brings the content catalog up to date, downloads files and puts pictures into images. Initialize
 * starts TakeContentAsync and waits for it only briefly; what then arrives later, or failed to
 * download, is fetched by CatchUpAsync in the background, and _cameLate tells of it. _leftOut
 * holds the keys whose download failed. Names from the server go through _names before the catalog
 * is asked, while the functions that take a key use it as it is.
 */
#include "shell/resources/res_manager.h"

#include <algorithm>

#include "core/pictures/image_loader.h"
#include "core/pictures/sprite_manager.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/content/remote_content.h"
#include "engine/ui/stage.h"

namespace tidewheel::shell {
namespace {

constexpr const char *avatarAtlas = "Avatars", *avatarPlaceholder = "shell/sailor";

constexpr float mostShown = 0.9999f;
constexpr double shortestPause = 0.5, longestPause = 60;  // seconds, between tries

// The game's own avatars stand free in the ring around them; a photo fills it.
void CutRound(Image& image, Sprite& photo) {
  constexpr float ringPerAvatar = 1.16f;
  const float side = std::min(photo.area.width, photo.area.height);
  // Cuts the largest square out of the middle: a photo of 300 by 200 keeps 200 by 200, starting at
  // x 50.
  photo.area = {(photo.area.width - side) / 2, (photo.area.height - side) / 2, side, side};
  image.SetMaterial(Stage::Get().GetRenderer().GetMaterial("round"));
  image.GetObject().SetLocalScale({ringPerAvatar, ringPerAvatar, 1});
}

// Follows a download to its end. What the player sees of it goes on smoothly, by
// 1 MB a second at most, and up to the end only once that is reached. One that took less than `unseenSeconds`
// isn't drawn out for him.
Task<ContentProblem> FollowAsync(ContentDownload download, std::function<void(float)> progress,
                                 double unseenSeconds = 0) {
  const double seenFrom = Time::Now() + unseenSeconds;
  // Speed is the share of the bar per second that 1 MB makes up: 0.25 for a download of 4 MB. The
  // max keeps an empty download from dividing by zero.
  float speed = (1 << 20) / static_cast<float>(std::max(download.Size(), int64_t{1})), shown = 0;
  auto move = [&](float target, float part) {
    shown += std::clamp(target - shown, -part, part);
    progress(shown);
  };
  while (download.End().IsRunning()) {
    // The bar heads for at least 0.1, so that something moves at once, and for 0.9 at most, as the
    // end isn't certain yet.
    move(std::max(0.1f, 0.9f * download.Progress()), speed * static_cast<float>(Time::Delta()));
    co_await NextFrame();
  }
  if (!co_await download.End()) co_return download.Problem();
  const bool jumps = Time::Now() < seenFrom;
  while (shown < mostShown) {
    // A step of 1 covers the whole bar in one frame. Otherwise it fills by 2 a second, so the way
    // from 0.5 takes about a quarter of a second.
    move(mostShown, jumps ? 1 : 2 * static_cast<float>(Time::Delta()));
    co_await NextFrame();
  }
  co_return ContentProblem::None;
}

}  // namespace

Task<> ResManager::Initialize(std::string url) {
  // Starts afresh: the old catching up and the old content task are stopped, or they would go on
  // beside the new one with names and an address of the last time.
  _leftOut.clear();
  _catchingUp.Cancel();
  _content.Cancel();
  _failures = 0;
  _content = TakeContentAsync(std::move(url));
  // A server that is slow gets more time than one that fails.
  co_await Until([this, limit = Time::Now() + 5] {
    return !_content.IsRunning() || _failures >= 3 || Time::Now() >= limit;
  });
  // The avatars get a head start over the scene that comes next.
  BeginAvatars();
  // Ends the wait after half a second at the latest; the avatars load on, and GetAvatarAsync waits
  // for them where needed.
  co_await Until([this, limit = Time::Now() + 0.5] { return !_avatars.IsRunning() || Time::Now() >= limit; });
}

Task<> ResManager::TakeContentAsync(std::string url) {
  bool isKnown = false;  // as it was the last time
  // Tries until it succeeds, with pauses of 0.5, 1, 2, 4 seconds and so on, up to 60.
  for (double pause = shortestPause;; pause = std::min(2 * pause, longestPause)) {
    try {
      // Not repeated once it has succeeded: if only the update fails, the next try begins with the
      // update.
      if (!isKnown) co_await _remote.InitializeAsync(url);
      isKnown = true;
      co_await _remote.UpdateAsync();
      break;
    } catch (const std::exception& failure) {
      LogWarning("ResManager", "{}", failure.what());
      ++_failures;
    }
    co_await Seconds(pause);
  }
  if (!_catchingUp.IsRunning()) _cameLate.Send();  // or that tells, once the files are there
}

Task<> ResManager::CatchUpAsync(std::vector<std::string> names) {
  // If the content was still on its way, the first round sends _cameLate even when no file was
  // missing, because TakeContentAsync leaves that to this task.
  bool hasMore = _content.IsRunning();
  co_await _content.WhenEnded();
  bool isWhole = false;
  for (double pause = shortestPause; !isWhole; pause = std::min(2 * pause, longestPause)) {
    co_await Seconds(pause);
    isWhole = true;
    for (const std::string& name : names) {
      // Asked anew in each round, since the server may have sent other names meanwhile.
      const std::string key = _names.Get(name);
      const bool wasMissing = _catalog.MissingBytes(key) > 0;
      const bool isHere = !wasMissing || co_await _catalog.Download(key).End();
      if (isHere) _leftOut.erase(key);
      hasMore = hasMore || (wasMissing && isHere);
      isWhole = isWhole && isHere;
    }
    // Tells once per round that brought something, without waiting for the files that still fail.
    if (std::exchange(hasMore, false)) _cameLate.Send();
  }
}

Task<bool> ResManager::IsNeedUpdateCatalogs() { return _remote.HasUpdateAsync(); }

Task<bool> ResManager::TryUpdateCatalogs() {
  try {
    const bool isNewer = co_await _remote.UpdateAsync();
    if (isNewer) LogInfo("ResManager", "update catalogs completed.");
    // False stands both for nothing newer and for a failed look, so callers needn't catch
    // anything.
    co_return isNewer;
  } catch (const std::exception& failure) {
    LogWarning("ResManager", "can't look for newer content: {}", failure.what());
    co_return false;
  }
}

bool ResManager::ContainsScene(std::string_view name) const {
  return _catalog.Has(ContentKind::Scene, _names.Get(name));
}

// Gives the number of missing bytes, so 0 means that nothing has to be downloaded.
int64_t ResManager::IsNeedDownload(std::string_view name) const {
  return _catalog.MissingBytes(_names.Get(name));
}

// A key counts as known if the catalog has it as any one of the kinds in contentEndings.
bool ResManager::IsKnown(std::string_view key) const {
  return std::ranges::any_of(contentEndings, [&](auto& each) { return _catalog.Has(each.kind, key); });
}

Task<> ResManager::DownloadDependenciesAsync(std::vector<std::string> names,
                                             Ref<IDownloadListener> listener) {
  std::vector<std::string> missing;
  for (const std::string& name : names) {
    std::string key = _names.Get(name);
    if (!IsKnown(key)) LogWarning("ResManager", "no resource {}(realKey:{})", name, key);
    int64_t bytes = _catalog.MissingBytes(key, true);
    if (bytes == 0) continue;
    LogInfo("ResManager", "download size of {}(realKey:{}): {} Kb", name, key,
            static_cast<float>(bytes) / 1024);
    missing.push_back(std::move(key));
  }
  auto progress = [listener](float part) {
    if (listener) listener->OnProgress(part);
  };
  // Side by side: several may need the same file, and wait for it in vain.
  std::vector<ContentDownload> downloads;
  for (const std::string& key : missing) downloads.push_back(_catalog.Download(key));
  // The downloads run together but are followed one by one, so the listener sees them in order. It
  // may go during a wait, hence the test before each use.
  for (size_t i = 0; i < missing.size() && listener; ++i) {
    listener->OnStartDownload(i, missing.size());
    // He waits for the lobby, and each small file would cost him half a second.
    const ContentProblem problem = co_await FollowAsync(downloads[i], progress, 0.2);
    if (problem == ContentProblem::None) {
      _leftOut.erase(missing[i]);
    } else {
      _leftOut.insert(missing[i]);
    }
    if (listener) listener->OnDownloadCompleted();
  }
  // Gets all names, not just the missing ones: newer content may need files for those that seemed
  // complete.
  if (!_leftOut.empty() || _content.IsRunning()) _catchingUp = CatchUpAsync(std::move(names));
}

Task<ContentProblem> ResManager::DownloadDependenciesAsync(std::string key,
                                                           std::function<void(float)> progress) {
  // Passes a copy of progress, as a second try needs it again.
  const ContentProblem problem = co_await FollowAsync(_catalog.Download(key), progress);
  // What the server no longer has may have made room for something newer.
  if (problem != ContentProblem::Server || !co_await TryUpdateCatalogs() || !IsKnown(key)) co_return problem;
  co_return co_await FollowAsync(_catalog.Download(key), std::move(progress));
}

Task<> ResManager::SetSpriteAsync(Image& image, std::string key) {
  return core::ImageLoader::Of(image).ShowAsync([this, key] { return LoadAssetAsync<Sprite>(key); });
}

void ResManager::SetSprite(Image& image, const Stream<std::string>& keys) {
  core::ImageLoader::Of(image).ShowEach(
      keys, [this](const std::string& key) { return LoadAssetAsync<Sprite>(key); });
}

void ResManager::SetAvatar(Image& image, std::string nameOrUri) {
  SetAvatarPlaceholder(image);
  // An empty name, or one of blanks only, leaves the placeholder standing.
  if (nameOrUri.find_first_not_of(' ') == std::string::npos) return;
  auto load = [this, nameOrUri, image = Ref(image)]() -> Task<Sprite> {
    Sprite avatar = co_await GetAvatarAsync(nameOrUri);
    // Only photos from the web are cut, and only once they are there; until then the placeholder
    // keeps its plain form.
    if (avatar && core::IsWebAddress(nameOrUri)) CutRound(*image, avatar);
    co_return avatar;
  };
  core::ImageLoader::Of(image).ShowAsync(load).Forget();
}

void ResManager::SetAvatarPlaceholder(Image& image) {
  // Takes back the round material and the larger scale that CutRound may have left from an earlier
  // photo.
  image.SetMaterial(nullptr);
  image.GetObject().SetLocalScale({1, 1, 1});
  core::ImageLoader::Of(image).Show(_catalog.Get<Sprite>(avatarPlaceholder));
}

void ResManager::SetNationalFlag(Image& image, std::string_view nation) {
  // Each letter has a character of its own; two of them are a flag.
  std::string flag;
  bool isNation = nation.size() == 2;
  for (unsigned char letter : nation) {
    isNation = isNation && std::isalpha(letter);
    flag += "\xF0\x9F\x87";
    // The last byte counts up from 0xA6 for A: "us" gives 0xBA and 0xB8, the two characters of
    // that flag. Other input makes useless bytes, but then isNation is false and they aren't
    // looked up.
    flag += static_cast<char>(0xA6 + std::toupper(letter) - 'A');
  }
  Sprite sprite = isNation ? Stage::Get().EmojiSprite(flag) : Sprite();
  core::ImageLoader::Of(image).Show(sprite);
  // Without a flag the image is switched off, so no empty picture shows.
  image.SetOn(static_cast<bool>(sprite));
}

void ResManager::BeginAvatars() {
  // An atlas that has loaded is kept and a running load is left alone; only a load that ended
  // without one is started again, at the next call.
  bool isThere = _avatars.Status() == TaskStatus::Done && _avatars.Value();
  if (!isThere && !_avatars.IsRunning()) _avatars = LoadAsync<Avatars>(&_catalog, _names.Get(avatarAtlas), 2);
}

Task<Sprite> ResManager::GetAvatarAsync(std::string nameOrUri) {
  if (core::IsWebAddress(nameOrUri))
    co_return co_await core::Utils::SpriteManager().GetSpriteAsync(nameOrUri);
  BeginAvatars();
  // All who ask wait for the same load. An atlas that failed, or a name it doesn't have, gives an
  // empty sprite.
  Avatars avatars = co_await _avatars;
  const Sprite* avatar = avatars ? avatars->Find(_names.Get(nameOrUri)) : nullptr;
  co_return avatar ? *avatar : Sprite();
}

}  // namespace tidewheel::shell

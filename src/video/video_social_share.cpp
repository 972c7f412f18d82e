/*
 * Shares a film by its address. The manager first shows a hint, then finds a file, either the one
 * the address names or one in its cache, and hands it to the share sheet. A web film that isn't
 * cached yet is fetched by the panel, which shows the progress and reports a failed download
 * itself. Permission and disk space are settled before that starts.
 */
#include "video/video_social_share.h"

#include <openssl/evp.h>

#include <filesystem>

#include "core/pictures/web_request_wrapper.h"
#include "core/text/localize_manager.h"
#include "core/utils.h"

namespace tidewheel::video {

std::string ComputeHash(std::string_view input) {
  unsigned char digest[EVP_MAX_MD_SIZE];
  unsigned size = 0;
  if (!EVP_Digest(input.data(), input.size(), digest, &size, EVP_md5(), nullptr)) {
    throw std::runtime_error("this machine has no MD5");
  }
  std::string digits;
  for (unsigned i = 0; i < size; ++i) digits += fmt::format("{:02X}", digest[i]);
  return digits;
}

Task<bool> VideoSocialSharePanel::DownloadAsync(std::string url, std::string file) {
  constexpr int64_t largestFilm = 500'000'000;  // bytes; an hour of play has less
  ShowProgress(0);
  const auto failure = co_await core::Utils::WebRequestWrapper().DownloadFileAsync(
      std::move(url), std::move(file),
      [panel = Ref(this)](float part) {
        if (panel) panel->ShowProgress(part);
      },
      largestFilm, GetScope().Token());
  if (failure)
    _dialogManager->CreateOk(core::Localized(failure->title), core::Localized(failure->content), {});
  GetObject().Destroy();
  co_return !failure;
}

void VideoSocialSharePanel::ShowProgress(float part) {
  _progressImage->SetFillAmount(part);
  // Rounds to two decimals: 0.12344 becomes 1234.4, then 1234, and shows as "12.34%". The format
  // drops zeros at the end, so 0.5 is "50%".
  _progressTxt->SetText(fmt::format("{:g}%", std::round(part * 10'000.0) / 100));
}

Task<> VideoSocialShareManager::ShareVideoAsync(std::string address) {
  co_await _dialogs.CreateOkAsync({}, core::Localized("Dialog/social_share_hint"));
  if (core::IsWebAddress(address)) {
    const std::string file = _cache.PathOf(ComputeHash(address) + ".mp4");
    // The name depends on the address alone, so sharing the same film again finds the file and
    // skips the download.
    if (std::filesystem::exists(file) || co_await DownloadAsync(address, file)) Share(file);
  } else if (const auto file = FilePathOf(address); file && std::filesystem::exists(*file)) {
    Share(*file);
  } else {
    LogWarning("VideoSocialShareManager", "no file can share");
  }
}

Task<bool> VideoSocialShareManager::DownloadAsync(std::string url, std::string file) {
  // A refusal doesn't stop the sharing; it only leaves out the copy for the gallery.
  const bool isKept = co_await _gallery.RequestWritePermissionAsync();
  if (!CanSave()) co_return false;
  auto panel = co_await _objects.CreateTaskAsync<VideoSocialSharePanel>();
  if (!panel || !co_await panel->DownloadAsync(std::move(url), file)) co_return false;
  if (isKept) _gallery.SaveVideoToGallery(file, "game video");
  co_return true;
}

bool VideoSocialShareManager::CanSave() {
  constexpr int megabytes = 50;
  if (CheckDiskAvailable(_disk, megabytes)) return true;
  // Films kept from earlier shares are given up only when space is short; they can be downloaded
  // again.
  DeleteFilesIn(_cache);
  if (CheckDiskAvailable(_disk, megabytes)) return true;
  _dialogs.CreateOk(core::Localized("Dialog/disk_full"));
  return false;
}

void VideoSocialShareManager::Share(const std::string& file) {
  try {
    _sheet.Share(file);
  } catch (const std::runtime_error& error) {
    LogWarning("VideoSocialShareManager", "cant shared! {}", error.what());
  }
}

}  // namespace tidewheel::video

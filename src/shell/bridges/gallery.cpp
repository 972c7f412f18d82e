/*
 * Uses a folder as the gallery: pictures and films are written there, and the picture to pick is a
 * file named beforehand. Saving turns a standard exception into a log line and false, so callers
 * have to look at the result.
 */
#include "shell/bridges/gallery.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "engine/base/log.h"
#include "engine/draw/pictures.h"
#include "engine/platform/aside_file.h"

namespace tidewheel::shell {

Task<std::string> FolderGallery::PickImageAsync() {
  std::ostringstream bytes;
  if (!_picked.empty()) bytes << std::ifstream(_picked, std::ios::binary).rdbuf();
  co_return bytes.str();
}

bool FolderGallery::SaveImageToGallery(const Pixels& picture) {
  using namespace std::chrono;
  // Milliseconds since 1970 go into the name, so pictures saved at different moments don't replace
  // each other.
  auto now = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
  std::string name = fmt::format("QRCode{}.jpg", now);
  try {
    _pictures.Write(name, EncodeJpeg(picture));
  } catch (const std::exception& error) {
    LogError("Gallery", "Saved Code image Failed ! {}", error.what());
    return false;
  }
  LogInfo("Gallery", "Saved : {}", _pictures.PathOf(name));
  return true;
}

bool FolderGallery::SaveVideoToGallery(const std::string& path, const std::string& album) {
  try {
    std::ifstream film(path, std::ios::binary);
    AsideFile copy(_pictures.Within(album).PathOf(std::filesystem::path(path).filename().string()));
    std::string piece(1 << 16, 0);
    // A short last read counts as failed, so gcount decides: 70000 bytes give pieces of 65536 and
    // 4464.
    while (film.read(piece.data(), std::ssize(piece)), film.gcount() > 0)
      copy.Write({piece.data(), static_cast<size_t>(film.gcount())});
    // A file that couldn't be opened isn't at its end either, so it lands here too, before the
    // commit.
    if (!film.eof()) throw std::runtime_error("it can't be read");
    copy.Commit();
  } catch (const std::exception& error) {
    LogError("Gallery", "can't keep {}: {}", path, error.what());
    return false;
  }
  return true;
}

}  // namespace tidewheel::shell

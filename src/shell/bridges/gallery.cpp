#include "shell/bridges/gallery.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/base/log.h"
#include "engine/draw/pictures.h"

namespace tidewheel::shell {

Task<std::string> FolderGallery::PickImageAsync() {
  std::ostringstream bytes;
  if (!_picked.empty()) bytes << std::ifstream(_picked, std::ios::binary).rdbuf();
  co_return bytes.str();
}

bool FolderGallery::SaveImageToGallery(const Pixels& picture) {
  using namespace std::chrono;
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
  namespace fs = std::filesystem;
  try {
    const fs::path copy = _pictures.Within(album).PathOf(fs::path(path).filename().string()),
                   part = copy.string() + ".part";
    fs::create_directories(copy.parent_path());
    fs::copy_file(path, part, fs::copy_options::overwrite_existing);
    fs::rename(part, copy);
  } catch (const std::exception& error) {
    LogError("Gallery", "can't keep {}: {}", path, error.what());
    return false;
  }
  return true;
}

}  // namespace tidewheel::shell

/*
 * Finds the font files that the engine needs by their exact names. The folders given are searched
 * before the system's and a path once found is kept, so the order of the searches decides which
 * copy wins. What is still missing at the end is reported in one exception.
 */
#include "engine/text/font_files.h"

#include <cstdlib>
#include <filesystem>
#include <sstream>
#include <stdexcept>

namespace tidewheel {
namespace {

// Ties a field of FontFiles to the file that fills it, so that searching and reporting share one
// table.
struct Wanted {
  std::string FontFiles::*path;
  const char* file;
  const char* package;
};
constexpr Wanted kWanted[] = {
    {&FontFiles::latin, "Lato-Medium.ttf", "fonts-lato"},
    {&FontFiles::latinBold, "Lato-Black.ttf", "fonts-lato"},
    {&FontFiles::chinese, "NotoSansCJK-Regular.ttc", "fonts-noto-cjk"},
    {&FontFiles::chineseBold, "NotoSansCJK-Bold.ttc", "fonts-noto-cjk"},
    {&FontFiles::emoji, "NotoColorEmoji.ttf", "fonts-noto-color-emoji"},
};

std::vector<std::string> SystemFolders() {
  std::vector<std::string> result;
  if (const char* home = std::getenv("HOME")) result.push_back(std::string(home) + "/.local/share/fonts");
  const char* shared = std::getenv("XDG_DATA_DIRS");
  // Unset and empty both mean the standard's default folders.
  std::istringstream folders(shared && *shared ? shared : "/usr/local/share:/usr/share");
  for (std::string folder; std::getline(folders, folder, ':');) result.push_back(folder + "/fonts");
  return result;
}

void Search(const std::string& folder, FontFiles& found) {
  namespace fs = std::filesystem;
  std::error_code failure;
  // A folder that doesn't exist sets the failure, and the loop isn't entered.
  fs::recursive_directory_iterator entry(folder, fs::directory_options::skip_permission_denied, failure);
  // An error on the way ends the walk of this folder without throwing; what was found stays.
  for (; !failure && entry != fs::recursive_directory_iterator(); entry.increment(failure)) {
    std::string name = entry->path().filename();
    for (const Wanted& wanted : kWanted) {
      if (name == wanted.file && (found.*wanted.path).empty()) found.*wanted.path = entry->path();
    }
  }
}

}  // namespace

FontFiles FindFontFiles(const std::vector<std::string>& folders) {
  FontFiles result;
  for (const std::string& folder : folders) Search(folder, result);
  for (const std::string& folder : SystemFolders()) Search(folder, result);

  std::string missing;
  for (const Wanted& wanted : kWanted) {
    if (!(result.*wanted.path).empty()) continue;
    // Two missing files read as "Lato-Medium.ttf (package fonts-lato), Lato-Black.ttf (package
    // fonts-lato)".
    missing += std::string(missing.empty() ? "" : ", ") + wanted.file + " (package " + wanted.package + ")";
  }
  if (!missing.empty()) throw std::runtime_error("fonts are missing: " + missing);
  return result;
}

}  // namespace tidewheel

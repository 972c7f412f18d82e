// Holds every #include to the modules' table: a file includes only from its own module, from the modules that
// it USES, and from those that these use in turn.
//
//   floors <table>     in the top folder. One line a module: its folders, "USES", and the modules that it
//   uses.
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <set>
#include <sstream>

namespace {

namespace fs = std::filesystem;
using Table = std::map<std::string, std::set<std::string>>;

// For each folder, all that its files may include from.
Table ReadTable(const char* file) {
  Table table;
  std::ifstream in(file);
  for (std::string line; std::getline(in, line);) {
    std::istringstream words(line);
    std::set<std::string> own;
    for (std::string folder; words >> folder && folder != "USES";) own.insert(folder);
    std::set<std::string> allowed = own;
    for (std::string used; words >> used;) allowed.insert(table[used].begin(), table[used].end());
    for (const std::string& folder : own) table[folder] = allowed;
  }
  return table;
}

// The table has the server as one folder.
std::string FolderOf(const fs::path& file) {
  return *file.begin() == "server" ? "server" : file.parent_path().string();
}

// What is wrong with this #include in a file of this folder, and what to do; empty when nothing is.
std::string Fault(const Table& table, const std::string& folder, const std::string& included, bool quoted) {
  const std::string from = FolderOf(included);
  // <net/if.h> is the system's, though there is a module of that name.
  if (!quoted && !fs::exists("src" / fs::path(included)) && !fs::exists(included)) return "";
  if (!table.contains(from))
    return quoted ? "\"" + included + "\" is in no module: write our files from src/ on, libraries in <>"
                  : "";
  if (table.at(folder).contains(from)) return "";
  if (table.at(from).contains(folder))
    return folder + " stands below " + from + ": declare the interface that it needs in " + folder +
           ", and let " + from + " implement it";
  return folder + " doesn't use " + from +
         ": if it should, add that to what its module USES in src/CMakeLists.txt";
}

int CheckFile(const Table& table, const fs::path& file, const std::string& folder) {
  int faults = 0, number = 0;
  std::ifstream in(file);
  for (std::string line; std::getline(in, line);) {
    ++number;
    char opening, included[200];
    if (std::sscanf(line.c_str(), " # include %c%199[^\">]", &opening, included) < 2) continue;
    const std::string fault = Fault(table, folder, included, opening == '"');
    if (fault.empty()) continue;
    std::cout << file.string() << ':' << number << ": " << fault << '\n';
    ++faults;
  }
  return faults;
}

}  // namespace

int main(int, char** arguments) {
  const Table table = ReadTable(arguments[1]);
  int files = 0, faults = 0;
  for (const fs::path top : {"src", "server"}) {
    if (!fs::exists(top)) continue;
    for (const fs::path& file : fs::recursive_directory_iterator(top)) {
      if (file.extension() != ".h" && file.extension() != ".cpp") continue;
      const std::string folder = FolderOf(top == "src" ? file.lexically_relative(top) : file);
      ++files;
      if (table.contains(folder)) {
        faults += CheckFile(table, file, folder);
      } else {
        std::cout << file.string() << ":1: is not built: add module(" << folder
                  << " …) to src/CMakeLists.txt, or name it in the FOLDERS of the module around it\n";
        ++faults;
      }
    }
  }
  std::cout << files << " files, " << faults << " faults\n";
  return files == 0 || faults > 0;
}

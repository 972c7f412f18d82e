// Holds each header and source to including all that it needs. The build can't tell: it compiles a folder as
// one unit.
//
//   alone <compiler> <compile_commands.json>     in the top folder. Writes into modules/ beside that file.
//
// All files together are Clang modules, each a part that sees nothing but what it includes. So every header
// is read once, which takes two minutes for what would take an hour file by file.
#include <sys/wait.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <set>
#include <sstream>
#include <stdexcept>
#include <string>

namespace {

namespace fs = std::filesystem;

std::string ReadFile(const fs::path& file) {
  std::ifstream in(file);
  return {std::istreambuf_iterator<char>(in), {}};
}

// What the compiler says, on either stream. It ends with 1 where it has found errors; one that is killed may
// have found none yet.
std::string Run(const std::string& command) {
  FILE* pipe = popen((command + " 2>&1").c_str(), "r");
  if (!pipe) throw std::runtime_error("can't run " + command);
  std::string said;
  for (int each; (each = std::fgetc(pipe)) != EOF;) said += static_cast<char>(each);
  const int status = pclose(pipe);
  if (!WIFEXITED(status) || WEXITSTATUS(status) > 1)
    throw std::runtime_error("the compiler was stopped: " + said);
  return said;
}

// The macros of the build, and where it finds headers.
std::string Options(const fs::path& commands) {
  std::set<std::string> options;
  std::istringstream words(ReadFile(commands));
  for (std::string word; words >> word;) {
    if (word.starts_with("-I") || (word.starts_with("-D") && !word.ends_with("_EXPORTS")))
      options.insert(word);
    if (word == "-isystem" && words >> word) options.insert("-isystem " + word);
  }
  std::string all;
  for (const std::string& each : options) all += each + " ";
  return all;
}

// The headers of others that a text includes, but for those that it sets up with a #define: nobody else reads
// them so.
void AddLibraries(const std::string& text, std::set<std::string>& libraries) {
  std::istringstream lines(text);
  bool isSetUp = false;
  for (std::string line; std::getline(lines, line); isSetUp = line.starts_with("#define")) {
    char library[200];
    if (!isSetUp && std::sscanf(line.c_str(), " # include <%199[^>]", library) == 1 &&
        fs::path(library).extension() != ".inc")
      libraries.insert(library);
  }
}

// Where each of these headers lies.
std::map<std::string, std::string> Find(const std::set<std::string>& libraries, const std::string& compile,
                                        const fs::path& folder) {
  std::ofstream all(folder / "libraries.h");
  for (const std::string& each : libraries) all << "#include <" << each << ">\n";
  all.close();
  std::map<std::string, std::string> found;
  std::istringstream paths(Run(compile + "-M " + (folder / "libraries.h").string()));
  for (std::string path; paths >> path;) {
    for (const std::string& each : libraries) {
      if (!path.ends_with("/" + each)) continue;
      std::string& known = found[each];
      if (known.empty() || path.size() < known.size()) known = path;  // not one of its own parts
    }
  }
  return found;
}

// The parts of one module can't each have the same name in an unnamed namespace, but well in one of their
// own.
std::string NameTheUnnamed(std::string source, int number) {
  const std::string unnamed = "\nnamespace {",
                    named = "\ninline namespace file" + std::to_string(number) + " {";
  for (size_t at = 0; (at = source.find(unnamed, at)) != std::string::npos;)
    source.replace(at, unnamed.size(), named);
  return source;
}

}  // namespace

int main(int, char** arguments) {
  const fs::path folder = fs::absolute(arguments[2]).parent_path() / "modules";
  const std::string compile =
      std::string(arguments[1]) + " -std=c++20 -fsyntax-only " + Options(arguments[2]);
  fs::remove_all(folder);
  fs::create_directories(folder);

  std::set<std::string> libraries;
  std::ostringstream headers, sources;
  int count = 0;
  for (const char* top : {"src", "server"}) {
    for (const fs::path& file : fs::recursive_directory_iterator(top)) {
      const bool isSource = file.extension() == ".cpp" && file.filename() != "main.cpp";
      if (!isSource && file.extension() != ".h") continue;
      const std::string text = ReadFile(file);
      AddLibraries(text, libraries);
      if (isSource) {
        const fs::path copy = folder / (std::to_string(++count) + ".cpp");
        std::ofstream(copy) << "#line 1 " << file << '\n' << NameTheUnnamed(text, count);
        sources << "module " << file << " { header " << copy << " }\n";
      } else {
        headers << "module " << file << " { header " << fs::absolute(file) << " export * }\n";
      }
    }
  }
  const std::map<std::string, std::string> found = Find(libraries, compile, folder);
  std::ofstream map(folder / "modules.map");
  map << "module libraries [system] {\n";
  for (const auto& [library, path] : found) map << "header \"" << path << "\"\n";
  map << "export *\n}\nmodule headers {\n"
      << headers.str() << "}\nmodule sources {\n"
      << sources.str() << "}\n";
  map.close();

  std::ofstream(folder / "all.cpp") << "#include \"1.cpp\"\n";
  std::istringstream said(Run(compile + "-fmodules -fcxx-modules -fno-implicit-module-maps -ferror-limit=0 " +
                              "-Wno-module-import-in-extern-c -fmodules-cache-path=" + folder.string() +
                              " -fmodule-map-file=" + (folder / "modules.map").string() + " " +
                              (folder / "all.cpp").string()));
  int faults = 0;
  for (std::string line; std::getline(said, line);) {
    // At the end it makes templates with the sources' own types, which no part can see.
    const bool isOfTheEnd = line.find("is used but not defined in this translation unit") != line.npos ||
                            line.find("could not build module 'sources'") != line.npos;
    if (isOfTheEnd || line.find("error: ") == line.npos) continue;
    std::cout << line << '\n';
    ++faults;
  }
  std::cout << count << " sources, " << faults << " faults\n";
  return found.empty() || count == 0 || faults > 0;
}

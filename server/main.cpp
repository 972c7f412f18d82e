/*
 * Reads the options, starts the server on a loop and prints its address. It exits with 2 when the
 * options are wrong and with 1 when an exception ends the server.
 */
#include <charconv>
#include <filesystem>
#include <iostream>
#include <string_view>

#include "engine/task/loop.h"
#include "server/server.h"

namespace {

template <class T>
bool Read(std::string_view text, T& number) {
  // The whole text has to be the number: "80x" and an empty text fail, as does a number that is
  // too large for T.
  const char* end = text.data() + text.size();
  const auto read = std::from_chars(text.data(), end, number);
  return read.ec == std::errc() && read.ptr == end;
}

bool ReadOptions(int count, char** arguments, tidewheel::server::Options& options) {
  // Options come in pairs of name and value; where one is repeated, the last counts.
  for (int i = 1; i + 1 < count; i += 2) {
    const std::string_view name = arguments[i], value = arguments[i + 1];
    // Catches a forgotten value, as in "--data --port", which would otherwise become the name of
    // the folder.
    if (value.starts_with("--")) return false;
    if (name == "--data") {
      options.data = value;
    } else if (name == "--content") {
      options.content = value;
    } else if (name == "--scripts" && value == "on") {
      options.takesScripts = true;
    } else if (!(name == "--port" && Read(value, options.port)) &&
               !(name == "--lose" && Read(value, options.lose)) &&
               !(name == "--lag" && Read(value, options.lag)) &&
               !(name == "--time" && Read(value, options.time)) &&
               !(name == "--seed" && Read(value, options.seed))) {
      return false;
    }
  }
  // With the program's own name, whole pairs make an odd count; an even one means that the last
  // name has no value.
  return count % 2 == 1 && !options.data.empty();
}

}  // namespace

// Prints its address when it is ready, and runs until it is killed, which is safe at any moment.
int main(int count, char** arguments) {
  using namespace tidewheel;
  // The default content lies beside the program, wherever it is started from.
  const auto program = std::filesystem::read_symlink("/proc/self/exe");
  server::Options options{.content = program.parent_path() / "content/server"};
  if (!ReadOptions(count, arguments, options)) {
    std::cerr << "tidewheel_server --data DIR [--content DIR] [--port N] [--lose N] [--lag N] [--seed N] "
                 "[--time N] [--scripts on]\n"
                 "--content DIR: what the house offers, in place of its own\n"
                 "--lose N: one call in N gets no answer, whether it was acted upon or not\n"
                 "--lag N: each answer and message is up to N ms under way, and one in ten up to five times "
                 "as long\n"
                 "--time N: its clock begins at N, in seconds since 1970\n"
                 "--scripts on: for tests: whoever reaches it can read and change all, by POST /script\n";
    return 2;
  }
  try {
    Loop loop;
    server::Server server(options);
    // The endl flushes, so that a program reading this through a pipe gets the address before Run
    // begins.
    std::cout << server.Url() << std::endl;
    server.Run();
  } catch (const std::exception& error) {
    std::cerr << "The server can't start: " << error.what() << '\n';
    return 1;
  }
}

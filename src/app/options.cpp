/*
 * Reads the command line into Options in one pass, then checks what depends on several options
 * together. Whatever is wrong throws a std::invalid_argument that names the option. Asking for
 * help doesn't end the pass, so a wrong option beside it still throws.
 */
#include "app/options.h"

#include <fmt/format.h>

#include <charconv>
#include <stdexcept>
#include <string_view>

namespace tidewheel::app {
namespace {

template <class Number>
Number Parse(std::string_view option, std::string_view text) {
  Number number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole text must be the number: "12px" stops at the p and is refused, and so is an empty
  // text.
  if (error != std::errc() || end != text.data() + text.size()) {
    throw std::invalid_argument(std::string(option) + " needs a number, not \"" + std::string(text) + "\"");
  }
  return number;
}

}  // namespace

Options Options::Parse(int count, const char* const* arguments) {
  Options options;
  // Kept apart until the end, so that a scene that was asked for wins over the cabinet's,
  // whichever option comes first.
  std::optional<std::string> scene;
  for (int i = 1; i < count; ++i) {
    const std::string option = arguments[i];
    auto value = [&]() -> std::string_view {
      // Moves on to the next argument, so each option may call it only once. In "--data --dev" the
      // value counts as missing.
      if (++i == count || std::string_view(arguments[i]).starts_with("--"))
        throw std::invalid_argument(option + " needs a value");
      return arguments[i];
    };
    auto isFirstOf = [&](std::string_view first, std::string_view second) {
      const std::string_view chosen = value();
      if (chosen == first || chosen == second) return chosen == first;
      throw std::invalid_argument(fmt::format("{} is {} or {}, not \"{}\"", option, first, second, chosen));
    };
    if (option == "--drive") {
      options.drive = true;
    } else if (option == "--help") {
      options.help = true;
    } else if (option == "--cabinet") {
      options.cabinet = true;
    } else if (option == "--dev") {
      options.dev = true;
    } else if (option == "--server") {
      options.server = value();
    } else if (option == "--data") {
      options.data = value();
    } else if (option == "--clock") {
      options.fast = isFirstOf("fast", "real");
    } else if (option == "--size") {
      const std::string_view size = value();
      const size_t x = size.find('x');
      if (x == size.npos) throw std::invalid_argument("--size needs two numbers, such as 1280x720");
      // Inside this method, plain Parse would mean Options::Parse. The first x divides the sizes;
      // "1x2x3" fails because "2x3" is no number.
      options.width = app::Parse<int>(option, size.substr(0, x));
      options.height = app::Parse<int>(option, size.substr(x + 1));
      if (options.width < 1 || options.height < 1) throw std::invalid_argument("--size must not be empty");
    } else if (option == "--seed") {
      options.seed = app::Parse<uint64_t>(option, value());
    } else if (option == "--recording") {
      options.recording = isFirstOf("on", "off");
    } else if (option == "--scene") {
      scene = value();
    } else {
      throw std::invalid_argument("unknown option: " + option);
    }
  }
  // Asked after the loop, so the two may come in either order.
  if (options.fast && !options.drive) throw std::invalid_argument("--clock fast is for --drive");
  options.scene = scene.value_or(options.cabinet ? "cabinet/main" : options.scene);
  return options;
}

const char* Options::Help() {
  // The included text stands in the middle of the statement, so it has to be string literals and
  // nothing else.
  return
#include <options.inc>  // options.txt, which ./play prints without a build
      ;
}

}  // namespace tidewheel::app

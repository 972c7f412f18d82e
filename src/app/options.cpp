#include "app/options.h"

#include <charconv>
#include <stdexcept>
#include <string_view>

namespace tidewheel::app {
namespace {

template <class Number>
Number Parse(std::string_view option, std::string_view text) {
  Number number = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size()) {
    throw std::invalid_argument(std::string(option) + " needs a number, not \"" + std::string(text) + "\"");
  }
  return number;
}

}  // namespace

Options Options::Parse(int count, const char* const* arguments) {
  Options options;
  std::optional<std::string> scene;
  for (int i = 1; i < count; ++i) {
    std::string_view option = arguments[i];
    if (option == "--drive") {
      options.drive = true;
      continue;
    }
    if (option == "--help") {
      options.help = true;
      continue;
    }
    if (option == "--cabinet") {
      options.cabinet = true;
      continue;
    }
    if (option == "--dev") {
      options.dev = true;
      continue;
    }
    if (i + 1 == count)
      throw std::invalid_argument("unknown option, or one without its value: " + std::string(option));
    std::string_view value = arguments[++i];
    if (option == "--server") {
      options.server = value;
    } else if (option == "--data") {
      options.data = value;
    } else if (option == "--clock" && (value == "fast" || value == "real")) {
      options.fast = value == "fast";
    } else if (option == "--size" && value.find('x') != value.npos) {
      size_t x = value.find('x');
      options.width = app::Parse<int>(option, value.substr(0, x));
      options.height = app::Parse<int>(option, value.substr(x + 1));
      if (options.width < 1 || options.height < 1) throw std::invalid_argument("--size must not be empty");
    } else if (option == "--seed") {
      options.seed = app::Parse<uint64_t>(option, value);
    } else if (option == "--recording" && (value == "on" || value == "off")) {
      options.recording = value == "on";
    } else if (option == "--scene") {
      scene = value;
    } else {
      throw std::invalid_argument("unknown option: " + std::string(option) + " " + std::string(value));
    }
  }
  if (options.fast && !options.drive) throw std::invalid_argument("--clock fast is for --drive");
  options.scene = scene.value_or(options.cabinet ? "cabinet/main" : options.scene);
  return options;
}

const char* Options::Help() {
  return
#include <options.inc>  // options.txt, which ./play prints without a build
      ;
}

}  // namespace tidewheel::app

/*
 * Loads the video libraries while the program runs and looks up each listed function by name, so
 * that the rest can call them through Av. Checked turns negative results into exceptions, and the
 * owners free what the libraries gave out.
 */
#include "engine/video/ffmpeg.h"

#include <dlfcn.h>
#include <fmt/core.h>

#include <stdexcept>

namespace tidewheel {
namespace {

Ffmpeg LoadFfmpeg() {
  // The others are among what these two need.
  void* libraries[] = {dlopen("libavformat.so." AV_STRINGIFY(LIBAVFORMAT_VERSION_MAJOR), RTLD_LAZY),
                       dlopen("libswscale.so." AV_STRINGIFY(LIBSWSCALE_VERSION_MAJOR), RTLD_LAZY)};
  auto find = [&](const char* name) {
    // A library that didn't open is passed over here; the error comes with the first function that
    // is in neither.
    for (void* library : libraries) {
      if (void* found = library ? dlsym(library, name) : nullptr) return found;
    }
    throw std::runtime_error(fmt::format("the video libraries are not installed: there is no {}", name));
  };
  Ffmpeg loaded;
#define TIDEWHEEL_FIND(name) loaded.name = reinterpret_cast<decltype(loaded.name)>(find(#name));
  TIDEWHEEL_FFMPEG(TIDEWHEEL_FIND)
#undef TIDEWHEEL_FIND
  loaded.av_log_set_level(AV_LOG_QUIET);  // failures come back as results
  loaded.av_max_alloc(16 << 20);          // a small file may claim to have millions of pictures
  return loaded;
}

}  // namespace

const Ffmpeg& Av() {
  // Loaded once, even if several threads ask at the same time; after a failure the next call tries
  // again.
  static const Ffmpeg loaded = LoadFfmpeg();
  return loaded;
}

int Checked(int result, std::string_view doing) {
  if (result >= 0) return result;
  char why[AV_ERROR_MAX_STRING_SIZE];
  Av().av_strerror(result, why, sizeof why);
  throw std::runtime_error(fmt::format("can't {}: {}", doing, why));
}

void AvFree::operator()(AVFormatContext* file) const {
  // Only files opened for reading have an input format; for others the output is closed first,
  // then the context freed.
  if (file->iformat) return Av().avformat_close_input(&file);
  Av().avio_closep(&file->pb);
  Av().avformat_free_context(file);
}

AvOptions::AvOptions(std::initializer_list<std::pair<const char*, const char*>> options) {
  for (auto [name, value] : options) Av().av_dict_set(&_options, name, value, 0);
}

}  // namespace tidewheel

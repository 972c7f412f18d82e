#include "engine/base/log.h"

#include <atomic>
#include <cstdio>
#include <exception>
#include <mutex>
#include <utility>

namespace tidewheel {
namespace {

std::mutex mutex;
std::atomic<bool> infoOn = false;
LogListener listener;

}  // namespace

void WriteLog(LogLevel level, std::string_view who, std::string_view text) {
  LogListener listening;  // called without the lock: it may log too
  {
    std::lock_guard lock(mutex);
    if (level == LogLevel::Info && !infoOn) return;
    const char* mark = level == LogLevel::Error ? "ERROR " : level == LogLevel::Warning ? "WARNING " : "";
    const std::string line = fmt::format("{}[{}] {}\n", mark, who, text);
    std::fwrite(line.data(), 1, line.size(), stderr);
    listening = listener;
  }
  if (listening) listening(level, who, text);
}

void SetLogInfo(bool on) { infoOn = on; }
bool IsLogInfoOn() { return infoOn; }

LogListener SetLogListener(LogListener next) {
  std::lock_guard lock(mutex);
  return std::exchange(listener, std::move(next));
}

std::string Describe(const std::exception_ptr& failure) {
  if (!failure) return "no failure";
  try {
    std::rethrow_exception(failure);
  } catch (const std::exception& e) {
    return e.what();
  } catch (...) {
    return "an unknown exception";
  }
}

}  // namespace tidewheel

#include "engine/base/log.h"

#include <atomic>
#include <cstdio>
#include <exception>
#include <mutex>
#include <utility>

#include "engine/base/utf8.h"

namespace tidewheel {
namespace {

std::mutex mutex;
std::atomic<bool> infoOn = false;
LogListener listener;

// What is logged may be anybody's words, and a terminal obeys control characters. Further lines are set in:
// none passes for a message of its own.
std::string Harmless(std::string text) {
  MendUtf8(text);
  std::string harmless;
  for (size_t i = 0; i < text.size(); ++i) {
    const auto byte = static_cast<uint8_t>(text[i]);
    if (byte == '\n') {
      harmless += "\n  ";
    } else if (byte == 0xC2 && static_cast<uint8_t>(text[i + 1]) < 0xA0) {  // U+0080 to U+009F
      harmless += '?';
      ++i;
    } else {
      harmless += (byte < ' ' && byte != '\t') || byte == 0x7F ? '?' : text[i];
    }
  }
  return harmless;
}

}  // namespace

void WriteLog(LogLevel level, std::string_view who, std::string_view text) {
  if (level == LogLevel::Info && !infoOn) return;
  const char* mark = level == LogLevel::Error ? "ERROR " : level == LogLevel::Warning ? "WARNING " : "";
  const std::string line = Harmless(fmt::format("{}[{}] {}", mark, who, text)) + '\n';
  LogListener listening;  // called without the lock: it may log too
  {
    std::lock_guard lock(mutex);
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

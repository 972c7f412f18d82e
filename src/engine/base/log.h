#pragma once

#include <fmt/core.h>

#include <functional>
#include <string>
#include <string_view>

namespace tidewheel {

enum class LogLevel { Info, Warning, Error };

// Writes one line, "[who] text", to standard error, and hands it to the listener, if there is one.
void WriteLog(LogLevel level, std::string_view who, std::string_view text);

// Information lines are dropped unless this is on; warnings and errors always pass.
void SetLogInfo(bool on);
bool IsLogInfoOn();  // for lines that take work to compose

using LogListener = std::function<void(LogLevel, std::string_view who, std::string_view text)>;
// Replaces the listener and gives back the one before. Tests count error lines by it.
LogListener SetLogListener(LogListener listener);

template <class... Args>
void LogInfo(std::string_view who, fmt::format_string<Args...> format, Args&&... args) {
  if (IsLogInfoOn()) WriteLog(LogLevel::Info, who, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void LogWarning(std::string_view who, fmt::format_string<Args...> format, Args&&... args) {
  WriteLog(LogLevel::Warning, who, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void LogError(std::string_view who, fmt::format_string<Args...> format, Args&&... args) {
  WriteLog(LogLevel::Error, who, fmt::format(format, std::forward<Args>(args)...));
}

// What an exception says, for a log line.
std::string Describe(const std::exception_ptr& failure);

}  // namespace tidewheel

#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace tidewheel {

// Runs a program of the system with this text on its standard input, and gives what it writes: none when it
// is not there, fails, or takes longer than the seconds. The texts never lie on a disk or in an argument.
std::optional<std::string> RunProgram(const std::vector<std::string>& arguments, std::string_view input,
                                      int seconds);

// The same, for who has to tell a program that is not there from one that fails.
struct ProgramRun {
  bool hasStarted = false;
  std::optional<std::string> output;
};
ProgramRun RunProgramToEnd(const std::vector<std::string>& arguments, std::string_view input, int seconds);

}  // namespace tidewheel

#pragma once

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <system_error>
#include <utility>
#include <vector>

#include "engine/json/json.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel::app {

// The game as a program of its own, driven over pipes. Later options win: {"--data", …} has it use that
// folder in place of its own.
class Game {
 public:
  // What it logs is added to a file, if there is to be one.
  explicit Game(std::vector<std::string> options = {}, const std::string& log = {}) {
    int commands[2], answers[2];
    if (pipe2(commands, O_CLOEXEC) != 0 || pipe2(answers, O_CLOEXEC) != 0)
      throw std::runtime_error("no pipe");
    std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "tidewheel";
    options.insert(options.begin(),
                   {program, "--drive", "--data", files.path, "--scene", "demo/main", "--recording", "off"});
    std::vector<char*> arguments;
    for (std::string& option : options) arguments.push_back(option.data());
    arguments.push_back(nullptr);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, commands[0], STDIN_FILENO);
    posix_spawn_file_actions_adddup2(&actions, answers[1], STDOUT_FILENO);
    if (!log.empty()) {
      posix_spawn_file_actions_addopen(&actions, STDERR_FILENO, log.c_str(), O_CREAT | O_WRONLY | O_APPEND,
                                       0600);
    }
    int failure = posix_spawn(&_id, arguments[0], &actions, nullptr, arguments.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    if (failure) throw std::system_error(failure, std::generic_category(), program);
    close(commands[0]);
    close(answers[1]);
    _commands = fdopen(commands[1], "w");
    _answers = fdopen(answers[0], "r");
  }
  ~Game() {
    if (_id) End();
  }

  void Send(const std::string& line) {
    std::fputs((line + "\n").c_str(), _commands);
    std::fflush(_commands);
  }
  // Absent when there is no more.
  Json Answer() {
    char* line = nullptr;
    size_t size = 0;
    ssize_t length = getline(&line, &size, _answers);
    Json answer = length > 0 ? Json::Parse({line, static_cast<size_t>(length)}) : Json();
    std::free(line);
    return answer;
  }
  Json Do(const std::string& line) {
    Send(line);
    return Answer();
  }

  void Signal(int number) { kill(_id, number); }
  void StopReading() { std::fclose(std::exchange(_answers, nullptr)); }
  // Ends its input; gives its exit status, or -1 when it did not come to that.
  int End() {
    std::fclose(_commands);
    if (_answers) std::fclose(_answers);
    int status = 0;
    waitpid(std::exchange(_id, 0), &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }

  const TemporaryFolder files;

 private:
  pid_t _id;
  FILE* _commands;
  FILE* _answers;
};

}  // namespace tidewheel::app

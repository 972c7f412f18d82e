/*
 * Runs a program to its end and passes its input and output through files in memory. With files
 * instead of pipes, neither side waits for the other to read or write, so input can be complete
 * before the start and output is read after the end. AwaitEnd sets the time limit and gives the
 * exit status.
 */
#include "engine/platform/process.h"

#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/mman.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>

namespace tidewheel {
namespace {

// A file in memory.
class Memory {
 public:
  Memory() : file(memfd_create("text", MFD_CLOEXEC)) {}
  ~Memory() { close(file); }
  const int file;
};

int AwaitEnd(pid_t process, int seconds) {
  // A handle for the process becomes readable when it ends, so poll can wait for that with a time
  // limit.
  int handle = static_cast<int>(syscall(SYS_pidfd_open, process, 0));
  pollfd ended{handle, POLLIN, 0};
  int count = 0;
  do count = poll(&ended, 1, seconds * 1000);
  while (count < 0 && errno == EINTR);
  if (count != 1) kill(process, SIGKILL);
  close(handle);
  int status = -1;
  // Also needed after a kill, or the ended process would stay in the system's table. One that was
  // killed has a status other than 0.
  waitpid(process, &status, 0);
  return status;
}

}  // namespace

std::optional<std::string> RunProgram(const std::vector<std::string>& arguments, std::string_view input,
                                      int seconds) {
  return RunProgramToEnd(arguments, input, seconds).output;
}

ProgramRun RunProgramToEnd(const std::vector<std::string>& arguments, std::string_view input, int seconds) {
  Memory in, out;
  // The child shares the file's offset. pwrite leaves it at 0, so the child reads from the
  // beginning.
  if (pwrite(in.file, input.data(), input.size(), 0) != static_cast<ssize_t>(input.size())) return {};

  std::vector<char*> texts;
  for (auto& argument : arguments) texts.push_back(const_cast<char*>(argument.c_str()));
  texts.push_back(nullptr);
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  // The copies lose the close-on-exec flag that the originals have, so the child keeps just these.
  posix_spawn_file_actions_adddup2(&files, in.file, STDIN_FILENO);
  posix_spawn_file_actions_adddup2(&files, out.file, STDOUT_FILENO);
  posix_spawn_file_actions_addopen(&files, STDERR_FILENO, "/dev/null", O_WRONLY, 0);
  pid_t process = 0;
  // Looks the program up in PATH, and returns its error instead of setting errno.
  int error = posix_spawnp(&process, texts[0], &files, nullptr, texts.data(), environ);
  posix_spawn_file_actions_destroy(&files);
  if (error) return {};
  if (AwaitEnd(process, seconds) != 0) return {.hasStarted = true};

  std::string text(static_cast<size_t>(lseek(out.file, 0, SEEK_END)), '\0');
  text.resize(static_cast<size_t>(pread(out.file, text.data(), text.size(), 0)));
  return {.hasStarted = true, .output = std::move(text)};
}

}  // namespace tidewheel

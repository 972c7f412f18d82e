/*
 * Runs a server in a forked process, so that a test can kill it abruptly and watch its memory and
 * open files from outside. Program forks through Apart, and the child sends its address back over
 * a pipe before it begins to serve.
 */
#pragma once

#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "server/server.h"

namespace tidewheel::server {

// Something that goes on in a process of its own, until it is killed without a warning.
class Apart {
 public:
  explicit Apart(const std::function<void()>& act) : _id(fork()) {
    if (_id != 0) return;
    // No destructor runs when the test itself is killed, so the kernel is asked to end the child
    // then.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    act();
    // Without this the child would return from the constructor and go on as a second copy of the
    // test.
    _exit(1);
  }
  Apart(const Apart&) = delete;
  ~Apart() {
    kill(_id, SIGKILL);
    waitpid(_id, nullptr, 0);
  }
  bool IsRunning() const { return waitpid(_id, nullptr, WNOHANG) == 0; }

  int64_t Megabytes() const {
    int64_t all = 0, used = 0;
    std::ifstream("/proc/" + std::to_string(_id) + "/statm") >> all >> used;
    // Resident pages become whole mebibytes, rounded down: 25,600 pages of 4096 bytes give 100.
    return used * sysconf(_SC_PAGESIZE) >> 20;
  }
  int64_t OpenFiles() const {
    return std::distance(std::filesystem::directory_iterator("/proc/" + std::to_string(_id) + "/fd"), {});
  }

 private:
  pid_t _id;
};

// A server that takes scripts.
class Program {
 public:
  explicit Program(const std::string& data, const std::string& content = "content/server") {
    int line[2];
    if (pipe(line) != 0) throw std::runtime_error("no pipe");
    process.emplace([&] {
      Loop loop;
      Server server({.data = data, .content = content, .takesScripts = true});
      if (write(line[1], server.Url().c_str(), server.Url().size()) > 0) server.Run();
    });
    char text[100];
    // While this end stays open here, the read below would wait forever if the child died before
    // it wrote.
    close(line[1]);
    url.assign(text, static_cast<size_t>(read(line[0], text, sizeof text)));
    close(line[0]);
  }

  std::string url;
  std::optional<Apart> process;
};

}  // namespace tidewheel::server

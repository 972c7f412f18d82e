#pragma once

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/task/loop.h"
#include "engine/task/workers.h"
#include "engine/web/transfer.h"

namespace tidewheel {

// Runs transfers side by side.
class TransferThread {
 public:
  // The main thread's side of a transfer, which is aborted when this is gone.
  struct Answer {
    std::function<void(int64_t received, int64_t total)> progress;
    Completion<> arrived;
    WebResponse response;
  };

  ~TransferThread();

  std::shared_ptr<Answer> Start(WebRequest request);

 private:
  struct Library {
    Library() { curl_global_init(CURL_GLOBAL_DEFAULT); }
    ~Library() { curl_global_cleanup(); }
  };
  struct Job {
    WebRequest request;
    std::weak_ptr<Answer> answer;  // only the main thread may lock it
    bool tellsProgress;
  };
  struct Running {
    std::unique_ptr<Transfer> transfer;
    std::weak_ptr<Answer> answer;
  };
  using Table = std::map<CURL*, Running>;

  void Work();
  void Begin(Job job);
  Running Remove(Table::iterator place);
  void Finish(CURL* handle, CURLcode result);

  Transfer::OnProgress MakeProgress(std::weak_ptr<Answer> answer);
  void Tell(std::weak_ptr<Answer> answer, WebResponse response);

  Loop& _loop = Loop::Get();
  Library _library;
  CookieJars _cookies;
  CURLM* _multi = curl_multi_init();
  Workers _files{"WebClient"};
  Table _running;

  std::mutex _mutex;
  std::vector<Job> _jobs;
  bool _ending = false;
  std::thread _thread{[this] { Work(); }};
};

}  // namespace tidewheel

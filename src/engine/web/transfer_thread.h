#pragma once

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/platform/worker.h"
#include "engine/task/loop.h"
#include "engine/web/transfer.h"
#include "engine/web/web_client.h"

namespace tidewheel {

// Runs the transfers of a client, and posts to it what comes of them.
class TransferThread {
 public:
  explicit TransferThread(WebClient& client);
  ~TransferThread();  // aborts what is under way

  void Start(uint64_t id, WebRequest request, bool tellsProgress);
  void Abort(uint64_t id);

 private:
  struct Library {
    Library() { curl_global_init(CURL_GLOBAL_DEFAULT); }
    ~Library() { curl_global_cleanup(); }
  };

  void Give(std::function<void()> command);
  void Work();
  void Begin(uint64_t id, WebRequest request, bool tellsProgress);
  Transfer::OnProgress MakeProgress(uint64_t id);
  void End(CURL* handle, CURLcode result);
  std::unique_ptr<Transfer> Take(uint64_t id);
  void Post(uint64_t id, WebResponse response);

  Loop& _loop;
  Ref<WebClient> _client;
  Library _library;
  CURLM* _multi;
  Worker _files;

  std::mutex _mutex;
  std::vector<std::function<void()>> _commands;

  // The thread's own.
  std::map<uint64_t, std::unique_ptr<Transfer>> _transfers;
  bool _ending = false;

  std::thread _thread;
};

}  // namespace tidewheel

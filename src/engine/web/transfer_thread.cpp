#include "engine/web/transfer_thread.h"

#include <atomic>
#include <system_error>

namespace tidewheel {

TransferThread::TransferThread(WebClient& client)
    : _loop(Loop::Get()), _client(client), _multi(curl_multi_init()), _files("WebClient"), _thread([this] {
        Work();
      }) {}

TransferThread::~TransferThread() {
  Give([this] { _ending = true; });
  _thread.join();
  curl_multi_cleanup(_multi);
}

void TransferThread::Start(uint64_t id, WebRequest request, bool tellsProgress) {
  Give([=, this, request = std::move(request)]() mutable { Begin(id, std::move(request), tellsProgress); });
}

void TransferThread::Abort(uint64_t id) {
  Give([this, id] { Take(id); });
}

void TransferThread::Give(std::function<void()> command) {
  std::lock_guard lock(_mutex);
  _commands.push_back(std::move(command));
  curl_multi_wakeup(_multi);
}

void TransferThread::Work() {
  while (true) {
    std::vector<std::function<void()>> commands;
    {
      std::lock_guard lock(_mutex);
      commands.swap(_commands);
    }
    for (auto& command : commands) command();
    if (_ending) break;

    int count = 0;
    curl_multi_perform(_multi, &count);
    while (CURLMsg* message = curl_multi_info_read(_multi, &count)) {
      if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
    }
    curl_multi_poll(_multi, nullptr, 0, 60'000, nullptr);
  }
  while (!_transfers.empty()) Take(_transfers.begin()->first);
}

// Tells nothing new before the main thread has taken what it was told last.
Transfer::OnProgress TransferThread::MakeProgress(uint64_t id) {
  return [this, id, taken = std::make_shared<std::atomic<bool>>(true)](int64_t received, int64_t total) {
    if (!taken->exchange(false)) return;
    _loop.Post([client = _client, id, taken, received, total] {
      *taken = true;
      if (client) client->Progress(id, received, total);
    });
  };
}

void TransferThread::Begin(uint64_t id, WebRequest request, bool tellsProgress) {
  try {
    auto transfer =
        std::make_unique<Transfer>(std::move(request), tellsProgress ? MakeProgress(id) : nullptr);
    curl_easy_setopt(transfer->Handle(), CURLOPT_PRIVATE, reinterpret_cast<void*>(id));
    curl_multi_add_handle(_multi, transfer->Handle());
    _transfers[id] = std::move(transfer);
  } catch (const std::system_error& failure) {
    Post(id, {.failure = WebFailure::File, .error = failure.what()});
  }
}

std::unique_ptr<Transfer> TransferThread::Take(uint64_t id) {
  auto place = _transfers.find(id);
  if (place == _transfers.end()) return nullptr;
  auto transfer = std::move(place->second);
  _transfers.erase(place);
  curl_multi_remove_handle(_multi, transfer->Handle());
  return transfer;
}

void TransferThread::End(CURL* handle, CURLcode result) {
  char* mark = nullptr;
  curl_easy_getinfo(handle, CURLINFO_PRIVATE, &mark);
  auto id = reinterpret_cast<uint64_t>(mark);
  auto transfer = Take(id);
  WebResponse response = transfer->End(result);
  std::shared_ptr<AsideFile> file = transfer->TakeFile();
  if (!file) return Post(id, std::move(response));

  _files.Run([this, id, file, response = std::move(response)]() mutable {
    try {
      file->Commit();
    } catch (const std::system_error& failure) {
      response = {.failure = WebFailure::File, .error = failure.what()};
    }
    Post(id, std::move(response));
  });
}

void TransferThread::Post(uint64_t id, WebResponse response) {
  _loop.Post([client = _client, id, response = std::move(response)]() mutable {
    if (client) client->Finish(id, std::move(response));
  });
}

}  // namespace tidewheel

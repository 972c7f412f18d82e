#include "engine/web/transfer_thread.h"

#include <atomic>
#include <system_error>

namespace tidewheel {

TransferThread::~TransferThread() {
  {
    std::lock_guard lock(_mutex);
    _ending = true;
  }
  curl_multi_wakeup(_multi);
  _thread.join();
  _files.Finish();
  curl_multi_cleanup(_multi);
}

std::shared_ptr<TransferThread::Answer> TransferThread::Start(WebRequest request) {
  std::shared_ptr<Answer> answer(new Answer, [this](Answer* gone) {
    delete gone;
    curl_multi_wakeup(_multi);
  });
  answer->progress = std::exchange(request.progress, nullptr);
  std::lock_guard lock(_mutex);
  _jobs.push_back({std::move(request), answer, answer->progress != nullptr});
  curl_multi_wakeup(_multi);
  return answer;
}

void TransferThread::Work() {
  while (true) {
    std::vector<Job> jobs;
    {
      std::lock_guard lock(_mutex);
      if (_ending) break;
      jobs.swap(_jobs);
    }
    for (Job& job : jobs) Begin(std::move(job));
    for (auto place = _running.begin(); place != _running.end();) {
      auto next = std::next(place);
      if (place->second.answer.expired()) Remove(place);
      place = next;
    }

    int count = 0;
    curl_multi_perform(_multi, &count);
    while (CURLMsg* message = curl_multi_info_read(_multi, &count)) {
      if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
    }
    curl_multi_poll(_multi, nullptr, 0, 60'000, nullptr);
  }
  while (!_running.empty()) Remove(_running.begin());
}

void TransferThread::Begin(Job job) {
  try {
    auto transfer = std::make_unique<Transfer>(
        std::move(job.request), job.tellsProgress ? MakeProgress(job.answer) : nullptr, _cookies);
    CURL* handle = transfer->Handle();
    curl_multi_add_handle(_multi, handle);
    _running[handle] = {std::move(transfer), job.answer};
  } catch (const std::system_error& failure) {
    Tell(job.answer, {.failure = WebFailure::File, .error = failure.what()});
  }
}

TransferThread::Running TransferThread::Remove(Table::iterator place) {
  Running running = std::move(place->second);
  curl_multi_remove_handle(_multi, place->first);
  _running.erase(place);
  return running;
}

void TransferThread::Finish(CURL* handle, CURLcode result) {
  auto [transfer, answer] = Remove(_running.find(handle));
  WebResponse response = transfer->End(result);
  std::shared_ptr<AsideFile> file = transfer->TakeFile();
  if (!file) return Tell(answer, std::move(response));

  _files.Run([this, answer = answer, file, response = std::move(response)]() mutable {
    try {
      file->Commit();
    } catch (const std::system_error& failure) {
      response = {.failure = WebFailure::File, .error = failure.what()};
    }
    Tell(answer, std::move(response));
  });
}

// Tells nothing new before the main thread has taken what it was told last.
Transfer::OnProgress TransferThread::MakeProgress(std::weak_ptr<Answer> answer) {
  return [this, answer, taken = std::make_shared<std::atomic<bool>>(true)](int64_t received, int64_t total) {
    if (!taken->exchange(false)) return;
    _loop.Post([answer, taken, received, total] {
      *taken = true;
      std::function<void(int64_t, int64_t)> progress;
      if (auto kept = answer.lock()) progress = kept->progress;
      if (progress) progress(received, total);
    });
  };
}

void TransferThread::Tell(std::weak_ptr<Answer> answer, WebResponse response) {
  _loop.Post([answer, response = std::move(response)]() mutable {
    auto kept = answer.lock();
    if (!kept) return;
    kept->response = std::move(response);
    Completion<> arrived = kept->arrived;
    kept = nullptr;  // whoever waits may end this thread
    arrived.Set();
  });
}

}  // namespace tidewheel

/*
 * Keeps files of a server on this device under the hashes that the server's index gives them, and
 * downloads those that are missing. InitializeAsync has to come first: it sets the address, lists
 * the cache and takes an index. Download gathers the missing names in a Batch, which several lanes
 * work off together. Each file goes through FetchAsync, which repeats failed tries, and
 * TryToFetchAsync, which checks the hash before the file gets its final name. All downloads share
 * _coming, so that two that want the same file at once fetch it once.
 */
#include "engine/content/remote_content.h"

#include <chrono>
#include <filesystem>

#include "engine/base/log.h"
#include "engine/platform/hash.h"
#include "engine/task/waits.h"
#include "engine/task/worker.h"

namespace tidewheel {
namespace {

namespace fs = std::filesystem;

constexpr int lanes = 6;  // files that are downloaded side by side
// Files lie under this prefix until their hash has been checked, apart from the finished ones.
constexpr std::string_view incoming = "incoming/";
constexpr double longestSilence = 5, pause = 1;  // seconds

// Removes what has expired, and lists the rest: sizes by name.
std::unordered_map<std::string, int64_t> Tidy(const Folder& cache, double expiry) {
  std::unordered_map<std::string, int64_t> kept;
  auto oldest = fs::file_time_type::clock::now() - std::chrono::duration_cast<fs::file_time_type::duration>(
                                                       std::chrono::duration<double>(expiry));
  for (const std::string& name : cache.List()) {
    std::string path = cache.PathOf(name);
    std::error_code gone;
    // When the time can't be read, last_write_time gives the smallest one there is. Such a file
    // counts as expired and isn't listed.
    if (fs::last_write_time(path, gone) < oldest)
      fs::remove(path, gone);
    else
      kept[name] = cache.Size(name);
  }
  return kept;
}

// Calls a request off when nothing has been heard for too long.
Task<> EndSilenceAsync(std::shared_ptr<const double> heard, Task<WebResponse> request) {
  // Sleeps only for what is left since the last sign of life. Started at 100, it wakes at 105; if
  // something came at 103, 3 seconds are left, and it looks again at 108.
  for (double left = longestSilence; left > 0; left = *heard + longestSilence - Time::Real())
    co_await RealSeconds(left);
  request.Cancel();
}

}  // namespace

// What the lanes of one download share. Each takes the name at `next` and moves it on; a problem
// in `bytes` keeps all of them from taking another.
struct RemoteContent::Batch {
  std::vector<std::string> names;
  size_t next = 0;
  std::shared_ptr<Bytes> bytes = std::make_shared<Bytes>();

  bool HasFailed() const { return bytes->problem != ContentProblem::None; }
};

Task<> RemoteContent::InitializeAsync(std::string address) {
  // The old source is cancelled and a fresh one takes its place, so that requests from here on
  // aren't called off with the old ones.
  std::exchange(_asking, {}).Cancel();
  _address = std::move(address);
  if (!_address.ends_with('/')) _address += '/';
  _index = {};
  // An empty hash stands for having no index. If the kept one is missing or can't be read, it
  // stays empty and the server is asked below.
  _hash.clear();
  // The worker gets copies of the folder and the expiry, so it touches no members from its thread.
  _here = co_await OnWorker([cache = _cache, expiry = _expiry] { return Tidy(cache, expiry); });
  try {
    if (auto known = _cache.Read(IndexName())) Take(*known);
  } catch (const std::exception& failure) {
    LogWarning("RemoteContent", "the kept index is of no use: {}", failure.what());
  }
  if (_hash.empty()) co_await UpdateAsync();
}

Task<bool> RemoteContent::HasUpdateAsync() {
  try {
    co_return co_await AskAsync(ContentIndex::hashName) != _hash;
  } catch (const std::exception& failure) {
    LogWarning("RemoteContent", "can't look for newer content: {}", failure.what());
    co_return false;
  }
}

Task<std::string> RemoteContent::AskAsync(std::string_view name) {
  std::string url = _address + std::string(name);
  WebResponse response = co_await _web.SendAsync({.url = url, .timeout = 30}, _asking.Token());
  if (response.failure != WebFailure::None) throw std::runtime_error(url + ": " + response.error);
  if (!response.IsSuccess()) throw std::runtime_error(url + ": status " + std::to_string(response.status));
  // Cuts blanks and line ends off the end, as the hash is compared as text. With nothing but
  // those, npos + 1 is 0 and the result is empty.
  co_return response.body.substr(0, response.body.find_last_not_of(" \r\n") + 1);
}

Task<bool> RemoteContent::UpdateAsync() {
  std::string hash = co_await AskAsync(ContentIndex::hashName);
  if (hash == _hash) co_return false;
  std::string index = co_await AskAsync(ContentIndex::name);
  // Hash and index are two requests, and the server's content may change in between. Nothing has
  // been taken over yet, so the present index stays in use.
  if (HashOf(index) != hash) throw std::runtime_error(_address + ": the index doesn't fit its hash");
  Take(index);
  try {
    // The new index is already in use, so a failed write doesn't fail the update. The next start
    // then finds an older one or none.
    _cache.Write(IndexName(), index);
  } catch (const std::exception& failure) {
    LogWarning("RemoteContent", "the index can't be kept: {}", failure.what());
  }
  co_return true;
}

void RemoteContent::Take(std::string_view index) {
  // Reading comes first: if it throws, the index and its hash both stay as they were and still
  // belong together.
  _index = ContentIndex::Read(index);
  _hash = HashOf(index);
}

// Each address has a kept index of its own, so changing between servers doesn't overwrite the
// other's.
std::string RemoteContent::IndexName() const { return "index-" + HashOf(_address).substr(0, 16); }

const ContentIndex::File* RemoteContent::Find(std::string_view name) const {
  auto found = _index.files.find(name);
  return found == _index.files.end() ? nullptr : &found->second;
}

// Compares only the hash it is kept under and the size, which is cheap; the bytes themselves are
// checked in PathOf.
bool RemoteContent::IsHere(std::string_view name) const {
  const ContentIndex::File* file = Find(name);
  if (!file) return false;
  auto kept = _here.find(file->hash);
  return kept != _here.end() && kept->second == file->size;
}

std::string RemoteContent::PathOf(std::string_view name) {
  const ContentIndex::File* file = Find(name);
  if (!file) return {};
  std::string path = _cache.PathOf(file->hash);
  // The whole file is hashed on its first use only; after that its hash in _used is enough.
  if (_used.contains(file->hash)) return path;
  if (HashOfFile(path) != file->hash) {
    LogWarning("RemoteContent", "the kept {} is damaged, or has gone", name);
    _here.erase(file->hash);
    return {};
  }
  std::error_code ignored;
  // The time of writing serves as that of the last use, which Tidy compares with the expiry.
  fs::last_write_time(path, fs::file_time_type::clock::now(), ignored);
  _used.insert(file->hash);
  return path;
}

void RemoteContent::Clear() {
  _cache.Clear();
  _here.clear();
  // Otherwise PathOf would go on giving paths of files that have been removed, without looking.
  _used.clear();
}

ContentDownload RemoteContent::Download(const std::vector<std::string>& names) {
  auto batch = std::make_shared<Batch>();
  for (const std::string& name : names) {
    // Names that are unknown or already here don't count towards the total. If none is left, the
    // download succeeds with nothing to do.
    if (!Find(name) || IsHere(name)) continue;
    batch->names.push_back(name);
    batch->bytes->all += Find(name)->size;
  }
  return {batch->bytes, FetchAllAsync(batch)};
}

Task<bool> RemoteContent::FetchAllAsync(std::shared_ptr<Batch> batch) {
  std::vector<Task<>> running;
  for (int i = 0; i < lanes; ++i) running.push_back(FetchSomeAsync(batch));
  co_await WhenAll(std::move(running));
  co_return !batch->HasFailed();
}

Task<> RemoteContent::FetchSomeAsync(std::shared_ptr<Batch> batch) {
  while (!batch->HasFailed() && batch->next < batch->names.size()) {
    std::string name = batch->names[batch->next++];
    const ContentIndex::File* found = Find(name);
    if (!found || IsHere(name)) continue;  // the index is a newer one, or another download has brought it
    // A copy, because an update may replace the index during the waits below and leave the pointer
    // dangling.
    ContentIndex::File file = *found;
    auto [place, isNew] = _coming.try_emplace(file.hash);
    if (isNew) place->second = FetchAsync(name, file, batch->bytes);
    // Waits on its own copy of the task, as the lane that started it erases the entry from _coming
    // when it is through.
    Task<ContentProblem> fetched = place->second;
    const ContentProblem problem = co_await fetched;
    if (problem != ContentProblem::None) batch->bytes->problem = problem;
    if (isNew) {
      _coming.erase(file.hash);
    } else if (problem == ContentProblem::None) {
      // The progress of a shared fetch is counted in the batch that started it. The others add the
      // whole size at the end.
      batch->bytes->received += file.size;
    }
  }
}

// As the web client does it, but it fails when nothing has come for too long.
Task<WebResponse> RemoteContent::ReceiveAsync(WebRequest request) {
  auto heard = std::make_shared<double>(Time::Real());
  request.progress = [heard, tell = std::move(request.progress)](int64_t received, int64_t all) {
    *heard = Time::Real();
    tell(received, all);
  };
  Task<WebResponse> answer = _web.SendAsync(std::move(request));
  Task<> watch = EndSilenceAsync(heard, answer);
  co_await answer.WhenEnded();
  watch.Cancel();
  // Any end but Done, such as being called off by the watch, is told as a timeout, which
  // TryToFetchAsync takes for a network problem.
  if (answer.Status() == TaskStatus::Done) co_return answer.Value();
  co_return WebResponse{.failure = WebFailure::Timeout, .error = "nothing more has come"};
}

Task<ContentProblem> RemoteContent::FetchAsync(std::string name, ContentIndex::File file,
                                               std::shared_ptr<Bytes> bytes) {
  auto counted = std::make_shared<int64_t>(0);
  ContentProblem problem = ContentProblem::None;
  for (int inVain = 0; inVain < 2;) {
    if (inVain) co_await RealSeconds(pause);
    const int64_t before = *counted;
    problem = co_await TryToFetchAsync(name, file, [=](int64_t received) {
      // `received` is the total for this file, so only the difference is added: 300 and then 500
      // add 300 and 200. If a new try then reports 100, 400 are taken off again.
      bytes->received += received - std::exchange(*counted, received);
    });
    if (problem == ContentProblem::None) co_return problem;
    // Only a network failure that got further than all tries before starts the count anew, and the
    // next try then follows without a pause. Other problems count even if bytes have come.
    inVain = problem == ContentProblem::Network && *counted > before ? 0 : inVain + 1;
  }
  // A file that is given up takes its share out of the batch's progress again.
  bytes->received -= *counted;
  co_return problem;
}

Task<ContentProblem> RemoteContent::TryToFetchAsync(std::string name, ContentIndex::File file,
                                                    std::function<void(int64_t)> progress) {
  std::string aside = std::string(incoming) + file.hash, path = _cache.PathOf(aside), fault;
  WebRequest request{.url = _address + name, .file = path, .largest = file.size, .goesOn = true};
  request.progress = [progress](int64_t received, int64_t) { progress(received); };
  WebResponse answer = co_await ReceiveAsync(std::move(request));

  ContentProblem problem = ContentProblem::None;
  if (answer.failure != WebFailure::None) {
    fault = answer.error;
    problem = answer.failure == WebFailure::File ? ContentProblem::Device : ContentProblem::Network;
  } else if (!answer.IsSuccess()) {
    fault = "status " + std::to_string(answer.status);
    // Hashing a large file takes time, so a worker does it. It is reached only when the answer
    // itself was a success.
    problem = ContentProblem::Server;
  } else if (co_await OnWorker([path] { return HashOfFile(path); }) != file.hash) {
    fault = "it isn't what the index says";
    problem = ContentProblem::Server;
  }
  try {
    if (problem == ContentProblem::None) {
      // The file gets its final name only now that its hash fits, so a broken one is never found
      // under a hash by way of a download.
      _cache.Rename(aside, file.hash);
      _here[file.hash] = file.size;
      // Brings the count to the full size, whatever was reported last.
      progress(file.size);
      co_return problem;
    }
    _cache.Remove(aside);
  } catch (const std::exception& failure) {
    fault = failure.what();
    problem = ContentProblem::Device;
  }
  LogWarning("RemoteContent", "{}{} can't be downloaded: {}", _address, name, fault);
  co_return problem;
}

}  // namespace tidewheel

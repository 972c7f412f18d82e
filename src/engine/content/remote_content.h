#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/content/content_download.h"
#include "engine/platform/content_index.h"
#include "engine/platform/folder.h"
#include "engine/web/web_client.h"

namespace tidewheel {

// The content files that a server offers, and those of them that are kept on this device. Only whole files
// that are what the server's index promises are kept; each until it hasn't been used for a time.
class RemoteContent : public Scoped {
 public:
  // The folder is its own.
  RemoteContent(IWebClient& web, Folder cache) : _web(web), _cache(std::move(cache)) {}

  // Takes the content that lies at this web address, as it was known the last time; at first, as it is now,
  // which fails with a std::runtime_error when the server doesn't tell. From then on all that isn't a task
  // answers at once. What was asked at another address, and has had no answer yet, is called off.
  Task<> InitializeAsync(std::string address);
  // Whether the server has newer content. One that doesn't answer has none; that is logged.
  Task<bool> HasUpdateAsync();
  // Takes over the newer content, and says whether there was any. Fails as `InitializeAsync` does.
  Task<bool> UpdateAsync();

  // What the server offers under this name; none when there is no such file.
  const ContentIndex::File* Find(std::string_view name) const;
  bool IsHere(std::string_view name) const;
  // Where a file that is here lies; empty when it has gone, or was damaged since the last start: from then on
  // it is missing, so that it can be downloaded anew.
  std::string PathOf(std::string_view name);

  // A file that breaks off goes on where it was, at once or when it is asked for again. It is given up when
  // two tries in a row have brought nothing.
  ContentDownload Download(const std::vector<std::string>& names);

  // How long a file is kept after its last use; 30 days unless this says otherwise. Counts when the next
  // content is initialised.
  void SetExpiry(double seconds) { _expiry = seconds; }
  // Forgets all that is kept.
  void Clear();

 private:
  using Bytes = ContentDownload::Bytes;
  struct Batch;

  Task<std::string> AskAsync(std::string_view name);
  void Take(std::string_view index);
  std::string IndexName() const;
  Task<bool> FetchAllAsync(std::shared_ptr<Batch> batch);
  Task<> FetchSomeAsync(std::shared_ptr<Batch> batch);
  Task<WebResponse> ReceiveAsync(WebRequest request);
  Task<ContentProblem> FetchAsync(std::string name, ContentIndex::File file, std::shared_ptr<Bytes> bytes);
  Task<ContentProblem> TryToFetchAsync(std::string name, ContentIndex::File file,
                                       std::function<void(int64_t received)> progress);

  IWebClient& _web;
  Folder _cache;
  double _expiry = 30 * 24 * 3600;
  std::string _address, _hash;  // of the index
  CancelSource _asking;         // for it
  ContentIndex _index;
  std::unordered_map<std::string, int64_t> _here;  // sizes by hash
  std::set<std::string> _used;  // hashes of those that were found whole, and their use noted
  std::map<std::string, Task<ContentProblem>> _coming;  // by hash
};

}  // namespace tidewheel

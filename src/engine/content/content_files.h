#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/content_kind.h"
#include "engine/content/remote_content.h"

namespace tidewheel {

// A file that somebody asked for.
struct ContentFile {
  std::string name;              // "windows/hint.template.json", wherever it lies
  int number = 0;                // from 1 on
  std::set<ContentFile*> needs;  // what was asked for to read this one
  int64_t time = 0;              // when it was last changed, while that is watched
};

// Where the bytes of the content are: in the folder that came with the app, or else in this device's copy of
// what a server offers. For checks there can be several folders: the first that has a file counts.
class ContentFiles {
 public:
  explicit ContentFiles(std::vector<Folder> folders) : _packaged(std::move(folders)), _remote(nullptr) {}
  explicit ContentFiles(Folder packaged, RemoteContent* remote = nullptr)
      : _packaged{std::move(packaged)}, _remote(remote) {}

  // Whether there is such a file, here or on the server.
  bool Has(ContentKind kind, std::string_view key) const;
  // What must be downloaded before all that has this key can be read, with all that it needs. A close look
  // also finds what was damaged on this device; the first one takes its time.
  std::vector<std::string> Missing(std::string_view key, bool isCloseLook = false) const;

  // None when it isn't here.
  ContentFile* Find(ContentKind kind, std::string_view key);
  // Throws a std::runtime_error that says why it can't be read, also when it has more bytes than that.
  std::string Read(const ContentFile& file, int64_t most) const;
  std::string PathOf(const ContentFile& file) const;

  // While it lives, this file is read: it needs what is found.
  class Reading {
   public:
    Reading(ContentFiles& files, ContentFile* file)
        : _files(files), _before(std::exchange(files._reading, file)) {}
    Reading(const Reading&) = delete;
    ~Reading() { _files._reading = _before; }

   private:
    ContentFiles& _files;
    ContentFile* _before;
  };
  // The same as finding it, for who knows the file already.
  void Need(ContentFile& file) {
    if (_reading) _reading->needs.insert(&file);
  }

  ContentFile* Asked(std::string_view name);
  ContentFile& Asked(int number) { return *_byNumber[number - 1]; }

  // From now on, changes are noticed.
  void Watch() { _isWatching = true; }
  // Files that have changed since the last time, with all that need them. Looks once a frame.
  std::set<ContentFile*> TakeChanged();

 private:
  const Folder* FindPackaged(const std::string& name) const;  // the folder that has it
  bool IsHere(const std::string& name) const;
  // The first file of this kind and key for which that holds; empty when there is none.
  template <class Test>
  static std::string First(ContentKind kind, std::string_view key, const Test& test);
  int64_t TimeOf(const ContentFile& file) const;

  std::vector<Folder> _packaged;
  RemoteContent* _remote;
  std::map<std::string, ContentFile, std::less<>> _asked;
  std::vector<ContentFile*> _byNumber;
  ContentFile* _reading = nullptr;
  bool _isWatching = false;
  int64_t _lookedIn = 0;  // the frame
};

}  // namespace tidewheel

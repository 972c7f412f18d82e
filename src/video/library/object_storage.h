#pragma once

#include <functional>
#include <string>

#include "engine/task/task.h"

namespace tidewheel::video {

// Keeps files for anybody to read. Its operations fail with a std::runtime_error, and try nothing again.
class IObjectStorage {
 public:
  virtual ~IObjectStorage() = default;

  // Forgets the parts of uploads that were begun before this time (seconds since 1970), and never ended.
  virtual Task<> AbortUploadsAsync(std::string bucket, int64_t begunBefore) = 0;

  struct Upload {
    std::string bucket, key;
    std::string file;
    int64_t partSize = 0;                       // bytes
    std::function<void(int percent)> progress;  // on the main thread
  };
  // The object is there when it is whole, in place of the one that had its key.
  virtual Task<> UploadPublicReadAsync(Upload upload) = 0;
};

}  // namespace tidewheel::video

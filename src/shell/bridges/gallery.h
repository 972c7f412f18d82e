#pragma once

#include <string>

#include "engine/base/pixels.h"
#include "engine/platform/folder.h"
#include "engine/task/task.h"

namespace tidewheel::shell {

// The pictures and films that the player keeps on his device.
class IGallery {
 public:
  virtual ~IGallery() = default;
  // The bytes of the one that he chooses; none when he doesn't.
  virtual Task<std::string> PickImageAsync() = 0;
  // Saving needs his permission. Asking for it gives whether he grants it.
  virtual bool HasPermission() const = 0;
  virtual Task<bool> RequestPermissionAsync() = 0;
  // Whether it is there now.
  virtual bool SaveImageToGallery(const Pixels& picture) = 0;
  // Whether the game may add films; he is asked if he hasn't said so yet.
  virtual Task<bool> RequestWritePermissionAsync() = 0;
  // A copy of the file, under its name. Whether it is there now.
  virtual bool SaveVideoToGallery(const std::string& path, const std::string& album) = 0;
};

// A folder. Somebody else has chosen the next picture.
class FolderGallery : public IGallery, public Scoped {
 public:
  explicit FolderGallery(const Folder& pictures) : _pictures(pictures) {}
  void SetPicked(std::string path) { _picked = std::move(path); }
  // How the player answers from now on, when he is asked anew.
  void SetGrantsPermission(bool grants) {
    _grantsPermission = grants;
    _hasPermission = false;
  }

  bool HasPermission() const override { return _hasPermission; }
  Task<bool> RequestPermissionAsync() override { co_return _hasPermission = _grantsPermission; }

  Task<std::string> PickImageAsync() override;
  bool SaveImageToGallery(const Pixels& picture) override;
  void SetAllowed(bool isAllowed) { _isAllowed = isAllowed; }
  Task<bool> RequestWritePermissionAsync() override { co_return _isAllowed; }
  bool SaveVideoToGallery(const std::string& path, const std::string& album) override;

 private:
  Folder _pictures;
  std::string _picked;
  bool _isAllowed = true;
  bool _grantsPermission = true, _hasPermission = false;
};

}  // namespace tidewheel::shell

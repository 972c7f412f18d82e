#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/stream/property.h"

namespace tidewheel::shell {

// What covers the screen while one scene takes another's place.
class ISceneTransition {
 public:
  virtual ~ISceneTransition() = default;
  // Ends when nothing of the old scene is seen any more.
  virtual Task<> Begin() = 0;
  // The new scene is there; it may take its time to show it.
  virtual void End() = 0;
};

// The content of a scene on its way to this device.
struct SceneDownloadOperation {
  int64_t SizeWhenStart = 0;  // bytes
  Property<float> Progress;   // from 0 to 0.9999, as the player sees it
};
using SceneDownload = std::shared_ptr<const SceneDownloadOperation>;

// Shows scenes by the server's names for them.
class ISceneLoader {
 public:
  virtual ~ISceneLoader() = default;

  // Whether there is such a scene, and how many bytes must be downloaded before it can be shown.
  virtual bool ContainsScene(std::string_view scene) const = 0;
  virtual int64_t IsNeedDownload(std::string_view scene) const = 0;

  // Nobody awaits it; one at a time for each scene. However it ends, IsNeedDownload tells what it has
  // brought.
  virtual void Download(std::string scene) = 0;
  // The download that runs, or none: now, then at each change.
  virtual Stream<SceneDownload> ObserveDownloadProgress(std::string_view scene) = 0;

  // Shows a scene in place of the one before, once the loads that were asked for earlier have ended. When it
  // can't be had, that is what it fails with, and the player is asked to start the game anew. To go back to
  // the first scene is to start anew.
  virtual Task<> LoadAsync(std::string scene) = 0;
  // Beside what is there. It stays when other scenes come and go.
  virtual Task<> LoadAdditiveAsync(std::string scene) = 0;

  // For all changes of scene from now on, as long as it is there.
  virtual void SetTransition(ISceneTransition& transition) = 0;

  // Starts the game anew: see Launcher.
  virtual void Reboot() = 0;
};

}  // namespace tidewheel::shell

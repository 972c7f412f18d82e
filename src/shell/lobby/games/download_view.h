#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/scenes/scene_loader.h"

namespace tidewheel::shell {

// Shows that a scene has to be downloaded before it can be entered, and how far that is.
class DownloadView : public Component {
 public:
  // In place of the one before; an empty name is none.
  void SetScene(const std::string& scene);
  // Whether a tap was for this, because the scene isn't there yet. It begins the download, perhaps after
  // asking the player.
  bool HandleClick();

 private:
  void Created() override { Show(nullptr); }
  void Show(const SceneDownload& running);

  Ref<Object> needDownload, downloading;  // each shows in its state
  Ref<Text> size;
  Ref<Image> progress;          // a filled one
  bool ensureDownload = false;  // ask first
  Injected<ISceneLoader> _sceneLoader;
  Injected<DialogWindow::Factory> _dialogFactory;
  std::string _scene;
  bool _isRunning = false;
  Subscription _download, _progress;

  BOOST_DESCRIBE_CLASS(DownloadView, (Component), (), (),
                       (needDownload, downloading, size, progress, ensureDownload, _sceneLoader,
                        _dialogFactory))
};

// "512B", "12KB" or "3MB".
std::string ToSizeWithUnit(int64_t bytes);

}  // namespace tidewheel::shell

#pragma once

#include <map>

#include "shell/dialogs/dialog_window.h"
#include "shell/launcher.h"
#include "shell/resources/res_manager.h"
#include "shell/scenes/scene_loader.h"

namespace tidewheel::shell {

// Takes scenes from the content catalog. The server asks for them by the events "load_scene" and
// "load_additive_scene"; what comes behind these waits until the scene is there.
class SceneLoaderAddressable : public ISceneLoader, public Scoped, public IInitializable {
 public:
  SceneLoaderAddressable(net::EventHandleMethodMap& events, const ResourceDataSource& names,
                         ResManager& resources, Catalog& catalog, DialogWindow::Factory& dialogs,
                         Launcher& launcher)
      : _events(events),
        _names(names),
        _resources(resources),
        _catalog(catalog),
        _dialogs(dialogs),
        _launcher(launcher) {}

  void Initialize() override;

  bool ContainsScene(std::string_view scene) const override { return _resources.ContainsScene(scene); }
  int64_t IsNeedDownload(std::string_view scene) const override { return _resources.IsNeedDownload(scene); }

  void Download(std::string scene) override { DownloadAsync(_names.Get(scene)).Forget(); }
  Stream<SceneDownload> ObserveDownloadProgress(std::string_view scene) override {
    return _downloads[_names.Get(scene)].Values();
  }

  Task<> LoadAsync(std::string scene) override;
  Task<> LoadAdditiveAsync(std::string scene) override;
  void SetTransition(ISceneTransition& transition) override { _transition = transition; }
  void Reboot() override { _launcher.Reboot(); }

 private:
  std::string KeyOf(const std::string& scene) const;  // fails when there is no such scene
  Task<> DownloadAsync(std::string key);
  Task<> LoadAfterAsync(Task<> before, std::string scene);
  Task<> ReplaceAsync(std::string scene);
  void OfferRestart();

  net::EventHandleMethodMap& _events;
  const ResourceDataSource& _names;
  ResManager& _resources;
  Catalog& _catalog;
  DialogWindow::Factory& _dialogs;
  Launcher& _launcher;

  Ref<ISceneTransition> _transition;
  Ref<Scene> _currentScene;  // the one that the next takes the place of
  Ref<Object> _restartDialog;
  Task<> _loading;
  std::map<std::string, Property<SceneDownload>> _downloads;  // by key
};

}  // namespace tidewheel::shell

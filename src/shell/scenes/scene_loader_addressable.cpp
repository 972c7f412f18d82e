#include "shell/scenes/scene_loader_addressable.h"

#include "core/text/localize_manager.h"
#include "engine/base/log.h"

namespace tidewheel::shell {
namespace {

const char* ReasonOf(ContentProblem problem) {
  if (problem == ContentProblem::Device) return "download_has_no_room";
  return problem == ContentProblem::Server ? "download_not_there" : "download_broke_off";
}

}  // namespace

void SceneLoaderAddressable::Initialize() {
  _events.Register("load_scene",
                   {*this, [this](const Json& event) { return LoadAsync(event["scene"].Text()); }});
  _events.Register("load_additive_scene",
                   {*this, [this](const Json& event) { return LoadAdditiveAsync(event["scene"].Text()); }});
  World& world = World::Get();
  world.SceneLoaded()
      .Subscribe([&world](const Ref<Scene>& scene) { world.SetActiveScene(*scene); })
      .EndWith(*this);
}

std::string SceneLoaderAddressable::KeyOf(const std::string& scene) const {
  if (!ContainsScene(scene)) throw std::runtime_error("there is no scene " + scene);
  return _names.Get(scene);
}

Task<> SceneLoaderAddressable::DownloadAsync(std::string key) {
  Property<SceneDownload>& running = _downloads[key];
  if (running.Current()) {
    LogError("SceneLoaderAddressable", "{} is being downloaded already", key);
    co_return;
  }
  auto download = std::make_shared<SceneDownloadOperation>(_catalog.MissingBytes(key));
  running.Set(download);
  auto end = Subscription::AtEnd([&] { running.Set(nullptr); });
  const ContentProblem problem =
      co_await _resources.DownloadDependenciesAsync(key, [=](float part) { download->Progress.Set(part); });
  if (problem != ContentProblem::None)
    _dialogs.TellAsync(core::Localized("download_failed"), core::Localized(ReasonOf(problem))).Forget();
}

Task<> SceneLoaderAddressable::LoadAsync(std::string scene) {
  _loading = LoadAfterAsync(std::move(_loading), std::move(scene));
  return _loading;
}

Task<> SceneLoaderAddressable::LoadAfterAsync(Task<> before, std::string scene) {
  co_await std::exchange(before, {}).WhenEnded();
  if (_currentScene &&
      _names.Get(scene) == _launcher.FirstScene()) {  // it is there already, and has done its work
    Reboot();
    co_await Forever();
  }
  Ref<ISceneTransition> transition = _transition;  // the new scene may bring another
  if (transition) co_await transition->Begin().WhenEnded();
  Task<> change = ReplaceAsync(std::move(scene));
  co_await change.WhenEnded();
  if (transition) transition->End();
  if (change.Status() == TaskStatus::Failed) OfferRestart();
  if (change.Status() == TaskStatus::Done && _restartDialog) _restartDialog->Destroy();
  co_await std::move(change);
}

Task<> SceneLoaderAddressable::ReplaceAsync(std::string scene) {
  std::string key = KeyOf(scene);
  if (_currentScene) World::Get().Unload(*_currentScene);
  _catalog.ReleaseUnused();
  LogInfo("SceneLoaderAddressable", "{}(realSceneName:{}) scene loading", scene, key);
  _currentScene = co_await _catalog.LoadSceneAsync(key);
  LogInfo("SceneLoaderAddressable", "{}(realSceneName:{}) scene loaded", scene, key);
}

// There is no scene to go on with, until another one can be had.
void SceneLoaderAddressable::OfferRestart() {
  if (_restartDialog) return;
  _restartDialog = _dialogs.CreateOk("", core::Localized("unknown_error"), core::Localized("reboot"),
                                     [this] { _launcher.Reboot(); });
}

Task<> SceneLoaderAddressable::LoadAdditiveAsync(std::string scene) {
  co_await _catalog.LoadSceneAsync(KeyOf(scene));
  co_await NextFrame();
}

}  // namespace tidewheel::shell

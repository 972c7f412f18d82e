#pragma once

#include <filesystem>

#include "app/app.h"
#include "core/device.h"
#include "core/utils.h"
#include "engine/content/catalog.h"
#include "engine/content/remote_content.h"
#include "engine/inject/injected.h"
#include "engine/platform/audio_manager.h"
#include "engine/platform/preferences.h"
#include "engine/platform/url_opener.h"
#include "engine/web/network.h"
#include "net/calls/cipher_keys.h"
#include "net/install_net.h"
#include "net/server_settings.h"
#include "net/session/confirm_info_data_source.h"
#include "net/session/game_remote_api_other.h"
#include "server/server.h"
#include "shell/app_info.h"
#include "shell/install_shell.h"
#include "shell/launcher.h"
#include "shell/scenes/scene_loader.h"
#include "tests/engine/controls/controls.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/plain_game.h"

namespace tidewheel::shell {

// Signs in when its scene opens, and goes when the first scene of the server is there.
class SignInStandIn : public Component {
 private:
  void Started() override {
    _httpClient->SetApiVersion(_serverSettings->ApiVersion());
    _httpClient->SetUrlBase(_serverSettings->Url());
    _confirmInfos->SetServer(_serverSettings->Url());
    auto callbacks = net::RunFromServerCallbacks().OnFinish("load_scene", [this] {
      if (&World::Get().ActiveScene() != GetObject().GetScene()) GetObject().Destroy();
    });
    _httpClient
        ->RunFromServerAsync({.api = "session",
                              .httpMethod = "POST",
                              .parameters = {{"device_id", "a phone"},
                                             {"pending_confirm_infos", _confirmInfos->GetPendingInfoJson()}},
                              .isBusy = true},
                             callbacks)
        .Forget();
  }

  Injected<net::EventQueueHttpClient> _httpClient;
  Injected<net::ServerSettings> _serverSettings;
  Injected<net::ConfirmInfoDataSource> _confirmInfos;

  BOOST_DESCRIBE_CLASS(SignInStandIn, (Component), (), (), (_httpClient, _serverSettings, _confirmInfos))
};

// It outlives the loop, whose workers may still be writing there.
struct WithFolder {
  TemporaryFolder folder;
};

// The game as the app starts it, with its own content and the sample server, on the virtual clock. Unless a
// test names another first scene, it signs in by itself.
class ShellTest : protected WithFolder, public ControlsTest {
 protected:
  explicit ShellTest(std::string firstScene = "start") : firstScene(std::move(firstScene)) {
    types.Add<SignInStandIn, PlainGame>();
    app::AddAllTypes(types);
    preferences.SetText(readUpdate, "true");
  }

  // What the server answers to the next call on this path, in place of what it would.
  void Answer(const char* path, const std::string& events) {
    server->Add({.on = path, .answer = 200, .body = Json::Parse("{\"events\":" + events + "}")});
  }

  // Runs frames until this holds, for 10 seconds of the game at most.
  testing::AssertionResult Comes(const std::function<bool()>& done) {
    if (loop.RunUntil(done, 10)) return testing::AssertionSuccess();
    testing::AssertionResult miss = testing::AssertionFailure() << "there are only";
    for (Scene* scene : world.Scenes()) {
      for (Object* root : scene->Roots()) miss << ' ' << scene->Name() << '/' << root->Name();
    }
    return miss;
  }
  testing::AssertionResult Comes(std::string_view object) {
    return Comes([=, this] { return world.FindByName(object) != nullptr; });
  }
  template <class T>
  T Await(const Task<T>& task) {
    EXPECT_TRUE(Comes([&] { return !task.IsRunning(); }));
    if constexpr (!std::is_void_v<T>) return task.Value();
  }
  // The names of the scenes that are there.
  std::string Scenes() const {
    std::string names;
    for (Scene* scene : world.Scenes()) names += scene->Name() + " ";
    return names;
  }

  // What there is of what could be left behind, when all has come to rest.
  std::string Counts() {
    loop.Advance(1);
    return fmt::format("{} objects, {} tasks, {} subscriptions, {} tweens", world.ObjectCount(),
                       RunningTask::WaitingCount(), Subscription::Count(), tweens.Count());
  }

  template <class T>
  T& Get() {
    return world.App().Get<T>();
  }

  const std::string firstScene;
  // Otherwise what is new in this version lies over the game.
  static constexpr const char* readUpdate = "__ImportantUpdateAccept_1.4.7";

  Preferences preferences;
  SilentSpeaker speaker;
  AudioManager audio{speaker, preferences};
  SimulatedNetwork network;
  SimulatedUrlOpener urls;
  Owned<server::Server> server = MakeOwned<server::Server>(server::Options{
      .data = folder.PathOf("server"), .content = WithAPlainLobby("content/server"), .seed = 1});
  Owned<WebClient> web = MakeOwned<WebClient>();
  Owned<RemoteContent> remote = MakeOwned<RemoteContent>(*web, folder.Within("content"));
  Owned<Catalog> catalog = MakeOwned<Catalog>(types, ContentWithAStart(), remote.Get());
  Container platform;
  core::Utils utils{Platform(), "content/texts"};
  std::function<void(Container& game)> install = [](Container& game) {
    net::InstallNet(game);
    InstallShell(game);
  };
  std::function<void(Container& game)> installMore;  // after all others, so what it binds wins
  Owned<Launcher> launcher = MakeOwned<Launcher>(Launcher::Game{.firstScene = firstScene,
                                                                .install =
                                                                    [this](Container& game) {
                                                                      install(game);
                                                                      if (installMore) installMore(game);
                                                                    },
                                                                .quit = [this] { ++quits; }});
  int quits = 0;

 private:
  // The game's own, and the scenes "start" and "plain_game".
  Folder ContentWithAStart() {
    folder.Write("packaged/start.scene.json",
                 R"({"children": [{"template": "sounds/game"}, {"name": "Login", "shell.SignInStandIn": {}},
        {"template": "shell/waiting"}, {"template": "shell/transition"}]})");
    folder.Write("packaged/plain_game.scene.json", PlainGame::SceneWith());
    Folder packaged = folder.Within("packaged");
    for (auto& part : std::filesystem::directory_iterator("content")) {
      std::filesystem::create_symlink(std::filesystem::absolute(part),
                                      packaged.PathOf(part.path().filename().string()));
    }
    return packaged;
  }
  // What the server begins with, except that its lobby is one of the shell's own scenes.
  std::string WithAPlainLobby(const std::string& content) {
    std::string copy = folder.PathOf("house");
    std::filesystem::copy(content, copy, std::filesystem::copy_options::recursive);
    Json resources = Json::Parse(*folder.Read("house/resources.json"));
    resources.Set("Lobby", "shell/lobby");
    folder.Write("house/resources.json", resources.Write());
    return copy;
  }
  Container& Platform() {
    platform.BindValue(core::Device());
    platform.BindValue(AppInfo{"1.4.7"});
    platform.BindValue(AppFolders::Find(folder.PathOf("data")));
    platform.BindInstance(preferences);
    platform.BindInstance(audio);
    platform.BindInstance(network).As<INetwork>();
    platform.BindInstance(urls).As<IUrlOpener>();
    platform.BindInstance(*web).As<IWebClient>();
    platform.BindInstance(*remote);
    platform.BindInstance(*catalog);
    platform.BindValue(
        net::ServerSettings::Values{.url = server->Url(), .apiVersion = 1, .probeUrl = server->Url()});
    platform.BindValue(FromJson<net::CipherKeys>(catalog->GetData("server/settings")));
    platform.BindValue(net::GameApiVersion{1});
    return platform;
  }
};

}  // namespace tidewheel::shell

#pragma once

#include "engine/platform/url_opener.h"
#include "net/calls/event_queue_http_client.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/launcher.h"
#include "shell/resources/game_object_factory.h"
#include "shell/scenes/scene_loader.h"

namespace tidewheel::shell {

// What the game does wherever the server says so: messages, windows, web addresses, newer content, the end.
// What comes behind such an event waits until the player has answered, or has closed the window.
//
// It also tells the player when a request had no answer, where its sender doesn't: once for all that fail
// until he has read it, and once for those that may have moved money.
class CommonEventHandler : public Scoped, public IInitializable {
 public:
  CommonEventHandler(net::EventHandleMethodMap& events, net::EventQueueRunner& eventRunner,
                     net::EventQueueHttpClient& httpClient, ResManager& resources, ISceneLoader& sceneLoader,
                     DialogWindow::Factory& dialogs, GameObjectFactory& objects, Launcher& launcher,
                     IUrlOpener& urls)
      : _events(events),
        _eventRunner(eventRunner),
        _httpClient(httpClient),
        _resources(resources),
        _sceneLoader(sceneLoader),
        _dialogs(dialogs),
        _objects(objects),
        _launcher(launcher),
        _urls(urls) {}

  void Initialize() override;

 private:
  void OnError(const WebResponse& result, bool isUnknown);
  Task<> TellUnknownAsync();

  net::EventHandleMethodMap& _events;
  net::EventQueueRunner& _eventRunner;
  net::EventQueueHttpClient& _httpClient;
  ResManager& _resources;
  ISceneLoader& _sceneLoader;
  DialogWindow::Factory& _dialogs;
  GameObjectFactory& _objects;
  Launcher& _launcher;
  IUrlOpener& _urls;
  Task<> _errorDialog, _moneyDialog;
  int _tellings = 0;  // of his balance
  Task<> _end;        // that the server has announced
};

}  // namespace tidewheel::shell

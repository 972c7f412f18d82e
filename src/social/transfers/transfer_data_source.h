#pragma once

#include <set>

#include "account/current_user.h"
#include "engine/inject/injected.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::social {

// A package that waits on the server until the player takes it: another's transfer, or a reward.
struct TransferData {
  std::string id;
  int64_t coin = 0, gem = 0, box = 0, chip = 0;
  net::Assets assets;
  std::string content;
  std::string category;  // the name of its window
  Json metadata;
};
BOOST_DESCRIBE_STRUCT(TransferData, (), (id, coin, gem, box, chip, assets, content, category, metadata))

class TransferRenderer;

// Has the packages that the server tells of shown, one after the other; the events behind them wait. Where no
// scene shows any, they stay on the server.
class TransferDataSource : public Scoped {
 public:
  TransferDataSource(net::EventHandleMethodMap& events, net::EventQueueHttpClient& httpClient,
                     account::CurrentUser& user);

  // For as long as it is there.
  void SetRenderer(TransferRenderer& renderer);

  // Whether he has it now; the answer's events have run then.
  Task<bool> ReceiveAsync(TransferData package);

 private:
  Task<> ShowAsync(std::vector<TransferData> packages);

  net::EventQueueHttpClient& _httpClient;
  account::CurrentUser& _user;
  Ref<TransferRenderer> _renderer;

  // The server repeats its answer for a package that is taken again, and that would count twice here: so none
  // gets a second window while it has one, or after it was taken.
  std::map<std::string, Task<>> _windows;
  std::set<std::string> _taken;
};

// Lets the scene that it is in show packages.
class TransferRenderer : public Component {
 public:
  // Ends when the package's window has gone; at once when there is none for its category.
  Task<> RenderReceiveTransfer(TransferData package);

 private:
  void Created() override { _source->SetRenderer(*this); }

  Injected<TransferDataSource> _source;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(TransferRenderer, (Component), (), (), (_source, _objects))
};

}  // namespace tidewheel::social

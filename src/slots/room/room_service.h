#pragma once

#include "account/current_user_info.h"
#include "engine/inject/injected.h"
#include "engine/object/context.h"
#include "engine/object/object.h"
#include "net/session/game_sync_service.h"

namespace tidewheel::slots {

// What the player wants in a room. Nothing happens until the server's events say so.
class IMultiplePlayerGameService {
 public:
  virtual ~IMultiplePlayerGameService() = default;
  virtual void Move(Vector2 position) = 0;
  virtual void LeaveSeat() = 0;
  virtual void Sit(int64_t seatId) = 0;
  virtual void Invite(int64_t userId) = 0;
};

class MultiplePlayerGameService : public IMultiplePlayerGameService, public Scoped {
 public:
  explicit MultiplePlayerGameService(net::GameSyncService& session) : _session(session) {}

  void Move(Vector2 position) override;
  void LeaveSeat() override;
  void Sit(int64_t seatId) override;
  void Invite(int64_t userId) override;

 private:
  net::GameSyncService& _session;
};

// For developers: asks no server, and plays events of its own, under names that the room doesn't know.
class MockMultiplePlayerGameService : public Component, public Installer, public IMultiplePlayerGameService {
 public:
  void Install(Container& scene) override { scene.BindInstance<IMultiplePlayerGameService>(*this); }

  void Move(Vector2 position) override;
  void LeaveSeat() override;
  void Sit(int64_t seatId) override;
  void Invite(int64_t userId) override;

 private:
  void Run(const char* type, const Json& members);

  Injected<net::EventQueueRunner> _eventQueueRunner;
  Injected<account::CurrentUserInfo> _currentUserInfo;

  BOOST_DESCRIBE_CLASS(MockMultiplePlayerGameService, (Component), (), (),
                       (_eventQueueRunner, _currentUserInfo))
};

}  // namespace tidewheel::slots

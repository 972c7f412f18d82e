#pragma once

#include "account/current_user_info.h"
#include "engine/inject/injected.h"
#include "shell/resources/game_object_factory.h"
#include "slots/room/room.h"
#include "social/gifts/gift_info.h"

// What is seen of a gift that is given.

namespace tidewheel::social {

// Lies over all windows for as long as the clip of its animator, or 2 s without one, and goes.
class ScreenEffect : public Component {
 private:
  void Created() override;
  Task<> PlayAsync();

  BOOST_DESCRIBE_CLASS(ScreenEffect, (Component), (), (), ())
};

struct GiftEffect {
  std::string Name;         // of the gift
  std::string EffectAsset;  // of a template
};
BOOST_DESCRIBE_STRUCT(GiftEffect, (), (Name, EffectAsset))

// Which gifts have an effect, on a template that scenes share.
class GiftEffectSetting : public Component {
 public:
  std::optional<GiftEffect> Find(const std::string& giftName) const;

 private:
  std::vector<GiftEffect> effects;

  BOOST_DESCRIBE_CLASS(GiftEffectSetting, (Component), (), (), (effects))
};

struct GiftGiving {
  int64_t sender_id = 0;
  std::vector<int64_t> receiver_ids;
  GiftInfo gift_info;
};
BOOST_DESCRIBE_STRUCT(GiftGiving, (), (sender_id, receiver_ids, gift_info))

// Base of those that play "render_gift_giving", each for its scene.
class GiftRenderer : public Component {
 protected:
  virtual Task<> Render(GiftGiving giving) = 0;

  // None unless the player is a receiver, and the gift has one.
  std::optional<GiftEffect> ScreenEffectOf(const GiftGiving& giving) const;
  // Gives it as it begins; none, and logged, when it can't be had.
  Task<Ref<Object>> BeginScreenEffectAsync(GiftEffect effect);

  Injected<account::CurrentUserInfo> _user;
  Injected<shell::GameObjectFactory> _objects;

 private:
  void Created() override;

  Ref<GiftEffectSetting> screenEffectSetting;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(GiftRenderer, (Component), (), (_user, _objects), (screenEffectSetting, _events))
};

// A gift for the player fills his screen; the events behind it wait, and so do other gifts. Of many that come
// without a pause he sees the first three: his profile lists them all.
class LobbyGiftGivingEffectRenderer : public GiftRenderer {
 private:
  Task<> Render(GiftGiving giving) override;
  Task<> ShowAfterAsync(Task<> before, GiftEffect effect);

  Task<> _last;
  int _count = 0;     // without a pause
  double _ended = 0;  // when the last one did

  BOOST_DESCRIBE_CLASS(LobbyGiftGivingEffectRenderer, (GiftRenderer), (), (), ())
};

// The way of a gift between two places of a room, named "0-3". The player himself is 0, wherever he is, and
// so is who stands; all others have their seat's index and one.
struct NamedPathManager {
  std::string Name;
  Ref<Object> StartTransform, EndTransform;
};
BOOST_DESCRIBE_STRUCT(NamedPathManager, (), (Name, StartTransform, EndTransform))

// In a room, it then flies from the giver, if he is there, to each receiver, and stays there for a while.
// Nothing waits for that.
class GiftGivingEffectRenderer : public GiftRenderer {
 private:
  Task<> Render(GiftGiving giving) override;
  Task<> FlyAsync(GiftGiving giving, GiftEffect effect, int from, Ref<Object> screenEffect);
  // In the world, now, of a path that begins or ends with him.
  Vector3 PointAt(int64_t userId, const Object& end) const;

  // None when he has no avatar here.
  std::optional<int> PlaceOf(int64_t userId) const;

  Ref<slots::Room> room;
  Ref<GiftEffectSetting> effectSetting;
  std::vector<NamedPathManager> paths;
  // Where players have avatars: it is moved to the one in question, with the ends of paths below it.
  Ref<Object> ownPlace;

  BOOST_DESCRIBE_CLASS(GiftGivingEffectRenderer, (GiftRenderer), (), (),
                       (room, effectSetting, paths, ownPlace))
};

}  // namespace tidewheel::social

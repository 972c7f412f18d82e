#pragma once

#include "account/people/user_profile_entrance.h"
#include "engine/inject/injected.h"
#include "engine/lists/list_cell.h"
#include "social/broadcasts/broadcast_manager.h"

namespace tidewheel::social {

// A broadcast, wherever one is shown: its text in the player's language, whom it is of, and its video.
class BroadcastMessageView : public Component {
 public:
  void SetData(const SharedBroadcast& message);

  // How much more room than its template has the text needs, where that is so wide.
  float ExtraHeightFor(const BroadcastMessage& message, float width) const;

 private:
  std::string TextOf(const BroadcastMessage& message) const;

  Ref<account::UserProfileEntrance> profile;
  Ref<Text> text;  // stretched over it
  bool namesSender = false;
  Ref<Button> video;  // these two are missing on those of players
  Ref<Image> thumbnail;
  Injected<IBroadcastVideoPlayer> _videos;

  BOOST_DESCRIBE_CLASS(BroadcastMessageView, (Component), (), (),
                       (profile, text, namesSender, video, thumbnail, _videos))
};

// A row of the message box. What is in view there has been read.
class BroadcastMessageComponent : public ListCell<SharedBroadcast> {
 public:
  float HeightFor(const SharedBroadcast& message, float width) const override;
  void SetData(const SharedBroadcast& message) override;

 private:
  void Update() override;

  Ref<BroadcastMessageView> view;
  SharedBroadcast _message;

  BOOST_DESCRIBE_CLASS(BroadcastMessageComponent, (ListCell<SharedBroadcast>), (), (), (view))
};

// Lets each new broadcast pop up below it, while it is shown itself.
class NotifyContainerView : public Component {
 private:
  void Enabled() override;
  void Disabled() override { _listening.End(); }
  void Add(const SharedBroadcast& message);

  Ref<BroadcastMessageView> systemBroadcastNotifyTemplate,
      userBroadcastNotifyTemplate;  // each a Notification
  Injected<BroadcastManager> _manager;
  Subscription _listening;

  BOOST_DESCRIBE_CLASS(NotifyContainerView, (Component), (), (),
                       (systemBroadcastNotifyTemplate, userBroadcastNotifyTemplate, _manager))
};

}  // namespace tidewheel::social

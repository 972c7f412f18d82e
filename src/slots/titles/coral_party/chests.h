#pragma once

#include <optional>

#include "account/people/user_profile_entrance.h"
#include "engine/controls/touch/drag_support.h"
#include "engine/particles/particles.h"
#include "engine/tween/sequence.h"
#include "slots/titles/coral_party/key_box_game.h"

namespace tidewheel::coral_party {

// Shows one box: closed, or open with its owner and his bet. Beside it is a Canvas, by which it can be drawn
// over the wheel.
class Chest : public Component {
 public:
  Event<KeyInfo> OnUnlock;

  int Index() const { return index; }
  bool IsOpen() const { return _isOpen; }
  // None before the first sync, and when the room has lost it.
  const std::optional<BoxInfo>& Box() const { return _box; }

  // What it shows already isn't shown anew.
  void Sync(const std::optional<BoxInfo>& box);
  // Closed and without an owner, whatever its box says.
  void Reset();
  TweenSequence RenderBoost(int boost);

 private:
  int index = 0;
  Ref<account::UserProfileEntrance> userProfileEntrance;
  Ref<Text> bet;
  Ref<Object> close, open, mine;
  Ref<Particles> boostBlink;
  Injected<account::CurrentUserInfo> _currentUser;
  std::optional<BoxInfo> _box;
  bool _isOpen = false;

  BOOST_DESCRIBE_CLASS(Chest, (Component), (), (),
                       (index, userProfileEntrance, bet, close, open, mine, boostBlink, _currentUser))
};

// Beside a Chest: takes a key while that has a box and is closed.
class NewUnderseaKeyDropSupport : public Component, public IDropTarget<KeyInfo> {
 public:
  bool CanReceiveDrop(const KeyInfo& key) override;
  void Drop(const KeyInfo& key) override;
  void DropCanceled(const KeyInfo& key) override;

 private:
  Ref<Object> dropIndicator;  // may be missing

  BOOST_DESCRIBE_CLASS(NewUnderseaKeyDropSupport, (Component), (), (), (dropIndicator))
};

// A chest that a round of the bonus has picked.
struct PickedChest {
  int index = 0, boost = 0, sector = 0;
};

// All chests: they follow the room's boxes, and have their part in its bonus.
class NewUnderseaChestsController : public Component {
 public:
  Chest* Find(int index) const;
  bool HasAnchor(int sector) const { return sector < std::ssize(chestsAnchors); }

  // From now until Reset, open chests stay as they are: the server has freed their boxes long before the
  // show is over.
  void KeepOpenChests() { _isKeeping = true; }
  // These are for chests and sectors that are there.
  TweenSequence MoveChestsTo(const std::vector<PickedChest>& picked, double seconds);
  TweenSequence RenderBoosts(const std::vector<PickedChest>& picked);
  TweenSequence MoveChestsToOriginalPosition(const std::vector<PickedChest>& picked, double seconds);
  // All are at home and closed, but for those whose boxes have changed meanwhile.
  void Reset();

 private:
  void Created() override;
  void Show(int index, const std::optional<BoxInfo>& box);

  std::vector<Ref<Chest>> chests;
  std::vector<Vector3> chestsAnchors;  // in the world, by the wheel's sectors
  Injected<KeyBoxGameManager> _keyBoxGameManager;
  std::map<int, Vector3> _homes;
  bool _isKeeping = false;
  std::map<int, std::optional<BoxInfo>> _putOff;

  BOOST_DESCRIBE_CLASS(NewUnderseaChestsController, (Component), (), (),
                       (chests, chestsAnchors, _keyBoxGameManager))
};

}  // namespace tidewheel::coral_party

#pragma once

#include "net/events/event_handle_method_map.h"
#include "table/cards/hand.h"
#include "table/squeeze/squeezable_card.h"

namespace tidewheel::table {

// Lays large copies of a hand's cards over the table, for the player to squeeze or to watch. The real ones
// stay as they are.
class CardSqueezeController : public Component {
 public:
  enum class Mode { Active, Passive };

  void EndSqueeze();

 private:
  void Created() override;
  void StartSqueeze(const Json& event);
  void Add(const Card& card, Mode mode, float x);
  void Watch(const Json& event);
  void EndIfOpen();
  BaccaratHand& HandOf(const Json& event) const { return IsOfPlayerHand(event) ? *player : *banker; }

  Ref<BaccaratHand> banker, player;
  Ref<Object> activeSqueezableCardPref, passiveSqueezableCardPref;  // each has its card below it
  Ref<Object> shade;                                                // over the table meanwhile
  Injected<net::EventHandleMethodMap> _events;
  Json _told;  // what has begun the one under way
  std::vector<Ref<Object>> _shown;

  BOOST_DESCRIBE_CLASS(CardSqueezeController, (Component), (), (),
                       (banker, player, activeSqueezableCardPref, passiveSqueezableCardPref, shade, _events))
};

}  // namespace tidewheel::table

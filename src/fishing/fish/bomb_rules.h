#pragma once

#include "engine/object/object.h"

// One of each stands in a sea that has such bombs.
namespace tidewheel::fishing {

// Ends each freeze when its time is over.
class FreezeBombRecover : public Component {
 public:
  static void Recover();

 private:
  void Created() override;
  Task<> RecoverLaterAsync();

  BOOST_DESCRIBE_CLASS(FreezeBombRecover, (Component), (), (), ())
};

// A same-type bomb with a FishEx_OddsMulti counts so many times, with all that it takes: against the kill,
// and in the win.
class Module_FishTypeBomb2 : public Component {
 private:
  void Started() override;

  BOOST_DESCRIBE_CLASS(Module_FishTypeBomb2, (Component), (), (), ())
};

}  // namespace tidewheel::fishing

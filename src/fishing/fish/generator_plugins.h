#pragma once

#include "fishing/game/spawn_tables.h"

// What bends the FishGenerator. These stand behind it in the scene.
namespace tidewheel::fishing {

// The tables for an arena of one size.
class FishGeneratConfig : public Component, public SpawnTables {
  BOOST_DESCRIBE_CLASS(FishGeneratConfig, (Component, SpawnTables), (), (), ())
};

// Gives it the tables of the machine's arena, if there are any for that.
class FishGeneratSetter : public Component {
 private:
  void Created() override;

  std::vector<Ref<FishGeneratConfig>> Configs;  // by ArenaType

  BOOST_DESCRIBE_CLASS(FishGeneratSetter, (Component), (), (), (Configs))
};

// The entrance of a big fish: it waits a while before it swims in, and few others come while it is there.
class ChangeFishGenerator : public Component {
 private:
  void Started() override;
  void Handle_FishInstance(Fish& fish);
  void Handle_FishClear(const Fish& fish);
  Task<> HoldBackAsync(Ref<Swimmer> swimmer);

  Ref<Fish> MyFish;
  float WaitTime = 5;
  int FishQuantity = 10;         // for each screen
  std::optional<int> _usualMax;  // while it is there

  BOOST_DESCRIBE_CLASS(ChangeFishGenerator, (Component), (), (), (MyFish, WaitTime, FishQuantity))
};

// During a freeze nothing swims, and nothing comes. Who stood before that, in a formation, stands afterwards.
class FishGeneratorPlugin_Freezebomb : public Component {
 private:
  void Created() override;
  void Freeze(bool isFrozen);

  std::vector<Ref<Swimmer>> _stopped;

  BOOST_DESCRIBE_CLASS(FishGeneratorPlugin_Freezebomb, (Component), (), (), ())
};

}  // namespace tidewheel::fishing

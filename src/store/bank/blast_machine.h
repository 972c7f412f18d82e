#pragma once

#include "account/money/current_user_balance.h"
#include "engine/ui/graphics/text.h"
#include "shell/resources/game_object_factory.h"
#include "store/bank/skip_button.h"

namespace tidewheel::store {

// The show in which too many coins become boxes. It goes by itself.
class BlastMachineV1 : public Component {
 public:
  static constexpr const char *prefab = "store/bank/blast_machine", *nameInLog = "blast machine";

  void Render(const account::RenderBlastMachineData& data);
  void Close() { GetObject().Destroy(); }

 private:
  Task<> CloseSoonAsync();

  Ref<SkipButton> skip;
  Ref<Text> coinText, boxText, addBoxText;
  Ref<Animator> animator;
  float animationDuration = 13, addCoinTime = 2, addBoxTime = 5;  // seconds, from the beginning

  BOOST_DESCRIBE_CLASS(BlastMachineV1, (Component), (), (),
                       (skip, coinText, boxText, addBoxText, animator, animationDuration, addCoinTime,
                        addBoxTime))
};

// Has the player's balance show its blasts so.
class BlastMachineRenderer : public IInitializable, public Scoped {
 public:
  BlastMachineRenderer(account::CurrentUserBalance& balance, shell::GameObjectFactory& objects)
      : _balance(balance), _objects(objects) {}

  void Initialize() override;
  // Ends when the window is gone.
  Task<> ShowBlastMachine(account::RenderBlastMachineData data);

 private:
  account::CurrentUserBalance& _balance;
  shell::GameObjectFactory& _objects;
};

}  // namespace tidewheel::store

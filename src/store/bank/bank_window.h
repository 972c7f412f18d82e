/*
 * Holds what one visit to the bank needs: the scene's parts, the timings, and the state of the two
 * courses it can take, refusal and play. A balance check starts the first and the service's call
 * the second, which cancels the first.
 */
#pragma once

#include "engine/inject/injected.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/game_object_factory.h"
#include "store/bank/bank_boxs.h"
#include "store/bank/bank_service.h"
#include "store/bank/skip_button.h"
#include "widgets/buttons/number_spinner.h"
#include "widgets/motion/marquee.h"

namespace tidewheel::store {

// The bank: the player says how many boxes he withdraws, the vault opens, and he picks them. Who has none, or
// coins enough, reads what others have withdrawn.
class BankWindowV1 : public Component {
 public:
  static constexpr const char* prefab = "store/bank/window";

 private:
  void Started() override;
  void CheckAvailability(double delay);
  Task<> TurnAwayAsync(double delay);
  void Draw();
  Task<> PlayAsync(bool canBePlayed);
  Task<> OpenDoorAsync();
  Task<> PickAsync();

  Ref<Text> picksLeftText, boxText, coinText, gemText, unableHint;
  Ref<Button> drawButton, closeButton, backToLobbyButton;
  Ref<Object> inputPanel, withdrawGamePanel;
  Ref<BankBoxs> boxes;
  Ref<widgets::NumberSpinner> spinner;
  Ref<Animator> enterBankAnimator, openDoorAnimator;
  Ref<SkipButton> skipEntering, skipDoor;
  Ref<widgets::Marquee> records;
  // The most boxes for one withdrawal; the spinner's maximum is lower when he has fewer.
  int maxDrawValue = 3;
  // Both are plain waits that don't ask the animators whether they are done, so they have to
  // change together with the lengths of the animations.
  float enterBankDuration = 7.5f, waitDurationOpenDoor = 9.5f;  // seconds
  Injected<BankServiceV1> _service;
  Injected<account::CurrentUserBalance> _balance;
  Injected<shell::DialogWindow::Factory> _dialogs;

  // Kept as a field because CheckAvailability and PlayAsync both cancel it.
  Task<> _turningAway;
  bool _hasPlayed = false;

  // The refusal task and the played flag are left out of this list: they are state of the running
  // window, not parts or settings.
  BOOST_DESCRIBE_CLASS(BankWindowV1, (Component), (), (),
                       (picksLeftText, boxText, coinText, gemText, unableHint, drawButton, closeButton,
                        backToLobbyButton, inputPanel, withdrawGamePanel, boxes, spinner, enterBankAnimator,
                        openDoorAnimator, skipEntering, skipDoor, records, maxDrawValue, enterBankDuration,
                        waitDurationOpenDoor, _service, _balance, _dialogs))
};

}  // namespace tidewheel::store

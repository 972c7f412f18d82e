#pragma once

#include "account/current_user.h"
#include "engine/controls/slider.h"
#include "engine/inject/injected.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/lobby/games/game_info_data_source.h"
#include "shell/resources/game_object_factory.h"
#include "widgets/windows/close_able.h"

namespace tidewheel::store {

// Exchanges boxes for chips and back. What he gives is taken at once, and comes back unless the server does
// it; what he gets comes with the answer.
class BoxChipManager : public Scoped {
 public:
  BoxChipManager(account::CurrentUser& user, shell::DialogWindow::Factory& dialogs)
      : _user(user), _dialogs(dialogs) {}

  void ChangeBoxToChip(int64_t box, Handler<void()> onSucceeded);
  void ChangeChipToBox(int64_t chip, Handler<void()> onSucceeded);

 private:
  void Change(const char* api, const char* currency, int64_t amount, Handler<void()> onSucceeded);

  account::CurrentUser& _user;
  shell::DialogWindow::Factory& _dialogs;
};

// What can be exchanged of a balance.
struct BoxChipOffer {
  static constexpr int middle = 100;  // of the slider: to the right he buys chips, to the left boxes

  int64_t rate = 1000, maxChips = 100'000, minBoxes = 10;
  int64_t boxes = 0, chips = 0;

  bool HasAnything() const { return rate > 0 && (boxes > minBoxes || chips >= rate); }
  // How many boxes he gives at this place of the slider; below 0, how many he gets.
  int64_t BoxesAt(int place) const;
};

class BoxChipWindow : public Component {
 public:
  static constexpr const char* prefab = "store/bank/exchange";

 private:
  void Started() override;
  void Initialize();
  void Preview();
  void Exchange();
  int64_t ChosenBoxes() const { return _offer.BoxesAt(static_cast<int>(slider->GetValue())); }

  Ref<Text> boxText, chipText, notifyText, helpText;
  Ref<Slider> slider;
  Ref<Button> exchangeButton, helpButton;
  Ref<Object> helpPanel;
  Injected<BoxChipManager> _manager;
  Injected<account::CurrentUserBalance> _balance;
  Injected<shell::DialogWindow::Factory> _dialogs;
  Injected<shell::GameInfoDataSource> _games;

  BoxChipOffer _offer;

  BOOST_DESCRIBE_CLASS(BoxChipWindow, (Component), (), (),
                       (boxText, chipText, notifyText, helpText, slider, exchangeButton, helpButton,
                        helpPanel, _manager, _balance, _dialogs, _games))
};

}  // namespace tidewheel::store

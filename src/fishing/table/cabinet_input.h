#pragma once

#include "engine/object/object.h"
#include "fishing/table/key_tables.h"

namespace tidewheel::fishing {

class Player;

// Makes EvtInputKey of the keys of the control board and the keyboard, hands that to the seats, and credits
// coins. No key counts before the game has started. In the operator's menus, those of seats are only let go.
class CabinetInput : public Component {
 public:
  bool ReadsKeyboard() const { return KeyboardGivesCredit; }

  void Handle_ArcKeyEvent(int controller, cabinet::PelkCtrlIO_Key key, bool isDown);
  // Score and accounts are on the disk when the frame ends. Where no seat is, the nearest one gets the score.
  void Hanlde_ArcInsertCoin(uint32_t count, int controller);

 private:
  void Created() override;
  void Update() override;
  Task<> InsertAfterStartAsync(uint32_t count, int controller);
  void ReadKeyboard(std::span<const keys::OfKeyboard> table);
  void ReleaseKeys();
  void Act(const keys::OfKeyboard& key, int ownSeat, bool isDown);
  void GoToSeat(size_t seat);

  bool KeyboardGivesCredit = true;  // off where somebody could plug one in: then none is read

  int _keyboardSeat = 0;
  std::vector<std::pair<const keys::OfKeyboard*, int>> _held;  // and at which seat
  bool _isAutoFiring = false;

  BOOST_DESCRIBE_CLASS(CabinetInput, (Component), (), (), (KeyboardGivesCredit))
};

}  // namespace tidewheel::fishing

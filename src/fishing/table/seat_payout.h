#pragma once

#include "fishing/game/player.h"

namespace tidewheel::fishing {

// Beside a seat: pays its score out at the press of OutBounty, or its won score as soon as there is any, as
// the machine is set. One coin or ticket at a time; each is booked and saved when the board says that it is
// out.
class SeatPayout : public Component {
 public:
  // Neither does anything on a machine that is set to the other, or while a piece is being paid.
  void OutBountyButtom();
  void OutBountyImm();

 private:
  struct Piece {
    bool isTicket;
    int64_t unit;  // the score that it costs
  };

  void Started() override;
  // None when that score isn't enough.
  static std::optional<Piece> PieceFor(int64_t score, bool isImmediate);
  Task<> PayScoreAsync(Piece piece);
  Task<> PayWonScoreAsync();
  Task<bool> OrderAsync(Piece piece);
  static void Book(Piece piece);
  void ShowHint(Piece piece, bool hasFailed);
  void HideHint();

  // Coins and tickets being paid, which remove themselves; then the errors of both.
  std::vector<Ref<Object>> Prefab_OutBountyHints;
  Ref<Player> _seat;
  Ref<Object> _hint;
  bool _isOutingBounty = false;

  BOOST_DESCRIBE_CLASS(SeatPayout, (Component), (), (), (Prefab_OutBountyHints))
};

// Beside a seat: writes its number and its score.
class CreditBoardView : public Component {
 private:
  void Started() override;

  Ref<Text> Text_Number;

  BOOST_DESCRIBE_CLASS(CreditBoardView, (Component), (), (), (Text_Number))
};

}  // namespace tidewheel::fishing

#pragma once

#include "cabinet/control/control_io.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

// Beside a seat: pays its score out at the press of OutBounty, or its won score as soon as there is any, as
// the machine is set. One coin or ticket at a time: no other is ordered until the board has paid that, has
// said that it is empty, or was away. Each is booked when it is out, however late that is; none is ordered
// while the disk refuses, for a power cut would give its score back. At the start, a won score that nothing
// pays out any more joins the score.
class SeatPayout : public Component {
 public:
  // Neither does anything on a machine that is set to the other, or while somebody waits for a piece.
  void OutBountyButtom();
  void OutBountyImm();

 private:
  struct Piece {
    bool isTicket;
    int64_t unit;  // the score that it costs
    bool isWon;    // of the won score
  };

  void Started() override;
  void ListenToBoard(cabinet::IPelkControlIO& board);
  // None when the seat hasn't enough.
  std::optional<Piece> PieceFor(bool isWon) const;
  Task<> PayScoreAsync(Piece piece);
  Task<> PayWonScoreAsync();
  enum class Outcome { Paid, Late, Refused };
  Task<Outcome> PayPieceAsync(Piece piece);
  // Whether the disk lets it be ordered.
  Task<bool> OrderAsync(Piece piece);
  void EndOrder();
  void Handle_PieceOut(bool isTicket);
  void Take(Piece piece);
  static void Book(bool isTicket);
  void ShowHint(Piece piece, bool hasFailed);
  void HideHint();

  // Coins and tickets being paid, which remove themselves; then the errors of both.
  std::vector<Ref<Object>> Prefab_OutBountyHints;
  Ref<Player> _seat;
  Ref<Object> _hint;
  std::optional<Piece> _ordered;
  int _piecesOut = 0;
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

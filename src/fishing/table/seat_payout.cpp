#include "fishing/table/seat_payout.h"

#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "fishing/effects/small_effects.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {
namespace {

constexpr double echoTimeOut = 10, pauseBeforeRetry = 30;
constexpr float errorHintSeconds = 5;
constexpr Vector3 LocalOutBountyHint{192, 26.88f, 0};

PersistentData<int64_t>& WonScoreOf(const Player& seat) {
  return Game().BSSetting().Dat_PlayersScoreWon[seat.Idx];
}

// The score that the next coin or ticket costs this seat.
int64_t PriceFor(const Player& seat, bool isTicket) {
  const BackStageSetting& setting = Game().BSSetting();
  return isTicket ? setting.TicketPriceAt(seat.Idx) : setting.InsertCoinScoreRatio.Val();
}

}  // namespace

void SeatPayout::Started() {
  _seat = GetObject().GetNeeded<Player>();
  auto onKey = [this](int seat, YorInputKey key, bool isDown) {
    if (seat == _seat->Idx && key == YorInputKey::OutBounty && isDown) OutBountyButtom();
  };
  Game().EvtInputKey.Subscribe(onKey).EndWith(*this);
  auto onWin = [this](Player& seat, int64_t) {
    if (_seat == &seat) OutBountyImm();
  };
  Game().EvtPlayerWonScoreChanged.Subscribe(onWin).EndWith(*this);
  if (Game().ArcIO) ListenToBoard(*Game().ArcIO);

  const int64_t won = WonScoreOf(*_seat).Val();
  if (won > 0 && !Game().BSSetting().PaysAtOnce()) {
    _seat->WonScore(-won);
    _seat->ChangeScore(won);
    Game().BSSetting().SaveThisFrame();
  }
  OutBountyImm();
}

void SeatPayout::ListenToBoard(cabinet::IPelkControlIO& board) {
  auto atOwn = [this](Event<int>& event, auto handler) {
    event
        .Subscribe([this, handler](int controller) {
          if (controller == _seat->CtrllerIdx) handler();
        })
        .EndWith(*this);
  };
  atOwn(board.EvtOutCoinReflect, [this] { Handle_PieceOut(false); });
  atOwn(board.EvtOutTicketReflect, [this] { Handle_PieceOut(true); });
  for (Event<int>* lack : {&board.EvtLackCoin, &board.EvtLackTicket}) atOwn(*lack, [this] { EndOrder(); });
  auto changed = [this](int chained, bool) {
    if (chained == cabinet::IPelkControlIO::BoardOf(_seat->CtrllerIdx)) EndOrder();
  };
  board.EvtCtrlBoardStateChanged.Subscribe(changed).EndWith(*this);
  board.EvtClosed.Subscribe([this] { EndOrder(); }).EndWith(*this);
}

std::optional<SeatPayout::Piece> SeatPayout::PieceFor(bool isWon) const {
  using enum OutBountyType;
  const OutBountyType kind = Game().BSSetting().OutBountyType_.Val();
  const bool isCoin = kind == (isWon ? OutCoinImmediate : OutCoinButtom);
  const bool isTicket = kind == (isWon ? OutTicketImmediate : OutTicketButtom);
  const int64_t score = isWon ? WonScoreOf(*_seat).Val() : _seat->Score();
  if ((!isCoin && !isTicket) || score < 1) return {};

  const int64_t unit = PriceFor(*_seat, isTicket);
  if (unit < 1)
    LogError("SeatPayout", "nothing is paid out: by the machine's ratios a piece would cost no score");
  if (unit < 1 || score < unit) return {};
  return Piece{isTicket, unit, isWon};
}

void SeatPayout::OutBountyButtom() {
  if (_isOutingBounty) return;
  if (auto piece = PieceFor(false)) PayScoreAsync(*piece).Forget();
}

void SeatPayout::OutBountyImm() {
  if (!_isOutingBounty) PayWonScoreAsync().Forget();
}

Task<> SeatPayout::PayScoreAsync(Piece piece) {
  if (!_hint) ShowHint(piece, false);
  _isOutingBounty = true;
  const Outcome outcome = co_await PayPieceAsync(piece);
  _isOutingBounty = false;
  if (outcome == Outcome::Refused) HideHint();
  if (outcome != Outcome::Late) co_return;
  ShowHint(piece, true);
  _hint->Add<Ef_DestroyDelay>().delay = errorHintSeconds;
}

Task<> SeatPayout::PayWonScoreAsync() {
  _isOutingBounty = true;
  while (const std::optional<Piece> piece = PieceFor(true)) {
    const Outcome outcome = co_await PayPieceAsync(*piece);
    if (outcome == Outcome::Late) {
      ShowHint(*piece, true);
    } else {
      HideHint();
    }
    if (outcome != Outcome::Paid) co_await Seconds(pauseBeforeRetry);
  }
  HideHint();
  _isOutingBounty = false;
}

Task<SeatPayout::Outcome> SeatPayout::PayPieceAsync(Piece piece) {
  const int before = _piecesOut;
  if (!_ordered && !co_await OrderAsync(piece)) co_return Outcome::Refused;
  const double deadline = Time::Now() + echoTimeOut;
  co_await Until([&] { return _piecesOut != before || Time::Now() > deadline; });
  co_return _piecesOut != before ? Outcome::Paid : Outcome::Late;
}

Task<bool> SeatPayout::OrderAsync(Piece piece) {
  const Ref<cabinet::IPelkControlIO> board = Game().ArcIO;
  if (!board || !board->IsOpen()) co_return true;  // it would be forgotten
  _ordered = piece;
  if (!piece.isWon) _seat->ScoreChangeLowest = piece.unit;  // no shot spends what is being paid
  if (!co_await Game().BSSetting().SaveThisFrameAsync()) {
    EndOrder();
    co_return false;
  }
  if (_ordered)
    piece.isTicket ? board->OutTicket(1, _seat->CtrllerIdx) : board->OutCoin(1, _seat->CtrllerIdx);
  co_return true;
}

void SeatPayout::EndOrder() {
  _ordered.reset();
  _seat->ScoreChangeLowest = 0;
}

// Also one that nobody waits for any more: it is out, whatever had been thought of its order.
void SeatPayout::Handle_PieceOut(bool isTicket) {
  BackStageSetting& setting = Game().BSSetting();
  Piece piece{isTicket, PriceFor(*_seat, isTicket), setting.PaysAtOnce()};
  if (_ordered && _ordered->isTicket == isTicket) {
    piece = *_ordered;
    EndOrder();
  }
  ++_piecesOut;
  Book(isTicket);
  if (isTicket) {
    auto& place = setting.Dat_PlayersTickets[_seat->Idx];
    place.SetVal((place.Val() + 1) % std::max<int64_t>(setting.CoinTicketRatio_Ticket.Val(), 1));
  }
  Take(piece);
  setting.SaveThisFrame();
}

// From the score that the piece is of, and what that lacks from the other.
void SeatPayout::Take(Piece piece) {
  int64_t owed = piece.unit;
  for (const bool isWon : {piece.isWon, !piece.isWon}) {
    const int64_t has = isWon ? WonScoreOf(*_seat).Val() : _seat->FreeScore();
    const int64_t taken = std::clamp<int64_t>(has, 0, owed);
    if (taken == 0) continue;
    owed -= taken;
    isWon ? _seat->WonScore(-taken) : void(_seat->ChangeScore(-taken));
  }
  if (owed > 0) LogError(LogName(), "a piece was paid out, and the seat lacks {} of its score", owed);
}

void SeatPayout::Book(bool isTicket) {
  BackStageSetting& setting = Game().BSSetting();
  if (!isTicket) {
    setting.His_CoinOut.Add(1);
    return setting.AddGain(-1);
  }
  setting.His_TicketOut.Add(1);
  const int64_t fragment = setting.TicketOutFragment.Val() + 1;
  const int64_t group = std::max<int64_t>(setting.CoinTicketRatio_Ticket.Val(), 1);
  setting.TicketOutFragment.SetVal(fragment % group);
  setting.AddGain(-(fragment / group) * setting.CoinTicketRatio_Coin.Val());
}

void SeatPayout::ShowHint(Piece piece, bool hasFailed) {
  HideHint();
  _hint = World::Get().Copy(*Prefab_OutBountyHints.at(2 * hasFailed + piece.isTicket), &GetObject());
  _hint->SetLocalPosition(LocalOutBountyHint);
}

void SeatPayout::HideHint() {
  if (_hint) std::exchange(_hint, nullptr)->Destroy();
}

void CreditBoardView::Started() {
  Player& own = GetObject().GetNeeded<Player>();
  auto show = [&own](Player& seat, int64_t score, int64_t) {
    if (&seat == &own) own.Text_Score->SetText(std::to_string(score));
  };
  Game().EvtPlayerScoreChanged.Subscribe(show).EndWith(*this);
  show(own, own.Score(), 0);
  Text_Number->SetText(std::to_string(own.Idx + 1));
}

}  // namespace tidewheel::fishing

#include "fishing/table/seat_payout.h"

#include "core/scene/scene_objects.h"
#include "engine/task/waits.h"
#include "fishing/effects/small_effects.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {
namespace {

constexpr double echoTimeOut = 10, pauseBeforeRetry = 30;
constexpr float errorHintSeconds = 5;
constexpr Vector3 LocalOutBountyHint{192, 26.88f, 0};

int64_t WonScoreOf(const Player& seat) { return Game().BSSetting().Dat_PlayersScoreWon[seat.Idx].Val(); }

}  // namespace

void SeatPayout::Started() {
  _seat = core::GetNeeded<Player>(GetObject());
  auto onKey = [this](int seat, YorInputKey key, bool isDown) {
    if (seat == _seat->Idx && key == YorInputKey::OutBounty && isDown) OutBountyButtom();
  };
  Game().EvtInputKey.Subscribe(onKey).EndWith(*this);
  auto onWin = [this](Player& seat, int64_t) {
    if (_seat == &seat) OutBountyImm();
  };
  Game().EvtPlayerWonScoreChanged.Subscribe(onWin).EndWith(*this);
  OutBountyImm();
}

std::optional<SeatPayout::Piece> SeatPayout::PieceFor(int64_t score, bool isImmediate) {
  using enum OutBountyType;
  const BackStageSetting& setting = Game().BSSetting();
  const OutBountyType kind = setting.OutBountyType_.Val();
  const bool isCoin = kind == (isImmediate ? OutCoinImmediate : OutCoinButtom);
  const bool isTicket = kind == (isImmediate ? OutTicketImmediate : OutTicketButtom);
  if ((!isCoin && !isTicket) || score < 1) return {};

  int64_t unit = setting.InsertCoinScoreRatio.Val();
  if (isTicket) {
    const auto coins = static_cast<float>(setting.CoinTicketRatio_Coin.Val());
    const auto tickets = static_cast<float>(setting.CoinTicketRatio_Ticket.Val());
    unit = tickets > 0 ? static_cast<int64_t>(static_cast<float>(unit) * coins / tickets) : 0;
  }
  if (unit < 1)
    LogError("SeatPayout", "nothing is paid out: by the machine's ratios a piece would cost no score");
  if (unit < 1 || score < unit) return {};
  return Piece{isTicket, unit};
}

void SeatPayout::OutBountyButtom() {
  if (_isOutingBounty) return;
  if (auto piece = PieceFor(_seat->Score(), false)) PayScoreAsync(*piece).Forget();
}

void SeatPayout::OutBountyImm() {
  if (!_isOutingBounty) PayWonScoreAsync().Forget();
}

Task<> SeatPayout::PayScoreAsync(Piece piece) {
  if (!_hint) ShowHint(piece, false);
  _isOutingBounty = true;
  _seat->ScoreChangeLowest = piece.unit;  // no shot spends what is being paid
  const bool isPaid = co_await OrderAsync(piece);
  _seat->ScoreChangeLowest = 0;
  _isOutingBounty = false;
  if (!isPaid) {
    ShowHint(piece, true);
    _hint->Add<Ef_DestroyDelay>().delay = errorHintSeconds;
    co_return;
  }
  Book(piece);
  _seat->ChangeScore(-piece.unit);
  PersistentStore().Save();
}

Task<> SeatPayout::PayWonScoreAsync() {
  _isOutingBounty = true;
  while (const std::optional<Piece> piece = PieceFor(WonScoreOf(*_seat), true)) {
    const bool isPaid = co_await OrderAsync(*piece);
    if (!isPaid) {
      ShowHint(*piece, true);
      co_await Seconds(pauseBeforeRetry);
      continue;
    }
    Book(*piece);
    if (WonScoreOf(*_seat) >= piece->unit) {
      _seat->WonScore(-piece->unit);
    } else {
      LogError(LogName(), "a piece was paid out, but its won score is gone");
    }
    PersistentStore().Save();
    HideHint();
  }
  _isOutingBounty = false;
}

// Whether the echo came in time.
Task<bool> SeatPayout::OrderAsync(Piece piece) {
  bool isOut = false;
  Subscription echo;
  if (cabinet::IPelkControlIO* board = Game().ArcIO.Get()) {
    echo = (piece.isTicket ? board->EvtOutTicketReflect : board->EvtOutCoinReflect).Subscribe([&](int at) {
      isOut |= at == _seat->CtrllerIdx;
    });
    piece.isTicket ? board->OutTicket(1, _seat->CtrllerIdx) : board->OutCoin(1, _seat->CtrllerIdx);
  }
  const double deadline = Time::Now() + echoTimeOut;
  co_await Until([&] { return isOut || Time::Now() > deadline; });
  co_return isOut;
}

void SeatPayout::Book(Piece piece) {
  BackStageSetting& setting = Game().BSSetting();
  if (!piece.isTicket) {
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
  Player& own = core::GetNeeded<Player>(GetObject());
  auto show = [&own](Player& seat, int64_t score, int64_t) {
    if (&seat == &own) own.Text_Score->SetText(std::to_string(score));
  };
  Game().EvtPlayerScoreChanged.Subscribe(show).EndWith(*this);
  show(own, own.Score(), 0);
  Text_Number->SetText(std::to_string(own.Idx + 1));
}

}  // namespace tidewheel::fishing

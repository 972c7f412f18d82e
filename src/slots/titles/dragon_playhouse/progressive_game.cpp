/*
 * Runs a pick game on a board of sigils. The render node chooses the board by a symbol of the
 * result, switches it on and waits for it. The board then loops: it takes a tap or lets time run
 * out, asks _pick what the sigil holds, flips it and rolls the title. When the picks are used up,
 * the remaining sigils are turned over in grey.
 */
#include "slots/titles/dragon_playhouse/progressive_game.h"

#include <cmath>

#include "core/data/json_fields.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::dragon_playhouse {

void Sigil::Created() {
  GetButton()->Clicked().Subscribe([] { FireAudioEventSafely("sigil_clicked"); }).EndWith(*this);
}

void Sigil::Reset() {
  GetButton()->SetInteractable(false);
  // Leaves just the normal face on, whichever one the last game showed.
  for (const Ref<Image>& face : {normalBg, creditBg, jackpotBg})
    face->GetObject().SetActive(face == normalBg);
  text->GetObject().SetActive(false);
  text->SetText("");
}

Task<> Sigil::Flip(Json winningData, bool rest) {
  const double pace = shinning->GetDuration();
  shinning->Play();
  FireAudioEventSafely("sigil_shinning");
  // The faces change halfway through the shine.
  co_await Seconds(pace / 2);

  // Any type other than "credit" gets the jackpot face.
  Object& face = (winningData["type"].Text() == "credit" ? creditBg : jackpotBg)->GetObject();
  normalBg->GetObject().SetActive(false);
  face.SetActive(true);
  for (Graphic* each : face.GetAllInChildren<Graphic>()) each->SetGrey(rest);
  const int64_t win = _stakes->GetRealWinFromPays(core::GetDouble(winningData, "win", 0));
  text->SetText(ShortAmountAsSprites(win, "0123456789KMBTPE万亿萬億."));
  text->SetGrey(rest);
  text->GetObject().SetActive(true);

  // Copied only after the text is set, so the echo carries the same amount. It grows, fades and
  // destroys itself in two thirds of the pace, before the wait below is over.
  const Ref<Graphic> echo = &World::Get().Copy(*text, &GetObject());
  MakeSequence()
      .Append(TweenAlpha(echo, 0.5f, pace * 2 / 3))
      .Join(TweenScale(&echo->GetObject(), Vector3(2, 2, 2), pace * 2 / 3))
      .OnComplete({*this, [echo] { echo->GetObject().Destroy(); }});
  co_await Seconds(pace + 0.5);
}

Task<> ProgressiveGame::Render(Json data) {
  // A game still running on this board is stopped first, so that two never flip the same sigils.
  _play.Cancel();
  return _play = PlayAsync(std::move(data));
}

Task<> ProgressiveGame::PlayAsync(Json data) {
  constexpr double patience = 10;  // whole seconds, counted from the first pick on
  _pick.Begin(data["pick"], sigils.size());
  for (const Ref<Sigil>& each : sigils) each->Reset();
  auto announce = [this] {
    // After one of three picks it reads "Pick 2~3".
    return RollToAsync(fmt::format("Pick {}~{}", _pick.TakenCount() + 1, _pick.Steps().size()));
  };
  co_await Seconds(7);
  co_await announce();

  // Taken after the opening wait and the first title, so these don't use up the player's time.
  const double began = Time::Now();
  for (double deadline = began + patience; !_pick.IsOver();) {
    // The deadline may pass during a flip, hence the floor of 0. After a time-out it isn't moved,
    // so the remaining picks follow without waiting for the player.
    const std::optional<size_t> tapped = co_await slots::TapOrTimeOutAsync(
        slots::ButtonsOf(sigils, _pick.Left()), std::max(0.0, deadline - Time::Now()));
    // A tap 3.7 s after the start counts as 3, so the next deadline is at 13 s.
    if (tapped) deadline = began + std::floor(Time::Now() - began) + patience;
    // The tap is an index into the sigils left, not a sigil's number: with 0, 2 and 5 left, tap 1
    // means sigil 2. It must be looked up before Take changes that list. A time-out takes the
    // first one left.
    const int sigil = _pick.Left()[tapped.value_or(0)];
    const Json shown = _pick.Take(sigil).value();
    co_await sigils[sigil]->Flip(shown, false);
    co_await RollToAsync(shown["type"].Text() == "credit" ? "CreditWin" : "Jackpot!");
    if (!_pick.IsOver()) co_await announce();
  }
  // These flips aren't awaited, so they run together during the pause below.
  for (const auto& [sigil, held] : _pick.Rest(data["rest"])) sigils[sigil]->Flip(held, true).Forget();
  co_await Seconds(3);
}

Task<> ProgressiveGame::RollToAsync(std::string title) {
  titleController->SetBackTitle(title);
  return titleController->RollOver();
}

slots::RenderTaskRef ProgressiveGameRenderNode::Render(slots::SingleSlots&, const Json& data) {
  if (data["progressive"].IsNone()) return nullptr;
  return Dispensable({*this, [this, data] { return RenderAsync(data); }});
}

Task<> ProgressiveGameRenderNode::RenderAsync(Json data) {
  co_await Seconds(1);
  FireAudioEventSafely("progressive_game_begin");
  const std::string symbol = data["result"][0][1].Text();
  // Both forms of a symbol count: "A2_0" and "A2_1" open the same board.
  auto is = [&](const std::string& beast) { return symbol == beast + "_0" || symbol == beast + "_1"; };
  const Ref<ProgressiveGame> board = is("A1")   ? _lionProgressiveGame
                                     : is("A2") ? _dragonProgressiveGame
                                     : is("A3") ? _wolfProgressiveGame
                                                : nullptr;
  // An unknown symbol is logged and ends the task normally, without a game.
  if (!board) co_return LogError("ProgressiveGameRenderNode", "No matched bonus game");
  board->GetObject().SetActive(true);
  co_await board->Render(data["progressive"]);
}

}  // namespace tidewheel::dragon_playhouse

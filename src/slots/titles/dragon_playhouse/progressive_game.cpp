#include "slots/titles/dragon_playhouse/progressive_game.h"

#include <cmath>

#include "core/data/json_fields.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::dragon_playhouse {

void Sigil::Created() {
  GetButton()->Clicked().Subscribe([] { FireAudioEvent("sigil_clicked"); }).EndWith(*this);
}

void Sigil::Reset() {
  for (const Ref<Image>& face : {normalBg, creditBg, jackpotBg})
    face->GetObject().SetActive(face == normalBg);
  text->GetObject().SetActive(false);
  text->SetText("");
}

Task<> Sigil::Flip(Json winningData, bool rest) {
  const double pace = shinning->GetDuration();
  shinning->Play();
  FireAudioEvent("sigil_shinning");
  co_await Seconds(pace / 2);

  Object& face = (winningData["type"].Text() == "credit" ? creditBg : jackpotBg)->GetObject();
  normalBg->GetObject().SetActive(false);
  face.SetActive(true);
  for (Graphic* each : face.GetAllInChildren<Graphic>()) each->SetGrey(rest);
  const int64_t win = _stakes->GetRealWinFromPays(core::GetDouble(winningData, "win", 0));
  text->SetText(ShortAmountAsSprites(win, "0123456789KMBTPE万亿萬億."));
  text->SetGrey(rest);
  text->GetObject().SetActive(true);

  const Ref<Graphic> echo = &World::Get().Copy(*text, &GetObject());
  MakeSequence()
      .Append(TweenAlpha(echo, 0.5f, pace * 2 / 3))
      .Join(TweenScale(&echo->GetObject(), Vector3(2, 2, 2), pace * 2 / 3))
      .OnComplete({*this, [echo] { echo->GetObject().Destroy(); }});
  co_await Seconds(pace + 0.5);
}

Task<> ProgressiveGame::Render(Json data) {
  _play.Cancel();
  return _play = PlayAsync(std::move(data));
}

Task<> ProgressiveGame::PlayAsync(Json data) {
  constexpr double patience = 10;  // whole seconds, counted from the first pick on
  _board.Begin(data);
  for (const Ref<Sigil>& each : _board.Left()) each->Reset();
  const size_t picks = data["pick"].Size();
  auto announce = [&] { return RollToAsync(fmt::format("Pick {}~{}", _board.PickedCount() + 1, picks)); };
  co_await Seconds(7);
  co_await announce();

  const double began = Time::Now();
  for (double deadline = began + patience; _board.PickedCount() < picks;) {
    const std::optional<size_t> tapped = co_await _board.TapAsync(std::max(0.0, deadline - Time::Now()));
    if (tapped) deadline = began + std::floor(Time::Now() - began) + patience;
    const auto picked = _board.Take(tapped.value_or(0));
    co_await picked.first->Flip(picked.second, false);
    co_await RollToAsync(picked.second["type"].Text() == "credit" ? "CreditWin" : "Jackpot!");
    if (_board.PickedCount() < picks) co_await announce();
  }
  for (const auto& [sigil, held] : _board.Rest()) sigil->Flip(held, true).Forget();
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
  FireAudioEvent("progressive_game_begin");
  const std::string symbol = data["result"][0][1].Text();
  auto is = [&](const std::string& beast) { return symbol == beast + "_0" || symbol == beast + "_1"; };
  const Ref<ProgressiveGame> board = is("A1")   ? _lionProgressiveGame
                                     : is("A2") ? _dragonProgressiveGame
                                     : is("A3") ? _wolfProgressiveGame
                                                : nullptr;
  if (!board) co_return LogError("ProgressiveGameRenderNode", "No matched bonus game");
  board->GetObject().SetActive(true);
  co_await board->Render(data["progressive"]);
}

}  // namespace tidewheel::dragon_playhouse

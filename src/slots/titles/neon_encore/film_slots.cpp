/*
 * Ties films to the spin: a new result first stops them all, and winning symbols or a bonus start
 * them again. A plain spin goes through its result, an optional second turn of some reels, the
 * bonus cells and the wins, in that order; a step that returns null has nothing to render. The
 * cover shown for the second turn is hidden by the handler that Created() subscribes to the end of
 * a spin.
 */
#include "slots/titles/neon_encore/film_slots.h"

#include <algorithm>

#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::neon_encore {

using namespace legacy;

void ZandrellesVideoPlayer::Play(std::string_view playerName) {
  auto found = std::ranges::find(_videoMaps, playerName, &VideoMap::Name);
  if (found != _videoMaps.end()) SetActive(found->VideoPlayer, true);
}

void ZandrellesVideoPlayer::Stop() {
  for (const VideoMap& each : _videoMaps) SetActive(each.VideoPlayer, false);
}

void ZandrellesSymbolVideoEffect::AddSteps(const TweenSequence& steps) {
  steps.Append({*this, [this] {
                  SetActive(_defaultObj, false);
                  SetActive(_effect, true);
                  SetActive(_effectObjs, true);
                }});
  // With images to fade this takes 1 s, without them 0.7 s; with no _effectObjs the films start at
  // once.
  if (!_effectObjs.empty()) {
    const TweenSequence fading = MakeSequence().Wait(0.7);
    for (const Ref<Image>& each : _fadeEffects) fading.Insert(0, TweenAlpha(Ref<Graphic>(each), 0.f, 1));
    steps.Append(fading);
  }
  steps.Append({*this, Showing(_videoPlayers)});
}

void ZandrellesSymbolVideoEffect::RenderRestore() {
  SetActive(_videoPlayers, false);
  SetActive(_effectObjs, false);
  // AddSteps() leaves these at alpha 0, so they have to come back for the next time.
  for (const Ref<Image>& each : _fadeEffects) TweenAlpha(Ref<Graphic>(each), 1.f, 0.5);
  SetActive(_defaultObj, true);
  SetActive(_effect, false);
}

void FilmSlots::RenderWinning(const Json& lines) {
  if (winningRenderType != WinningRenderType::SHINNING) {
    for (Symbol* each : GetSymbols(PositionsOf(lines))) {
      // A capital A anywhere in the name is enough to ask for a film.
      if (each->Name().find('A') != std::string::npos) _player->Play(each->Name());
    }
  }
  Slots::RenderWinning(lines);
}

RenderTaskRef FilmSlots::RenderResultWithoutFilms() {
  _player->Stop();
  return Next_RenderResult();
}

void ZandrellesSlots::Created() {
  FilmSlots::Created();
  onSpinFinished.Subscribe(*this, [this] { SetActive(_respinReelEffect, false); }).EndWith(*this);
}

Slots::Steps ZandrellesSlots::CreateSpinRenderTasks() {
  return {Step(&ZandrellesSlots::RenderResultWithoutFilms), Step(&ZandrellesSlots::RenderRespinOnce),
          Step(&ZandrellesSlots::RenderWinBonusGame), Step(&ZandrellesSlots::Next_RenderWin)};
}

RenderTaskRef ZandrellesSlots::RenderRespinOnce() {
  Layout result = ToLayout(Data()["respin"]);
  // A short list is filled up with empty reels, so there is one entry for each reel.
  result.resize(reels.size());
  if (std::ranges::all_of(result, [](const auto& reel) { return reel.empty(); })) return nullptr;
  return slots::render_task::Create({*this, [this, result] { return RespinAsync(result); }});
}

Task<> ZandrellesSlots::RespinAsync(Layout result) {
  SetActive(_respinReelEffect, true);
  co_await Seconds(1);
  Respin(result);
  co_await Seconds(0.1);
  // Taken once the reels turn again and before they have their result, so it stands for the end of
  // this turn.
  const Task<> finished = SpinFinishedTask();
  SetResult(result);
  co_await finished;
  co_await Seconds(0.8);
}

RenderTaskRef ZandrellesSlots::RenderWinBonusGame() {
  const Json cells = Data()["bonus_pos"];
  if (cells.IsNone()) return nullptr;
  // Starts when the step is made, ahead of the scatter sequence.
  _player->Play("S");
  return slots::render_task::Create(RenderScatter(cells).Wait(1));
}

}  // namespace tidewheel::neon_encore

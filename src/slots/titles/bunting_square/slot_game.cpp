/*
 * Sets up the objects of the game, slides the reels in while the player sits, and shows the
 * progress of the rounds as a bar with a head at its tip. Render moves that bar on by some rounds
 * with a tween, whereas Set jumps to a round. Both go through ValueOf and share _currentRound and
 * _move, so a new call takes over from a tween that still runs.
 */
#include "slots/titles/bunting_square/slot_game.h"

#include "engine/ui/show_tweens.h"

namespace tidewheel::bunting_square {
namespace {

constexpr float shownY = -98, hiddenY = -720;
constexpr double slideSeconds = 0.5, fillSeconds = 0.5;

}  // namespace

void VotingGameInstaller::Install(Container& scene) {
  // Both data sources take this queue, which is how changes of seats wait behind a bonus as votes
  // do.
  scene.Bind<net::EventQueue>();
  // This source and the next register for their events in their constructors, so they have to
  // exist before the first event and not just when a view asks for them.
  scene.Bind<VotingRoomDataSource>().As<slots::ISittingStatus>().AtStart();
  scene.Bind<VotingGameDataSource>().As<slots::ICollectedItems>().AtStart();
  scene.Bind<net::ActionCableGameClient>();
}

void VotingSlotGame::Started() {
  _roomDataSource->IsSitting()
      .Subscribe([this](bool isSitting) {
        _slide.ToY(slots->GetObject(), isSitting ? shownY : hiddenY, slideSeconds);
      })
      .EndWith(*this);
  slots::IsAtPlay(*_roomDataSource, &*_votingGameDataSource)
      .Subscribe([this](bool isAtPlay) { _areReelsReady.Set(isAtPlay); })
      .EndWith(*this);
}

float VotingSlotGameRoundIndicator::ValueOf(int round) const {
  // Rounds outside the list get its nearest end: with four entries, round 6 gives entry 3 and
  // round -1 gives entry 0. The list needs at least one entry.
  return roundProgressValue.at(std::clamp<int64_t>(round, 0, std::ssize(roundProgressValue) - 1));
}

void VotingSlotGameRoundIndicator::MoveHead(float value) {
  CanvasBox box = progressHead->GetBox();
  // With both anchors at the same x the head keeps its width, and its place is the same share of
  // the parent as the fill.
  box.anchorMin.x = box.anchorMax.x = value;
  progressHead->SetBox(box);
}

void VotingSlotGameRoundIndicator::Render(int delta) {
  _currentRound += delta;
  const float value = ValueOf(_currentRound);
  // The last entry counts as full: with four entries that is round 3.
  const bool isFull = _currentRound + 1 >= std::ssize(roundProgressValue);
  progressHead->SetActive(true);
  // Two tweens would both write the fill. The new one starts from the fill as it is shown, so a
  // bar caught halfway goes on from there without a jump.
  _move.Kill();
  _move = TweenValue<float>(
      *this, [this] { return progress->GetFillAmount(); },
      [this](float fill) {
        progress->SetFillAmount(fill);
        MoveHead(fill);
      },
      value, fillSeconds);
  if (isFull) _move.OnComplete({*this, [this] { progressHead->SetActive(false); }});
}

void VotingSlotGameRoundIndicator::Set(int round) {
  ShowAtOnce(round);
  progressHead->SetActive(round != 0);
}

void VotingSlotGameRoundIndicator::ShowAtOnce(int round) {
  // A tween left running would overwrite the value set below in the next frame.
  _move.Kill();
  _currentRound = round;
  progress->SetFillAmount(ValueOf(round));
  MoveHead(ValueOf(round));
}

}  // namespace tidewheel::bunting_square

/*
 * Puts a great win together as one sequence: title and board come in side by side, the sounds and
 * coins start once the board is in, and the end silences and hides it.
 */
#include "slots/titles/wavebreak_prince/super_win.h"

#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::wavebreak_prince {

TweenSequence ThirdPrinceSuperWin::Render(legacy::CountingPanel title, int64_t amount, float countSeconds,
                                          double coinInterval, std::vector<std::string> sounds) {
  constexpr float before = 0.2f, after = 5;  // seconds
  // A copy, so the times set here do not stay in the member.
  legacy::CountingPanel board = Board;
  board.count = countSeconds;
  // Both stay equally long: ShowMega counts for 4 s, so they stay for 9.
  title.stay = board.stay = countSeconds + after;
  const Ref<Object> show = &GetObject();
  auto begin = [sounds] {
    for (const std::string& each : sounds) core::Utils::AudioManager().PlaySound(each);
  };
  auto end = [sounds, show] {
    for (const std::string& each : sounds) core::Utils::AudioManager().StopPlay(each);
    legacy::SetActive(show, false);
  };
  return MakeSequence()
      .Append(legacy::Showing(show))
      .Wait(before)
      .Append(title.Show())
      .Join(board.Show(amount))
      .Append(end)
      .Insert(before + board.fadeIn, begin)
      .Insert(before + board.fadeIn, legacy::CoinSpringEffect(CoinSample, board.stay, coinInterval));
}

}  // namespace tidewheel::wavebreak_prince

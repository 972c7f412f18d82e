/*
 * Shows won amounts as sprites, and the letters that a wild replaces. The second frame chooses
 * between its two hints and leaves the writing to the first.
 */
#include "slots/titles/common/cells/win_frames.h"

#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/showing.h"

namespace tidewheel::legacy {

void WinningFrameController::Show(int64_t numbers) {
  _text->SetText(AmountAsSprites(core::ToThousandFormatString(std::max<int64_t>(numbers, 0))));
}

void RaduZuzurWinningFrameController::Show(int64_t numbers) {
  SetActive(_featureHint, numbers < 1);
  SetActive(_coinsHint, numbers >= 1);
  _text->GetObject().SetActive(numbers >= 1);
  // Below 1 the label keeps its old text, which is hidden by then.
  if (numbers >= 1) WinningFrameController::Show(numbers);
}

void ReplaceHintController::SetLetters(const std::vector<std::string>& letters) {
  // All go off first, so nothing stays from an earlier call, and an empty list shows none.
  SetActive(Objects{_j, _q, _k}, false);
  const std::map<std::string, Ref<Object>> hints{{"B1", _k}, {"B2", _q}, {"B3", _j}};
  for (const std::string& each : letters) {
    auto hint = hints.find(each);
    hint == hints.end() ? LogError("ReplaceHintController", "Invalid Letter") : SetActive(hint->second, true);
  }
}

}  // namespace tidewheel::legacy

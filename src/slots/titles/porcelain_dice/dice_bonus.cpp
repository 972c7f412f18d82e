/*
 * Plays rolls of dice whose faces the server has already decided, beside a table of prizes. Open
 * fills the table, ClickRollAsync waits for the button and sets the dice turning, and RenderRoll
 * stops them round by round, passing eights and dividends to the table. The lit row and the sum of
 * dividends add up over the rounds of one roll, until ResetGame clears them at the next click.
 */
#include "slots/titles/porcelain_dice/dice_bonus.h"

#include "core/data/json_fields.h"
#include "core/scene/running_number.h"
#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::porcelain_dice {

using legacy::FireAudioEventSafely;
using legacy::SetActive;

namespace {

constexpr double rolling = 1;  // seconds, before the dice show what has come

}  // namespace

void Dice::StartRoll() {
  _picture->SetSprite(_turning);
  _animator->Play("Roll");
  FireAudioEventSafely("dice_render");
}

// An unknown face is logged and leaves the turning picture, but the animation still comes to its
// stop.
void Dice::StopRoll(const std::string& face) {
  if (const auto found = _faces.find(face); found != _faces.end()) {
    _picture->SetSprite(found->second);
  } else {
    LogError("Dice", "there is no face \"{}\"", face);
  }
  _animator->CrossFade("Stop", 0.25);
}

void Dozur88BonusPayTable::SetPayTable(std::vector<int64_t> prizes) {
  _originalPayTable = std::move(prizes);
  // Makes one prize for each text, which ResetPayTable relies on when it indexes both. With 5
  // texts and 4 prizes the last row shows 0; prizes beyond the texts are dropped.
  _originalPayTable.resize(_payTableTexts.size());
  ResetPayTable();
}

void Dozur88BonusPayTable::SetRemainedTimes(int times) { _remainedTimes->SetText(std::to_string(times)); }

void Dozur88BonusPayTable::ResetPayTable() {
  for (size_t i = 0; i < _payTableTexts.size(); ++i)
    _payTableTexts[i]->SetText(core::ToThousandFormatString(_originalPayTable[i]));
  _currentDividend = 0;
  Light(-1);
}

TweenSequence Dozur88BonusPayTable::AddDividend(int64_t dividend) {
  // The goal is worked out from the original prize and the whole sum: with 1,000 in the last row,
  // dividends of 200 and 300 lead to 1,200 and then 1,500.
  _currentDividend += dividend;
  return core::TwThousandNumber(_payTableTexts.back(), _originalPayTable.back() + _currentDividend, 3);
}

Task<> Dozur88BonusPayTable::AddSymbolEight(int count) {
  for (int eight = 0; eight < count; ++eight) {
    co_await Seconds(1);
    // From -1 the first eight lights row 0, and later rounds go on from the row reached. With 5
    // masks, the fifth eight lights row 4 and further ones stay there.
    Light(std::min(_lit + 1, static_cast<int>(_onClickEffectMasks.size()) - 1));
    core::Utils::AudioManager().PlaySound("luo");
  }
  co_await Seconds(2);
}

// Lights one row and puts out the others. No row is -1, so that puts out all of them.
void Dozur88BonusPayTable::Light(int row) {
  _lit = row;
  for (int i = 0; i < std::ssize(_onClickEffectMasks); ++i) SetActive(_onClickEffectMasks[i], i == row);
}

void Dozur88BonusGame::Open(std::vector<int64_t> prizes, int rolls) {
  GetObject().SetActive(true);
  _rollStartButton->GetObject().SetActive(false);
  _payTable->SetPayTable(std::move(prizes));
  _payTable->SetRemainedTimes(rolls);
  ResetGame();
}

void Dozur88BonusGame::Close() { GetObject().SetActive(false); }

void Dozur88BonusGame::ResetGame() {
  for (const Ref<Dice>& each : _dices) each->ResetDice();
  SetActive(_dividendEffectObjects, false);
  _payTable->ResetPayTable();
}

Task<> Dozur88BonusGame::ClickRollAsync(int left) {
  _rollStartButton->GetObject().SetActive(true);
  co_await slots::TapOrTimeOutAsync({_rollStartButton});
  _rollStartButton->GetObject().SetActive(false);
  // Cleared only now, so the last roll stays to be seen until the player starts the next.
  ResetGame();
  for (size_t i = 0; i < _dices.size(); ++i) {
    // Of nine dice, 9 / 2 = 4 is the one that stays still.
    if (i != _dices.size() / 2) _dices[i]->StartRoll();
  }
  _payTable->SetRemainedTimes(left);
  co_await Seconds(rolling);
}

Dice* Dozur88BonusGame::DiceOf(const Json& pair) const {
  const int64_t index = core::ToLong(pair[0]);
  if (index >= 0 && index < std::ssize(_dices)) return _dices[index].Get();
  LogError("Dozur88BonusGame", "there is no die {}", index);
  return nullptr;
}

// In each further round those roll again that it names.
Task<> Dozur88BonusGame::RenderRoll(Json event) {
  const Json rounds = event["result"];
  for (size_t i = 0; i < rounds.Size(); ++i) {
    // In the first round the dice are already turning since ClickRollAsync, so they only have to
    // stop.
    if (i > 0) {
      for (const Json& each : rounds[i]["result"]) {
        if (Dice* dice = DiceOf(each)) dice->StartRoll();
      }
      co_await Seconds(rolling);
    }
    co_await RenderRound(rounds[i]);
  }
}

Task<> Dozur88BonusGame::RenderRound(Json round) {
  const slots::PutBack paid(*this, [this] { SetActive(_dividendEffectObjects, false); });
  int eights = 0;
  std::vector<Ref<Object>> paying;
  for (const Json& each : round["result"]) {
    Dice* dice = DiceOf(each);
    // A pair with an unknown die is skipped, and the rest of the round is still shown.
    if (!dice) continue;
    const std::string face = each[1].Text();
    dice->StopRoll(face);
    if (face == "E") ++eights;
    if (face == "D") paying.push_back(_dividendEffectObjects.at(core::ToLong(each[0])));
  }
  co_await Seconds(2);
  for (const Ref<Object>& each : paying) {
    SetActive(each, true);
    FireAudioEventSafely("bonus_up");
  }
  Tween growing;
  // The count is awaited only after the eights, so both go on side by side. One eight takes 1 + 2
  // seconds, as long as the count itself.
  if (const int64_t dividend = core::GetLongAttr(round, "dividend"))
    growing = _payTable->AddDividend(dividend);
  if (eights > 0) co_await _payTable->AddSymbolEight(eights);
  co_await growing;
  co_await Seconds(1);
}

}  // namespace tidewheel::porcelain_dice

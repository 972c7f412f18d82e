#pragma once

#include "engine/animate/animator.h"
#include "engine/controls/button.h"
#include "engine/tween/sequence.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

// Nine dice in place of the reels. The server tells what they show, and pays.
namespace tidewheel::porcelain_dice {

class Dice : public Component {
 public:
  void StartRoll();
  void StopRoll(const std::string& face);
  void ResetDice() { _animator->Play("Idle"); }

 private:
  Ref<Animator> _animator;  // it has the states "Idle", "Roll" and "Stop"
  Ref<Image> _picture;
  Sprite _turning;
  std::map<std::string, Sprite> _faces;

  BOOST_DESCRIBE_CLASS(Dice, (Component), (), (), (_animator, _picture, _turning, _faces))
};

// Each eight of a roll lights the next prize. What coins pay is added to the last one.
class Dozur88BonusPayTable : public Component {
 public:
  void SetPayTable(std::vector<int64_t> prizes);
  void SetRemainedTimes(int times);
  void ResetPayTable();
  TweenSequence AddDividend(int64_t dividend);
  Task<> AddSymbolEight(int count);

 private:
  void Light(int row);

  std::vector<Ref<Text>> _payTableTexts;
  std::vector<Ref<Object>> _onClickEffectMasks;  // seen while their row is lit
  Ref<Text> _remainedTimes;
  std::vector<int64_t> _originalPayTable;  // at the player's bet
  int64_t _currentDividend = 0;
  int _lit = -1;

  BOOST_DESCRIBE_CLASS(Dozur88BonusPayTable, (Component), (), (),
                       (_payTableTexts, _onClickEffectMasks, _remainedTimes))
};

class Dozur88BonusGame : public Component {
 public:
  void Open(std::vector<int64_t> prizes, int rolls);
  void Close();
  bool IsOpen() const { return GetObject().IsActive(); }

  // Waits for the player, and rolls all but the one in the middle. So many rolls are left after this one.
  Task<> ClickRollAsync(int left);
  Task<> RenderRoll(Json event);

 private:
  void ResetGame();
  Task<> RenderRound(Json round);
  Dice* DiceOf(const Json& pair) const;  // none, and logged, where there is no such one

  std::vector<Ref<Dice>> _dices;
  std::vector<Ref<Object>> _dividendEffectObjects;  // for each of them
  Ref<Dozur88BonusPayTable> _payTable;
  Ref<Button> _rollStartButton;

  BOOST_DESCRIBE_CLASS(Dozur88BonusGame, (Component), (), (),
                       (_dices, _dividendEffectObjects, _payTable, _rollStartButton))
};

}  // namespace tidewheel::porcelain_dice

#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "slots/framework/game_data_source.h"
#include "slots/titles/common/panels/counter_panels.h"
#include "slots/titles/common/wheels/looping_list.h"

namespace tidewheel::legacy {

struct WheelBonusCellData {
  std::string Type;  // "credit", "add_spins" or "collect_back"
  float Height = 0;
  int64_t Credit = 0;  // at the player's bet
  std::string Bg;
  int AddSpins = 0;
};

class WheelBonusCellView : public Component {
 public:
  void SetData(const WheelBonusCellData& data);
  // Covered, with its credit in the winners' colour; or as before.
  void SetIsWon(bool isWon);
  void PlayCreditAnimation();

 private:
  // By "bg"; for more spins, by that and their number: "plus_2". Another name has the picture "plain", or
  // "back" where it collects.
  std::map<std::string, Sprite> _spriteMap;
  Ref<Text> _credit;
  Ref<Image> _bg;
  Ref<Object> _bgCover;
  Color _normalColor, _winColor;

  BOOST_DESCRIBE_CLASS(WheelBonusCellView, (Component), (), (),
                       (_spriteMap, _credit, _bg, _bgCover, _normalColor, _winColor))
};

// A wheel of credits, of more spins, and of cells that collect those before them. It adds to the win meter.
class WheelBonusController : public LoopingList {
 public:
  // Lays out the event's "initial" cells at its "start", and announces the first three spins.
  void Render(const Json& wheelBonusData);
  // For a round with "index", "type" and "result": always forward from the spin before.
  TweenSequence Spin(const Json& roundData);
  // No cell looks won any more.
  void ResetCellViews();

 private:
  Object& MakeCell(RecyclingList& list, int index) override;
  int CalculateDataIndex(int index) const;
  void RenderResult(std::string_view type, const TweenSequence& steps, int dataIndex, int result);
  void Collect(int dataIndex);

  Ref<Object> _cellView;
  Ref<ZandrellesAddFreeSpinEffect> _introductionPanel, _spinTimeShowEffect;
  Ref<ZandrellesRemainTimesPanel> _remainTimes;
  float _duration = 10;  // seconds of a roll
  InjectedIfBound<slots::GameDataSource> _gameDataSource;

  std::vector<WheelBonusCellData> _cells;  // the list has them several times
  std::vector<int> _won;
  int _landed = 0;  // by the last spin, also while that is still to be shown
  bool _hasSpun = false;

  BOOST_DESCRIBE_CLASS(WheelBonusController, (LoopingList), (Render, Spin, ResetCellViews), (),
                       (_cellView, _introductionPanel, _spinTimeShowEffect, _remainTimes, _duration,
                        _gameDataSource))
};

}  // namespace tidewheel::legacy

#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "slots/framework/game_data_source.h"
#include "slots/titles/common/wheels/base_wheel_bonus_controller.h"

// The bonus at the water mill. Its wheel only shows what the server has drawn: the award comes with the
// events that follow.
namespace tidewheel::prairie_diamond {

struct PrairieDiamondWheelItem {
  std::string Type;   // "jackpot", "normal_free", or the name of a diamond
  int64_t Score = 0;  // at the player's bet
  int FreeTimes = 0;
};

class PrairieDiamondWheelItemView : public legacy::BaseWheelBonusItemView {
 public:
  void SetData(const PrairieDiamondWheelItem& item);
  Task<> RenderSelected() override;

 private:
  Ref<Object> _effect;
  // Each kind of cell has one of these three.
  Ref<Text> _freeTimes, _jackpot;
  Ref<Image> _diamondImg;
  std::map<std::string, Sprite> _spriteStringMap;  // by type

  BOOST_DESCRIBE_CLASS(PrairieDiamondWheelItemView, (legacy::BaseWheelBonusItemView), (), (),
                       (_effect, _freeTimes, _jackpot, _diamondImg, _spriteStringMap))
};

class PrairieDiamondWheelController : public legacy::BaseWheelBonusController {
 public:
  // The cells of the event's "initial_config".
  void Initial(const Json& event);
  // Waits for the player, 5 s at most, and lands where the event says. Where it has no such cell, it logs
  // that and stays.
  Task<> Render(Json event);

 private:
  Object& MakeCell(RecyclingList& list, int index) override;
  std::optional<int> CalculateDataIndex(const Json& event) const;
  Task<> WaitForStartAsync();
  Task<> Spin(int dataIndex);

  float _duration = 2;  // seconds of the first step
  int _emptyRollRounds = 10;
  float _scrollerOffset = 0.6f;
  std::vector<Ref<Object>> _cellView;  // for jackpots, diamonds and plain free spins
  Ref<Button> _button;
  Injected<slots::GameDataSource> _gameDataSource;
  std::vector<PrairieDiamondWheelItem> _items;

  BOOST_DESCRIBE_CLASS(PrairieDiamondWheelController, (legacy::BaseWheelBonusController), (), (),
                       (_duration, _emptyRollRounds, _scrollerOffset, _cellView, _button, _gameDataSource))
};

class PrairieDiamondBonusGame : public Component {
 public:
  // The window closes whatever becomes of the wheel.
  Task<> Render(Json event);

 private:
  Task<> PlayWheelAsync(Json event);

  Ref<Object> _window, _startBonusEffect, _endEffect;
  Ref<PrairieDiamondWheelController> _wheel;

  BOOST_DESCRIBE_CLASS(PrairieDiamondBonusGame, (Component), (), (),
                       (_window, _startBonusEffect, _endEffect, _wheel))
};

}  // namespace tidewheel::prairie_diamond

#pragma once

#include "engine/ui/graphics/text.h"
#include "shell/lobby/games/game_asset_provider.h"
#include "shell/lobby/games/group_jackpot_data_source.h"
#include "shell/lobby/nodes/node_view.h"
#include "shell/resources/res_manager.h"

namespace tidewheel::shell {

// What a game looks like from outside: its picture and its name in the player's language, on its background.
// Each part may be missing.
class GameMachineView : public NodeView {
 public:
  void SetName(const std::string& game) override;

 private:
  void Load(const Ref<Image>& image, const Sprite& placeholder, const std::string& key);

  Ref<Image> bg, machineImage;
  Ref<Image> introduction;  // hidden where the game has none
  Ref<Text> title;
  bool small = false;                        // the background for small places
  Sprite bgPlaceholder, machinePlaceholder;  // until they have come
  Injected<GameAssetProvider> _assets;
  Injected<ResManager> _resources;
  Subscription _title;

  BOOST_DESCRIBE_CLASS(GameMachineView, (NodeView), (), (),
                       (bg, machineImage, introduction, title, small, bgPlaceholder, machinePlaceholder,
                        _assets, _resources))
};

// The prize that climbs for a game or a group. Where there is none, it hides.
class GameEntranceJackpotView : public NodeView {
 public:
  void SetName(const std::string& name) override;

 private:
  void Created() override;
  void Enabled() override;
  void Disabled() override { _value.End(); }

  Ref<Object> counter;
  Ref<Text> text;
  Ref<Object> picture;      // may be none: makes room for the counter
  CanvasBox besideCounter;  // that is its box then
  Injected<GroupJackpotDataSource> _jackpots;
  std::string _name;
  CanvasBox _alone;
  Subscription _value;

  BOOST_DESCRIBE_CLASS(GameEntranceJackpotView, (NodeView), (), (),
                       (counter, text, picture, besideCounter, _jackpots))
};

// The games of a group side by side, each on a view of its own.
class GameEntranceGroupView : public NodeView {
 public:
  void SetName(const std::string& group) override;

 private:
  std::vector<Ref<Object>> gameNodeViews;
  Injected<GroupJackpotDataSource> _groups;

  BOOST_DESCRIBE_CLASS(GameEntranceGroupView, (NodeView), (), (), (gameNodeViews, _groups))
};

}  // namespace tidewheel::shell

#pragma once

#include "engine/ui/graphics/text.h"
#include "fishing/backstage/key_listener.h"
#include "fishing/table/cursor_location.h"

// Two views of the cabinet's accounts. Neither changes them.
namespace tidewheel::fishing {

// The page, which Confirm leaves.
class Bs_2CheckBill : public KeyListener {
 private:
  void Shown() override;
  void Pressed(YorInputKey key) override;
  void Released(YorInputKey key) override;

  Ref<CursorDimLocation> CursorLocal;
  std::vector<Ref<Text>> Text_ViewInfos;  // the three gains, four counts of coins, tickets, line and table

  BOOST_DESCRIBE_CLASS(Bs_2CheckBill, (KeyListener), (), (), (CursorLocal, Text_ViewInfos))
};

// One text that follows the figures, in the language of its start.
class GameDataViewer : public Component {
 public:
  bool IsOnlyViewNumber = false;

 private:
  static std::vector<std::string> DefaultFormats();
  void Started() override;
  void Update() override;

  Ref<Text> Text_Info;
  // By Language with labels, then the same without. {0} and {1} are the gains of all time and of this period,
  // {2} to {5} the coins scored up, scored down, put in and paid out, {6} the tickets.
  std::vector<std::string> ViewFormattedStrs = DefaultFormats();
  bool _isChinese = true;

  BOOST_DESCRIBE_CLASS(GameDataViewer, (Component), (IsOnlyViewNumber), (), (Text_Info, ViewFormattedStrs))
};

}  // namespace tidewheel::fishing

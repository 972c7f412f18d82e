#pragma once

#include <map>

#include "fishing/backstage/options.h"
#include "fishing/backstage/selection.h"

namespace tidewheel::fishing {

// How the game plays and pays. Its controls hold copies of the settings, which only the row Save stores;
// where the disk refuses them, the page stays, and so do the settings. It warns of tickets that would never
// be paid.
class ParameterPage : public KeyListener {
 public:
  // How far a bet goes up from this value, and down. Both ways lead through the same values.
  static int64_t GetChangeValR(int64_t bet);
  static int64_t GetChangeValL(int64_t bet) { return GetChangeValR(bet - 1); }

 protected:
  enum class Row {
    Difficulty,
    Ratio,
    Payout,
    Layout,
    BulletCross,
    BetStep,
    MinBet,
    MaxBet,
    Language,
    Defaults,
    Save,
    Leave
  };

  explicit ParameterPage(std::vector<Row> rows) : _rows(std::move(rows)) {}
  // What else follows from a changed setting, once that is stored.
  virtual void Stored(Row row) = 0;

 private:
  void Shown() override;
  void Hidden() override { _whileShown.Clear(); }
  void Update() override;
  void Pressed(YorInputKey key) override;
  void Released(YorInputKey key) override;

  template <class Visit>
  void ForEachParameter(Visit visit);
  Row CurrentRow() const { return _rows.at(_row.Index()); }
  void UpdateTexts();
  void ShowLayoutPicture();
  void MoveSelection(int step);
  void EditRatioNumber(Ctrl_OptionNum* number);
  void StartStepping(int direction);
  void StopStepping();
  void Confirm();
  bool Save();

  Selection::Places CursorLocals;  // by row; each is the object with all that its row shows
  // None for the rows that a page lacks. The two of the ratio have an Ef_RendererFlash.
  Ref<Ctrl_OptionText> Ctrl_GameDifficul, Ctrl_IsBulletCross, Ctrl_OutBountyType, Ctrl_GunLayouType,
      Ctrl_Language;
  Ref<Ctrl_OptionNum> Ctrl_CoinTicketRatio_Coin, Ctrl_CoinTicketRatio_Ticket;
  Ref<Ctrl_OptionNum> Ctrl_ScoreChangeVal, Ctrl_MaxScore, Ctrl_MinScore;
  std::vector<Ref<Object>> goGunLayoutSprs;  // a template for each layout
  Ref<Object> TsLocal_GunLayoutHint;
  Ref<Object> WorthlessTickets, NotSaved;  // what it warns of

  const std::vector<Row> _rows;
  Selection _row{CursorLocals};
  std::map<const OptionControl*, int64_t> _storedAtShowing;
  Ref<Ctrl_OptionNum> _ratioNumber;  // while it is edited, Up and Down go to the other one
  Ref<OptionControl> _stepping;
  Ref<Object> _layoutPicture;
  Subscriptions _whileShown;

  BOOST_DESCRIBE_CLASS(ParameterPage, (KeyListener), (), (),
                       (CursorLocals, Ctrl_GameDifficul, Ctrl_IsBulletCross, Ctrl_OutBountyType,
                        Ctrl_GunLayouType, Ctrl_Language, Ctrl_CoinTicketRatio_Coin,
                        Ctrl_CoinTicketRatio_Ticket, Ctrl_ScoreChangeVal, Ctrl_MaxScore, Ctrl_MinScore,
                        goGunLayoutSprs, TsLocal_GunLayoutHint, WorthlessTickets, NotSaved))
};

// With all rows. A new lowest or highest bet sets all guns to the lowest.
class Bs_0ParamSetting : public ParameterPage {
 public:
  Bs_0ParamSetting();

 private:
  void Stored(Row row) override;

  BOOST_DESCRIBE_CLASS(Bs_0ParamSetting, (ParameterPage), (), (), ())
};

// For a cabinet with one screen. The step of the bets is also the lowest bet.
class Bs_0ParamSettingSin : public ParameterPage {
 public:
  Bs_0ParamSettingSin();

 private:
  void Stored(Row row) override;

  BOOST_DESCRIBE_CLASS(Bs_0ParamSettingSin, (ParameterPage), (), (), ())
};

}  // namespace tidewheel::fishing

#pragma once

#include <optional>

#include "engine/base/log.h"
#include "engine/object/object.h"
#include "engine/stream/event.h"
#include "fishing/base/defines.h"
#include "fishing/base/persistent_data.h"

namespace tidewheel::fishing {

// The score that a ticket costs, by its place in a group that is worth so much. All of them together cost
// just that, the first ones a point more than the last. 0 when one would cost less than a point.
int64_t TicketPrice(int64_t scoreOfGroup, int64_t tickets, int64_t place);

// All that a machine keeps between runs: the operator's settings, its accounts, and what each seat has.
class BackStageSetting : public Component {
 public:
  // All that has changed goes to the disk at the end of this frame, however often that was asked for in it,
  // or as soon as the save before has ended. No frame waits for that. A disk that refuses is tried again each
  // second.
  void SaveThisFrame() { _saveAt = 0; }
  // Whether the disk took it. One that hangs counts as one that refuses, in each frame until it goes on.
  Event<bool> EvtSaved;
  // The same, for what may only be done when it has.
  Task<bool> SaveThisFrameAsync();
  // The same, holding the game up: whether all is on the disk when it returns.
  bool Save() const { return !_hangs && PersistentStore().Save(); }

  // At a machine's first run, stores the defaults; later, that of each choice that is none.
  void TryNewPersistentDatas();
  void FirstInitDatas();
  Language DefaultLanguage() const;
  // Puts this in the place of a number that can't be read any more, or is lower than it can be: a loss that
  // the staff hears of.
  template <class T>
  void Mend(PersistentData<T>& number, std::type_identity_t<T> otherwise = 0,
            std::type_identity_t<T> least = 0) {
    try {
      if (number.Val() >= least) return;
      LogError(LogName(), "{} holds {}", number.Key(), number.Val());
    } catch (const std::runtime_error& failure) {
      LogError(LogName(), "{}", failure.what());
    }
    number.SetVal(otherwise);
    HasForgotten.SetVal(true);
  }

  // The lowest gun score; never above the highest.
  int64_t GetScoreMin() const { return std::min(ScoreMin.Val(), ScoreMax.Val()); }
  // Books coins that have come in, or below 0 gone out, as gain of this period and of all.
  void AddGain(int64_t coins);
  void UpdateGainCurrentAndTotal() { His_GainTotal.SetVal(His_GainCurrent.Val() + His_GainPrevious.Val()); }
  // Whether what is won is paid by itself, and not at the press of a key.
  bool PaysAtOnce() const { return OutBountyType_.Val() > OutBountyType::OutTicketButtom; }
  // Of the next ticket of this seat.
  int64_t TicketPriceAt(int seat) const;
  // Books what was paid of groups by this ratio, to the nearest coin, for another one holds now.
  void EndTicketGroups(int64_t coins, int64_t tickets);

  // The scene's defaults.
  GameDifficult Def_GameDifficult = GameDifficult::Easy;
  int Def_CoinTicketRatio_Coin = 1, Def_CoinTicketRatio_Ticket = 10;
  int64_t Def_ScoreChangeValue = 10, Def_ScoreMax = 1000, Def_ScoreMin = 10;
  OutBountyType Def_OutBountyType = OutBountyType::OutCoinButtom;
  GunLayoutType Def_GunLayoutType = GunLayoutType::W10;
  bool Def_IsBulletCrossWhenScreenNet = false;
  int Def_InsertCoinScoreRatio = 10;
  ArenaType Def_ArenaType = ArenaType::Small;
  Language Def_LanguageUsing = Language::Cn;
  bool Def_StartsInPlayersLanguage = false;  // in place of that
  bool Def_ShowLanguage = true;
  int Digit_IdLine = 3, Digit_IdTable = 8;

  // Settings.
  PersistentData<GameDifficult> GameDifficult_{"GameDifficult_"};
  PersistentData<int64_t> CoinTicketRatio_Coin{"CoinTicketRatio_Coin"};
  PersistentData<int64_t> CoinTicketRatio_Ticket{"CoinTicketRatio_Ticket"};
  PersistentData<int64_t> ScoreChangeValue{"ScoreChangeValue"};  // the step of a gun score
  PersistentData<int64_t> ScoreMax{"ScoreMax"};
  PersistentData<int64_t> ScoreMin{"ScoreMin"};
  PersistentData<OutBountyType> OutBountyType_{"OutBountyType_"};
  PersistentData<GunLayoutType> GunLayoutType_{"GunLayoutType_"};
  PersistentData<bool> IsBulletCrossWhenScreenNet{"IsBulletCrossWhenScreenNet"};
  PersistentData<int> InsertCoinScoreRatio{"InsertCoinScoreRatio"};  // the score that a coin is worth
  PersistentData<ArenaType> ArenaType_{"ArenaType_"};
  PersistentData<Language> LaguageUsing{"LaguageUsing"};

  // Accounts, in coins and tickets.
  PersistentData<int64_t> His_GainTotal{"His_GainTotal"};
  PersistentData<int64_t> His_GainPrevious{"His_GainPrevious"};
  PersistentData<int64_t> His_GainCurrent{"His_GainCurrent"};
  PersistentData<int64_t> His_CoinUp{"His_CoinUp"};
  PersistentData<int64_t> His_CoinDown{"His_CoinDown"};
  PersistentData<int64_t> His_CoinInsert{"His_CoinInsert"};
  PersistentData<int64_t> His_CoinOut{"His_CoinOut"};
  PersistentData<int> His_TicketOut{"His_TicketOut"};
  PersistentData<int64_t> TicketOutFragment{"TicketOutFragment"};  // paid, but not yet booked as coins

  // Of the cabinet.
  PersistentData<int> Dat_GainAdjustIdx{"Dat_GainAdjustIdx"};
  PersistentData<int> Dat_IdLine{"Dat_IdLine"};
  PersistentData<int> Dat_IdTable{"Dat_IdTable"};
  PersistentData<std::string> Dat_IdLineOfConfig{"Dat_IdLineOfConfig"};  // as the file "config" last had them
  PersistentData<std::string> Dat_IdTableOfConfig{"Dat_IdTableOfConfig"};
  PersistentData<float> Dat_SoundVolum{"Dat_SoundVolum"};
  PersistentData<float> Dat_BGMVolum{"Dat_BGMVolum"};
  PersistentData<bool> Dat_GameShowLanguageSetup{"Dat_GameShowLanguageSetup"};
  // Some or all of this was lost with a damaged file, and no operator has been here since.
  PersistentData<bool> HasForgotten{"HasForgotten"};

  // Of the app.
  PlayersData<int64_t> Dat_BetUnit{"Dat_BetUnit"};      // when a shot was last paid by it
  PlayersData<int64_t> Dat_ShotPrice{"Dat_ShotPrice"};  // that the player has chosen, in money; 0 before

  // By seat, for as many as any layout has.
  using SeatScores = std::vector<PlayersData<int64_t>>;
  SeatScores Dat_PlayersScore = ForSeats("Dat_PlayersScore");
  SeatScores Dat_PlayersGunScore = ForSeats("Dat_PlayersGunScore");        // what a shot costs
  SeatScores Dat_PlayersScoreWon = ForSeats("Dat_PlayersScoreWon");        // waits to be paid out
  SeatScores Dat_PlayersBulletScore = ForSeats("Dat_PlayersBulletScore");  // in flight
  SeatScores Dat_PlayersTickets = ForSeats("Dat_PlayersTickets");          // paid of its last group

 private:
  static SeatScores ForSeats(const std::string& name) {
    return PlayersData<int64_t>::Numbered(name, Defines::MaxNumPlayer);
  }

  void EndOfFrame() override;
  Task<> SaveAsync();
  void MendNumbers();
  void MendChoices();

  PersistentData<bool> _resetSign{"ResetSign"};
  std::optional<double> _saveAt;
  Task<> _saving;
  int _saves = 0;
  size_t _backlog = 0;
  double _hasMovedAt = 0;
  bool _hangs = false;

  BOOST_DESCRIBE_CLASS(BackStageSetting, (Component),
                       (Def_GameDifficult, Def_CoinTicketRatio_Coin, Def_CoinTicketRatio_Ticket,
                        Def_ScoreChangeValue, Def_ScoreMax, Def_ScoreMin, Def_OutBountyType,
                        Def_GunLayoutType, Def_IsBulletCrossWhenScreenNet, Def_InsertCoinScoreRatio,
                        Def_ArenaType, Def_LanguageUsing, Def_StartsInPlayersLanguage, Def_ShowLanguage,
                        Digit_IdLine, Digit_IdTable),
                       (), ())
};

}  // namespace tidewheel::fishing

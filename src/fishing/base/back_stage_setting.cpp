/*
 * Gives the machine's stored settings, accounts and seat scores valid values, and brings changes
 * to the disk without holding up a frame. TryNewPersistentDatas either fills a store with defaults
 * or mends what it holds. Later, SaveThisFrame only notes that a save is due; EndOfFrame starts
 * it, one at a time, and watches for a disk that hangs. EvtSaved carries each outcome, and
 * SaveThisFrameAsync waits for the one that concerns it.
 */
#include "fishing/base/back_stage_setting.h"

#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/task/waits.h"
#include "fishing/base/game_odds.h"

namespace tidewheel::fishing {
namespace {

constexpr double longestWrite = 5;  // seconds

}  // namespace

int64_t TicketPrice(int64_t scoreOfGroup, int64_t tickets, int64_t place) {
  if (tickets < 1 || scoreOfGroup < tickets) return 0;
  // The remainder goes to the first places. With 10 points for 3 tickets, place 0 costs 3 + 1 = 4
  // and places 1 and 2 cost 3 each, 10 in all; place 3 begins the next group at 4.
  return scoreOfGroup / tickets + (place % tickets < scoreOfGroup % tickets);
}

void BackStageSetting::TryNewPersistentDatas() {
  SaveThisFrame();  // also what a disk refused until the game began anew
  if (_resetSign.Val()) {
    MendNumbers();
    return MendChoices();
  }
  // Without the sign, the machine is new or has lost its store. This must be settled before
  // FirstInitDatas, which reads HasForgotten.
  HasForgotten.SetVal(HasLostStore());
  FirstInitDatas();
  // Set last, so that a start that fails before this line is taken as a first one again.
  _resetSign.SetVal(true);
}

void BackStageSetting::MendNumbers() {
  Mend(InsertCoinScoreRatio, Def_InsertCoinScoreRatio, 1);
  Mend(CoinTicketRatio_Coin, Def_CoinTicketRatio_Coin, 1);
  Mend(CoinTicketRatio_Ticket, Def_CoinTicketRatio_Ticket, 1);
  Mend(ScoreChangeValue, Def_ScoreChangeValue, 1);
  Mend(ScoreMax, Def_ScoreMax, 1);
  Mend(ScoreMin, Def_ScoreMin, 1);
  // A gain may be below 0, so only one that can't be read is replaced.
  for (auto* gain : {&His_GainTotal, &His_GainPrevious, &His_GainCurrent}) Mend(*gain, 0, INT64_MIN);
  for (auto* account : {&His_CoinUp, &His_CoinDown, &His_CoinInsert, &His_CoinOut, &TicketOutFragment})
    Mend(*account);
  for (auto* price : {&Dat_BetUnit, &Dat_ShotPrice}) Mend(*price);
  for (auto* ofSeats :
       {&Dat_PlayersScore, &Dat_PlayersScoreWon, &Dat_PlayersBulletScore, &Dat_PlayersTickets}) {
    for (auto& each : *ofSeats) Mend(each);
  }
  for (auto& gunScore : Dat_PlayersGunScore) {
    // Set before Mend, so that a seat without a score isn't reported as a loss. GetScoreMin reads
    // ScoreMin and ScoreMax, which have to be mended by then.
    if (!PersistentStore().Has(gunScore.Key())) gunScore.SetVal(GetScoreMin());  // the player is new here
    Mend(gunScore, GetScoreMin(), 1);
  }
}

void BackStageSetting::MendChoices() {
  auto mend = []<class T>(PersistentData<T>& stored, T byDefault) {
    // A stored value that is none of the enum's has no name, and gives null here.
    if (!boost::describe::enum_to_string(stored.Val(), nullptr)) stored.SetVal(byDefault);
  };
  mend(GameDifficult_, Def_GameDifficult);
  mend(ArenaType_, Def_ArenaType);
  mend(OutBountyType_, Def_OutBountyType);
  mend(GunLayoutType_, Def_GunLayoutType);
  mend(LaguageUsing, DefaultLanguage());
}

void BackStageSetting::FirstInitDatas() {
  GameDifficult_.SetVal(Def_GameDifficult);
  CoinTicketRatio_Coin.SetVal(Def_CoinTicketRatio_Coin);
  CoinTicketRatio_Ticket.SetVal(Def_CoinTicketRatio_Ticket);
  ScoreChangeValue.SetVal(Def_ScoreChangeValue);
  ScoreMax.SetVal(Def_ScoreMax);
  ScoreMin.SetVal(Def_ScoreMin);
  OutBountyType_.SetVal(Def_OutBountyType);
  InsertCoinScoreRatio.SetVal(Def_InsertCoinScoreRatio);
  ArenaType_.SetVal(Def_ArenaType);
  if (!HasForgotten.Val())
    Dat_GainAdjustIdx.SetVal(GameOdds::CoinPresent(Def_ArenaType));  // for new machines
  Dat_IdLine.SetVal(388);
  Dat_IdTable.SetVal(88111111);
  Dat_SoundVolum.SetVal(1);
  Dat_BGMVolum.SetVal(1);
  Dat_GameShowLanguageSetup.SetVal(Def_ShowLanguage);
  GunLayoutType_.SetVal(Def_GunLayoutType);
  IsBulletCrossWhenScreenNet.SetVal(Def_IsBulletCrossWhenScreenNet);
  LaguageUsing.SetVal(DefaultLanguage());
  for (auto& gunScore : Dat_PlayersGunScore) gunScore.SetVal(Def_ScoreMin);
}

Language BackStageSetting::DefaultLanguage() const {
  if (!Def_StartsInPlayersLanguage) return Def_LanguageUsing;
  const core::GameLanguage its = core::Utils::LocalizeManager().CurrentLanguage();
  const bool isChinese =
      its == core::GameLanguage::ChineseSimplified || its == core::GameLanguage::ChineseTradition;
  return isChinese ? Language::Cn : Language::En;
}

void BackStageSetting::AddGain(int64_t coins) {
  His_GainCurrent.Add(coins);
  UpdateGainCurrentAndTotal();
}

int64_t BackStageSetting::TicketPriceAt(int seat) const {
  return TicketPrice(CoinTicketRatio_Coin.Val() * InsertCoinScoreRatio.Val(), CoinTicketRatio_Ticket.Val(),
                     Dat_PlayersTickets.at(seat).Val());
}

void BackStageSetting::EndTicketGroups(int64_t coins, int64_t tickets) {
  for (auto& paid : Dat_PlayersTickets) paid.SetVal(0);
  // Adding half the divisor rounds to the nearest coin. At 1 coin for 10 tickets, 26 paid tickets
  // book (26 + 5) / 10 = 3 coins, and 24 book 2. A ratio of 0 tickets divides by 1 instead.
  AddGain(-(TicketOutFragment.Val() * coins + tickets / 2) / std::max<int64_t>(tickets, 1));
  TicketOutFragment.SetVal(0);
}

void BackStageSetting::EndOfFrame() {
  const double now = Time::Real();
  if (!_saving.IsRunning()) {
    _hangs = false;
    _hasMovedAt = now;
    // SaveThisFrame sets the time to 0, which is due at once; a retry sets it a second ahead. A
    // request that comes during a save waits in _saveAt until that has ended.
    if (_saveAt && now >= *_saveAt) _saving = SaveAsync();
    return;
  }
  // It may have to wait for another write, which has its own time.
  const size_t backlog = PersistentStore().Backlog();
  // Any change of the backlog counts as progress. Only when it stands still for longer than
  // longestWrite does the disk count as hanging, which is logged once but raised in each frame.
  if (std::exchange(_backlog, backlog) != backlog) _hasMovedAt = now;
  const bool hangs = now > _hasMovedAt + longestWrite;
  if (hangs && !_hangs) LogError(LogName(), "not saved: the disk hangs");
  _hangs = hangs;
  if (_hangs) EvtSaved.Raise(false);
}

Task<> BackStageSetting::SaveAsync() {
  // Cleared before the wait, so that a request made during it survives. For the same reason, a
  // failure sets its retry only where no request is noted.
  _saveAt.reset();
  ++_saves;
  const bool isSaved = co_await PersistentStore().SaveAsync();
  if (!isSaved && !_saveAt) _saveAt = Time::Real() + 1;
  EvtSaved.Raise(isSaved);
}

Task<bool> BackStageSetting::SaveThisFrameAsync() {
  SaveThisFrame();
  std::optional<bool> end;
  // If save 7 is under way, before is 7: its success is passed over, and that of save 8 ends the
  // wait. A failure ends it at once, whichever save it comes from.
  const Subscription listening = EvtSaved.Subscribe([&, before = _saves](bool isSaved) {
    if (_saves > before || !isSaved) end = isSaved;  // one that was under way hasn't got it all
  });
  co_await Until([&] { return end.has_value(); });
  co_return *end;
}

}  // namespace tidewheel::fishing

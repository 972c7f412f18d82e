#include "fishing/base/back_stage_setting.h"

#include "fishing/base/game_odds.h"

namespace tidewheel::fishing {

void BackStageSetting::TryNewPersistentDatas() {
  if (_resetSign.Val()) return;
  FirstInitDatas();
  _resetSign.SetImmdiately(true);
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
  Dat_GainAdjustIdx.SetVal(GameOdds::CoinPresent(Def_ArenaType));
  Dat_IdLine.SetVal(388);
  Dat_IdTable.SetVal(88111111);
  Dat_SoundVolum.SetVal(1);
  Dat_BGMVolum.SetVal(1);
  Dat_GameShowLanguageSetup.SetVal(Def_ShowLanguage);
  GunLayoutType_.SetVal(Def_GunLayoutType);
  IsBulletCrossWhenScreenNet.SetVal(Def_IsBulletCrossWhenScreenNet);
  LaguageUsing.SetVal(Def_LanguageUsing);
  for (auto& gunScore : Dat_PlayersGunScore) gunScore.SetVal(Def_ScoreMin);
  PersistentStore().Save();
}

void BackStageSetting::AddGain(int64_t coins) {
  His_GainCurrent.Add(coins);
  UpdateGainCurrentAndTotal();
}

}  // namespace tidewheel::fishing

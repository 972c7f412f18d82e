#include "fishing/backstage/accounts.h"

#include <fmt/core.h>

#include "fishing/backstage/backstage_main.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

void Bs_2CheckBill::Shown() {
  const BackStageSetting& kept = Game().BSSetting();
  const std::string coin = " " + Backstage().Unit_Coin->CurrentText();
  const std::string ticket = " " + Backstage().Unit_Ticket->CurrentText();
  const std::pair<int64_t, std::string> rows[] = {
      {kept.His_GainTotal.Val(), coin},   {kept.His_GainPrevious.Val(), coin},
      {kept.His_GainCurrent.Val(), coin}, {kept.His_CoinUp.Val(), coin},
      {kept.His_CoinDown.Val(), coin},    {kept.His_CoinInsert.Val(), coin},
      {kept.His_CoinOut.Val(), coin},     {kept.His_TicketOut.Val(), ticket},
      {kept.Dat_IdLine.Val(), ""},        {kept.Dat_IdTable.Val(), ""}};
  for (size_t row = 0; const auto& [number, unit] : rows)
    Text_ViewInfos.at(row++)->SetText(std::to_string(number) + unit);
  Backstage().UpdateCursor(*CursorLocal);
}

void Bs_2CheckBill::Pressed(YorInputKey key) {
  if (StepDown(key)) {
    StartRepeating(*this, Defines::TimeBackGroundJumpSelect, [] {});  // it only clicks: all fits on the page
  } else if (key == YorInputKey::BS_Confirm) {
    PlayKeySound();
    Backstage().BackToMainMenu(GetObject());
  }
}

void Bs_2CheckBill::Released(YorInputKey key) {
  if (StepDown(key)) StopRepeating(*this);
}

std::vector<std::string> GameDataViewer::DefaultFormats() {
  std::string numbers;
  for (int line = 0; line < 7; ++line)
    numbers += fmt::format("{}{:13}{{{}:d}}", line ? "\r\n" : "", "", line);
  return {
      "总盈利:  {0:d} 币\r\n"
      "本期盈利:  {1:d} 币\r\n"
      "上分数:  {2:d} 币\r\n"
      "下分数:  {3:d} 币\r\n"
      "投币数:  {4:d} 币\r\n"
      "退币数:  {5:d} 币\r\n"
      "出票数:  {6:d} 票",
      "Totally Profits:  {0:d} Coin\r\n"
      "This Time Net Profits:  {1:d} Coin\r\n"
      "Adding Scores Number:  {2:d} Coin\r\n"
      "Reducing Score Number:  {3:d} Coin\r\n"
      "Inserting Coin Quantity:  {4:d} Coin\r\n"
      "Return Coin Quantity:  {5:d} Coin\r\n"
      "Ticket:  {6:d} Ticket",
      numbers, numbers};
}

void GameDataViewer::Started() { _isChinese = Game().BSSetting().LaguageUsing.Val() == Language::Cn; }

void GameDataViewer::Update() {
  const BackStageSetting& kept = Game().BSSetting();
  const std::string& format = ViewFormattedStrs.at((_isChinese ? 0 : 1) + (IsOnlyViewNumber ? 2 : 0));
  Text_Info->SetText(fmt::format(fmt::runtime(format), kept.His_GainTotal.Val(), kept.His_GainCurrent.Val(),
                                 kept.His_CoinUp.Val(), kept.His_CoinDown.Val(), kept.His_CoinInsert.Val(),
                                 kept.His_CoinOut.Val(), kept.His_TicketOut.Val()));
}

}  // namespace tidewheel::fishing

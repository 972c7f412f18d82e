/*
 * Fills the rank window from what ServerNews holds and lets the player type a name. RankShow runs
 * when the window opens, and again when new ranks or an accepted name arrive. Its parts exist only
 * after the first Handle_GameRank, so whatever an event can trigger checks for the window first.
 */
#include "fishing/menus/rank_window.h"

#include "engine/controls/typing/input_field.h"
#include "engine/task/waits.h"
#include "engine/ui/graphics/text.h"
#include "fishing/menus/menu_hub.h"
#include "fishing/menus/player_records.h"

namespace tidewheel::fishing {

namespace {

// Of UTF-8.
std::string FirstCharacters(const std::string& text, int count) {
  // Bytes of the form 10xxxxxx continue a character, so only the others are counted, and the cut
  // falls before the first one too many. With a count of 6, seven characters of three bytes each
  // are cut to 18 bytes.
  auto beyond = [&count](char byte) { return (byte & 0xC0) != 0x80 && count-- == 0; };
  return {text.begin(), std::ranges::find_if(text, beyond)};
}

}  // namespace

const std::string& NameChange::getName() const { return GetObject().GetNeeded<InputField>().GetText(); }

void Module_Rank::Started() {
  auto renamed = [this] {
    // CloseNamePanel needs the window, and the answer may come without one.
    if (!_window.Get()) return;
    RankShow();
    CloseNamePanel();
    Moudle_main::Singlton().ShowBackdrop(false);
  };
  Moudle_main::Singlton().EvtRank.Subscribe([this] { Handle_GameRank(); }).EndWith(*this);
  News->EvtR.Subscribe([this] { RankShow(); }).EndWith(*this);
  News->EvtRenamed.Subscribe(renamed).EndWith(*this);
}

void Module_Rank::Handle_GameRank() {
  _window.Show(*this, *Prefab_Rank,
               {{"button/fanhui", [this] { _window.Close(); }},
                {"button/改名", [this] { SettingName(); }},
                {"改名字/确定", [this] { Tijiao(); }},
                {"改名字/fanhui", [this] { CloseNamePanel(); }}});
  RankShow();
}

void Module_Rank::RankShow() const {
  constexpr const char* places[] = {"第一", "第二", "第三", "第四", "第五"};
  constexpr float barHeights[] = {-31, -103, -167};
  if (!_window.Get()) return;
  const size_t own = News->OwnRow();
  // OwnRow is at most 2, which keeps it within barHeights.
  Part("back2").SetLocalPosition({-26, barHeights[own], -103});
  if (News->RankRows.empty()) return;
  const bool isNameless = PlayerRecords::FirstChangeName.Val();
  Part("button/改名").SetActive(isNameless);
  for (size_t row = 0; row < std::size(places); ++row) {
    auto label = [&](const char* name) -> Text& {
      return Part(std::string("scrollinglist/") + places[row] + "/" + name).GetNeeded<Text>();
    };
    const bool isThere = row < News->RankRows.size();
    // Counts from the player's own row: with rank 7 he is in row 2, and the rows show 5 to 9. With
    // rank 1 he is in row 0, and they begin at 1.
    label("排名").SetText(isThere && News->CurRank > 0 ? std::to_string(News->CurRank + row - own) : "");
    label("分数").SetText(isThere ? std::to_string(News->RankRows[row].score) : "");
    label("玩家名").SetText(isThere ? News->RankRows[row].name : "");
    label("玩家名").GetObject().SetActive(row != own || !isNameless);
  }
}

const std::string& Module_Rank::TypedName() const {
  return Ref(Part("改名字").GetInChildren<NameChange>())->getName();
}

void Module_Rank::SettingName() {
  Part("改名字").SetActive(true);
  // A further tap leaves the running cursor as it is, so two never write to the same text.
  if (!_cursor.IsRunning()) _cursor = BlinkCursorAsync();
}

void Module_Rank::CloseNamePanel() {
  // The loop of the cursor has no end of its own.
  _cursor.Cancel();
  Part("改名字").SetActive(false);
}

void Module_Rank::Tijiao() {
  Moudle_main& hub = Moudle_main::Singlton();
  if (hub.IsAtStartScreen()) hub.EvtBackStart.Raise();
  reqChangeName.Name = TypedName();
}

Task<> Module_Rank::BlinkCursorAsync() {
  for (bool hasCursor = false;; hasCursor = !hasCursor) {
    // The input is read anew at each turn, so typed letters appear here within a second.
    Part("改名字/玩家名").GetNeeded<Text>().SetText(FirstCharacters(TypedName(), 6) + (hasCursor ? "|" : ""));
    co_await Seconds(1);
  }
}

}  // namespace tidewheel::fishing

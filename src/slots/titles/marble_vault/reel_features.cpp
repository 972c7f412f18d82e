// What the reels do beside turning: cards on mystery cells, fast lines, and symbols that are worth money.
#include "core/data/json_fields.h"
#include "core/scene/running_number.h"
#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/common/panels/tap_or_time_out.h"
#include "slots/titles/marble_vault/slots.h"

namespace tidewheel::marble_vault {

using namespace legacy;

namespace {

// What the cards show on their way: a mystery first, and then five to ten others.
std::vector<std::string> DrawFaces() {
  static const std::vector<std::string> names{"A1", "A2", "A3", "A4", "A5", "A6", "A7", "W"};
  std::vector<std::string> faces{"M"};
  for (int64_t i = 0; i < Random::Int(5, 11); ++i) faces.push_back(names[Random::Int(0, std::ssize(names))]);
  return faces;
}

// Counts up from 0, whatever the label shows. The tag lets a running count be completed from
// elsewhere, as slots.cpp does with its keys.
Tween CountShortNumber(const Ref<Text>& label, int64_t amount, double seconds) {
  return TweenValue<int64_t>(
             label, {},
             [label](int64_t value) { label->SetText(core::ToShortNumber(static_cast<double>(value))); },
             Between<int64_t>{0, amount}, seconds)
      .SetTag(core::numberRendering);
}

}  // namespace

// -- Mystery stacks

Task<> DurizOdirOdozevaSlots::PerformMysteryStacksReveals(std::string revealToSymbolName) {
  // One list of faces is drawn for all cards, so they turn in step and show the same. With the
  // mystery in front and the result at the end it holds 7 to 12 faces. That makes 6 to 11 turns of
  // 0.2 s between two flights of 1 s, about 3.2 to 4.2 s in all.
  std::vector<std::string> faces = DrawFaces();
  faces.push_back(revealToSymbolName);
  std::vector<Task<>> cards;
  for (const Ref<Reel>& reel : Reels()) {
    for (int row = 0; row < reel->VisibleRows(); ++row) {
      Symbol* symbol = reel->GetSymbol(row);
      if (!symbol || symbol->Name() != "M") continue;
      // Swapped before the cards are done, so that the new symbol is there when its card is taken
      // away. The old pointer isn't used after this.
      SwapSymbol(*this, {reel->Index(), row}, revealToSymbolName);
      cards.push_back(FlipCardsAsync(reel->CellCenter(row), faces));
    }
  }
  co_await WhenAll(std::move(cards));
}

// Looks in the pool of the first reel, whichever reel the card lies over. A symbol with no
// original or no picture there gives an empty sprite.
Sprite DurizOdirOdozevaSlots::FaceOf(const std::string& symbol) const {
  const Object* original = Reels().at(0)->Pool().GetSymbolPrefab(symbol);
  const Object* picture = original ? original->FindChild("Look/Picture") : nullptr;
  return picture ? picture->Get<Image>()->GetSprite() : Sprite();
}

// The uppermost card turns over, and what lies under it is the next one, until only the last is left.
Task<> DurizOdirOdozevaSlots::FlipCardsAsync(Vector3 place, std::vector<std::string> faces) {
  constexpr float raised = -112, grown = 1.163f;  // by so much it seems larger there
  Ref<Object> pack = World::Get().Copy(*_symbolPack3D, _symbolPanel.Get());
  // Takes the copy away when the coroutine ends, also early. The pack is checked first, as it may
  // be gone by then.
  const slots::PutBack after([pack] {
    if (pack) pack->Destroy();
  });
  pack->SetPosition(place);
  pack->SetActive(true);
  // Read after SetPosition, so that it is the cell's place as the panel sees it; the flights there
  // and back are local too.
  const Vector3 flat = pack->LocalPosition();
  const Vector2 room = (_symbolPanel->Size() - pack->Size() * grown) * 0.5f;  // to be seen whole
  // Clamped at the size the card seems to have, then divided by it, because a raised card also
  // seems farther from the middle. With a panel 1000 wide and a pack 100 wide, room.x is (1000 -
  // 116.3) / 2 = 441.85, and a card at x = 450 flies to 441.85 / 1.163, about 379.9. std::clamp
  // needs room to be no less than 0, so the grown pack must fit into the panel.
  const Vector3 near(std::clamp(flat.x, -room.x, room.x) / grown, std::clamp(flat.y, -room.y, room.y) / grown,
                     raised);
  Object& card = *pack->FindChild("Pivot");
  // Capturing by reference holds across the waits, since these locals live in the coroutine's
  // frame.
  auto show = [&](const char* part, size_t face) {
    pack->FindChild(part)->Get<Image>()->SetSprite(FaceOf(faces[face]));
  };
  show("Pivot/Sprite", 0);
  co_await TweenLocalPosition(pack, near, 1);
  // The next face is laid underneath before the upper card lifts. At -90 degrees that card stands
  // on edge; it then takes the same face and goes back to 0 with no wait between, so the change
  // isn't seen.
  for (size_t next = 1; next < faces.size(); ++next) {
    show("Sprite", next);
    co_await TweenAngles(&card, Vector3(-90, 0, 0), 0.2);
    FireAudioEventSafely("flip_card");
    show("Pivot/Sprite", next);
    card.SetLocalAngles({});
  }
  co_await TweenLocalPosition(pack, flat, 1);
}

// -- A fast line

float DurizOdirOdozevaSlots::RowHeight() const { return _symbolPanel->Size().y / 8; }

Task<> DurizOdirOdozevaSlots::PerformFastLineMultiplier(int row, int multiplier, double totalPays) {
  const int64_t win = _gameDataSource->GetRealWinFromPays(totalPays);
  if (row < 0 || row >= _activeRows) {  // its options might lie where nobody can tap them
    LogError("DurizOdirOdozevaSlots", "there is no row {} for a fast line", row);
    _gameDataSource->AddWin(win);
    co_return;
  }
  FireAudioEventSafely("fast_line");
  std::vector<Symbol*> line;
  for (const Ref<Reel>& each : Reels()) {
    if (Symbol* symbol = each->GetSymbol(row)) line.push_back(symbol);
  }
  // The two lowest rows have their options above them, the others below.
  Ref<Object> panel = row < 2 ? _fastLineOptionPanelUp : _fastLineOptionPanelDown;
  Ref<Object> content = panel->FindChild("Content");
  Ref<Text> label = content->FindChild("Win/Text")->Get<Text>();
  // Clears up when the show is broken off too. After a full run the panel and the multiplier are
  // already hidden, and this takes away the frame and the stage 2 s after the win was added.
  const slots::PutBack after(*this, [this, panel] {
    SetActive({_fastLineFrame, panel, &_fastLineMultiplier->GetObject()}, false);
    StopWinRendering();
  });
  ShowOnStage(line);
  for (const Ref<Object>& each : {_fastLineFrame, panel}) {
    // With a panel 800 high a row is 100, so row 3 puts both at y = 300.
    each->SetAnchoredPosition({0, RowHeight() * static_cast<float>(row)});
    each->SetActive(true);
  }
  // The win without its multiplier: 1500 at ×3 starts the label at 500. A multiplier of 0 or less
  // starts it at 0 instead of dividing.
  const int64_t before = multiplier > 0 ? win / multiplier : 0;
  label->SetText(core::ToThousandFormatString(before));
  const float height = content->Size().y;
  // The options start one height of their own away, on the side of the row, and slide into place.
  // The slide isn't waited for.
  content->SetAnchoredPosition({0, row < 2 ? -height : height});
  TweenAnchoredY(content, 0, 1);

  std::vector<Ref<Button>> options;
  for (Button* each : panel->GetAllInChildren<Button>()) options.emplace_back(each);
  const std::optional<size_t> pick = co_await slots::TapOrTimeOutAsync(options);
  FireAudioEventSafely("fast_line_pick");
  Ref<Object> picked = &options.at(pick.value())->GetObject();
  // The panel serves later lines too, so the option that was taken has to come back.
  const slots::PutBack option([picked] {
    if (picked) picked->SetActive(true);
  });
  picked->SetActive(false);
  // The multiplier came with the event; the pick only decides where it appears.
  _fastLineMultiplier->SetText(fmt::format("×{}", multiplier));
  Object& shown = _fastLineMultiplier->GetObject();
  shown.SetActive(true);
  shown.SetPosition(picked->Position());
  // Three punches of 0.5 s last as long as the count of 1.5 s below, which runs beside them.
  TweenPunchScale(&shown, {{0.1f, 0.1f, 0.1f}}, 0.5).SetLoops(3);

  FireAudioEventSafely("start_running_number");
  co_await core::TwThousandNumber(label, win, 1.5, before);
  FireAudioEventSafely("stop_running_number");
  co_await Seconds(1);
  panel->SetActive(false);
  shown.SetActive(false);
  _gameDataSource->AddWin(win);
  co_await Seconds(2);
}

// -- Cash

Task<> DurizOdirOdozevaSlots::PerformCashInSymbols(Json infos) {
  const slots::PutBack after(*this, [this] { StopWinRendering(); });
  std::vector<Symbol*> counted;
  // infos is the coroutine's own copy, so the references taken here hold over the waits.
  for (const Json& info : infos) {
    const int64_t win = _gameDataSource->GetRealWinFromPays(core::GetDouble(info, "pays", 0));
    const Vector2 cell = core::Get(info, "position", core::ToVector2, Vector2(-1, 0));
    Symbol* symbol = GetSymbol(static_cast<int>(cell.x), static_cast<int>(cell.y));
    Text* label = symbol ? symbol->GetObject().GetInChildren<Text>() : nullptr;
    if (label) {
      // The list grows with each symbol, so those counted before stay on the stage.
      counted.push_back(symbol);
      ShowOnStage(counted);
      FireAudioEventSafely("start_running_number");
      co_await CountShortNumber(label, win, 1);
      FireAudioEventSafely("stop_running_number");
    }
    // Stands outside the check: a win whose cell has no symbol or label is paid too, but without a
    // count or a pause.
    _gameDataSource->AddWin(win);
    if (label) co_await Seconds(1);
  }
}

}  // namespace tidewheel::marble_vault

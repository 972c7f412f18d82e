/*
 * Runs a battle line in which enemies stand in groups by kind, with the prince behind the last of
 * them and a multiplier above each group. `Enemies` holds the line from right to left, and places,
 * group sizes and multipliers are all worked out from it. Whatever changes the line must call
 * CloseRanks afterwards, so that figures and labels move to where they now belong. Fights and
 * arrivals go on for seconds after their methods return, by way of delays and sequences.
 */
#include "slots/titles/wavebreak_prince/battle_field.h"

#include "core/scene/sequences.h"
#include "core/text/localize_manager.h"
#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::wavebreak_prince {

using legacy::Symbol;

namespace {

constexpr int columns = 16;
// A row for each kind, and in it a column for the size of the group. Three of "A1" give 170.
constexpr std::array<std::array<int, columns>, 4> multipliers{{
    {0, 55, 100, 170, 300, 525, 900, 1600, 3000, 5000, 8500, 12000, 25000, 50000, 65000, 100000},
    {0, 40, 70, 125, 180, 380, 675, 1200, 2200, 3700, 6500, 9500, 22000, 35000, 60000, 60000},
    {0, 30, 60, 100, 170, 320, 600, 1000, 2000, 3000, 10000, 10000, 10000, 10000, 10000, 10000},
    {0, 20, 40, 70, 135, 260, 260, 260, 260, 260, 260, 260, 260, 260, 260, 260},
}};
constexpr int rows = multipliers.size();
constexpr const char* titles[rows] = {"DragonKing", "DragonPrince", "TurtleMinister", "FishGeneral"};

constexpr float shownAt = 50, hiddenAt = -2000;
constexpr float boostHeight = 20, titleAbove = 17, besideTheLast = 30;

// "A1" stands in the first row; -1 for what is no enemy.
int RowOf(std::string_view name) {
  // "A1" to "A4" give 0 to 3. "A0" comes out as -1 by itself, and "A5" is caught by the next line.
  const int row = name.size() == 2 && name[0] == 'A' ? name[1] - '1' : -1;
  return row < rows ? row : -1;
}
int RowOf(const Ref<Symbol>& enemy) { return RowOf(enemy->Name()); }

void SetLocalX(Object& object, float x) {
  const Vector3 at = object.LocalPosition();
  object.SetLocalPosition({x, at.y, at.z});
}

}  // namespace

std::string MultiplierOf(int row, int count) {
  // A group larger than the table is worth its last column: 20 of the fourth kind still give 260.
  // A row outside the table throws.
  return std::to_string(multipliers.at(row)[std::clamp(count, 0, columns - 1)]);
}

void BattleField::Started() {
  Hide();
  Title->SetText("");
}

// The line takes another width.
void BattleField::Adjust(bool) { CloseRanks(0); }

// The field is moved aside, not switched off; InitEnemies brings it back.
void BattleField::Hide() { SetLocalX(GetObject(), hiddenAt); }

// -- The line-up

int BattleField::EnemyCountByName(std::string_view name) const {
  return static_cast<int>(std::ranges::count(Enemies, name, [](auto& each) { return each->Name(); }));
}

int BattleField::EnemyGroupCount() const {
  int groups = 0;
  // Counts where the kind changes, so members of a group must stand side by side: "A1", "A1", "A3"
  // are two groups.
  for (size_t i = 0; i < Enemies.size(); ++i) groups += i == 0 || RowOf(Enemies[i]) != RowOf(Enemies[i - 1]);
  return groups;
}

BattleField::Group BattleField::GroupOf(int row) const {
  Group group;
  std::ranges::copy_if(Enemies, std::back_inserter(group), [&](auto& each) { return RowOf(each) == row; });
  return group;
}

Symbol* BattleField::CreateEnemy(std::string_view name) {
  // The name is checked first, so the pool is asked only for names that have a row in the table.
  const Object* original = RowOf(name) < 0 ? nullptr : symbolPool->GetSymbolPrefab(name);
  if (!original) {
    LogError("BattleField", "there is no enemy \"{}\"", name);
    return nullptr;
  }
  Object& enemy = World::Get().Copy(*original, &GetObject());
  enemy.SetActive(true);
  return enemy.Get<Symbol>();
}

void BattleField::InitEnemies(const std::vector<std::string>& names) {
  for (const Ref<Symbol>& each : std::exchange(Enemies, {})) each->GetObject().Destroy();
  for (const Ref<Text>& each : Boosts) each->SetText("");
  for (const std::string& each : names) {
    // Names beyond the places on the field are dropped, and those that can't be made are skipped,
    // so the line may be shorter than the list.
    Symbol* enemy = TotalEnemyCount() < mostEnemies ? CreateEnemy(each) : nullptr;
    if (!enemy) continue;
    enemy->GetObject().SetLocalScale(Vector3(1, 1, 1) * SYMBOL_SCALE);
    // They stay hidden until the line is in place and the field is back on the screen.
    enemy->RenderEffect("Hide");
    Enemies.emplace_back(enemy);
  }
  CloseRanks(0);
  for (const Ref<Symbol>& each : Enemies) each->RenderEffect("jelly");
  SetLocalX(GetObject(), shownAt);
  for (const Ref<Symbol>& each : Enemies) each->RenderEffect("Show");
  ShowPrince();
  // The labels were emptied above and get their numbers only now, a second after the enemies
  // appear.
  core::Delay(1, {*this, [this] { ShowBoosts(); }});
}

void BattleField::CheckEnemy(const std::vector<std::string>& names) {
  if (names.size() != Enemies.size()) {
    LogInfo("BattleField", "Check enemy count error");
    return InitEnemies(names);
  }
  // The order counts as well: the same enemies in another order make the line be built anew.
  if (!std::ranges::equal(names, Enemies, {}, {}, [](auto& each) { return each->Name(); })) {
    LogInfo("BattleField", "Check enemy type error");
    return InitEnemies(names);
  }
}

void BattleField::ReturnPrince() {
  // After RenderFail the prince is inactive. If he still stands, nothing is played.
  if (!Nazha->GetObject().IsActive()) ShowPrince();
}

void BattleField::ShowPrince() {
  Nazha->GetObject().SetActive(true);
  Nazha->GetObject().SetLocalScale(Vector3(1, 1, 1) * SYMBOL_SCALE);
  CloseRanks(0);
  Nazha->RenderEffect("Hide");
  Nazha->RenderEffect("Show");
}

// -- Places

Vector3 BattleField::PlaceOf(float index) const {
  const Vector2 size = GetObject().Size();
  // Places are counted from the right. With a width of 800 and room for 8, index 0 lies at 350 and
  // index 1 at 250. A half index lies between two places.
  return {size.x / 2 - size.x / mostEnemies * (index + 0.5f), -size.y / 2, 0};
}

// Over the middle of the group.
Vector3 BattleField::BoostPosition(int row) const {
  const auto first =
      std::ranges::find(Enemies, row, [](auto& each) { return RowOf(each); }) - Enemies.begin();
  // Three enemies from index 2 on have their label at index 3, two at 2.5. The group must have a
  // member, as size() - 1 would wrap round for none; CloseRanks sees to that.
  const auto others = static_cast<float>(GroupOf(row).size() - 1);
  return {PlaceOf(static_cast<float>(first) + others / 2).x, boostHeight, 0};
}

// Everybody goes to his place, and each label to that of its group.
void BattleField::CloseRanks(double seconds) {
  // An earlier move may still be running, and would pull the same figures to places that are out
  // of date.
  _closing.Kill();
  TweenSequence all = MakeSequence();
  auto move = [&](Component& who, Vector3 to) {
    all.Insert(0, TweenLocalPosition(&who.GetObject(), to, seconds));
  };
  float index = 0;
  for (const Ref<Symbol>& each : Enemies) {
    move(*each, PlaceOf(index++));
    each->GetObject().SetIndex(0);  // behind the one to its right
  }
  // The index is now the number of enemies, so the prince takes the next free place, and a little
  // more distance.
  move(*Nazha, PlaceOf(index) - Vector3(besideTheLast, 0, 0));
  for (int row = 0; row < rows; ++row) {
    if (GroupOf(row).empty())
      Boosts[row]->SetText("");
    else
      move(*Boosts[row], BoostPosition(row));
  }
  _closing = all;
  // Without a duration the places hold as soon as the method returns.
  if (seconds == 0) all.Complete();
}

// -- What the groups are worth

void BattleField::ShowBoosts() {
  for (int row = 0; row < rows; ++row) {
    Text& label = *Boosts[row];
    const auto count = static_cast<int>(GroupOf(row).size());
    label.SetText(count ? MultiplierOf(row, count) : "");
    // Colour, size and angle are all set back, since a fight leaves a label faded and grown, and a
    // flip may have left it turned.
    label.SetColor(BoostsColor[row]);
    label.GetObject().SetLocalScale({1, 1, 1});
    label.GetObject().SetLocalAngles({});
  }
}

TweenSequence BattleField::FlipBoost(int row) {
  const Ref<Text> label = Boosts[row];
  const Ref<Object> object = &label->GetObject();
  const auto count = static_cast<int>(GroupOf(row).size());
  // A function, since each of the two turns needs a tween of its own.
  auto turn = [&] { return TweenAngles(object, By{Vector3(0, 360, 0)}, 0.2); };
  TweenSequence flip = MakeSequence();
  // The group has just come into being, so its label may be blank, or faded and grown from a
  // fight. It gets its number at once and fades in.
  if (count == 1) {
    object->SetLocalScale({1, 1, 1});
    label->SetColor(BoostsColor[row].WithAlpha(0));
    label->SetText(MultiplierOf(row, 1));
    flip.Append(TweenAlpha(Ref<Graphic>(label), 1, 0.1));
  }
  return flip.Append([] { core::Utils::AudioManager().PlaySound("enemyAdd"); })
      .Append(turn())
      .Append([label, text = MultiplierOf(row, count)] { label->SetText(text); })
      .Append(turn())
      .Append([object] { object->SetLocalAngles({}); });
}

// -- The battle

void BattleField::AddEnemy(std::string_view name, Vector3 from, float scale) {
  Symbol* enemy = CreateEnemy(name);
  if (!enemy) return;
  enemy->GetObject().SetPosition(from);
  enemy->GetObject().SetLocalScale(Vector3(1, 1, 1) * scale);
  const int row = RowOf(name);
  // The newcomer goes before the first enemy of its own or a later row, so a sorted line stays
  // sorted. In "A1", "A2", "A3" a new "A2" takes index 1.
  Enemies.insert(std::ranges::find_if(Enemies, [&](auto& each) { return RowOf(each) >= row; }), enemy);

  core::Utils::AudioManager().PlaySound("sou");
  CloseRanks(1);
  TweenScale(&enemy->GetObject(), Vector3(1, 1, 1) * SYMBOL_SCALE, 1);
  // Just after the ranks have closed. The enemy may have been destroyed by then, so it is held by
  // a reference that is checked.
  core::Delay(1.1, {*this, [this, row, joined = Ref<Symbol>(enemy)] {
                      if (joined) joined->RenderEffect("jelly");
                      FlipBoost(row);
                    }});
}

void BattleField::Fight() {
  Nazha->RenderEffect("attack2");
  if (Enemies.empty()) return;
  // The last group in line stands next to the prince, so it is the one he strikes.
  const int row = RowOf(Enemies.back());
  // A copy, so that an enemy who joins the same group during the fight isn't removed with the
  // fallen.
  const Group group = GroupOf(row);
  const Ref<Text> boost = Boosts[row];
  auto burn = [this, group, row] {
    for (const Ref<Symbol>& each : group)
      if (each) each->RenderEffect("ShowFire");
    Sink(group);
    ShowTitle(row);
  };
  auto leave = [this, group] {
    // They leave the line before their objects are destroyed, so that later reads of `Enemies`
    // don't meet them.
    std::erase_if(Enemies, [&](auto& each) { return std::ranges::count(group, each) > 0; });
    for (const Ref<Symbol>& each : group)
      if (each) each->GetObject().Destroy();
  };
  // Fire, fall and title start after 1 second, the label is gone at 2, the fallen are removed at
  // 3, and the ranks close from 3.2 on.
  MakeSequence()
      .Wait(1)
      .Append({*this, burn})
      .Append(TweenScale(&boost->GetObject(), Vector3(2, 2, 2), 1))
      .Join(TweenAlpha(Ref<Graphic>(boost), 0, 1))
      .Append([boost] { boost->SetText(""); })
      .Insert(3, {*this, leave})
      .Insert(3.2, {*this, [this] { CloseRanks(1); }});
}

TweenSequence BattleField::ShowTitle(int row) {
  const Ref<Object> object = &Title->GetObject();
  object->SetLocalPosition(Boosts[row]->GetObject().LocalPosition() + Vector3(0, titleAbove, 0));
  object->SetLocalScale({1, 1, 1});
  Title->SetText(core::Localized(titles[row]));
  Title->SetColor(TitleColor);
  constexpr float grown = 2;
  // Half the field less half the grown title: 1000 wide with a text of 200 leaves 300 to either
  // side. The lower bound of 0 keeps the limits of the clamp in order when the title is wider than
  // the field.
  const float room = std::max(0.f, GetObject().Size().x / 2 - Title->WantedWidth() * grown / 2);
  return MakeSequence()
      .Append(TweenScale(object, Vector3(1, 1, 1) * grown, 1))
      .Join(TweenLocalX(object, std::clamp(object->LocalPosition().x, -room, room), 1))  // not off the screen
      .Join(TweenAlpha(Ref<Graphic>(Title), 0, 1));
}

TweenSequence BattleField::Sink(Group who) {
  // The figures fall by their local height, so the water's place in the world is first turned into
  // the field's own measure.
  const float surface = GetObject().PointToLocal(water->Position()).y;
  TweenSequence fall = MakeSequence();
  for (const Ref<Symbol>& each : who)
    if (each) fall.Insert(0, TweenLocalY(&each->GetObject(), surface, 0.5).SetEase(Ease::InQuad));
  auto splashes = [this, who] {
    core::Utils::AudioManager().PlaySound("fall_water");
    // Needs at least one in the group; of four it is the third whose place the splash takes.
    if (const Ref<Symbol>& middle = who[who.size() / 2])
      splash->GetObject().SetPosition(middle->GetObject().Position());
    splash->Play();
    for (const Ref<Symbol>& each : who)
      if (each) each->GetObject().SetActive(false);
  };
  return fall.Append({*this, splashes});
}

void BattleField::RenderFail() {
  legacy::FireAudioEventSafely("will_be_back");
  // This leaves the prince inactive, which is what ReturnPrince looks for.
  Sink({Nazha});
}

void BattleField::RenderWin() { legacy::FireAudioEventSafely("nazha_win"); }

}  // namespace tidewheel::wavebreak_prince

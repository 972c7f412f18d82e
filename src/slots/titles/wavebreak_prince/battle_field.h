#pragma once

#include "core/screen/orientation.h"
#include "engine/particles/particles.h"
#include "engine/ui/graphics/text.h"
#include "slots/legacy/machine/symbol_pool.h"

namespace tidewheel::wavebreak_prince {

// What so many enemies of a type are worth, in its row: 0 for "A1". Beyond the table, the last column counts.
std::string MultiplierOf(int row, int count);

// Where the prince meets the sea monsters. They stand in a line from the right, "A1" first and each type in a
// group, with what that is worth over it. He stands at the open end, and strikes the group beside him.
class BattleField : public core::OrientationFollower {
 public:
  static constexpr int mostEnemies = 16;

  // Another line-up; what is no enemy is logged and left out.
  void InitEnemies(const std::vector<std::string>& names);
  // The same where it differs from the one that stands there.
  void CheckEnemy(const std::vector<std::string>& names);
  void ReturnPrince();  // who fell
  void Hide();

  int TotalEnemyCount() const { return static_cast<int>(Enemies.size()); }
  int EnemyCountByName(std::string_view name) const;
  int EnemyGroupCount() const;

  // One comes from a place in the world, at this size, and joins its group. In 1.5 s.
  void AddEnemy(std::string_view name, Vector3 from, float scale);
  // The group beside the prince falls into the sea. In 4.2 s.
  void Fight();
  void RenderFail();  // he falls
  void RenderWin();

 private:
  using Group = std::vector<Ref<legacy::Symbol>>;

  void Started() override;
  void Adjust(bool isLandscape) override;
  legacy::Symbol* CreateEnemy(std::string_view name);
  Group GroupOf(int row) const;
  Vector3 PlaceOf(float index) const;
  Vector3 BoostPosition(int row) const;
  void CloseRanks(double seconds);
  void ShowPrince();
  void ShowBoosts();
  TweenSequence FlipBoost(int row);
  TweenSequence ShowTitle(int row);
  TweenSequence Sink(Group who);

  Ref<legacy::Symbol> Nazha;
  Ref<legacy::SymbolPool> symbolPool;  // its templates are copied
  std::vector<Ref<Text>> Boosts;       // for each type, with its colour
  std::vector<Color> BoostsColor;
  Ref<Text> Title;  // of a group that falls
  Color TitleColor;
  Ref<Object> water;  // its height is that of the sea
  Ref<Particles> splash;
  float SYMBOL_SCALE = 0.4f;
  Group Enemies;
  Tween _closing;

  BOOST_DESCRIBE_CLASS(BattleField, (core::OrientationFollower), (), (),
                       (Nazha, symbolPool, Boosts, BoostsColor, Title, TitleColor, water, splash,
                        SYMBOL_SCALE))
};

}  // namespace tidewheel::wavebreak_prince

#pragma once

#include "cabinet/control/control_io.h"
#include "engine/inject/injected.h"
#include "engine/web/network.h"
#include "fishing/base/back_stage_setting.h"
#include "fishing/base/game_odds.h"
#include "fishing/game/game_events.h"
#include "fishing/game/hit_processor.h"

namespace tidewheel::fishing {

class FishGenerator;
class SceneBGManager;
class ScenePreludeManager;
class SoundManager;

// The game in a scene: its world, seats, odds and events, and the loop of normal periods and scene changes.
// All of that ends with the scene. It stands before all that uses it, with a BackStageSetting beside it.
class GameMain : public Component, public GameEvents {
 public:
  enum class State { Idle, Normal, Sweeping, Preluding, BackStage, BeforeSweeping_WaitBulletClear };

  // Throws GoneError when no game is there.
  static GameMain& Singleton() { return *_singleton; }
  // There is no game any more, or it is ending: nothing needs tidying up.
  static bool IsEditorShutdown();

  // Makes the seats and begins the main loop; only the first call counts.
  void StartGame();
  State GetState() const { return _state; }
  // Ends the main loop for good.
  void StopForBackstage();

  BackStageSetting& BSSetting() const { return *_setting; }
  // As it was stored when the scene began.
  const GunLayout& Layout() const { return _layout; }
  int ScreenNumUsing() const { return _layout.screens; }
  // Of all screens, around the origin.
  const Rect& WorldDimension() const { return _world; }
  // What each screen shows of it, from the left.
  std::vector<Rect> Screens() const;
  // A copy of the template in the middle of each screen.
  std::vector<Ref<Object>> CopyForEachScreen(const Object& prefab, Object& parent, float depth) const;
  // For what players read: on each of these screens a copy at this place, seen from its middle, and where
  // there are seats along the upper edge, another one that they see in the same way.
  std::vector<Ref<Object>> CopyForReaders(const Object& prefab, Object& parent,
                                          const std::vector<Rect>& screens, Vector3 place) const;

  // By their numbers; none before the game has started.
  const std::vector<Ref<Player>>& Players() const { return _players; }
  // None when there is no seat of that number.
  Player* SeatAt(int idx) const;
  // Neither a window nor the operator holds the game up, and the network is there if it takes one.
  bool IsPlayable() const;
  // Ends when no seat has a bullet in the world; at once when none has.
  Task<> WaitBulletClearAsync();

  GameOdds Odds;
  HitProcessor Hits;
  Ref<cabinet::IPelkControlIO> ArcIO;  // a cabinet's control board; none in the app
  int NumFishAlive = 0;
  bool IsMainProcessPause = false;  // the normal period doesn't end
  bool IsLeaving = false;           // guns rest, and bullets hit nothing
  bool IsBooting = false;           // screens of the start lie over all
  bool IsInBackstage = false;       // from when the operator asks for his menus
  int MainVersion = 211, SubVersion = 200;
  int64_t NumScoreUpMax = 10'000'000;  // the score key stays below this

  // The money that one point of score stands for, and its letter.
  int64_t BetUnit = 1;
  std::string UnitString;
  // The money that a score stands for, in short: "200K".
  std::string MoneyText(int64_t score) const { return MoneyText(score, BetUnit); }
  static std::string MoneyText(int64_t score, int64_t betUnit);

  // Set in the scene.
  Ref<Object> TopLeftTs;  // holds the bullets
  Ref<fishing::FishGenerator> FishGenerator;
  Ref<SceneBGManager> SceneBGMgr;
  Ref<ScenePreludeManager> ScenePreludeMgr;
  Ref<SoundManager> SoundMgr;
  Ref<Player> Prefab_Player;
  std::vector<Ref<Object>> Prefab_PlayerCreatorSet;  // by layout; each child has a PlayerCreator
  std::vector<int> GunStylesScore;                   // above each of these gun scores comes a larger gun
  float TimeNormalScene = 240;
  float GameSpeed = 1;
  bool IsAutoStart = false;
  bool NeedsNetwork = true;

 private:
  void Created() override;
  void Started() override;
  void Quitting() override { _isQuitting = true; }
  void Destroyed() override;
  Task<> StartSoonAsync();
  void MakeSeats();
  Task<> MainLoopAsync();
  Task<> NormalPeriodAsync();
  Task<> ChangeSceneAsync();
  void LetSeatsPlay(bool may);

  static inline Ref<GameMain> _singleton;
  InjectedIfBound<INetwork> _network;
  Ref<BackStageSetting> _setting;
  GunLayout _layout;
  Rect _world;
  std::vector<Ref<Player>> _players;
  State _state = State::Idle;
  Task<> _mainLoop;
  bool _isQuitting = false;

  BOOST_DESCRIBE_CLASS(GameMain, (Component),
                       (TopLeftTs, FishGenerator, SceneBGMgr, ScenePreludeMgr, SoundMgr, Prefab_Player,
                        Prefab_PlayerCreatorSet, GunStylesScore, TimeNormalScene, GameSpeed, IsAutoStart,
                        NeedsNetwork),
                       (), (_network))
};

inline GameMain& Game() { return GameMain::Singleton(); }

}  // namespace tidewheel::fishing

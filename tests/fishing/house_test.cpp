#include "fishing/shots/gain_adjuster.h"
#include "tests/fishing/cabinet.h"

namespace tidewheel::fishing {
namespace {

// Ten seats that never rest in the cabinet's own sea, with all that pays for a shot. Left out is what takes
// time and no money: the flight of bullets, which land at once on any of the fish, the show, and changes of
// scene. For each fish that is caught another of its kind comes, or so many shots would empty the sea.
class AFullCabinet : public CabinetTest, public testing::WithParamInterface<GameDifficult> {
 protected:
  void Open(int window) {
    ForgetAll();
    SwitchOn();
    Setting().GameDifficult_.SetVal(GetParam());
    Setting().Dat_GainAdjustIdx.SetVal(window);
    Start("cabinet/main");
    Strike({KeyCode::Space});
    Pass(0.1);
    Game().TimeNormalScene = 1e9;
    Game().IsLeaving = true;  // no bullet hits by itself
    Find("Sea/Show")->Destroy();
    for (SpriteAnimator* look : All<SpriteAnimator>()) look->Stop();
    Time::SetScale(6);
    Time::SetFixedStep(2);

    _shot = 0;
    _drawn = 0;
    _flying.clear();
    _watching.Clear();
    auto on = [this](auto& event, auto handler) { event.Subscribe(handler).EndWith(_watching); };
    on(Game().EvtBulletFired, [this](Bullet& bullet) { _flying.push_back(&bullet); });
    on(Game().EvtBulletDestroy, [this](Bullet& bullet) { std::erase(_flying, &bullet); });
    on(Game().EvtFishInstance, [](Fish& fish) { fish.AniSprite().Stop(); });
    on(Game().EvtFishKilled, [this](Player&, Bullet& bullet, Fish& fish) {
      CountDraw(bullet, fish);
      SendAnother(fish);
    });
    for (const Ref<Player>& seat : Game().Players()) {
      seat->ChangeScore(stake);
      seat->ChangeNeedScore(price);
    }
  }

  // Two seconds, in which each seat shoots six times.
  void Play() {
    std::vector<Ref<Fish>> fish;
    for (const auto& [id, each] : Game().FishGenerator->LivingFish()) {
      const bool isInSight = Game().WorldDimension().Contains(each->GetObject().Position().XY());
      if (isInSight && !each->HittableTypeS.empty()) fish.push_back(each);
    }
    for (int round = 0; round < 6; ++round) {
      for (const Ref<Player>& seat : Game().Players()) {
        seat->ChangeScore(-price);
        _shot += price;
        Game().EvtPlayerGunFired.Raise(*seat, *seat->GunInst, price);
      }
      for (Bullet* bullet : std::vector(_flying)) Land(*bullet, fish);
    }
    if (++_frames % 120 == 0) Game().EvtMainProcess_FinishPrelude.Raise();  // slayers come again
    // So long a frame is over sooner than the disk has taken what the last one had to keep.
    Loop::Get().RunUntil([] { return !Loop::Get().IsHeld(); }, 1);
    Loop::Get().Frame(1 / 3.);
  }

  int64_t Shot() const { return _shot; }
  int64_t Returned() const {
    int64_t scores = 0;
    for (const Ref<Player>& seat : Game().Players()) scores += seat->Score() - stake;
    return scores + _shot;
  }

  // What the draws have brought, each catch by the odds against it. By the rule that is all but the house's
  // share, so what differs is luck.
  double Drawn() const { return _drawn; }

  static constexpr int64_t price = 50, scoreOfCoin = 10;

 private:
  void Land(Bullet& bullet, std::vector<Ref<Fish>>& fish) {
    std::erase_if(fish, [](const Ref<Fish>& each) { return !each || !each->Attackable; });
    if (fish.empty()) return;
    Fish& hit = *fish[Random::Int(0, std::ssize(fish))];
    bullet.GetObject().SetPosition(hit.GetObject().Position());
    _against.clear();
    for (const auto& [id, each] : Game().FishGenerator->LivingFish())
      _against[id] = Game().Hits.GetFishOddForDieRatio(bullet, *each, *each);
    Game().Hits.ProcessHit(bullet, hit);
    _against.clear();
  }
  // Those that a bomb takes may count more than by themselves, for and against.
  void CountDraw(Bullet& bullet, Fish& fish) {
    const double pays = Game().Hits.GetFishOddBonus(bullet, fish, fish);
    if (!_against.empty() && pays > 0)
      _drawn += _against.at(fish.ID()) * fish.OddBonus / pays * static_cast<double>(bullet.Score) /
                bullet.FactorSplit;
  }
  static void SendAnother(const Fish& caught) {
    if (!caught.IsNormal()) return;
    FishGenerator& generator = *Game().FishGenerator;
    Fish& next = World::Get().Copy(*generator.Prefab_FishAll().at(caught.TypeIndex), &generator.GetObject());
    generator.SendOff(next.swimmer(), RandomIn(Game().WorldDimension()), RandomDirection());
  }

  static constexpr int64_t stake = 1'000'000'000'000;
  int64_t _shot = 0;
  double _drawn = 0;
  std::map<uint32_t, int> _against;  // the odds, before the hit
  int _frames = 0;
  std::vector<Bullet*> _flying;  // in the order of their shots, wherever they lie in memory
  Subscriptions _watching;
};

// The long form, SHOTS=1000000, begins in the window that gives, and again in the one that takes.
TEST_P(AFullCabinet, KeepsWhatItsMenuSays) {
  const int shots = Repeats("SHOTS", 6000);
  const std::vector<int> windows = shots < 1'000'000 ? std::vector{0} : std::vector{21, 17};
  constexpr double kept[] = {0.0005, 0.001, 0.002, 0.02, 0.04};
  const double promised = 1 - kept[static_cast<size_t>(GetParam())];
  double shot = 0, returned = 0, drawn = 0;
  for (int window : windows) {
    Open(window);
    while (Setting().Dat_GainAdjustIdx.Val() != 0) Play();
    const int64_t shotBefore = Shot(), returnedBefore = Returned();
    const double drawnBefore = Drawn();
    if (window != 0)
      std::cout << "window " << window << " gave " << (returnedBefore - shotBefore) / scoreOfCoin
                << " coins in " << shotBefore / price << " shots\n";
    while ((Shot() - shotBefore) / price < shots / std::ssize(windows)) Play();
    shot += static_cast<double>(Shot() - shotBefore);
    returned += static_cast<double>(Returned() - returnedBefore);
    drawn += Drawn() - drawnBefore;
  }
  const double luck = drawn / shot - promised, withoutLuck = returned / shot - luck;
  std::cout << "then " << returned / shot << " came back, without luck " << withoutLuck << '\n';
  EXPECT_NEAR(withoutLuck, promised, 0.003 * std::max(1., 1e5 / shots));
}
INSTANTIATE_TEST_SUITE_P(Difficulties, AFullCabinet,
                         testing::Values(GameDifficult::VeryEasy, GameDifficult::Easy, GameDifficult::Hard,
                                         GameDifficult::VeryHard, GameDifficult::DieHard));

}  // namespace
}  // namespace tidewheel::fishing

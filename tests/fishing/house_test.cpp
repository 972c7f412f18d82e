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
    _flying.clear();
    _watching.Clear();
    auto on = [this](auto& event, auto handler) { event.Subscribe(handler).EndWith(_watching); };
    on(Game().EvtBulletFired, [this](Bullet& bullet) { _flying.insert(&bullet); });
    on(Game().EvtBulletDestroy, [this](Bullet& bullet) { _flying.erase(&bullet); });
    on(Game().EvtFishInstance, [](Fish& fish) { fish.AniSprite().Stop(); });
    on(Game().EvtFishKilled, [](Player&, Bullet&, Fish& fish) { SendAnother(fish); });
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
      for (Bullet* bullet : std::vector(_flying.begin(), _flying.end())) Land(*bullet, fish);
    }
    if (++_frames % 120 == 0) Game().EvtMainProcess_FinishPrelude.Raise();  // slayers come again
    Loop::Get().Frame(1 / 3.);
  }

  int64_t Shot() const { return _shot; }
  int64_t Returned() const {
    int64_t scores = 0;
    for (const Ref<Player>& seat : Game().Players()) scores += seat->Score() - stake;
    return scores + _shot;
  }

  static constexpr int64_t price = 50, scoreOfCoin = 10;

 private:
  static void Land(Bullet& bullet, std::vector<Ref<Fish>>& fish) {
    std::erase_if(fish, [](const Ref<Fish>& each) { return !each || !each->Attackable; });
    if (fish.empty()) return;
    Fish& hit = *fish[Random::Int(0, std::ssize(fish))];
    bullet.GetObject().SetPosition(hit.GetObject().Position());
    Game().Hits.ProcessHit(bullet, hit);
  }
  static void SendAnother(const Fish& caught) {
    if (!caught.IsNormal()) return;
    FishGenerator& generator = *Game().FishGenerator;
    Fish& next = World::Get().Copy(*generator.Prefab_FishAll().at(caught.TypeIndex), &generator.GetObject());
    generator.SendOff(next.swimmer(), RandomIn(Game().WorldDimension()), RandomDirection());
  }

  static constexpr int64_t stake = 1'000'000'000'000;
  int64_t _shot = 0;
  int _frames = 0;
  std::set<Bullet*> _flying;
  Subscriptions _watching;
};

// The long form, SHOTS=10000000, begins in the window that gives, and again in the one that takes.
TEST_P(AFullCabinet, KeepsWhatItsMenuSays) {
  const int shots = Repeats("SHOTS", 6000);
  const std::vector<int> windows = shots < 1'000'000 ? std::vector{0} : std::vector{21, 17};
  double shot = 0, returned = 0;
  for (int window : windows) {
    Open(window);
    while (Setting().Dat_GainAdjustIdx.Val() != 0) Play();
    const int64_t shotBefore = Shot(), returnedBefore = Returned();
    if (window != 0)
      std::cout << "window " << window << " gave " << (returnedBefore - shotBefore) / scoreOfCoin
                << " coins in " << shotBefore / price << " shots\n";
    while ((Shot() - shotBefore) / price < shots / std::ssize(windows)) Play();
    shot += static_cast<double>(Shot() - shotBefore);
    returned += static_cast<double>(Returned() - returnedBefore);
  }
  std::cout << "then " << returned / shot << " came back\n";
  constexpr double kept[] = {0.0005, 0.001, 0.002, 0.02, 0.04};
  EXPECT_NEAR(returned / shot, 1 - kept[static_cast<size_t>(GetParam())], 0.003 * std::sqrt(1e7 / shots));
}
INSTANTIATE_TEST_SUITE_P(Difficulties, AFullCabinet,
                         testing::Values(GameDifficult::VeryEasy, GameDifficult::Easy, GameDifficult::Hard,
                                         GameDifficult::VeryHard, GameDifficult::DieHard));

}  // namespace
}  // namespace tidewheel::fishing

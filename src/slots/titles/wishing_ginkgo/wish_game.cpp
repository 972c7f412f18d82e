#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "net/events/event_handle_method_map.h"
#include "slots/framework/common_popups.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/modes/free_mode_choice.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/wishing_ginkgo/wish_bonus_game.h"

namespace tidewheel::wishing_ginkgo {

using namespace legacy;

namespace {

// Red envelopes, five kinds of free games with three boosts each, and a bonus that firecrackers begin.
class ZararezUraRozarezGame : public Component, public Installer, public slots::IWinBoostRenderer {
 public:
  void Install(Container& scene) override { scene.BindInstance<slots::IWinBoostRenderer>(*this); }

  // Shows the three boosts of the free mode, of which this one grows.
  Task<> RenderWinBoost(int winBoost) override {
    const std::vector<int>* boosts = OfMode(BoostsTable, look->Mode().Current());
    if (winBoost < 2 || !boosts) co_return;
    const slots::PutBack hidden(*this, [this] { BoostPanel->SetActive(false); });
    for (size_t i = 0; i < txtBoosts.size(); ++i) {
      txtBoosts[i]->SetText(fmt::format("×{}", boosts->at(i)));
      txtBoosts[i]->GetObject().SetLocalScale({1, 1, 1});
    }
    BoostPanel->SetActive(true);
    co_await Seconds(1);
    for (size_t i = 0; i < txtBoosts.size(); ++i) {
      if (boosts->at(i) != winBoost) continue;
      core::Utils::AudioManager().PlaySound("dang");
      co_await TweenScale(&txtBoosts[i]->GetObject(), Vector3(2, 2, 1), 0.5);
    }
    FireAudioEventSafely("win_boost");
    co_await Seconds(2);
  }

 private:
  void Started() override {
    auto on = [this](const char* type, auto render) { _events->Register(type, {*this, std::move(render)}); };
    look->FollowFreeSpins({*this, [this](const Json& event) { return freeSpinChoice->RenderAsync(event); }});
    on("more_freespin", [this](const Json& event) { return RenderFreeSpinAdd(event); });
    on("red_packet", [this](const Json& event) { return RendereEnvelope(event); });
    on("bonus_game", [this](const Json& event) { return RenderBonusGame(event); });
  }

  Task<> RendereEnvelope(Json event) {
    if (event["positions"].Size() == 0) co_return;
    for (Symbol* each : slots->GetSymbols(core::ToIntVector2List(event["positions"])))
      each->RenderEffect("redenvolop");
    co_await Seconds(5);
    if (const int64_t win = core::GetLongAttr(event, "win"); win > 0) {
      core::Utils::AudioManager().PlaySound("dang");
      co_await Seconds(0.5);
      co_await _factory->Create(win).WhenEnded();
    }
    co_await Seconds(0.5);
  }

  Task<> RenderFreeSpinAdd(Json event) {
    FireAudioEventSafely("addfreespin");
    co_await AddFreespinPanel.Show(core::GetLongAttr(event, "times"));
    co_await Seconds(0.5);
    _game->UpdateFreeFromSpinResult();
  }

  Task<> RenderBonusGame(Json event) {
    for (Symbol* each : slots->GetSymbols(core::ToIntVector2List(Json::Array({event["bonus_pos"]}))))
      each->RenderWinning(untilCompleted);
    core::Utils::AudioManager().PlaySound("bianpao");
    co_await Seconds(2.5);
    {
      const slots::PutBack closed(*this, [this] {
        _bonusGame->Close();
        Icon->SetActive(false);
      });
      co_await _bonusGame->RenderAsync(event).WhenEnded();
      if (event["bonus_type"].Text() == "jackpot") {
        Icon->SetActive(true);  // its clip covers the wheel, and fades
        co_await Seconds(1);
        _bonusGame->Close();
        co_await Seconds(1);
      }
    }
    look->PlayMusic();
    FireAudioEventSafely("last_win");
    _game->AddWin(core::GetLongAttr(event, "win"));
  }

  Ref<ZararezUraRozarezSlots> slots;
  Ref<FreeModeChoice> freeSpinChoice;
  Ref<PlayLook> look;
  Ref<ZararezUraRozarezBonusGame> _bonusGame;
  CountingPanel AddFreespinPanel;
  ByMode<std::vector<int>> BoostsTable;
  Ref<Object> BoostPanel, Icon;
  std::vector<Ref<Text>> txtBoosts;
  Injected<slots::FreeSpinOrBonusGameEndCommonUI::Factory> _factory;
  Injected<slots::GameDataSource> _game;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(ZararezUraRozarezGame, (Component), (RenderWinBoost), (),
                       (slots, freeSpinChoice, look, _bonusGame, AddFreespinPanel, BoostsTable, BoostPanel,
                        Icon, txtBoosts, _factory, _game, _events))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<LuckyReel, ZararezUraRozarezBonusGame, ZararezUraRozarezGame, ZararezUraRozarezSlots>();
}

}  // namespace tidewheel::wishing_ginkgo

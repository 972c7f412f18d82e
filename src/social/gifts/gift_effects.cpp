#include "social/gifts/gift_effects.h"

#include "core/screen/layer_sorter.h"
#include "core/utils.h"
#include "engine/animate/animator.h"
#include "engine/tween/sequence.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::social {
namespace {

constexpr int mostAtOnce = 3;
constexpr double shortestPause = 0.2;  // seconds

}  // namespace

void ScreenEffect::Created() {
  if (GetObject().Get<Canvas>()) core::Utils::LayerSorter().Set(GetObject()).EndWith(*this);
  PlayAsync().Forget();
}

Task<> ScreenEffect::PlayAsync() {
  const auto* animator = GetObject().Get<Animator>();
  co_await Seconds(animator ? animator->Length() : 2);
  GetObject().Destroy();
}

std::optional<GiftEffect> GiftEffectSetting::Find(const std::string& giftName) const {
  auto found = std::ranges::find(effects, giftName, &GiftEffect::Name);
  return found == effects.end() ? std::nullopt : std::optional(*found);
}

void GiftRenderer::Created() {
  _events->Register("render_gift_giving",
                    {*this, [this](const GiftGiving& giving) { return Render(giving); }});
}

std::optional<GiftEffect> GiftRenderer::ScreenEffectOf(const GiftGiving& giving) const {
  if (std::ranges::count(giving.receiver_ids, _user->Id()) == 0) return std::nullopt;
  return screenEffectSetting->Find(giving.gift_info.Name);
}

// It stays a root: below the canvas of a room it wouldn't cover the screen.
Task<Ref<Object>> GiftRenderer::BeginScreenEffectAsync(GiftEffect effect) {
  Ref<Object> made = co_await _objects->CreateTaskAsync(effect.EffectAsset, net::SystemStatus::Type::None);
  if (made) {
    made->GetOrAdd<ScreenEffect>();
  } else {
    LogError("GiftRenderer", "Can not instantiate gift screen effect (name = {})", effect.Name);
  }
  co_return made;
}

Task<> LobbyGiftGivingEffectRenderer::Render(GiftGiving giving) {
  const auto effect = ScreenEffectOf(giving);
  if (!effect) co_return;
  if (!_last.IsRunning() && Time::Now() - _ended > shortestPause) _count = 0;
  if (++_count > mostAtOnce) co_return;
  _last = ShowAfterAsync(std::move(_last), *effect);
  co_await _last;
}

Task<> LobbyGiftGivingEffectRenderer::ShowAfterAsync(Task<> before, GiftEffect effect) {
  co_await before.WhenEnded();
  if (Ref<Object> shown = co_await BeginScreenEffectAsync(std::move(effect))) co_await shown->WhenDestroyed();
  _ended = Time::Now();
}

Task<> GiftGivingEffectRenderer::Render(GiftGiving giving) {
  const auto flying = effectSetting->Find(giving.gift_info.Name);
  if (!flying) {
    LogError("GiftGivingEffectRenderer", "Can not find gift prefab. Name = {}", giving.gift_info.Name);
    co_return;
  }
  const auto from = PlaceOf(giving.sender_id);
  const auto effect = ScreenEffectOf(giving);
  if (!from && !effect) {
    LogError("GiftGivingEffectRenderer", "Render gift giving error! Can not find sender (sender_id = {}).",
             giving.sender_id);
    co_return;
  }
  Ref<Object> shown;
  if (effect) {
    shown = co_await BeginScreenEffectAsync(*effect);
    if (!shown) co_return;
  }
  if (from) FlyAsync(giving, *flying, *from, shown).Forget();
}

Task<> GiftGivingEffectRenderer::FlyAsync(GiftGiving giving, GiftEffect effect, int from,
                                          Ref<Object> screenEffect) {
  if (screenEffect) co_await screenEffect->WhenDestroyed();
  for (const int64_t receiver : giving.receiver_ids) {
    const auto to = PlaceOf(receiver);
    if (!to) {
      LogError("GiftGivingEffectRenderer",
               "Render gift giving error! Can not find receiver (receiver_id = {}).", receiver);
      continue;
    }
    const std::string name = fmt::format("{}-{}", from, *to);
    const auto path = std::ranges::find(paths, name, &NamedPathManager::Name);
    if (path == paths.end()) {
      LogError("GiftGivingEffectRenderer", "Can not find path {}", name);
      continue;
    }
    Ref<Object> gift = co_await _objects->CreateTaskAsync(effect.EffectAsset, net::SystemStatus::Type::None);
    if (!gift) {
      LogError("GiftGivingEffectRenderer", "Can not instantiate gift effect (name = {})", effect.Name);
      co_return;
    }
    gift->SetParent(&GetObject(), Object::Keep::LocalPlace);
    gift->SetPosition(PointAt(giving.sender_id, *path->StartTransform));
    TweenSequence flight = MakeSequence();
    if (receiver != giving.sender_id)
      flight.Append(TweenPosition(*gift, PointAt(receiver, *path->EndTransform), 1));
    flight.Wait(giving.gift_info.DisplayInterval).Append([gift] {
      if (gift) gift->Destroy();
    });
  }
}

Vector3 GiftGivingEffectRenderer::PointAt(int64_t userId, const Object& end) const {
  const slots::Player* player = room->GetPlayer(userId);
  if (player && ownPlace) ownPlace->SetPosition(player->GetObject().Position());
  return end.Position();
}

std::optional<int> GiftGivingEffectRenderer::PlaceOf(int64_t userId) const {
  if (userId == _user->Id()) return 0;
  const slots::Player* player = room->GetPlayer(userId);
  return player ? std::optional(player->PlayerInfo().SeatIndex + 1) : std::nullopt;
}

}  // namespace tidewheel::social

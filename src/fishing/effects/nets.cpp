/*
 * Opens a net wherever a bullet is destroyed. The score picks a row of the table for that kind of
 * bullet, the row's net is copied, and its pieces and bubbles run side by side as tasks until
 * CreateWeb has awaited them all and destroys the net. The pictures inside come from a pool and go
 * back to it before that.
 */
#include "fishing/effects/nets.h"

#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/ui/graphics/image.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/base/pool.h"
#include "fishing/game/game_main.h"
#include "fishing/game/player.h"

namespace tidewheel::fishing {

Task<> Ef_WebBoom::OpenAsync(const WebScoreScaleRatio& row) {
  // They add up to nothing.
  static constexpr Vector2 jitters[] = {{-1, 1}, {1, -1.2f}, {1.2f, 1}, {-1.2f, -0.8f}};
  GetObject().SetLocalPosition(GetObject().LocalPosition() * row.PositionScale);
  Object& web = Pool_GameObj::GetObj(*row.PrefabWeb, &GetObject());
  Image& picture = web.GetNeeded<Image>();
  if (row.NameSprite) picture.SetSprite(row.NameSprite);
  picture.SetColor(ColorInitialize);
  const float size = row.Scale, life = TimeWebScaleUp + TimeShake;
  int jittered = 0;
  co_await OverTime(life, [&](float part) {
    const float age = life * part, scale = age < TimeWebScaleUp ? size * age / TimeWebScaleUp : size;
    web.SetLocalScale(Evenly(scale));
    // With the defaults the net is opaque for 0.1 seconds, then fades over 0.3: at 0.25 the alpha
    // is 0.5.
    picture.SetAlpha(life - age < TimeFadeOut ? (life - age) / TimeFadeOut : 1);
    // At most one shift a step, each on top of the last. By default they fall due at 0.17, 0.24,
    // 0.31 and 0.38 seconds, one full round of the table, which brings the web back to its place.
    if (age - TimeWebScaleUp >= IntervalShake * static_cast<float>(jittered + 1))
      web.SetLocalPosition(web.LocalPosition() + jitters[jittered++ % std::ssize(jitters)] * RangeShake);
  });
  Pool_GameObj::RecycleGO(web);
}

Task<> Ef_WebBubble::BubbleAsync(float scale) {
  Task<> last;
  for (int made = 1; made <= NumGenerate; ++made) {
    // Not awaited here, so bubbles overlap: by default each takes 0.15 seconds and the next starts
    // after 0.075. The growing depth keeps them apart.
    last = SwellAsync(scale, 0.01f * static_cast<float>(made));
    co_await Seconds(InttervalBubble);
  }
  // All take equally long, so the last one started is the last to end. The check also covers a
  // count of 0.
  if (last.IsRunning()) co_await last;
}

Task<> Ef_WebBubble::SwellAsync(float scale, float depth) {
  Graphic& picture = Pool_GameObj::GetObj(*Prefab_Bubble, &GetObject());
  Object& bubble = picture.GetObject();
  bubble.SetLocalPosition({0, 0, depth});
  picture.SetAlpha(AlphaStart);
  co_await OverTime(TimeOneBubble * 0.7f,
                    [&](float part) { bubble.SetLocalScale(Evenly(Lerp(0.5f, 1, part) * scale)); });
  co_await OverTime(TimeOneBubble * 0.3f, [&](float part) { picture.SetAlpha((1 - part) * AlphaStart); });
  Pool_GameObj::RecycleGO(bubble);
}

void Ef_WebGenerate::Created() {
  Game().EvtBulletDestroy.Subscribe([this](Bullet& bullet) { Handle_BulletDestroy(bullet); }).EndWith(*this);
}

void Ef_WebGenerate::Handle_BulletDestroy(const Bullet& bullet) {
  for (const WebScoreScaleRatio& row :
       (bullet.IsLizi() ? Prefab_WebDataLizi : Prefab_WebDataNormal)->_WebDatas) {
    // StartScore is the highest score of a row, and the first fit wins, so the rows must rise.
    // With rows of 10 and 100, a score of 10 takes the first, 50 the second, and 500 gets only the
    // warning.
    if (row.StartScore >= bullet.Score) return CreateWeb(bullet, row).Forget();
  }
  LogWarning(LogName(), "there is no net for a score of {}", bullet.Score);
}

Task<> Ef_WebGenerate::CreateWeb(const Bullet& bullet, const WebScoreScaleRatio& row) {
  Object& net = World::Get().Copy(*row.PrefabWebBoom, &GetObject());
  const std::vector<Color>& colors = Prefab_WebColorNormal->Colors;
  std::vector<Task<>> parts;
  for (Ef_WebBoom* piece : net.GetAllInChildren<Ef_WebBoom>()) {
    // Seats beyond the list start over at its first colour; an empty list must be ruled out before
    // the remainder is taken.
    if (!bullet.IsLizi() && !colors.empty())
      piece->ColorInitialize = colors[bullet.Owner->Idx % colors.size()];
    parts.push_back(piece->OpenAsync(row));
  }
  if (auto* bubbles = net.Get<Ef_WebBubble>()) parts.push_back(bubbles->BubbleAsync(row.BubbleScale));
  // The bullet is read only before the first wait, as it is just being destroyed and the reference
  // may not outlast that.
  net.SetPosition(AtDepth(bullet.GetObject().Position().XY(), Defines::GlobleDepth_Web));
  net.SetRotation(bullet.GetObject().Rotation());
  for (const Task<>& part : parts) co_await part;
  net.Destroy();
}

}  // namespace tidewheel::fishing

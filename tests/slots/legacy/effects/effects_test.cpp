/*
 * Plays each symbol effect on a small symbol with two images, A and B, and compares its look with
 * a text at chosen moments. LoadSymbol puts the effect into the JSON, RenderEffect starts it, and
 * Look names only what differs from the state at rest, so an empty text means that nothing does.
 * In the end the effect's tweens are completed by force, which shows what it restores and what it
 * leaves changed.
 */
#include "slots/legacy/effects/effect_types.h"

#include "engine/ui/graphics/image.h"
#include "slots/legacy/machine/symbol.h"
#include "tests/engine/controls/controls.h"

namespace tidewheel::legacy {
namespace {

class EffectsTest : public ControlsTest {
 protected:
  EffectsTest() {
    types.Add<Symbol>();
    AddEffectTypes(types);
  }

  // What differs from a symbol at rest.
  std::string Look() {
    std::string look;
    for (const char* name : {"Symbol", "A", "B"}) {
      Object& object = name == std::string("Symbol") ? *_symbol : *_symbol->FindChild(name);
      std::string own;
      // The parts come in a fixed order: hidden, scale, angle, colour. The expected texts depend
      // on it.
      if (!object.IsActive()) own += " hidden";
      if (float scale = object.LocalScale().x; scale != 1) own += fmt::format(" x{:.1f}", scale);
      // Full turns count as rest, and a turn of -30 degrees that is reported as 330 appears as
      // 330. Rounding hides small errors of the clock.
      if (int turn = static_cast<int>(std::lround(object.LocalAngles().z)) % 360)
        own += fmt::format(" {}°", turn);
      if (auto* image = object.Get<Image>()) {
        Color color = image->GetColor();
        // The default colour is opaque white, the same as "#ffffff", so an image that has it adds
        // nothing.
        if (color != Color())
          own += fmt::format(" {:.1f},{:.1f},{:.1f},{:.1f}", color.r, color.g, color.b, color.a);
      }
      if (!own.empty()) look += (look.empty() ? "" : "; ") + std::string(name) + own;
    }
    return look;
  }
  // The effect text starts in the middle of a key: 'ZoomEffect":{...}' is joined to '"legacy.' and
  // so brings both the component's name and its settings. The colour of A can be given because
  // effects that fade in need it transparent at first.
  void LoadSymbol(const std::string& effect, const std::string& a) {
    Load(R"({"name":"Symbol","legacy.Symbol":{},"legacy.)" + effect +
         R"(,"children":[{"name":"A","Image":{"color":")" + a + R"("}},{"name":"B","Image":{}}]})");
    _symbol = &Find("Symbol");
  }

  Ref<Object> _symbol;
};

TEST_F(EffectsTest, ShowTheirStepsAndPutThemBack) {
  struct {
    // This is the end of the component's key with its settings, as LoadSymbol expects it.
    const char* effect;
    std::vector<std::pair<double, const char*>> looks;  // after so many seconds
    // This is the look once the tweens are completed. It isn't always empty: HideObject, for one,
    // leaves A hidden, while ShowHideObject does so only without "ifResetoreStatus".
    const char* completed;
    const char* a = "#ffffff";  // the colour of A at first
  } cases[] = {
      {R"(ZoomEffect":{"symbolImage":"A"})", {{0.5, "A x0.5"}, {1, ""}, {1.5, "A x0.5"}}, ""},
      {R"(ZoomEffect":{"symbolImage":"A","changeScale":2,"Loop":false})", {{0.5, "A x2.0"}, {1.5, ""}}, ""},
      {R"(FlashEffect":{"symbolImage":"A"})", {{0.5, "A x0.5"}, {2.5, "A x0.5"}}, ""},
      {R"(ZoomTimesEffect":{"symbolImage":"A","loopTimes":2,"zoomUpTimeRatio":0.5})",
       {{0.5, "A x0.7"}, {1.5, "A x0.7"}, {2.5, ""}},
       ""},
      {R"(RotateEffect":{"symbolImage":"A","Z":true})", {{0.25, "A 90°"}, {3.5, "A 180°"}}, ""},
      {R"(RotateEffect":{"symbolImage":"A","Z":true,"Loop":false,"SecondsForOneLoop":2})", {{2.5, ""}}, ""},
      {R"(AdvRotateEffect":{"symbolImage":"A","Z":true})", {{1.5, ""}}, ""},
      {R"(RedEnvelopEffect":{"symbolImage":"A","Z":true})", {{2.25, "A 90°"}, {5.1, ""}}, ""},
      {R"(CoinRotateEffect":{"symbolImage":"A","RotateObj":"B","effect":"B","Z":true})",
       {{0.25, "A hidden; B 90°"}},
       "B hidden"},
      {R"(ShakeRotateEffect":{"symbolImage":"A","ZStrength":30})", {{0.4, "A 30°"}, {0.9, "A 330°"}}, ""},
      {R"(FadeEffect":{"symbolImage":"A","Loop":false})", {{0.7, ""}, {5, ""}}, "", "#ffffff00"},
      {R"(FadeEffect2":{"symbolImage":"A"})", {{0.5, "A 1.0,1.0,1.0,0.0"}, {1, ""}}, ""},
      {R"(FadeEffectGroup":{"symbolImages":["A","B"],"FadeColor":0.5,"Loop":false})",
       {{0.7, "A 1.0,1.0,1.0,0.5; B 1.0,1.0,1.0,0.5"}},
       ""},
      {R"(ShowImages":{"symbolImages":["A"]})", {{1.5, ""}}, "", "#ffffff00"},
      {R"(HideImages":{"symbolImages":["A"]})", {{0.1, "A 1.0,1.0,1.0,0.0"}}, "A 1.0,1.0,1.0,0.0"},
      {R"(ColorBlinkingEffect":{"symbolImage":"A","BlinkRed":true,"blue":0.5})",
       {{0.5, "A 0.0,1.0,0.5,1.0"}, {1, ""}},
       ""},
      {R"(BlinkingEffect":{})", {{0.25, "Symbol hidden"}, {0.75, ""}, {1.25, "Symbol hidden"}}, ""},
      {R"(ObjectsBlinkingEffect":{"BlinkingGroups":["A","B"]})",
       {{0.05, ""}, {0.3, "A hidden; B hidden"}},
       ""},
      {R"(ShowHideObject":{"HideSymbols":["A"],"ifResetoreStatus":true})", {{5, "A hidden"}}, ""},
      {R"(ShowHideObject":{"HideSymbols":["A"],"ifResetoreStatus":true,"Loop":false})",
       {{0.05, "A hidden"}, {0.2, ""}},
       ""},
      {R"(ShowHideObject":{"HideSymbols":["A"]})", {{5, "A hidden"}}, "A hidden"},
      {R"(HideObject":{"symbols":["A"]})", {{5, "A hidden"}}, "A hidden"},
      {R"(ShowObject":{"symbols":["A"]})", {{5, ""}}, ""},
      {R"(ShowObject2":{"symbols":["A"]})", {{5, ""}}, "A hidden"},
      {R"(ObjectsActiveEffect":{"sceneObjects":["A"]})", {{5, ""}}, "A hidden"},
      {R"(ReplaceEffect":{"imgOrigin":"B","imgReplace":"A","_rotateRound":0})",
       {{5, "B 1.0,1.0,1.0,0.0"}},
       "A 1.0,1.0,1.0,0.0",
       "#ffffff00"},
      {R"(ResetReplaceEffect":{"imgOrigin":"A","imgReplace":"B"})",
       {{0, "B 1.0,1.0,1.0,0.0"}},
       "B 1.0,1.0,1.0,0.0",
       "#ffffff00"},
      {R"(ReplaceEffect2":{"originObjects":["A"],"newObjects":["B"]})", {{5, "A hidden"}}, "B hidden"},
      {R"(ReplaceEffect3":{"originObjects":["A"],"newObjects":["B"]})", {{5, "A hidden"}}, "A hidden"},
      {R"(TransformEffect":{"symbolImage":"A","transformImage":"B"})", {{5, ""}}, ""},  // it has no name
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.effect);
    // Every case gets a newly loaded symbol, so what one effect leaves changed can't reach the
    // next.
    LoadSymbol(c.effect, c.a);
    _symbol->Get<Symbol>()->RenderEffect("effects");
    double now = 0;
    for (auto [at, look] : c.looks) {
      // The times in the table count from the start of the effect, so the loop moves only by the
      // difference to the last one. Times of 0.5, 1 and 1.5 become three steps of 0.5.
      loop.Advance(at - std::exchange(now, at));
      EXPECT_EQ(Look(), look) << at;
    }
    // This also ends effects that loop, which would otherwise go on without end, and makes them
    // put back what they restore.
    Tweens::Complete(symbolRendering);
    EXPECT_EQ(Look(), c.completed);
  }
}

}  // namespace
}  // namespace tidewheel::legacy

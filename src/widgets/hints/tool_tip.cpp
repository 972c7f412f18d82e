/*
 * Makes tooltips from templates and plays each one's short life. The Render overloads form a
 * chain: the one for an object finds its place in the tooltip's world, the next moves the panel
 * there, and the last writes the text, runs the animation and destroys the object.
 */
#include "widgets/hints/tool_tip.h"

#include <boost/describe/enum_to_string.hpp>

#include "core/scene/scene_objects.h"
#include "core/scene/sequences.h"
#include "core/screen/layer_sorter.h"
#include "core/utils.h"
#include "engine/ui/show_tweens.h"
#include "engine/ui/stage.h"

namespace tidewheel::widgets {

void ToolTip::Created() { core::Utils::LayerSorter().Set(GetObject()).EndWith(*this); }

TweenSequence ToolTip::Render(const std::string& message, const Object& at, double seconds,
                              Handler<void()> callback) {
  Stage& stage = Stage::Get();
  // Goes by way of the screen, since the object and the tooltip may be seen through different
  // views.
  Vector3 seen = stage.ViewOf(at).ToScreen(at.Position());
  return Render(message, stage.ViewOf(GetObject()).ToWorld(seen), seconds, std::move(callback));
}

TweenSequence ToolTip::Render(const std::string& message, Vector3 position, double seconds,
                              Handler<void()> callback) {
  Object& shown = panel->GetObject();
  // The panel keeps its own z.
  shown.SetPosition({position.x, position.y, shown.Position().z});
  return Render(message, seconds, std::move(callback));
}

TweenSequence ToolTip::Render(const std::string& message, double seconds, Handler<void()> callback) {
  constexpr double grow = 0.25, fade = 0.5;
  txtMessage->SetText(message);
  Object& shown = panel->GetObject();
  // Read before the shrink, as the tween has to grow back to it: a scale of 1 starts at 0.6 and
  // ends at 1.
  Vector3 size = shown.LocalScale();
  shown.SetLocalScale(size * 0.6f);
  // The growth is inserted at 0 to run beside the fade, not after it. The object is destroyed
  // last, once the callback has run.
  TweenSequence showing = MakeSequence()
                              .Append(core::FadeInAndOut(panel, 0, seconds, fade))
                              .Append(std::move(callback))
                              .Append({*this, [this] { GetObject().Destroy(); }})
                              .Insert(0, TweenScale(shown, size, grow).SetEase(Ease::Spring));
  _showing = showing;
  return showing;
}

ToolTip& ToolTip::Factory::Create(TipType type) {
  // LeftUp looks for a template named "ToolTip_LeftUp".
  std::string name = std::string("ToolTip_") + boost::describe::enum_to_string(type, "");
  Object* original = core::FirstOrDefault(_toolTipPrefabs, name);
  if (!original) throw std::invalid_argument("there is no template " + name);
  return Create(*original);
}

ToolTip& ToolTip::Factory::Create(const Object& original) {
  return World::Get().Copy(original).GetNeeded<ToolTip>();
}

}  // namespace tidewheel::widgets

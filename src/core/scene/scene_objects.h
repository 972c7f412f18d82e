#pragma once

#include <algorithm>
#include <string_view>

#include "engine/base/log.h"
#include "engine/controls/button.h"
#include "engine/object/world.h"
#include "engine/stream/subscription.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

// Small jobs on the objects of a scene. Those that look for a child take its path; one that is missing is
// logged, and nothing happens.
namespace tidewheel::core {

// Hides the object again when the handle goes.
[[nodiscard]] Subscription ShowDisposable(Object& object);

Object* FindSceneObject(Object& object, std::string_view path, bool logError = true);
// Such as GetAt<Button>(window, "Panel/Buy").
template <class T>
T* GetAt(Object& object, std::string_view path) {
  Object* child = FindSceneObject(object, path);
  return child ? child->Get<T>() : nullptr;
}
void SetText(Object& object, std::string_view path, const std::string& text);
// In place of all that was subscribed to its clicks.
void SetButton(Object& object, std::string_view path, Handler<void()> action);
// In place of what this has given the button before; none only takes that away. Other subscribers stay.
void SetOnClickListener(Button& button, Handler<void()> action);

// By the name of its object, wherever that is shown. `action` runs at each click, as long as the button is
// there.
Button* FindButton(std::string_view name, Handler<void()> action = {});
Text* FindText(std::string_view name);
// For all pictures of the world below the object of this name.
void SetSortLayer(std::string_view name, const std::string& layer);

// These show the label, or hide it when there is nothing to show: no amount above 0, an empty text.
void SetThousandFormatLongAndVisible(Text& label, int64_t value);
void SetTextAndVisible(Text& label, const std::string& text);
// The same for a picture, which would be a plain box without one. What else its object has still shows.
void SetSpriteAndVisible(Image& image, const Sprite& sprite);

template <class T>
T& GetOrAddComponent(Object& object) {
  return object.GetOrAdd<T>();
}

// A copy on a canvas, whose place in the order of drawing it takes.
Object& CloneToCanvas(Object& object, Canvas& canvas, bool keepSourceActive);
// All children, or those with this text in their names.
void DestroyChildren(Object& object, std::string_view name = {});
void SetAnchoredPosY(Object& object, float y);
// Whether the main camera shows this place of the world, at whatever distance.
bool IsInView(Vector3 place);

// The first of a list whose object has this name; none when there is none.
template <class T>
T* FirstOrDefault(const std::vector<Ref<T>>& list, std::string_view name) {
  auto nameOf = [](const Ref<T>& each) -> std::string_view {
    if constexpr (std::same_as<T, Object>) {
      return each ? each->Name() : std::string_view();
    } else {
      return each ? each->GetObject().Name() : std::string_view();
    }
  };
  auto found = std::ranges::find(list, name, nameOf);
  return found == list.end() ? nullptr : found->Get();
}

// A service as the active scene sees it; none when nothing is bound.
template <class T>
T* ActiveSceneContainerResolve() {
  return World::Get().ActiveScene().GetContainer().template Find<T>();
}

}  // namespace tidewheel::core

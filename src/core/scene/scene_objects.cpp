/*
 * Finds objects of a scene by path or name, and changes what they show and what a click on them
 * does. Paths go through FindSceneObject, names through the World. Click actions come in three
 * ways: SetButton clears all others first, SetOnClickListener replaces just its own, which an
 * ActionHolder keeps beside the button, and FindButton adds to what is there.
 */
#include "core/scene/scene_objects.h"

#include "core/text/number_text.h"
#include "engine/ui/graphics/sprite_renderer.h"
#include "engine/ui/stage.h"

namespace tidewheel::core {

// The click action that SetOnClickListener has given the button beside it.
class ActionHolder : public Component {
 public:
  // Assigning another subscription ends the one held before.
  Subscription action;

  BOOST_DESCRIBE_CLASS(ActionHolder, (Component), (), (), ())
};

namespace {

// A component of the shown object with this name.
template <class T>
T* FindNamed(std::string_view name) {
  Object* object = World::Get().FindByName(name);
  T* found = object ? object->Get<T>() : nullptr;
  if (!found) LogWarning("SceneObjectExtension", "==={} not found!!!===", name);
  return found;
}

}  // namespace

Subscription ShowDisposable(Object& object) {
  object.SetActive(true);
  // Held as a Ref, since the object may be gone before the handle.
  return Subscription::AtEnd([shown = Ref<Object>(object)] {
    if (shown) shown->SetActive(false);
  });
}

Object* FindSceneObject(Object& object, std::string_view path, bool logError) {
  Object* child = object.FindChild(path);
  if (!child && logError) LogError("SceneObjectExtension", "GO Not Found => {} in {}", path, object.Path());
  return child;
}

void SetText(Object& object, std::string_view path, const std::string& text) {
  if (Text* label = GetAt<Text>(object, path)) label->SetText(text);
}

void SetButton(Object& object, std::string_view path, Handler<void()> action) {
  Button* button = GetAt<Button>(object, path);
  if (!button) return;
  // This takes away what SetOnClickListener and FindButton have subscribed as well.
  button->Clicked().Clear();
  button->Clicked().Subscribe([action] { return action(); }).EndWith(*button);
}

void SetOnClickListener(Button& button, Handler<void()> action) {
  auto& holder = GetOrAddComponent<ActionHolder>(button.GetObject());
  holder.action = action ? button.Clicked().Subscribe([action] { return action(); }) : Subscription();
}

Button* FindButton(std::string_view name, Handler<void()> action) {
  Button* button = FindNamed<Button>(name);
  // Nothing is cleared here: after two calls with an action, one click runs both.
  if (button && action) button->Clicked().Subscribe([action] { return action(); }).EndWith(*button);
  return button;
}

Text* FindText(std::string_view name) { return FindNamed<Text>(name); }

void SetSortLayer(std::string_view name, const std::string& layer) {
  Object* object = World::Get().FindByName(name);
  // Unlike in FindNamed, a missing object isn't logged here.
  if (!object) return;
  for (auto* renderer : object->GetAllInChildren<SpriteRenderer>(true)) renderer->SetLayer(layer);
}

void SetThousandFormatLongAndVisible(Text& label, int64_t value) {
  // An amount of 0 or less becomes an empty text, which makes SetTextAndVisible hide the label.
  SetTextAndVisible(label, value > 0 ? ToThousandFormatString(value) : "");
}

void SetTextAndVisible(Text& label, const std::string& text) {
  label.SetText(text);
  label.GetObject().SetActive(!text.empty());
}

void SetSpriteAndVisible(Image& image, const Sprite& sprite) {
  image.SetSprite(sprite);
  image.SetOn(static_cast<bool>(sprite));
}

Object& CloneToCanvas(Object& object, Canvas& canvas, bool keepSourceActive) {
  Object& copy = World::Get().Copy(object, &canvas.GetObject());
  for (Sorted* renderer : copy.GetAll<Sorted>()) {
    renderer->SetLayer(canvas.GetLayer());
    renderer->SetOrder(canvas.GetOrder());
  }
  if (!keepSourceActive) object.SetActive(false);
  return copy;
}

void DestroyChildren(Object& object, std::string_view name) {
  for (Object* child : object.Children()) {
    // The text may stand anywhere in the name: "Item" also takes "OldItem2". An empty text is
    // found in every name, so all children go.
    if (child->Name().find(name) != std::string::npos) child->Destroy();
  }
}

void SetAnchoredPosY(Object& object, float y) {
  object.SetAnchoredPosition({object.AnchoredPosition().x, y});
}

bool IsInView(Vector3 place) {
  Camera* main = Stage::Get().MainCamera();
  // Without a main camera, the view of the screen decides. What is in view lies from 0 to 1 on
  // both axes, edges included.
  Vector3 part = (main ? main->GetView() : Stage::Get().ScreenView()).ToView(place);
  return part.x >= 0 && part.x <= 1 && part.y >= 0 && part.y <= 1;
}

}  // namespace tidewheel::core

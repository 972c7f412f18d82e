/*
 * Turns a small JSON description into one object of the running scene tree. The tree is walked
 * anew on each search, roots first and depth first, and each active object is held against the
 * path, component and text that were given. An index then skips earlier matches, so it depends on
 * tree order. When a search must succeed and does not, the same walk gathers what is there for the
 * error message.
 */
#include "app/selector.h"

#include <stdexcept>

#include "engine/controls/touch/pointer.h"
#include "engine/object/world.h"
#include "engine/text/text_tags.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::app {
namespace {

constexpr size_t mostNamed = 25;

// Whether these are the last names of its path.
bool EndsWith(const Object* object, std::string_view path) {
  // Eats the path from its back while climbing to the parents. "Pack/Price" loses "Price", then
  // the slash, then asks the parent for "Pack". A bare "ack/Price" fails, since names must fit
  // whole. An empty path fits every object.
  for (; !path.empty(); object = object->Parent()) {
    if (!object || !path.ends_with(object->Name())) return false;
    path.remove_suffix(object->Name().size());
    // Must come before back(), which is undefined on an empty view.
    if (path.empty()) break;
    if (path.back() != '/') return false;
    path.remove_suffix(1);
  }
  return true;
}

void Collect(Object& object, std::vector<Object*>& into) {
  // An inactive object takes its whole subtree out of the list.
  if (!object.IsActiveInTree()) return;
  into.push_back(&object);
  for (Object* child : object.Children()) Collect(*child, into);
}

}  // namespace

std::string ShownText(const Object& object) {
  const Text* text = object.Get<Text>();
  // Only something that takes clicks or presses borrows a text from below; a plain container says
  // nothing.
  if (!text && (object.Get<IPointerClick>() || object.Get<IPointerPress>()))
    text = object.GetInChildren<Text>();
  if (!text) return "";
  return text->tags ? PlainText(text->GetText()) : text->GetText();
}

std::vector<Object*> ShownObjects(Object* under) {
  std::vector<Object*> shown;
  if (under) {
    Collect(*under, shown);
    return shown;
  }
  World& world = World::Get();
  for (Scene* scene : world.Scenes()) {
    for (Object* root : scene->Roots()) Collect(*root, shown);
  }
  // Lasting objects come behind those of all scenes, so they have the highest indices.
  for (Object* root : world.Lasting().Roots()) Collect(*root, shown);
  return shown;
}

Selector::Selector(const Json& json) : _json(json) {
  // An empty object would set no condition and so match everything.
  if (!json.IsObject() || json.Size() == 0)
    throw std::invalid_argument("an object to look for is missing: {\"path\": …}");
  for (auto [name, value] : json.Members()) {
    if (name == "path")
      _path = value.Text();
    else if (name == "component")
      _component = value.Text();
    else if (name == "text")
      _text = value.Text();
    else if (name == "index")
      _index = value.Unsigned();
    else
      throw std::invalid_argument("objects are found by path, component, text and index, not by " +
                                  std::string(name));
  }
}

bool Selector::Matches(const Object& object) const {
  return EndsWith(&object, _path) && (_component.empty() || object.Find(_component)) &&
         (!_text || ShownText(object) == *_text);
}

Object* Selector::Find() const {
  uint64_t before = _index;
  for (Object* object : ShownObjects()) {
    // Only matches count down: with index 2 the first two take it to 0 and the third is returned.
    if (Matches(*object) && before-- == 0) return object;
  }
  return nullptr;
}

Object& Selector::Get() const {
  if (Object* found = Find()) return *found;
  std::string there;
  size_t named = 0;
  for (Object* object : ShownObjects()) {
    std::string text = ShownText(*object);
    // Without a component asked for, only objects that show a text are worth naming.
    bool alike = _component.empty() ? !text.empty() : object->Find(_component) != nullptr;
    if (!alike) continue;
    // The 26th candidate ends the list with an ellipsis.
    if (++named > mostNamed) {
      there += ", …";
      break;
    }
    there += (there.empty() ? "" : ", ") + object->Path() + (text.empty() ? "" : " \"" + text + "\"");
  }
  throw std::runtime_error("nothing matches " + _json.Write() + "; there is " +
                           (there.empty() ? "nothing of the kind" : there));
}

}  // namespace tidewheel::app

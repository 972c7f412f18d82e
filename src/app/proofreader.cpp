#include "app/proofreader.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>
#include <regex>

#include "app/selector.h"
#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/controls/button.h"
#include "engine/controls/typing/input_field.h"
#include "engine/ui/cameras/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/mask.h"
#include "engine/ui/graphics/text.h"
#include "engine/ui/stage.h"
#include "slots/framework/bars/wide_bar.h"
#include "widgets/windows/close_able.h"

namespace tidewheel::app {
namespace {

constexpr float slack = 2;             // pixels that nobody sees
constexpr float smallestLetters = 12;  // on a screen as large as the frame
constexpr float faintest = 0.2f;
constexpr float largestButton = 0.3f;  // of the screen
constexpr float piled = 0.4f;          // so much of a button may lie under the next, as in a row of faces

// A text that can be seen, with its places on the screen.
struct Print {
  Object* object;
  Text* text;
  size_t order;               // in the tree
  std::vector<Rect> lines{};  // as far as masks let them through
  bool isInMask = false;
  float scale = 1;  // pixels for one of its own units
};

// A button that can be seen, or a bar of a game; one that covers much of the screen is a backdrop.
struct Key {
  Object* object;
  size_t order;
  Rect body;  // without its corners, which may be round, and as far as masks let it through
  bool isInMask;
};

Rect Common(const Rect& a, const Rect& b) {
  float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::min(a.x + a.width, b.x + b.width) - x, std::min(a.y + a.height, b.y + b.height) - y};
}

float AreaOf(const Rect& rect) { return rect.width * rect.height; }

bool IsVisible(const Rect& rect) { return rect.width > slack && rect.height > slack; }

float AlphaOf(const Graphic& graphic) {
  float alpha = graphic.IsRunning() ? graphic.GetAlpha() : 0;
  for (const Object* at = &graphic.GetObject(); at; at = at->Parent()) {
    if (auto* canvas = at->Get<Canvas>(); canvas && !canvas->IsRunning()) return 0;
    if (auto* group = at->Get<AlphaGroup>(); group && group->IsRunning()) alpha *= group->GetAlpha();
  }
  return alpha;
}

// A canvas in the world that comes with a camera is meant to be seen through that one.
View ViewOf(Object& object) {
  const Canvas* canvas = RootCanvas(object);
  const Camera* own = canvas && canvas->IsInWorld() ? canvas->GetObject().GetInParents<Camera>() : nullptr;
  return own && !own->GetTarget() ? own->GetView() : Stage::Get().ViewOf(object);
}

// What masks let through of a part of the screen where a graphic shows. Tells whether there are any.
bool CutByMasks(const Graphic& graphic, const View& view, Rect& seen) {
  bool isInMask = false;
  for (const Object* at = graphic.GetObject().Parent(); at && graphic.IsMasked(); at = at->Parent()) {
    if (!at->Get<Mask>()) continue;
    isInMask = true;
    seen = Common(seen, view.ToScreen(*at));
  }
  return isInMask;
}

Print PrintOf(Object& object, Text& text, size_t order) {
  const View view = ViewOf(object);
  auto onScreen = [&](float x, float y) { return view.ToScreen(object.ToWorld().Point({x, y, 0})); };
  Print print{&object, &text, order};
  const Vector3 origin = onScreen(0, 0), up = onScreen(0, 1);
  print.scale = std::hypot(up.x - origin.x, up.y - origin.y);
  const TextLayout& layout = text.GetLayout();
  for (const TextLine& line : layout.lines) {
    // A line is higher than its letters.
    const float middle = line.place.Center().y, half = layout.textSize * 0.4f;
    const Vector3 a = onScreen(line.place.x, middle - half),
                  b = onScreen(line.place.x + line.place.width, middle + half);
    Rect seen{std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
    print.isInMask = CutByMasks(text, view, seen);
    if (IsVisible(seen)) print.lines.push_back(seen);
  }
  return print;
}

std::optional<Key> KeyOf(Object& object, size_t order) {
  const auto* button = object.Get<Button>();
  const auto* look = object.Get<Graphic>();
  const bool isBar = object.Get<slots::WideBar>(), isButton = button && button->IsRunning();
  if ((!isBar && !isButton) || !look || AlphaOf(*look) < faintest) return std::nullopt;
  const View view = ViewOf(object);
  const Vector2 screen = Stage::Get().GetScreen().Size().Current();
  Rect body = view.ToScreen(object);
  if (AreaOf(body) > screen.x * screen.y * largestButton) return std::nullopt;
  const float corner = isBar ? 0 : std::min(body.width, body.height) / 8;
  body = {body.x + corner, body.y + corner, body.width - 2 * corner, body.height - 2 * corner};
  const bool isInMask = CutByMasks(*look, view, body);
  return IsVisible(body) ? std::optional(Key{&object, order, body, isInMask}) : std::nullopt;
}

bool HasMatch(const std::string& text, const std::regex& pattern) { return std::regex_search(text, pattern); }

// The canvas that an object is drawn with.
const Canvas* LayerOf(const Object& object) {
  for (const Object* at = &object; at; at = at->Parent()) {
    if (auto* canvas = at->Get<Canvas>(); canvas && canvas->HasOwnOrder()) return canvas;
  }
  return RootCanvas(object);
}

const char* FaultOfWords(const Print& print) {
  const std::string words = ShownText(*print.object);
  static const std::regex key(R"(^[A-Za-z]{2,}(/[A-Za-z]\w+)+$|[A-Za-z]_\w)"), place(R"(\{\w*\})"),
      english(R"((^|\s)(?!Facebook|English)[A-Za-z][a-z]{2,}(\s|$))"), chinese(R"([^\x01-\x7f])");
  if (HasMatch(words, key)) return "is a key";
  if (HasMatch(words, place)) return "has an unfilled place";
  const bool speaksChinese = core::Utils::LocalizeManager().CurrentLanguageAcronym() != "en";
  const bool mayBeName = words != print.text->GetText();  // between tags
  if (speaksChinese && !mayBeName && HasMatch(words, english) && !HasMatch(words, chinese))
    return "is not translated";
  return nullptr;
}

const char* FaultOf(const Print& print) {
  const TextLayout& layout = print.text->GetLayout();
  const bool isByPeople = !print.text->tags;
  if (layout.isCut && !(isByPeople && print.text->overflow == TextOverflow::Ellipsis)) return "is cut";

  // One without a box stands at a point, and has all the room that it wants.
  const Rect box = print.object->LocalRect();
  const bool isTooWide = box.width > 0 && layout.size.x > box.width + slack;
  const bool isTooHigh = box.height > 0 && layout.lines.size() > 1 && layout.size.y > box.height + slack;
  if (isTooWide || isTooHigh) return "runs out of its box";

  const Vector2 screen = Stage::Get().GetScreen().Size().Current();
  for (const Rect& line : print.lines) {
    const Rect inside = Common(line, {0, 0, screen.x, screen.y});
    if (!print.isInMask && (inside.width < line.width - slack || inside.height < line.height - slack))
      return "runs out of the screen";
  }
  if (std::round(layout.textSize * print.scale * frameShort / std::min(screen.x, screen.y)) < smallestLetters)
    return "is too small to read";
  return isByPeople ? nullptr : FaultOfWords(print);
}

// Whether a panel lies between the two at this place: a page over a page, a menu over a list.
template <class Behind, class Front>
bool IsParted(const Behind& behind, const Front& front, Vector2 place, const std::vector<Object*>& tree) {
  const auto first = tree.begin() + behind.order + 1, last = tree.begin() + front.order;
  return std::any_of(first, last, [&](Object* between) {
    auto* image = between->Get<Image>();
    const bool isPanel = image && (image->TakesPointer() || image->GetKind() == ImageKind::Sliced) &&
                         !(std::is_same_v<Behind, Key> && IsWithin(between, *behind.object));
    return isPanel && AlphaOf(*image) > 0.5f && ViewOf(*between).ToScreen(*between).Contains(place);
  });
}

bool Overlap(const Print& behind, const Print& front, const std::vector<Object*>& tree) {
  // The same words twice are a shadow or a glow; windows may lie over anything.
  if (behind.text->GetText() == front.text->GetText() ||
      RootCanvas(*behind.object) != RootCanvas(*front.object))
    return false;
  for (const Rect& a : behind.lines) {
    for (const Rect& b : front.lines) {
      if (Rect both = Common(a, b); IsVisible(both) && !IsParted(behind, front, both.Center(), tree))
        return true;
    }
  }
  return false;
}

bool IsCovered(const Key& behind, const Key& front, const std::vector<Object*>& tree) {
  const Rect both = Common(behind.body, front.body);
  return IsVisible(both) && AreaOf(both) > piled * std::min(AreaOf(behind.body), AreaOf(front.body)) &&
         !IsParted(behind, front, both.Center(), tree);
}
bool IsCovered(const Print& behind, const Key& front, const std::vector<Object*>& tree) {
  return std::ranges::any_of(behind.lines, [&](const Rect& line) {
    const Rect both = Common(line, front.body);
    return IsVisible(both) && !IsParted(behind, front, both.Center(), tree);
  });
}

std::string NameOf(const Key& key) { return key.object->Path(); }
std::string NameOf(const Print& print) {
  return fmt::format("{} \"{}\"", print.object->Path(), ShownText(*print.object));
}

}  // namespace

std::vector<std::string> Proofread(Object* under) {
  const std::vector<Object*> tree = ShownObjects(under);
  const Vector2 size = Stage::Get().GetScreen().Size().Current();
  auto isOnScreen = [&](const Rect& line) { return IsVisible(Common(line, {0, 0, size.x, size.y})); };
  std::vector<Print> prints;
  std::vector<Key> keys;
  for (size_t i = 0; i < tree.size(); ++i) {
    if (auto key = KeyOf(*tree[i], i); key && isOnScreen(key->body)) keys.push_back(*key);
    Text* text = tree[i]->Get<Text>();
    if (!text || AlphaOf(*text) < faintest) continue;
    // What is being typed slides along in its field.
    if (!text->tags && tree[i]->GetInParents<InputField>()) continue;
    Print print = PrintOf(*tree[i], *text, i);
    if (std::ranges::any_of(print.lines, isOnScreen)) prints.push_back(std::move(print));
  }

  std::vector<std::string> faults;
  for (auto print = prints.begin(); print != prints.end(); ++print) {
    if (const char* fault = FaultOf(*print)) faults.push_back(NameOf(*print) + " " + fault);
    for (auto behind = prints.begin(); behind != print; ++behind) {
      if (Overlap(*behind, *print, tree)) faults.push_back(NameOf(*print) + " lies on " + NameOf(*behind));
    }
  }

  auto note = [&](const auto& behind, const Key& front) {
    if (behind.isInMask && !front.isInMask) return;  // it can be scrolled out from under that
    if (behind.order < front.order && !IsWithin(front.object, *behind.object) &&
        LayerOf(*behind.object) == LayerOf(*front.object) && IsCovered(behind, front, tree))
      faults.push_back(NameOf(behind) + " lies under " + NameOf(front));
  };
  for (const Key& front : keys) {
    for (const Key& behind : keys) note(behind, front);
    for (const Print& behind : prints) note(behind, front);
  }
  for (Object* each : tree) {
    const auto* window = each->Get<widgets::CloseAble>();
    if (!window || !window->close) continue;
    const Object& panel = *window->close->GetObject().Parent();
    const Rect place = ViewOf(*each).ToScreen(panel), inside = Common(place, {0, 0, size.x, size.y});
    if (inside.width < place.width - slack || inside.height < place.height - slack)
      faults.push_back(panel.Path() + " runs out of the screen");
  }
  return faults;
}

}  // namespace tidewheel::app

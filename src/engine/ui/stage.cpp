/*
 * Takes the world through each frame: the constructor adds steps to the loop for the screen, the
 * layout and the drawing. Drawing and the search for what lies under the pointer both begin with
 * Arrange, which brings the tree and the views up to date and hands the state of each part down to
 * those inside it. Submit then adds the masks, draws the graphics that they cut into the brush,
 * and passes the views to the renderer. Sets of views are bits, numbered as in _views.
 */
#include "engine/ui/stage.h"

#include "engine/base/log.h"
#include "engine/draw/frame.h"
#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/graphics/mask.h"
#include "engine/ui/layout/arranger.h"

namespace tidewheel {
namespace {

Stage* running = nullptr;

constexpr float frameUnit = 100;

// Where all five cover each other, ordinary blending gives 1 - 0.6^5, about 0.92 of the full
// cover.
constexpr int blurPictures = 5;
constexpr float blurAlpha = 0.4f;

float DepthOf(const Object& object) { return object.ToWorld().m[11]; }

// Of a set that is not empty, the first with the most pixels for a unit.
const View& SharpestOf(const Views& all, uint32_t set) {
  auto sharpness = [](const View* view) { return view->pixels.height / view->half.y; };
  const View* sharpest = nullptr;
  // Each round clears the lowest bit: a set of 6 stands for views 1 and 2.
  for (; set != 0; set &= set - 1) {
    const View* view = &all.All()[std::countr_zero(set)].view;
    if (!sharpest || sharpness(view) > sharpness(sharpest)) sharpest = view;
  }
  return *sharpest;
}

}  // namespace

Stage::Stage(Loop& loop, World& world, Display& display, FontSet& fonts)
    : _world(world),
      _screen(display),
      _renderer(display),
      _typesetter(fonts),
      _glyphs(_typesetter.Atlas()),
      _emoji(fonts),
      _brush(_renderer) {
  running = this;
  _sceneChanges = world.SceneLoaded().Subscribe([this] { _typesetter.MakeRoom(); });
  // The steps are held by a member declared after those that they use, and so destroyed before
  // them.
  _steps.push_back(loop.Add(Phase::Update, [this] { _screen.Update(); }));
  _steps.push_back(loop.Add(Phase::Layout, [this] { Layout(); }));
  _steps.push_back(loop.Add(Phase::Draw, [this] {
    if (_drawsFrames) Draw();
  }));
}

Stage::~Stage() { running = nullptr; }

Stage& Stage::Get() {
  if (!running) throw std::logic_error("no stage is there");
  return *running;
}

View Stage::ScreenView() const {
  Vector2 size = _screen.Size().Current();
  bool lies = size.x > size.y;
  float width = (lies ? frameLong : frameShort) / frameUnit,
        height = (lies ? frameShort : frameLong) / frameUnit;
  // The whole frame has to fit, and the spare room shows more of the world. If the frame were 16
  // by 9 units, a screen of 2000 by 1000 would give max(9, 8) / 2 = 4.5, and one of 1600 by 1200
  // would give max(9, 12) / 2 = 6.
  float halfHeight = std::max(height, width * size.y / size.x) / 2;
  return {{}, {halfHeight * size.x / size.y, halfHeight}, {0, 0, size.x, size.y}};
}

Camera* Stage::MainCamera() {
  _tree.Update(_world);
  Camera* main = nullptr;
  for (Camera* camera : _tree.cameras) {
    if (camera->IsRunning() && !camera->GetTarget() && (!main || camera->GetOrder() < main->GetOrder()))
      main = camera;
  }
  return main;
}

View Stage::ViewOf(const Object& object) {
  if (Canvas* root = RootCanvas(object)) return root->GetView();
  Camera* main = MainCamera();
  return main ? main->GetView() : ScreenView();
}

void Stage::Layout() {
  Vector2 size = _screen.Size().Current();
  // The smaller ratio is the one at which the whole frame fits: for a frame of 1600 by 900, a
  // screen of 1920 by 1200 gives min(1.2, 1.33) = 1.2.
  _typesetter.BeginFrame(
      std::min(std::max(size.x, size.y) / frameLong, std::min(size.x, size.y) / frameShort));
  _tree.Update(_world);
  for (const Part& part : _tree.parts) {
    if (part.canvas && part.canvas == part.root) part.canvas->Fit();
  }
  Arranger::Run(_tree.arrangers);
}

void Stage::Arrange() {
  _tree.Update(_world);
  _views.Update(_tree.cameras, ScreenView());
  for (Part& part : _tree.parts) Arrange(part);
}

void Stage::Arrange(Part& part) {
  if (!part.object) return;
  // Starts from the whole state of the part around it, which is already worked out because it has
  // a lower index. So nothing is left over from the last frame.
  Part::State& state = part.state = _tree.parts[part.parent].state;
  if (Canvas* canvas = part.canvas) {
    bool isRoot = canvas == part.root;
    if (!canvas->IsRunning()) state.isShown = false;
    if (isRoot || canvas->HasOwnOrder()) {
      size_t layer = _views.LayerOf(canvas->GetLayer());
      if (isRoot) {
        bool isForAll = canvas->IsInWorld() && !canvas->GetCamera();
        state.views = isForAll ? _views.OfLayer(layer) : _views.OfCamera(canvas->GetCamera());
        state.depth = DepthOf(*part.object);
      } else {
        // An inner canvas with its own order steps out of the masks around it, but keeps the views
        // and the depth of its root.
        state.cut = 0;
      }
      state.key = SortKey(static_cast<int>(layer), canvas->GetOrder(), state.depth);
    }
  }
  if (AlphaGroup* group = part.group; group && group->IsRunning()) {
    // Only alpha and the pointer start anew; tint, blur, zoom and being hidden still come from
    // outside.
    if (group->IgnoresParents()) {
      state.alpha = 1;
      state.takesPointer = true;
    }
    state.alpha *= group->GetAlpha() * group->GetTint().a;
    state.tint = state.tint * group->GetTint();
    if (group->GetZoom() != 1) Zoom(part, group->GetZoom());
    if (group->GetBlur() != Vector2()) {
      const Matrix& place = part.object->ToWorld();
      // The difference of two points drops the object's position and leaves its turn and scale.
      state.blur = place.Point(group->GetBlur()) - place.Point({});
    }
    state.takesPointer = state.takesPointer && group->TakesPointer();
  }
  if (part.mask && part.mask->IsRunning()) state.cut = static_cast<uint32_t>(&part - _tree.parts.data());
}

void Stage::Zoom(Part& part, float scale) {
  const Matrix& place = part.object->ToWorld();
  Vector2 middle = part.object->LocalRect().Center();
  // Scales about the middle: with a scale of 2 and a middle at x = 10, the point 10 stays at 2 *
  // 10 - 10 = 10, and 11 goes to 12.
  Matrix own = place * Matrix::From(middle * (1 - scale), {}, {scale, scale, 1}) * place.Inverse();
  // Here zoomed still names the part around this one, whose zoom is applied last; it must not be
  // set before.
  part.zoom = part.state.zoomed ? _tree.parts[part.state.zoomed].zoom * own : own;
  part.state.zoomed = static_cast<uint32_t>(&part - _tree.parts.data());
}

Matrix Stage::DrawnPlace(const Object& object, const Part::State& state) const {
  return state.zoomed ? _tree.parts[state.zoomed].zoom * object.ToWorld() : object.ToWorld();
}

Stage::Place Stage::PlaceOf(const Member& member) {
  const Part& part = _tree.parts[member.part];
  const Sorted* sorted = member.graphic ? member.graphic->GetSorted() : nullptr;
  // On a canvas, what has no order of its own shares the key of its part, and its place in the
  // tree decides. Anything else is sorted by its own layer, order and depth.
  if (part.root && !sorted) return {part.state.key, part.state.views};
  const Object& object =
      (member.collider ? static_cast<Component*>(member.collider) : member.graphic)->GetObject();
  size_t layer = _views.LayerOf(sorted ? std::string_view(sorted->GetLayer()) : "Default");
  return {SortKey(static_cast<int>(layer), sorted ? sorted->GetOrder() : 0, DepthOf(object)),
          part.root ? part.state.views : _views.OfLayer(layer)};
}

void Stage::Draw() {
  Submit();
  _renderer.DrawFrame();
  Drawn.Send();
}

void Stage::Submit() {
  Arrange();
  // Masks come before the members, which look up their ids.
  for (Part& part : _tree.parts) AddMask(part);
  for (const Member& member : _tree.members) {
    if (!member.collider) Draw(member);
  }
  // After the graphics, because a text may be typeset anew while it is drawn, and before the
  // renderer draws the frame.
  _glyphs.Update();
  _emoji.Update();
  _views.AddTo(_renderer);
}

void Stage::AddMask(Part& part) {
  if (!part.mask || !part.state.isShown || !part.mask->IsRunning()) return;
  // Asks the parent, since the part's own cut may already name the part itself. The mask around it
  // has its id by now, as outer parts come first.
  MaskId around = _tree.parts[_tree.parts[part.parent].state.cut].maskId;
  Matrix place = DrawnPlace(*part.object, part.state);
  part.maskId = 0;
  if (part.mask->IsByShape() && part.shape) {
    _brush.BeginShape(place, around, part.maskId);
    DrawSafely(*part.shape);
    // A shape of which nothing is there lets nothing through.
    if (part.maskId == 0) part.maskId = _renderer.AddMask(around, {}, place);
  } else {
    SimpleShape(_brush.Quads(), {}, part.object->LocalRect());
    part.maskId = _renderer.AddMask(around, _brush.Quads(), place);
  }
}

void Stage::Draw(const Member& member) {
  Graphic& graphic = *member.graphic;
  const Part::State& state = _tree.parts[member.part].state;
  if (!graphic.IsRunning() || !state.isShown || state.alpha <= 0 || graphic.GetAlpha() <= 0) return;
  if (member.mask && member.mask->HidesShape()) return;
  auto [key, views] = PlaceOf(member);
  if (!views) return;
  const Material* material = graphic.GetMaterial().get();
  if (!material && graphic.IsGrey()) {
    if (!_grey) _grey = _renderer.GetMaterial("grey");
    material = _grey.get();
  }
  MaskId mask = graphic.IsMasked() ? _tree.parts[state.cut].maskId : 0;
  const View* view = state.zoomed ? nullptr : &SharpestOf(_views, views);
  Matrix place = DrawnPlace(graphic.GetObject(), state);
  const Paint paint{nullptr, material, key, views, mask};
  if (state.blur == Vector3()) {
    _brush.Begin(place, paint, state.tint.WithAlpha(state.alpha), view);
    return DrawSafely(graphic);
  }
  // Thin pictures side by side, which cover each other where it is all the time.
  for (int i = 0; i < blurPictures; ++i) {
    Matrix moved = place;
    // Runs over -0.5, -0.25, 0, 0.25 and 0.5, so the pictures spread evenly to both sides of the
    // true place, over the length of the blur.
    float part = static_cast<float>(i) / (blurPictures - 1) - 0.5f;
    moved.m[3] += state.blur.x * part;
    moved.m[7] += state.blur.y * part;
    _brush.Begin(moved, paint, state.tint.WithAlpha(state.alpha * blurAlpha), nullptr);
    DrawSafely(graphic);
  }
}

// A graphic that throws is logged and passed over, so that the others still get drawn.
void Stage::DrawSafely(Graphic& graphic) {
  try {
    graphic.Draw(_brush);
  } catch (...) {
    LogError(graphic.LogName(), "can't be drawn: {}", Describe(std::current_exception()));
  }
}

bool Stage::IsCutAway(uint32_t cut, const View& view, Vector2 screen) const {
  // Goes from the innermost mask outwards; the point has to lie within each of them. The way ends
  // at 0, also where a canvas has stepped out of its masks.
  for (; cut; cut = _tree.parts[_tree.parts[cut].parent].state.cut) {
    const Part& part = _tree.parts[cut];
    auto at = view.ToLocal(screen, *part.object);
    bool byShape = part.mask->IsByShape() && part.shape;
    if (!at || !(byShape ? part.shape->Hit(*at) : part.object->LocalRect().Contains(*at))) return true;
  }
  return false;
}

std::vector<Object*> Stage::ObjectsAt(Vector2 screen) {
  Arrange();
  struct Found {
    size_t view;
    SortKey key;
    size_t member;
    Object* object;
    auto Rank() const { return std::tie(view, key, member); }
  };
  std::vector<Found> found;
  for (size_t i = 0; i < _tree.members.size(); ++i) {
    const Member& member = _tree.members[i];
    const Part::State& state = _tree.parts[member.part].state;
    Component& own = member.collider ? static_cast<Component&>(*member.collider) : *member.graphic;
    if (!state.isShown || !state.takesPointer || !own.IsRunning()) continue;
    if (!member.collider && !member.graphic->TakesPointer()) continue;
    auto [key, views] = PlaceOf(member);
    // A collider follows the graphic beside it; without one, masks cut it.
    bool isMasked = !member.graphic || member.graphic->IsMasked();
    // Backwards, so that a member hit in several views is found once, in the last of them.
    for (size_t v = _views.All().size(); v-- > 0;) {
      const auto& [camera, view, isOnScreen] = _views.All()[v];
      if (!(views & 1u << v) || !isOnScreen || !view.pixels.Contains(screen)) continue;
      auto at = view.ToLocal(screen, own.GetObject());
      if (!at || !(member.collider ? member.collider->Hit(*at) : member.graphic->Hit(*at))) continue;
      if (isMasked && IsCutAway(state.cut, view, screen)) continue;
      found.push_back({v, key, i, &own.GetObject()});
      break;
    }
  }
  // The greatest rank comes first: a later view, then a higher key, then a later place in the
  // tree.
  std::ranges::sort(found, std::greater(), &Found::Rank);
  std::vector<Object*> objects;
  for (const Found& each : found) {
    if (std::ranges::find(objects, each.object) == objects.end()) objects.push_back(each.object);
  }
  return objects;
}

}  // namespace tidewheel

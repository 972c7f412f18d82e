/*
 * Turns a list of submitted items into steps for the painter. The items are sorted once; then each
 * view works out how every mask cuts in it and walks the sorted items, opening and closing masks
 * between them and joining neighbours that draw alike. Steps name ranges of one shared index list,
 * so indices are only ever appended, in the order of the steps.
 */
#include "engine/draw/draw_plan.h"

#include <optional>

namespace tidewheel {
namespace {

using Box = DrawPlan::Box;

// Boxes that don't meet give one with its edges crossed, which IsEmpty reports.
Box Common(const Box& a, const Box& b) {
  return {std::max(a.left, b.left), std::max(a.bottom, b.bottom), std::min(a.right, b.right),
          std::min(a.top, b.top)};
}

// The part of a target that a view takes. Neighbours share their edge, whatever the size.
Box PartOf(const Rect& part, int width, int height) {
  // Edges are rounded, not sizes: halves of a width of 1281 become 0 to 641 and 641 to 1281.
  auto pixel = [](float at, int size) {
    return static_cast<int>(std::lround(std::clamp(at, 0.0f, 1.0f) * static_cast<float>(size)));
  };
  return {pixel(part.x, width), pixel(part.y, height), pixel(part.x + part.width, width),
          pixel(part.y + part.height, height)};
}

// The pixels whose middle lies between two places of a view, from -1 to 1: those that a triangle covers.
void Cover(float from, float to, int& first, int& end) {
  // Kept apart, because `first` is overwritten before `end` is worked out. An edge at 10.5 still
  // takes pixel 10, whose middle it touches; one at 10.6 starts with pixel 11.
  int start = first;
  auto size = static_cast<float>(end - first);
  auto pixel = [&](float at) {
    return start + static_cast<int>(std::ceil(std::fmin(std::fmax((at + 1) / 2 * size, 0.0f), size) - 0.5f));
  };
  first = pixel(std::min(from, to));
  end = pixel(std::max(from, to));
}

// The pixels of a quad, when it stands upright in the view.
std::optional<Box> BoxOf(const Vertex* quad, const Projection& projection, Box view) {
  Vector3 corner[4];
  for (int i = 0; i < 4; i++) corner[i] = projection.Point(quad[i].position);
  // The tolerance is about a hundredth of a pixel in a view 2000 wide. Slanted quads fail here,
  // and so do those turned by a quarter; they cut by the stencil instead.
  auto same = [](float a, float b) { return std::abs(a - b) < 1e-5f; };
  if (!same(corner[0].x, corner[1].x) || !same(corner[2].x, corner[3].x) || !same(corner[0].y, corner[3].y) ||
      !same(corner[1].y, corner[2].y)) {
    return std::nullopt;
  }
  Cover(corner[0].x, corner[2].x, view.left, view.right);
  Cover(corner[0].y, corner[2].y, view.bottom, view.top);
  return view;
}

}  // namespace

void DrawPlan::Make(const DrawList& list, int screenWidth, int screenHeight) {
  _views.clear();
  _steps.clear();
  _indices.clear();
  SortItems(list);
  for (const CameraView& view : list.views) {
    if (view.target)
      AddView(list, view, view.target->Width(), view.target->Height());
    else
      AddView(list, view, screenWidth, screenHeight);
  }
}

void DrawPlan::SortItems(const DrawList& list) {
  _order.clear();
  bool sorted = true;
  for (uint32_t i = 0; i < list.items.size(); i++) {
    _order.push_back({list.items[i].paint.key, i});
    sorted = sorted && (i == 0 || _order[i - 1].key <= _order[i].key);
  }
  // The item's number breaks ties between equal keys, so an unstable sort still keeps the order of
  // submission.
  if (!sorted) std::sort(_order.begin(), _order.end());
}

void DrawPlan::AddView(const DrawList& list, const CameraView& view, int width, int height) {
  ViewPart part{&view, view.projection, PartOf(view.part, width, height), _steps.size(), 0};
  if (view.target) {
    // Textures have their first row on top, the screen has it at the bottom.
    for (int i = 4; i < 8; i++) part.projection.m[i] = -part.projection.m[i];
    // The box turns over together with the projection, since masks are measured with both. In a
    // target 100 high, 0 to 30 becomes 70 to 100.
    part.box = {part.box.left, height - part.box.top, part.box.right, height - part.box.bottom};
  }

  // Entry 0 stands for no mask, so a mask's number is its index here, and its parent's entry is
  // there before its own.
  _cuts.assign(1, {part.box, 0, 0});
  for (const DrawList::MaskShape& mask : list.masks) {
    Cut cut = _cuts[mask.parent];
    std::optional<Box> box;
    if (mask.isBox) box = BoxOf(&list.vertices[mask.firstVertex], part.projection, part.box);
    // A box only narrows the area and keeps its parent's stencil; another shape adds a level. With
    // box 1, shape 2 in it and box 3 in that, the stencil masks are 0, 2, 2 and the open counts 0,
    // 1, 1.
    if (box)
      cut.box = Common(cut.box, *box);
    else
      cut = {cut.box, static_cast<MaskId>(_cuts.size()), cut.openMasks + 1};
    _cuts.push_back(cut);
  }

  // The painter clears the stencil for each view, so masks still open at the end of the last one
  // need no closing.
  _open.clear();
  _views.push_back(part);
  for (const Place& place : _order) {
    const DrawList::Item& item = list.items[place.item];
    if (item.paint.layers & view.layers && !_cuts[item.paint.mask].box.IsEmpty()) AddItem(list, item);
  }
  _views.back().endStep = _steps.size();
}

void DrawPlan::AddItem(const DrawList& list, const DrawList::Item& item) {
  const Cut& cut = _cuts[item.paint.mask];
  OpenOnly(list, cut.stencil);

  auto first = static_cast<uint32_t>(_indices.size());
  if (item.indexCount == 0) {
    AddQuads(item.firstVertex, item.vertexCount);
  } else {
    for (uint32_t i = 0; i < item.indexCount; i++) {
      _indices.push_back(item.firstVertex + list.indices[item.firstIndex + i]);
    }
  }
  uint32_t count = static_cast<uint32_t>(_indices.size()) - first;

  // Only a step of the same view can grow. Its indices end where the new ones begin, and any
  // change of masks has put a mask step between, so equal counts here mean the same masks.
  if (_steps.size() > _views.back().firstStep) {
    Step& last = _steps.back();
    if (last.kind == Step::Kind::Draw && last.texture == item.paint.texture &&
        last.material == item.paint.material && last.openMasks == cut.openMasks && last.box == cut.box) {
      last.indexCount += count;
      return;
    }
  }
  _steps.push_back(
      {Step::Kind::Draw, cut.openMasks, cut.box, item.paint.texture, item.paint.material, first, count});
}

// Closes and opens masks until just this one and those around it are open.
void DrawPlan::OpenOnly(const DrawList& list, MaskId mask) {
  if (_open.empty() ? mask == 0 : _open.back() == mask) return;

  _wanted.clear();
  // Goes from the mask outwards, skipping those that cut by their box alone, and puts each in
  // front.
  for (MaskId m = mask; m; m = _cuts[list.masks[m - 1].parent].stencil) _wanted.insert(_wanted.begin(), m);
  size_t common = 0;
  while (common < _open.size() && common < _wanted.size() && _open[common] == _wanted[common]) common++;
  // Inner masks close first: from 1, 2, 3 to 1, 4 it closes 3, closes 2 and opens 4.
  for (; _open.size() > common; _open.pop_back()) AddMaskStep(list, _open.back(), Step::Kind::CloseMask);
  for (; _open.size() < _wanted.size(); _open.push_back(_wanted[_open.size()])) {
    AddMaskStep(list, _wanted[_open.size()], Step::Kind::OpenMask);
  }
}

void DrawPlan::AddMaskStep(const DrawList& list, MaskId mask, Step::Kind kind) {
  const DrawList::MaskShape& shape = list.masks[mask - 1];
  auto first = static_cast<uint32_t>(_indices.size());
  AddQuads(shape.firstVertex, shape.vertexCount);
  // A mask at level 2 opens where the stencil is 1, raising it to 2, and closes where it is 2.
  int openMasks = _cuts[mask].openMasks - (kind == Step::Kind::OpenMask ? 1 : 0);
  _steps.push_back({kind, openMasks, _cuts[mask].box, shape.texture, nullptr, first,
                    static_cast<uint32_t>(_indices.size()) - first});
}

// Each quad becomes the triangles 0, 1, 2 and 2, 3, 0. The count must be a multiple of 4, because
// the loop runs until it is exactly 0.
void DrawPlan::AddQuads(uint32_t firstVertex, uint32_t vertexCount) {
  size_t at = _indices.size();
  _indices.resize(at + vertexCount / 4 * 6);
  for (uint32_t* index = _indices.data() + at; vertexCount > 0;
       vertexCount -= 4, firstVertex += 4, index += 6) {
    index[0] = firstVertex;
    index[1] = firstVertex + 1;
    index[2] = firstVertex + 2;
    index[3] = firstVertex + 2;
    index[4] = firstVertex + 3;
    index[5] = firstVertex;
  }
}

}  // namespace tidewheel

/*
 * Flattens the active part of the object tree into lists that can be gone through without another
 * walk. Add goes depth first, so members stand in tree order, and a part has a higher index than
 * the one it lies in. Update keeps the lists until the world's tree version changes. Parts refer
 * to each other by index, since the vector grows during the walk.
 */
#include "engine/ui/shown_tree.h"

#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/ui/graphics/mask.h"
#include "engine/ui/layout/arranger.h"

namespace tidewheel {

void ShownTree::Update(World& world) {
  if (!parts.empty() && _version == world.TreeVersion()) return;
  _version = world.TreeVersion();
  parts.assign(1, {});
  members.clear();
  cameras.clear();
  arrangers.clear();
  for (Scene* scene : world.Scenes()) {
    for (Object* root : scene->Roots()) Add(*root, 0);
  }
  // What survives scenes lies over them.
  for (Object* root : world.Lasting().Roots()) Add(*root, 0);
}

void ShownTree::Add(Object& object, uint32_t part) {
  if (!object.IsActiveInTree()) return;
  // One object can give two parts: own takes in the object itself, cut only what lies below it, so
  // a mask doesn't cut the graphic that gives it its shape.
  Part own{.object = &object};
  Part cut = own;
  size_t first = members.size();
  for (Component* component : object.Components()) {
    switch (RoleOf(*component)) {
      case Role::Graphic:
        members.push_back({.graphic = static_cast<Graphic*>(component)});
        if (!cut.shape) cut.shape = members.back().graphic;
        break;
      case Role::Collider:
        members.push_back({.collider = static_cast<Collider*>(component)});
        break;
      case Role::Camera:
        cameras.push_back(static_cast<Camera*>(component));
        break;
      case Role::Canvas:
        own.canvas = static_cast<Canvas*>(component);
        break;
      case Role::Group:
        own.group = static_cast<AlphaGroup*>(component);
        break;
      case Role::Mask:
        cut.mask = static_cast<Mask*>(component);
        break;
      case Role::Arranger:
        arrangers.push_back(static_cast<Arranger*>(component));
        break;
      case Role::None:
        break;
    }
  }
  if (own.canvas || own.group) part = AddPart(own, part);
  // Only now are all components known: a canvas, group or mask may stand after the graphic that it
  // concerns.
  for (size_t i = first; i < members.size(); ++i) {
    Member& member = members[i];
    member.part = part;
    if (member.collider) member.graphic = cut.shape;
    if (member.graphic == cut.shape) member.mask = cut.mask;
  }
  if (cut.mask) part = AddPart(cut, part);
  for (Object* child : object.Children()) Add(*child, part);
}

uint32_t ShownTree::AddPart(Part part, uint32_t parent) {
  part.parent = parent;
  // The outermost canvas stays the root, so a canvas inside another takes over the root of that
  // one.
  part.root = parts[parent].root ? parts[parent].root : part.canvas;
  parts.push_back(part);
  return static_cast<uint32_t>(parts.size()) - 1;
}

ShownTree::Role ShownTree::RoleOf(const Component& component) {
  // The casts run once for each type. Where several would fit, the first in the row wins.
  auto [known, isNew] = _roles.try_emplace(&component.Type(), Role::None);
  if (isNew) {
    known->second = dynamic_cast<const Graphic*>(&component)      ? Role::Graphic
                    : dynamic_cast<const Collider*>(&component)   ? Role::Collider
                    : dynamic_cast<const Camera*>(&component)     ? Role::Camera
                    : dynamic_cast<const Canvas*>(&component)     ? Role::Canvas
                    : dynamic_cast<const AlphaGroup*>(&component) ? Role::Group
                    : dynamic_cast<const Mask*>(&component)       ? Role::Mask
                    : dynamic_cast<const Arranger*>(&component)   ? Role::Arranger
                                                                  : Role::None;
  }
  return known->second;
}

}  // namespace tidewheel

/*
 * Registers the component types for cameras, canvases, graphics and layouts with the given Types
 * in a single call.
 */
#include "engine/ui/graphic_types.h"

#include "engine/ui/cameras/camera_aspect.h"
#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"
#include "engine/ui/graphics/alpha_group.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/line.h"
#include "engine/ui/graphics/mask.h"
#include "engine/ui/graphics/mesh_graphic.h"
#include "engine/ui/graphics/raw_image.h"
#include "engine/ui/graphics/sprite_renderer.h"
#include "engine/ui/graphics/text.h"
#include "engine/ui/layout/aspect_fit.h"
#include "engine/ui/layout/grid_layout.h"
#include "engine/ui/layout/line_layout.h"

namespace tidewheel {

void AddGraphicTypes(Types& types) {
  // Graphic itself can't be listed as a type to create: its Draw is pure virtual, so only classes
  // that override it have instances.
  types.Add<AlphaGroup, AspectFit, Camera, CameraAspect, Canvas, Collider, GridLayout, HorizontalLayout,
            Image, LayoutItem, Line, Mask, MeshGraphic, RawImage, SpriteRenderer, Text, VerticalLayout>();
}

}  // namespace tidewheel

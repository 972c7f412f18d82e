#include "engine/ui/graphic_types.h"

#include "engine/ui/alpha_group.h"
#include "engine/ui/aspect_fit.h"
#include "engine/ui/camera_aspect.h"
#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"
#include "engine/ui/grid_layout.h"
#include "engine/ui/image.h"
#include "engine/ui/line.h"
#include "engine/ui/line_layout.h"
#include "engine/ui/mask.h"
#include "engine/ui/mesh_graphic.h"
#include "engine/ui/raw_image.h"
#include "engine/ui/sprite_renderer.h"
#include "engine/ui/text.h"

namespace tidewheel {

void AddGraphicTypes(Types& types) {
  types.Add<AlphaGroup, AspectFit, Camera, CameraAspect, Canvas, Collider, GridLayout, HorizontalLayout,
            Image, LayoutItem, Line, Mask, MeshGraphic, RawImage, SpriteRenderer, Text, VerticalLayout>();
}

}  // namespace tidewheel

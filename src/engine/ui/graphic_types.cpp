#include "engine/ui/graphic_types.h"

#include "engine/ui/alpha_group.h"
#include "engine/ui/canvas.h"
#include "engine/ui/collider.h"
#include "engine/ui/image.h"
#include "engine/ui/line.h"
#include "engine/ui/mask.h"
#include "engine/ui/mesh_graphic.h"
#include "engine/ui/raw_image.h"
#include "engine/ui/sprite_renderer.h"
#include "engine/ui/text.h"

namespace tidewheel {

void AddGraphicTypes(Types& types) {
  types.Add<AlphaGroup, Camera, Canvas, Collider, Image, Line, Mask, MeshGraphic, RawImage, SpriteRenderer,
            Text>();
}

}  // namespace tidewheel

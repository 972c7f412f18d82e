#pragma once

#include "engine/draw/draw_plan.h"

namespace tidewheel {

// Carries out the draw calls of a frame. Asks the driver for nothing that is already so.
class Painter {
 public:
  explicit Painter(std::shared_ptr<const Material> defaultMaterial);
  ~Painter();

  void Paint(const DrawList& list, const DrawPlan& plan);

 private:
  // Buffers are taken in turn, so that the driver need not wait for those that it still draws from.
  struct Buffers {
    unsigned array = 0, vertices = 0, indices = 0;
    size_t vertexBytes = 0, indexBytes = 0;
  };
  // What the driver was told last.
  struct State {
    const Material* material = nullptr;
    const Shader* shader = nullptr;
    const Texture* texture = nullptr;
    std::optional<BlendMode> blend;
    std::optional<DepthUse> depth;
    std::optional<DrawPlan::Step::Kind> kind;
    std::optional<bool> stencil;
    int openMasks = -1;
    std::optional<DrawPlan::Box> box;
  };

  void Upload(const DrawList& list, const DrawPlan& plan);
  void StartView(const DrawPlan::ViewPart& view);
  void Draw(const DrawPlan::Step& step, const Projection& projection);
  void UseMaterial(const Material& material, const Projection& projection);
  void UseDepth(DepthUse depth);
  void UseBox(const DrawPlan::Box& box);
  void UseStencil(DrawPlan::Step::Kind kind, int openMasks);

  std::shared_ptr<const Material> _default;
  std::optional<Material> _mask;  // made when it is first needed
  Texture _white;
  Buffers _ring[3];
  size_t _turn = 0;
  State _state;
};

}  // namespace tidewheel

#pragma once

#include "engine/draw/draw_list.h"

namespace tidewheel {

// A frame turned into as few draw calls as its order allows. Keeps its memory from frame to frame.
class DrawPlan {
 public:
  // Pixels of the screen or target, from its lower left corner; right and top lie outside.
  struct Box {
    int left, bottom, right, top;

    friend bool operator==(const Box&, const Box&) = default;
    bool IsEmpty() const { return right <= left || top <= bottom; }
  };
  // One draw call. Masks are opened and closed by drawing their shape into the stencil: a pixel's stencil is
  // the number of open masks that let it through.
  struct Step {
    enum class Kind { Draw, OpenMask, CloseMask };

    Kind kind;
    int openMasks;  // the stencil that a pixel must have
    Box box;        // where it may draw
    const Texture* texture;
    const Material* material;
    uint32_t firstIndex, indexCount;
  };
  struct ViewPart {
    const CameraView* view;
    Projection projection;  // as the target needs it
    Box box;
    size_t firstStep, endStep;
  };

  void Make(const DrawList& list, int screenWidth, int screenHeight);

  const std::vector<ViewPart>& Views() const { return _views; }
  const std::vector<Step>& Steps() const { return _steps; }
  const std::vector<uint32_t>& Indices() const { return _indices; }

 private:
  // How a mask cuts in the current view: all by its box, or by the stencil as well.
  struct Cut {
    Box box;
    MaskId stencil;  // the innermost mask that needs it, itself or one around it
    int openMasks;
  };

  void SortItems(const DrawList& list);
  void AddView(const DrawList& list, const CameraView& view, int width, int height);
  void AddItem(const DrawList& list, const DrawList::Item& item);
  void OpenOnly(const DrawList& list, MaskId mask);
  void AddMaskStep(const DrawList& list, MaskId mask, Step::Kind kind);
  void AddQuads(uint32_t firstVertex, uint32_t vertexCount);

  struct Place {
    SortKey key;
    uint32_t item;
    friend auto operator<=>(const Place&, const Place&) = default;
  };
  std::vector<Place> _order;
  std::vector<ViewPart> _views;
  std::vector<Step> _steps;
  std::vector<uint32_t> _indices;
  std::vector<Cut> _cuts;              // of the current view, by mask; the first is that without one
  std::vector<MaskId> _open, _wanted;  // masks in the stencil, the outermost first
};

}  // namespace tidewheel

#pragma once

#include "slots/reel_set/game_state_renderer.h"
#include "slots/reel_set/reel.h"
#include "slots/reels/win_positions.h"

namespace tidewheel::slots {

class SingleSlots;

// One step of what a reel set shows. The nodes on its object play in the order of the components: that order
// is the presentation.
class ISingleSlotsRenderNode {
 public:
  virtual ~ISingleSlotsRenderNode() = default;
  // `data` is the event "spin"; absent before a spin. None: nothing to show.
  virtual RenderTaskRef Render(SingleSlots& slots, const Json& data) = 0;
};

// Plays before the reels turn. This one stops whatever their cells and symbols still show.
class SingleSlotsBeforeSpinRenderNode : public Component, public ISingleSlotsRenderNode {
 public:
  RenderTaskRef Render(SingleSlots& slots, const Json& data) override;

  BOOST_DESCRIBE_CLASS(SingleSlotsBeforeSpinRenderNode, (Component), (), (), ())
};

// Plays when the result is there. It is asked when its turn has come.
class SingleSlotsResultRenderNode : public Component, public ISingleSlotsRenderNode {
 public:
  RenderTaskRef Render(SingleSlots& slots, const Json& data) override { return nullptr; }

  BOOST_DESCRIBE_CLASS(SingleSlotsResultRenderNode, (Component), (), (), ())
};

// For titles that pick a feature's node by the name that the server has for it.
struct StringRenderNodePair {
  std::string NodeName;
  Ref<SingleSlotsResultRenderNode> RenderNode;
};
BOOST_DESCRIBE_STRUCT(StringRenderNodePair, (), (NodeName, RenderNode))

// A reel set: a row of reels, and the nodes that show a spin on them.
class SingleSlots : public Component, public IGameStateRenderer {
 public:
  float StoppingDelay() const { return stoppingDelay; }
  float StoppingInterval() const { return stoppingInterval; }
  const std::vector<Ref<Reel>>& Reels() const { return reels; }
  bool IsSpinning() const;  // any of them
  // Those of these lines, each once. One that lies beyond the reels, or above or below them, is logged and
  // left out.
  Positions SeenPositions(const Json& lines) const;

  std::string Name() const override { return slotsName; }
  void SetActive(bool active) override { GetObject().SetActive(active); }
  void Destroy() override { GetObject().Destroy(); }
  // A column for each reel. Those that get none show random symbols.
  void RenderInitial(const Json& layout) override;
  Task<> StartRender() override { return Spin(); }
  RenderTaskRef RenderResult(const Json& data) override;

  // Ends when the nodes before it have played, and all reels turn.
  virtual Task<> Spin();
  virtual void Snap();
  // Lands whatever still turns, on the last result. Ends when all reels stand.
  Task<> LandAsync();

 protected:
  void Created() override;
  virtual void SetupRenderNodes();
  virtual Task<> BeforeSpinImp();

  std::vector<Ref<SingleSlotsBeforeSpinRenderNode>> beforeSpinRenderPipeline;
  std::vector<Ref<SingleSlotsResultRenderNode>> resultRenderPipeline;

 private:
  std::vector<Ref<Reel>> reels;   // none: all below, in the order of the tree
  float stoppingDelay = 0.5f;     // seconds until the first reel is stopped,
  float stoppingInterval = 0.2f;  // and from each to the next
  std::string slotsName = "single_slots";

  BOOST_DESCRIBE_CLASS(SingleSlots, (Component), (), (), (reels, stoppingDelay, stoppingInterval, slotsName))
};

}  // namespace tidewheel::slots

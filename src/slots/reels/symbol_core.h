#pragma once

#include <string>

#include "engine/object/object.h"
#include "engine/tween/tween.h"

namespace tidewheel::slots {

class SymbolPoolCore;

// A picture on a reel, whatever its looks. It comes from a pool and goes back there.
class SymbolCore : public Component {
 public:
  const std::string& Name() const { return name; }
  void SetName(std::string value) { name = std::move(value); }  // of a template
  int Length() const { return length; }                         // in cells

  // Where it lies, while it does: the row of its lowest cell, and the reel that has placed it.
  int FirstRow = 0, FirstCol = offReel;
  static constexpr int offReel = 999;

  // Falls by so many cells of its pool, each in twice the time of a step. None while it falls already.
  Tween Drop(float cells, Vector3 up = {0, 1, 0});
  void CompleteDrop() { _drop.Complete(); }
  void SetFloatingBgActive(bool active);

 protected:
  void Created() override { SetFloatingBgActive(false); }

  // For its looks: it has come out of the pool; it is about to go back; it lies there again, hidden.
  virtual void Taken() {}
  virtual void Leaving() {}
  virtual void Retaken() {}

 private:
  friend class SymbolPoolCore;

  std::string name;  // none: the object's
  int length = 1;
  Ref<Object> floatingBg;

  Ref<SymbolPoolCore> _pool;
  bool _isWaiting = false;  // in the pool
  Tween _drop;

  BOOST_DESCRIBE_CLASS(SymbolCore, (Component), (), (), (name, length, floatingBg))
};

}  // namespace tidewheel::slots

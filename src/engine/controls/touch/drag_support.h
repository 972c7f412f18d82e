#pragma once

#include "engine/controls/touch/drag_source.h"
#include "engine/controls/touch/reactions.h"

namespace tidewheel {

// A place for data of one kind, offered by a component of the object that shows it.
template <class Data>
class IDropTarget {
 public:
  virtual ~IDropTarget() = default;
  // Something is held over it. Whether it may be let go here; the moment to show that.
  virtual bool CanReceiveDrop(const Data& data) = 0;
  virtual void Drop(const Data& data) = 0;
  // It was taken away again, or let go without being taken.
  virtual void DropCanceled(const Data& data) {}
};

// Lets players drag data of one kind to the places for it.
template <class Data>
class DragSupport : public DragSource {
 protected:
  virtual Data GetData() = 0;
  // Shows it on the preview.
  virtual void SetDragInfoData(Object& preview, const Data& data) {}

 private:
  using Target = IDropTarget<Data>;

  void Begin(Object* preview) final {
    _data = GetData();
    if (preview) SetDragInfoData(*preview, *_data);
  }
  void HoldOver(Object* under) final {
    Ref<Object> target = FindReacting<Target>(under);
    if (target == _target) return;
    if (_target) Tell(Reacting<Target>(*_target), [&](Target& each) { each.DropCanceled(*_data); });
    _target = target;
    _isWelcome = false;
    if (!target) return;
    Tell(Reacting<Target>(*target), [&](Target& each) { _isWelcome |= each.CanReceiveDrop(*_data); });
  }
  bool Drop() final {
    if (!_target || !_isWelcome) {
      HoldOver(nullptr);
      return false;
    }
    Ref<Object> target = std::exchange(_target, nullptr);
    Tell(Reacting<Target>(*target), [&](Target& each) { each.Drop(*_data); });
    return true;
  }

  std::optional<Data> _data;
  Ref<Object> _target;
  bool _isWelcome = false;

  BOOST_DESCRIBE_CLASS(DragSupport, (DragSource), (), (), ())
};

}  // namespace tidewheel

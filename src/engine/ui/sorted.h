#pragma once

#include <boost/describe/class.hpp>
#include <string>

namespace tidewheel {

// Something with a place of its own in the order of drawing: higher layers (see Stage) lie over lower ones,
// in a layer higher orders, in an order what is nearer.
class Sorted {
 public:
  virtual ~Sorted() = default;

  const std::string& GetLayer() const { return layer; }
  void SetLayer(const std::string& name) { layer = name; }
  int GetOrder() const { return order; }
  void SetOrder(int value) { order = value; }

 protected:
  std::string layer = "Default";
  int order = 0;

  BOOST_DESCRIBE_CLASS(Sorted, (), (), (layer, order), ())
};

}  // namespace tidewheel

#pragma once

namespace tidewheel {

class Object;

// Who sees nothing happen taps again within so many seconds, and still means what he has seen.
constexpr double secondTap = 0.6;

// Shows one record after another in the same place, as a list does. A second tap reaches none that has come
// there since the first one.
class IPointerRecords {
 public:
  virtual ~IPointerRecords() = default;
  // A number for the record that this object belongs to now; 0 for none.
  virtual int RecordAt(const Object& object) const = 0;
};

}  // namespace tidewheel

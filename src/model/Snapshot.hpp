#pragma once

#include <tuple>

namespace om {

// The values that some fields have now, to be given back to them later.
template <class... Fields>
class Snapshot {
 public:
  explicit Snapshot(Fields&... fields) : _fields(fields...), _values(fields...) {}

  void restore() const { _fields = _values; }

 private:
  mutable std::tuple<Fields&...> _fields;
  std::tuple<Fields...> _values;
};

}  // namespace om

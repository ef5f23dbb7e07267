#pragma once

#include <cstddef>
#include <string>
#include <utility>
#include <vector>

namespace engine {

// A list or string that keeps "none" apart from "empty", since stored records do. Whoever doesn't
// care uses it as the plain list or string that it is; none is empty too.
template <class Base>
class Nullable : public Base {
 public:
  using Base::Base;
  Nullable() = default;
  Nullable(std::nullptr_t) : null_(true) {}
  Nullable(const Base& value) : Base(value) {}
  Nullable(Base&& value) : Base(std::move(value)) {}

  bool IsNull() const { return null_ && this->empty(); }
  void clear() {
    Base::clear();
    null_ = false;
  }

 private:
  bool null_ = false;
};

template <class T>
using NullableList = Nullable<std::vector<T>>;
using NullableString = Nullable<std::string>;

}  // namespace engine

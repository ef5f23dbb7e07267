#pragma once

#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>

namespace engine {

class Object;

// What a Ref holds in place of the object itself: it outlives the object for as long as Refs look
// at it.
struct Life {
  Object* object;
  uint32_t refs = 0;
};

// Anything that may vanish while others still refer to it.
class Object {
 public:
  Object() = default;
  Object(const Object&) = delete;
  Object& operator=(const Object&) = delete;
  virtual ~Object() { EndLife(); }

  Life* GetLife() {
    if (!life_) life_ = new Life{this};
    return life_;
  }

 protected:
  // Every Ref to this object is false from here on.
  void EndLife() {
    if (!life_) return;
    life_->object = nullptr;
    if (life_->refs == 0) delete life_;
    life_ = nullptr;
  }

 private:
  Life* life_ = nullptr;
};

class RefBase {
 protected:
  explicit RefBase(Object* object) { Hold(object ? object->GetLife() : nullptr); }
  explicit RefBase(Life* life) { Hold(life); }
  RefBase(const RefBase& other) { Hold(other.life_); }
  RefBase(RefBase&& other) noexcept : life_(std::exchange(other.life_, nullptr)) {}
  RefBase& operator=(const RefBase& other) {
    RefBase copy(other);
    std::swap(life_, copy.life_);
    return *this;
  }
  RefBase& operator=(RefBase&& other) noexcept {
    std::swap(life_, other.life_);
    return *this;
  }
  ~RefBase() {
    if (life_ && --life_->refs == 0 && !life_->object) delete life_;
  }

  Life* life_ = nullptr;

 private:
  void Hold(Life* life) {
    life_ = life;
    if (life) ++life->refs;
  }
};

// A reference to a scene object or component: false once its object is destroyed.
template <class T>
class Ref : public RefBase {
 public:
  using element_type = T;
  Ref() : RefBase(static_cast<Life*>(nullptr)) {}
  Ref(std::nullptr_t) : Ref() {}
  Ref(T* object) : RefBase(static_cast<Object*>(object)) {}
  template <class U>
  requires(!std::is_same_v<U, T> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
      : RefBase(static_cast<Object*>(other.get())) {}

  T* get() const { return life_ ? static_cast<T*>(life_->object) : nullptr; }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }
  explicit operator bool() const { return life_ && life_->object; }

  friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
};

}  // namespace engine

// Shared ownership for things that live on one thread.
//
// A thing is born with one share, and only make<T>() creates one, so a constructor may already hand out `this`.
// Ref<T> owns a share; using an empty one throws. Weak<T> owns nothing and learns of the end.
#pragma once

#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace stage {

template <class T>
class Ref;
template <class T>
class Weak;

// Asks for memory that is used in a moment: thousands of things are more than the processor keeps at hand.
inline void prefetch(const void* start, size_t bytes) {
  const auto from = reinterpret_cast<uintptr_t>(start);  // may also be null
  for (size_t line = 0; line < bytes; line += 64) __builtin_prefetch(reinterpret_cast<const void*>(from + line));
}

class Counted {
 public:
  Counted(const Counted&) = delete;
  Counted& operator=(const Counted&) = delete;

 protected:
  Counted() = default;
  virtual ~Counted() { forget(); }

 private:
  template <class>
  friend class Ref;
  template <class>
  friend class Weak;
  struct Beacon {
    Counted* object;
    int holders;
  };

  void share() { ++shares_; }
  void release() {
    if (--shares_ > 0) return;
    shares_ = 1 << 30;  // a share taken and given back while it ends must not end it twice
    forget();
    delete this;
  }
  void forget() {
    if (!beacon_) return;
    beacon_->object = nullptr;
    drop(std::exchange(beacon_, nullptr));
  }
  Beacon* beacon() {
    if (!beacon_) beacon_ = new Beacon{this, 1};
    ++beacon_->holders;
    return beacon_;
  }
  static void drop(Beacon* beacon) {
    if (--beacon->holders == 0) delete beacon;
  }

  int shares_ = 1;
  Beacon* beacon_ = nullptr;
};

template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  explicit Ref(T* object) : object_(object) {
    if (object_) base()->share();
  }
  Ref(const Ref& other) : Ref(other.object_) {}
  Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  Ref(const Ref<U>& other) : Ref(other.get()) {}
  template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
  Ref(Ref<U>&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(object_, other.object_);
    return *this;
  }
  ~Ref() {
    if (object_) base()->release();
  }

  T* get() const { return object_; }
  T& operator*() const { return *used(); }
  T* operator->() const { return used(); }
  explicit operator bool() const { return object_; }
  template <class U>
  bool operator==(const Ref<U>& other) const {
    return object_ == other.get();
  }
  bool operator==(const T* other) const { return object_ == other; }

 private:
  template <class>
  friend class Ref;
  template <class U, class... A>
  friend Ref<U> make(A&&...);
  Counted* base() const { return const_cast<Counted*>(static_cast<const Counted*>(object_)); }
  T* used() const {
    if (!object_) throw std::logic_error("an empty handle was used");
    return object_;
  }
  T* object_ = nullptr;
};

template <class T, class... A>
Ref<T> make(A&&... args) {
  Ref<T> made;
  made.object_ = new T(std::forward<A>(args)...);
  return made;
}

template <class T>
class Weak {
 public:
  Weak() = default;
  explicit Weak(T* object) : beacon_(object ? as(object)->beacon() : nullptr) {}
  Weak(const Ref<T>& object) : Weak(object.get()) {}
  Weak(const Weak& other) : beacon_(other.beacon_) {
    if (beacon_) ++beacon_->holders;
  }
  Weak(Weak&& other) noexcept : beacon_(std::exchange(other.beacon_, nullptr)) {}
  Weak& operator=(Weak other) noexcept {
    std::swap(beacon_, other.beacon_);
    return *this;
  }
  ~Weak() {
    if (beacon_) Counted::drop(beacon_);
  }

  Ref<T> lock() const { return Ref<T>(get()); }
  T* get() const { return beacon_ && beacon_->object ? static_cast<T*>(beacon_->object) : nullptr; }
  explicit operator bool() const { return get(); }

 private:
  static Counted* as(T* object) { return const_cast<Counted*>(static_cast<const Counted*>(object)); }
  Counted::Beacon* beacon_ = nullptr;
};

}  // namespace stage

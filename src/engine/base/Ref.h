#pragma once

#include <cstdint>
#include <string_view>
#include <type_traits>
#include <utility>

namespace engine {

namespace detail {

// Outlives its object for as long as something remembers it. Main thread only, so a plain count does.
struct LifeBlock {
  bool alive = true;
  std::uint32_t holders = 1;

  void Release() {
    if (--holders == 0) delete this;
  }
};

// Throws std::logic_error, which costs one call-back or routine and not the whole game.
[[noreturn]] void ThrowMissing(std::string_view function);

}  // namespace detail

// What a Ref can point to and an Event can call: it tells when it is gone. Scene objects and components are
// trackable; services and flow objects become so by deriving from it.
class Trackable {
 public:
  Trackable() = default;
  Trackable(const Trackable&) {}
  Trackable& operator=(const Trackable&) { return *this; }

  detail::LifeBlock* Life() const {
    if (!life_) life_ = new detail::LifeBlock;
    return life_;
  }

 protected:
  virtual ~Trackable() {
    if (!life_) return;
    life_->alive = false;
    life_->Release();
  }
  // From here on every Ref to this tests false, though the memory stays for the calls still under way.
  void EndLife() { Life()->alive = false; }

 private:
  mutable detail::LifeBlock* life_ = nullptr;
};

// Remembers an object, a component or an interface that one implements beyond the current call, without
// keeping it alive. Tests false from the moment the target is destroyed; who uses it all the same gets an
// exception.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target) {
    if (!target) return;
    if constexpr (std::is_base_of_v<Trackable, T>) {
      Take(target, target->Life());
    } else {
      Take(target, dynamic_cast<const Trackable&>(*target).Life());
    }
  }
  template <class U>
    requires std::is_convertible_v<U*, T*>
  Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
  Ref(const Ref& other) { Take(other.target_, other.life_); }
  Ref(Ref&& other) noexcept
      : target_(std::exchange(other.target_, nullptr)), life_(std::exchange(other.life_, nullptr)) {}
  Ref& operator=(Ref other) noexcept {
    std::swap(target_, other.target_);
    std::swap(life_, other.life_);
    return *this;
  }
  ~Ref() {
    if (life_) life_->Release();
  }

  T* Get() const { return life_ && life_->alive ? target_ : nullptr; }
  T& operator*() const {
    if (T* target = Get()) return *target;
    detail::ThrowMissing(__PRETTY_FUNCTION__);
  }
  T* operator->() const { return &**this; }
  explicit operator bool() const { return Get() != nullptr; }

  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

 private:
  void Take(T* target, detail::LifeBlock* life) {
    target_ = target;
    life_ = life;
    if (life_) ++life_->holders;
  }

  T* target_ = nullptr;
  detail::LifeBlock* life_ = nullptr;
};

}  // namespace engine

#pragma once
// A move-only callback that stores its captures in place. std::function allocates for anything that captures
// a Ref, which is too slow for what a battle does per shot. Captures beyond kBytes go to the heap.
#include <cstddef>
#include <memory>
#include <new>
#include <type_traits>
#include <utility>

template <class... Args>
class InplaceFunction {
 public:
  static constexpr size_t kBytes = 112;

  InplaceFunction() = default;
  template <class F>
    requires std::is_invocable_v<F&, Args...>
  InplaceFunction(F call) {
    if constexpr (sizeof(F) <= kBytes)
      Store(std::move(call));
    else
      Store([boxed = std::make_unique<F>(std::move(call))](Args... args) { (*boxed)(args...); });
  }
  InplaceFunction(InplaceFunction&& other) noexcept { Take(other); }
  InplaceFunction& operator=(InplaceFunction&& other) noexcept {
    if (this == &other) return *this;
    Reset();
    Take(other);
    return *this;
  }
  ~InplaceFunction() { Reset(); }

  explicit operator bool() const { return invoke_; }
  void operator()(Args... args) { invoke_(storage_, args...); }

 private:
  template <class F>
  void Store(F call) {
    new (storage_) F(std::move(call));
    invoke_ = [](void* stored, Args... args) { (void)(*static_cast<F*>(stored))(args...); };
    relocate_ = [](void* from, void* to) {
      if (to) new (to) F(std::move(*static_cast<F*>(from)));
      static_cast<F*>(from)->~F();
    };
  }
  void Take(InplaceFunction& other) {
    invoke_ = std::exchange(other.invoke_, nullptr);
    relocate_ = other.relocate_;
    if (invoke_) relocate_(other.storage_, storage_);
  }
  void Reset() {
    if (std::exchange(invoke_, nullptr)) relocate_(storage_, nullptr);
  }

  alignas(std::max_align_t) std::byte storage_[kBytes];
  void (*invoke_)(void*, Args...) = nullptr;
  void (*relocate_)(void* from, void* to) = nullptr;  // destroys `from`; a null `to` moves nothing
};

#pragma once
// A std::shared_ptr whose null throws `Missing` when it is dereferenced, as Ref and Row do. For records and
// pieces that the player may not have.
#include <memory>

#include "engine/core/living.h"

template <class T>
class Shared : public std::shared_ptr<T> {
 public:
  using std::shared_ptr<T>::shared_ptr;
  Shared() = default;
  Shared(std::shared_ptr<T> from) : std::shared_ptr<T>(std::move(from)) {}
  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!*this) throw engine::Missing(engine::ShortName(typeid(T)));
    return *this->get();
  }
};

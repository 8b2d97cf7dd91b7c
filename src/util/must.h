#pragma once
// A member that no row of a table can leave out: a row without it does not compile.
template <class T>
struct Must {
  constexpr Must(T answer) : value(answer) {}
  constexpr operator T() const { return value; }
  T value;
};

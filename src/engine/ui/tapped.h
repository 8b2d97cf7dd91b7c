#pragma once
// An event: a button or toggle answers a tap, or the back key. It comes before what the tap does.
namespace engine {

class Object;

struct Tapped {
  Object& object;
};

}  // namespace engine

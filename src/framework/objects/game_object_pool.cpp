/*
 * Lends out copies of a template and takes them back for reuse. Get prefers the object that has
 * been idle longest and copies the template only when none is left; Push switches an object off
 * and parks it under parent_.
 */
#include "framework/objects/game_object_pool.h"

REGISTER(GameObjectPoolComponent);

Own<GameObjectPoolComponent::Pool> GameObjectPoolComponent::CreatePool(Object& from, Object* parent) {
  auto pool = MakeOwn<Pool>();
  from.SetActive(false);
  pool->template_ = Object::CopyDetached(from);
  pool->template_->name = from.name;
  pool->parent_ = parent ? parent : &object();
  return pool;
}

Object& GameObjectPoolComponent::Pool::Get(Object& parent) {
  while (!idle_.empty()) {
    const Ref<Object> oldest = idle_.front();
    idle_.pop_front();
    if (!oldest) continue;  // ended with its parent
    oldest->SetParent(&parent, false);
    oldest->SetActive(true);
    return *oldest;
  }
  // Clear() drops the template as well, so from then on Get can only serve objects pushed back
  // later.
  if (!template_) throw Missing("the template of a pool that was cleared");
  Object& made = Object::Copy(*template_, &parent, false);
  made.name = template_->name;
  made.SetActive(true);
  return made;
}
void GameObjectPoolComponent::Pool::Push(Object& object) {
  object.SetActive(false);
  object.Recycle();
  object.SetParent(&*parent_, false);
  idle_.push_back(object);
}
void GameObjectPoolComponent::Pool::Free(size_t remain) {
  // The oldest go first: Free(2) with five idle objects destroys the three at the front.
  while (idle_.size() > remain) {
    if (auto* object = idle_.front().Get()) object->DestroyNow();
    idle_.pop_front();
  }
}
void GameObjectPoolComponent::Pool::Clear() {
  Free(0);
  template_ = nullptr;
}

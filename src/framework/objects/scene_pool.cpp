/*
 * Hands out idle objects by name, or a new copy when none is idle. Release files an object under
 * its current name, so one renamed while in use is no longer found by Get.
 */
#include "framework/objects/scene_pool.h"

REGISTER(GameObjectPool);
REGISTER(AutoDestory);

PoolObj& GameObjectPool::Get(const PoolObj& prefab, Vec2 worldPosition, Object* parent) {
  auto& idle = pool[prefab.object().name + "(Clone)"];
  // Objects destroyed while idle leave null references, which must go before the front one is
  // dereferenced.
  std::erase_if(idle, [](auto& item) { return !item; });
  PoolObj& item = idle.empty() ? Object::Copy(prefab.object(), nullptr, false).Get<PoolObj>() : *idle.front();
  if (!idle.empty()) idle.pop_front();
  Object& taken = item.object();
  if (parent) taken.SetParent(parent);
  taken.SetPosition(worldPosition);
  taken.SetAngle(0);
  taken.SetLocalScale(1);
  taken.SetActive(true);
  item.OnInit();
  return item;
}

void GameObjectPool::Release(PoolObj& item) {
  Object& returned = item.object();
  pool[returned.name].push_back(item);
  returned.SetActive(false);
  returned.SetParent(&object());
  returned.Recycle();
  item.OnRelease();
}

void AutoDestory::OnInit() {
  CallAfter(time, [this] { CleanSelf(); });
}

void AutoDestory::CleanSelf() {
  if (pool)
    GameObjectPool::Instance()->Release(*this);
  else
    object().Destroy();
}

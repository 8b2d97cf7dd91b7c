#pragma once
// An item id tells by its range which table the thing stands in.
#include <cstdint>

namespace Const::TableDefine {
enum class ItemType;
enum class TableType;
enum class TaskType;
}  // namespace Const::TableDefine

namespace Utils::Game {

Const::TableDefine::TableType GetItemType(int32_t id);
bool IsMissing(int32_t id);                          // an update has removed its row
int32_t GetItemQuality(int32_t id);                  // the quality or rank of its row; 0 when there is none
bool BattleItem(Const::TableDefine::ItemType type);  // a pickup that exists only inside a battle

// The kind of task that a row's Type stands for; all festivals are one kind.
Const::TableDefine::TaskType GetTaskType(int32_t type);

}  // namespace Utils::Game

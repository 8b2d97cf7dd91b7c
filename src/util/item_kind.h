#pragma once
// An item id tells by its range which table the thing stands in.
#include <cstdint>

namespace Const::TableDefine {
enum class TableType;
}

namespace Utils::Game {

Const::TableDefine::TableType GetItemType(int32_t id);
int32_t GetItemQuality(int32_t id);  // the quality or rank of its row; 0 when there is none

}  // namespace Utils::Game

#pragma once
// Functions of the game that open as the player comes along.
#include "app/hub/held.h"
#include "app/hub/stored_record.h"

namespace proto::user {
class FunctionList;
}  // namespace proto::user

struct FunctionDataObject {
  IntList FuncIds;  // whose opening has been shown
  DESCRIBE(FuncIds)
};

class Functions : public Feature {
 public:
  StoredRecord<FunctionDataObject> functionData{"ClientFunction"};
  Held<proto::user::FunctionList> FunctionSerMap;  // what the server changes in the table
};

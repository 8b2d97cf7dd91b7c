#pragma once
// Functions of the game that open as the player comes along: the shop, pets, activities. Ask before showing
// an entry:
//
//   if (Global<Functions>().FuncUnLock(Function::Shop)) …
//   if (!Global<Functions>().FuncUnLock(Function::Pet, 0, true)) return;  // and the player has been told why
#include <map>
#include <optional>
#include <set>

#include "data/core/held.h"
#include "data/core/stored_record.h"
#include "framework/enumerations/functions.h"
#include "util/table.h"

struct DRFunctionCfg;
namespace proto::user {
class FunctionList;
}  // namespace proto::user

struct FunctionDataObject {
  IntList FuncIds;  // whose opening has been shown
  DESCRIBE(FuncIds)
};

class Functions : public Feature {
 public:
  using Function = Const::TableDefine::Function;
  using Condition = Const::TableDefine::OpenFuncCondition;

  // Has it opened, and is there something in it now? What the player has paid for opens it early.
  // SpecialPara: which limited gifts are meant, and the like.
  bool FuncUnLock(Function function, int32_t SpecialPara = 0, bool IsShowTips = false) const;
  // Only the second half: activities end, rewards run out. True for most functions.
  bool CloseFunction(Function function, int32_t SpecialPara = 0) const;
  bool HasOpened(Function function) const { return open_->count(int32_t(function)); }  // only the first half
  bool ConditionPass(Function function) const;  // only the table's condition, as things stand now
  std::string ConditionText(const DRFunctionCfg& row) const;  // what opens it

  Event<> OnFuncUnLockEvent;  // some have opened
  // Raise it when an offer has changed, and the function's gates test again. The number picks one gate,
  // counted from 1 by SpecialPara (an ordinary gate is the first); 0 means all.
  Event<Function, int32_t> RefreshFuncUnlock;

  // Where the entry of a function stands on the screen: its icon flies there when it opens.
  void RegisterFunction(Function function, Ref<Object> entry) { entries_[function] = entry; }
  Ref<Object> EntryOf(Function function) const;  // may be empty

  // Announces what has opened, one pop-up after the other. True while that lasts: guides and other pop-ups
  // wait. The main screen asks, and so do pop-ups that close.
  bool CheckNewFuncOpen();
  bool UnLockFuncing() const { return *announcing_; }

  void InitFunction();                 // the player's data have come
  void CheckOpenFunc(Condition kind);  // what it counts has changed; the records tell by themselves

  StoredRecord<FunctionDataObject> functionData{"ClientFunction"};
  Held<proto::user::FunctionList> FunctionSerMap;  // what the server changes in the table

  void Start() override;

 private:
  bool FuncisComplete(int32_t id);
  void SetFuncComplete(int32_t id);
  void Open(const DRFunctionCfg& function, bool announce);
  std::optional<int32_t> NextAnnouncement() const;
  Task<> Announce();

  PerLogin<bool> ready_{false}, announcing_{false};
  PerLogin<std::set<int32_t>> open_;
  PerLogin<std::set<int32_t>> waiting_;  // to be announced
  std::map<Function, Ref<Object>> entries_;
};

namespace Utils::UIParameter {
struct UINewFuncUnlock {
  Row<DRFunctionCfg> function{};
};
}  // namespace Utils::UIParameter

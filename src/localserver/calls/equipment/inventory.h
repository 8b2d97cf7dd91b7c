#pragma once
// One call's changes to the player's equipment, accessories and hero chips. Finish() pushes the changed
// pieces and reports to the tasks. A uid that the player does not own is BadInput.
#include "inventory.pb.h"
#include "localserver/checks.h"

namespace localserver {

class Inventory {
 public:
  using Piece = proto::inventory::InventoryEquip;

  Inventory(CallContext& call, std::string reason);

  const std::map<std::string, Piece>& All() const { return all_; }
  const Piece& Get(const std::string& uid) const;
  // Refuses a piece of another kind.
  template <class R>
  const R& RowOfPiece(const std::string& uid) const {
    return RowOf<R>(Get(uid).cid());
  }

  Piece& Change(const std::string& uid);
  Piece& Add(int32_t id);
  void Remove(const std::string& uid);
  void Finish();

 private:
  void ReportToTasks();

  CallContext& call_;
  std::string reason_;
  std::map<std::string, Piece>& all_;
  engine::OrderedMap<std::string, int32_t> changed_;  // uid → table id
};

}  // namespace localserver

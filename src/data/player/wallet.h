#pragma once
// What the player owns in numbers: his level, currencies and items. Only the server changes them, by what it
// says at login and in its pushes: Global<Wallet>()->gold, Global<Wallet>().GetItemCount(id).
#include <set>

#include "data/core/global.h"
#include "framework/storage/receive_info.h"
#include "util/table.h"

struct DRItem;
namespace Const::TableDefine {
enum class CurrencyType;
}

struct UserWallet {
  int64_t level = 0, exp = 0, energe = 0, gold = 0, gem = 0, food = 0;  // gem: diamonds; food: of pets
  DESCRIBE(level, exp, energe, gold, gem, food)
};

struct ItemModel {
  Row<DRItem> Table{};
  int32_t Count = 0;

  // Both return the new count, which stays between 0 and the largest int. They change only this copy.
  int32_t AddCount(int64_t n) { return Count = int32_t(std::clamp<int64_t>(Count + n, 0, INT32_MAX)); }
  int32_t RemoveCount(int64_t n) { return AddCount(-n); }
};

class Wallet : public Feature {
 public:
  using Amounts = engine::OrderedMap<int32_t, int64_t>;  // item id → new amount

  const UserWallet& operator*() const { return *purse_; }
  const UserWallet* operator->() const { return &*purse_; }

  // Every change, as soon as the server tells it; currencies too, by their item ids.
  Event<Amounts> ItemChangeUpdate;
  // The same for those who care for a few items: OnItems(Owner(this), {Const::RecruitCard}, [this] { … }).
  void OnItems(Owner owner, IntList ids, std::function<void()> call);

  // For the bar that shows the purse. A change is noted in ReceiveInfo and waits until whoever shows rewards
  // calls RefreshWalle, so that the numbers move when the coins arrive. Who wants to see it at once sets
  // ReceiveInfo->Immediately before his call. The bar resets ReceiveInfo.
  Event<UserWallet> WalletUpdate;
  PerLogin<::ReceiveInfo> ReceiveInfo;
  void RefreshWalle();

  int64_t GetItemCount(int32_t id) const;   // of any item, currencies too
  std::vector<ItemModel> ItemList() const;  // the bag, in the order in which things came
  std::vector<ItemModel> GetOptionalItemBox() const;
  // The bag's pages, best first: gems, or materials.
  std::vector<ItemModel> GetEquipUpLevelItems(bool isGem);
  std::set<int32_t>& gemListForNew() { return *seen_gems_; }  // gems that the player has looked at

  // Is there so much? If not, a toast says so.
  bool CheckDiamondCost(int64_t cost) const;
  // The same for any price: `itemId` counts for CurrencyType::Item. With `isOpen` the screen opens that tells
  // where to get more; `callback` is handed to it.
  bool IsEnoughCurrency(Const::TableDefine::CurrencyType type, int64_t require, int32_t itemId = 0,
                        std::function<void()> callback = {}, bool isOpen = true) const;

  // Opens boxes of which the player chooses what each holds. What he gets arrives as a reward.
  Task<bool> RpcUsingItem(int32_t box, int32_t count, int32_t chosen);

  void updateWallet(const std::string& payload);  // the server's message: new amounts, not differences
  int64_t Changes() const { return changes_; }    // counts these messages
  // The same for an answer that lists all amounts. Returns false and takes nothing when a push has overtaken
  // it, since that may be newer.
  bool TakeAnswer(const std::string& amounts, int64_t changesWhenAsked);

 private:
  PerLogin<UserWallet> purse_;
  PerLogin<bool> known_{false};
  int64_t changes_ = 0;
  PerLogin<IntMap> bag_;
  PerLogin<std::set<int32_t>> seen_gems_;
};

namespace Utils::UIParameter {
struct UIMaterialDeficiency {
  Row<DRItem> table{};
  int64_t require = 0;  // that are missing
  std::function<void()> CallBack;
};
}  // namespace Utils::UIParameter

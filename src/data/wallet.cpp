#include "data/wallet.h"

#include "engine/core/text.h"
#include "protocol/flat_json.h"

void Wallet::updateWallet(const std::string& payload) {
  TextMap values = ReadTexts(payload);
  if (const std::string content = values.Get("content"); !content.empty()) values = ReadTexts(content);
  engine::OrderedMap<int32_t, int64_t> changed;
  for (auto& [key, text] : values) {
    if (key == "sence" || key == "change") continue;  // the reason and the differences
    int64_t value = 0;
    if (!engine::Parse(text, value)) throw std::runtime_error("wallet: " + key + " is no number");
    amounts_->Set(key, value);
    if (int32_t id = 0; engine::Parse(key, id)) changed.Set(id, value);
  }
  ItemChangeUpdate.Raise(changed);
}

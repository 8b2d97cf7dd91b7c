#include "ui/screens/settings/gift_redeem_code.h"

#include "data/settings/account_operations.h"

REGISTER(GiftRedeemCode);

void GiftRedeemCode::Show() {
  input->SetText("");
  GameComponent::Show();
}

Task<> GiftRedeemCode::OnClickRedeem() {
  if (input->Text().empty()) co_return;
  if (co_await Global<AccountOperations>().RpcActiveRedeemCode(input->Text())) input->SetText("");
}

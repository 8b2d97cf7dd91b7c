#pragma once
// Which text tells the player why the server refused a call. Most calls use the common wording; some word a
// few errors their own way.
#include <span>
#include <string>

class BaseProcessErrCode {
 public:
  // The localization key; "ErrorCode 25" when there is none.
  std::string GetErrString(int code) const;
  // The key of the error that the message names, else the message itself.
  std::string GetMsgErrString(const std::string& message) const;

  struct Wording {
    int code;
    const char* key;
  };

 protected:
  explicit BaseProcessErrCode(std::span<const Wording> own) : own_(own) {}

 private:
  std::span<const Wording> own_;  // comes before the common wording
};

struct ProcessErrCode : BaseProcessErrCode {
  ProcessErrCode();
};
struct RedeemErrCode : BaseProcessErrCode {  // of gift codes
  RedeemErrCode();
};
struct InvitationCode : BaseProcessErrCode {
  InvitationCode();
};

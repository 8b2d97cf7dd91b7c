#pragma once
// Uploads logged errors: each message when it first appears, then at growing intervals. Without an error
// server the reports go to error_reports.txt in the data folder. Player and device appear only as hashes.
#include <string>

namespace ErrorUpload {

void Init();  // once, at the start of the launch; from then on all logged errors are seen

void NativeUpload(const std::string& info);  // an error of the platform's side
void UtilsLogOnError(std::string log);       // a short trace; reports carry the last twenty

// Told by the login, for the reports that follow.
void SetPlayer(const std::string& user_id, const std::string& countryCode);

}  // namespace ErrorUpload

#pragma once
// Reports errors of the game to its makers: each text when it first appears, then ever more rarely. Without a
// server for them the reports go to error_reports.txt in the data folder. Who plays and on which device is
// told only by one-way hashes.
#include <string>

namespace ErrorUpload {

void Init();  // once, at the start of the launch; from then on all logged errors are seen

void NativeUpload(const std::string& info);  // an error of the platform's side
void UtilsLogOnError(std::string log);       // a short trace; reports carry the last twenty

// Told by the login, for the reports that follow.
void SetPlayer(const std::string& user_id, const std::string& countryCode);

}  // namespace ErrorUpload

#pragma once
// Parse the JSON of login answers, pushes and storage objects into the tasks features. The tables in app/hub/
// call them, so that they need none of the features' headers.
#include <string>

namespace Readers {

void MainlineAnswer(const std::string& json);
void TaskInfo(const std::string& json);
void SevenDaysInfo(const std::string& json);
void SevenDaysUpdate(const std::string& json);
void TaskInfoUpdate(const std::string& json);
void NoviceMainline(const std::string& json);
void NewbieInfo(const std::string& json);
void SignInAward(const std::string& json);

}  // namespace Readers

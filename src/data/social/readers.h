#pragma once
// Parse the JSON of login answers, pushes and storage objects into the social features. The tables in
// app/hub/ call them, so that they need none of the features' headers.
#include <string>

namespace Readers {

void EmailInfo(const std::string& json);
void Invite(const std::string& json);
void GameClubdata(const std::string& json);
void MailUpdate(const std::string& json);
void GrowTaskUpdate(const std::string& json);
void RecruitTaskUpdate(const std::string& json);
void RollNotice(const std::string& json);

}  // namespace Readers

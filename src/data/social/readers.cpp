/*
 * Hands the JSON texts to the features that own the data. Invite is read straight into its held
 * record through a pointer to member; the others go through a method of their feature, which does
 * the merging, queueing or red dot work that the text needs.
 */
#include "data/social/readers.h"

#include "data/core/into.h"
#include "data/social/invitations.h"
#include "data/social/mailbox.h"
#include "data/social/recruiter.h"
#include "data/social/rolling_notices.h"
#include "sdk.pb.h"

void Readers::EmailInfo(const std::string& json) { Global<Mailbox>().StoreHeaders(json); }
void Readers::Invite(const std::string& json) { Into<&Invitations::Invite>(json); }
void Readers::GameClubdata(const std::string& json) { Global<Invitations>().MergeGameClubdata(json); }
void Readers::MailUpdate(const std::string& json) { Global<Mailbox>().UpdateEmailInfo(json); }
void Readers::GrowTaskUpdate(const std::string& json) { Global<Recruiter>().UpdateGrowTask(json); }
void Readers::RecruitTaskUpdate(const std::string& json) { Global<Recruiter>().UpdateRecruitTask(json); }
void Readers::RollNotice(const std::string& json) { Global<RollingNotices>().UpdateRollingNotice(json); }

/*
 * Checks how the game turns the server's JSON into messages and back, strictly for answers and
 * leniently for stored records. It then covers the helpers that work on the messages: taking a
 * record out of an answer, adding up items, walking maps in order and naming enum values. Below
 * that sits the flat JSON reader, which splits an object into raw texts and from which pushes are
 * cut into messages. Last come the texts shown for refusals. Most tests are tables of input and
 * expected text, so a new case is usually one more row.
 */
#include "protocol/messages.h"

#include <gtest/gtest.h>

#include "Account.pb.h"
#include "activity.pb.h"
#include "inventory.pb.h"
#include "notice.pb.h"
#include "protocol/flat_json.h"
#include "protocol/process_err_code.h"
#include "protocol/stored_messages.h"
#include "sdk.pb.h"
#include "task.pb.h"
#include "user.pb.h"

namespace {

// What the text reads as, written again; or the error.
template <class M>
std::string Again(std::string_view json) try {
  // The try spans the whole function body, so an error from reading or from writing comes back as
  // text and one table column can hold results and errors alike.
  return ToJson(FromJson<M>(json));
} catch (const std::exception& e) {
  return e.what();
}

// Whole numbers may come bare, quoted or as 2.0, and 64-bit ones are written in quotes, as
// protobuf's JSON does. A null field counts as absent, but null in a list or map is refused. An
// enum number without a name is kept, while an unknown name is an error. Map keys are written in
// numeric order, 9 before 10, and the last of two equal keys wins. Errors name the field; for
// broken text they give a position, as byte 16 just past the 15 bytes of the cut one, and don't
// quote it.
TEST(Messages, ReadAndWriteTheServersJson) {
  using proto::Account::UserInfo, proto::inventory::ReqRoleAction, proto::user::LevelInfo;
  // Instances of Again for different messages share one function type, which lets a single table
  // mix them.
  constexpr auto user = &Again<UserInfo>;
  constexpr auto role = &Again<ReqRoleAction>;
  constexpr auto settle = &Again<proto::user::ArgLevelSettle>;
  constexpr auto discount = &Again<proto::activity::ActivityTotalRechargeData>;
  struct {
    std::string (*again)(std::string_view);
    const char *text, *result;
  } cases[] = {
      {user, "{}", "{ }"},
      {user, R"({"level":5,"gem":"7","Id":"x"})", R"({ "level": "5", "gem": "7", "Id": "x" })"},
      {user, R"({"_id":"x","exp":null,"day":2.0})", R"({ "day": "2", "Id": "x" })"},
      {user, R"({"exp":9223372036854775807})", R"({ "exp": "9223372036854775807" })"},
      {user, R"({"exp":9223372036854775808})",
       "proto.Account.UserInfo.exp: 9223372036854775808 is no number of this size"},
      {user, R"({"exp":1.5})", "proto.Account.UserInfo.exp: 1.5 is no whole number"},
      {user, R"({"exp":1,"more":1})", "proto.Account.UserInfo.more: is unknown"},
      {user, "[]", "proto.Account.UserInfo: array is no object"},
      {user, R"({"exp":1e999})", "proto.Account.UserInfo: no JSON"},
      {user, R"({"Id":"a secret)", "proto.Account.UserInfo: no JSON from byte 16 on"},
      {role, R"({"action":"ROLE_GET"})", R"({ "action": "ROLE_GET" })"},
      {role, R"({"action":21,"argsList":["1","2"]})",
       R"({ "action": "ROLE_GET", "argsList": [ "1", "2" ] })"},
      {role, R"({"action":99})", R"({ "action": 99 })"},
      {role, R"({"action":"ROLE_NEVER"})",
       R"(proto.inventory.ReqRoleAction.action: "ROLE_NEVER" is no InventoryAction)"},
      {role, R"({"argsList":["1",null]})", "proto.inventory.ReqRoleAction.argsList: null is no value"},
      {settle, R"({"dropItem":{"204001":0,"9":"3","10":4}})",
       R"({ "dropItem": { "9": 3, "10": 4, "204001": 0 } })"},
      {settle, R"({"dropItem":{"9":null}})", "proto.user.ArgLevelSettle.dropItem.9: null is no value"},
      {settle, R"({"dropItem":{"9":1,"9":2}})", R"({ "dropItem": { "9": 2 } })"},
      {settle, R"({"dropItem":{"x":1}})", R"(proto.user.ArgLevelSettle.dropItem.x: "x" is no whole number)"},
      {discount, R"({"rechargeAmount":"0.1"})", R"({ "rechargeAmount": 0.1 })"},
      {discount, R"({"rechargeAmount":"-Infinity"})", R"({ "rechargeAmount": "-Infinity" })"},
  };
  for (auto& c : cases) EXPECT_EQ(c.again(c.text), c.result) << c.text;
}

TEST(Messages, StoredOnesLoseOnlyWhatHasNoPlace) {
  proto::user::LevelInfo info;
  engine::LeftOut left_out;
  // Each loss is as small as it can be. Entries "x" and "4" go but "1" stays; effect 5 loses its
  // unknown member and remains as an empty entry, while 6 goes because 7 is no object. In the list
  // the 2 disappears, and the last box loses its blood but keeps failSec.
  ReadStored(info, R"({"levelNow":9,"levelThen":8,"levelBox":"many","patrolReward":{"1":2,"x":3,"4":[]},
                       "effect":{"5":{"none":1},"6":7},"bloodBoxList":[{"blood":1},2,{"blood":[],"failSec":3}]})",
             left_out);
  EXPECT_EQ(ToJson(info), R"({ "levelNow": 9, "patrolReward": { "1": 2 }, "effect": { "5": { } }, )"
                          R"("bloodBoxList": [ { "blood": 1 }, { "failSec": 3 } ] })");
  const std::string of = "proto.user.LevelInfo.";
  // Names are kept by message type and field, not by path, and once each: patrolReward lost two
  // entries and is listed once.
  EXPECT_EQ(left_out,
            (engine::LeftOut{"proto.user.BloodBox.blood", "proto.user.LevelEffect.none", of + "bloodBoxList",
                             of + "effect", of + "levelBox", of + "levelThen", of + "patrolReward"}));
  // Leniency ends at broken JSON: a text that is cut off throws.
  EXPECT_ANY_THROW(ReadStored(info, R"({"levelNow":)", left_out));
}

TEST(Messages, AnAnswerWithoutTheRecordLeavesTheHeldOne) {
  proto::user::LevelInfo held;
  held.set_level_now(4);
  // The result tells whether the answer carried the record, so a caller can't mistake a missing
  // one for an empty one.
  EXPECT_FALSE(TakeRecord(FromJson<proto::user::RetLevelSettle>("{}"), held));
  EXPECT_EQ(held.level_now(), 4);
  EXPECT_TRUE(TakeRecord(FromJson<proto::user::RetLevelSettle>(R"({"levelInfo":{"levelNow":5}})"), held));
  EXPECT_EQ(held.level_now(), 5);
}

TEST(Messages, EqualItemsAddUpAndSaturate) {
  proto::user::ArgLevelSettle settle;
  // 3 and 4 make 7; adding INT32_MAX to that would overflow, so the sum stays at INT32_MAX.
  for (int more : {3, 4, INT32_MAX}) {
    AddTo(*settle.mutable_drop_item(), 204001, more);
    if (more == 4) {
      EXPECT_EQ(*Find(settle.drop_item(), 204001), 7);
    }
  }
  EXPECT_EQ(*Find(settle.drop_item(), 204001), INT32_MAX);
  // A missing key gives a null pointer, so callers must test the result before they dereference
  // it.
  EXPECT_FALSE(Find(settle.drop_item(), 1));
}

TEST(Messages, TextKeysAreWalkedAsNumbers) {
  proto::inventory::RoleList roles;
  // Protobuf maps have no defined order of iteration, hence InOrder. As text "501001" would come
  // before "7"; as numbers 7 is first, and keys that are no numbers follow alphabetically.
  for (auto* id : {"b", "501002", "7", "a", "501001"}) (*roles.mutable_list())[id];
  std::string walked;
  for (auto& [id, role] : InOrder(roles.list())) walked += id + " ";
  EXPECT_EQ(walked, "7 501001 501002 a b ");
}

// Underscores vanish and a run of capitals keeps only its first, so XY ends as Xy. A value without
// a name gives its number.
TEST(Messages, AnalyticsNamesOfValues) {
  EXPECT_EQ(CodeName(proto::inventory::ROLE_CHANGESKIN), "RoleChangeskin");
  EXPECT_EQ(CodeName(proto::inventory::NONE), "None");
  EXPECT_EQ(CodeName(proto::task::Target_S_Role), "TargetSRole");
  EXPECT_EQ(CodeName(proto::task::RoleLvXY), "RoleLvXy");
  EXPECT_EQ(CodeName(proto::activity::BattlePassTypeNone), "None");
  EXPECT_EQ(CodeName(proto::activity::T1), "T1");
  EXPECT_EQ(CodeName(proto::inventory::InventoryAction(99)), "99");
}

TEST(FlatJson, KeepsOrderAndRawValues) {
  const TextMap texts =
      ReadTexts(R"( { "b" : "x\"}\u00e9" , "a":1.50,"c":{"k": [1, "]"]} , "d" : null,"e":[] } )");
  // Strings are unescaped, everything else stays as written: 1.50 keeps its zero, and the bracket
  // inside the quoted "]" doesn't end the list around it.
  EXPECT_EQ(
      texts,
      (TextMap{{"b", "x\"}é"}, {"a", "1.50"}, {"c", R"({"k": [1, "]"]})"}, {"d", "null"}, {"e", "[]"}}));
  EXPECT_EQ(ReadList(R"(["u1", "True", 3])"), (StringList{"u1", "True", "3"}));
  EXPECT_TRUE(ReadTexts("{}").empty());
  // An empty object is fine, but empty text, a cut object or a value of another kind throws.
  for (auto* bad : {"", "[]", "{\"a\":1", "7"}) EXPECT_ANY_THROW(ReadTexts(bad)) << bad;
}

// A message may be nested as an object or quoted as a string, and both come out as the same plain
// JSON, in the order of the text. Records go one level deeper: content is itself quoted and holds
// one message per member. A missing content or an empty push gives no messages and doesn't throw.
TEST(FlatJson, PushesCarryMessagesInFiveForms) {
  struct {
    PushForm form;
    const char* content;
    StringList messages;
  } cases[] = {
      {PushForm::Whole, R"({"lanaugeNotice":{}})", {R"({"lanaugeNotice":{}})"}},
      {PushForm::Members, R"({"2":"{\"id\":2}","1":{"id":1}})", {R"({"id":2})", R"({"id":1})"}},
      {PushForm::Content, R"({"sence":"Get","content":"{\"list\":{}}"})", {R"({"list":{}})"}},
      {PushForm::Content, R"({"sence":"Get"})", {}},
      {PushForm::First, R"({"any":{"a":1},"other":2})", {R"({"a":1})"}},
      {PushForm::Records,
       R"({"content":"{\"u1\":\"{\\\"level\\\":0}\",\"u2\":{\"level\":3}}"})",
       {R"({"level":0})", R"({"level":3})"}},
      {PushForm::Members, "", {}},
  };
  for (auto& c : cases) EXPECT_EQ(PushMessages(c.form, c.content), c.messages) << c.content;
}

// An unknown number becomes "ErrorCode 99" and an unknown text is returned as it is, so the player
// still sees something. A known word is also found inside a longer text, and the redeem variant
// picks its own OutDate there although BadInput comes first.
TEST(ProcessErrCode, WordsRefusals) {
  const ProcessErrCode common;
  const RedeemErrCode redeem;
  const InvitationCode invitation;
  EXPECT_EQ(common.GetErrString(12), "Tips_ParametersInvalid");
  EXPECT_EQ(common.GetErrString(25), "Guild_ErrNameTaken");
  EXPECT_EQ(common.GetErrString(99), "ErrorCode 99");
  EXPECT_EQ(redeem.GetErrString(15), "Tips_CodeFail_Expired");
  EXPECT_EQ(redeem.GetErrString(3), "Tips_GoldNotEnough");
  EXPECT_EQ(invitation.GetErrString(38), "InviteCode_Error4");
  EXPECT_EQ(common.GetMsgErrString("ActivityNotOpen"), "Tips_NotOpen");
  EXPECT_EQ(common.GetMsgErrString("SystemError: BadInput"), "Tips_SystemError");
  EXPECT_EQ(redeem.GetMsgErrString("BadInput, OutDate"), "Tips_CodeFail_Expired");
  EXPECT_EQ(common.GetMsgErrString("no such thing"), "no such thing");
}

}  // namespace

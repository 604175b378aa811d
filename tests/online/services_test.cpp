/*
 * Checks signed answers of the account service, names of cloud copies and names of published files
 * without a network. For the answers, the fixture sets a shared key, signedAnswer signs a form
 * with it and wraps the given JSON, and isGenuine passes the result to DefaultCheckSign. Form and
 * JSON are given separately, so a test can state as which text a value has to be signed.
 */
#include "core/crypto/form_signature.h"
#include "core/crypto/key_settings.h"
#include "online/net/dwy_net_helper.h"
#include "online/net/published_file.h"
#include "online/net_mgr.h"
#include "save/cloud/cloud_save_google.h"

using namespace Tolvaran;

// An answer of the account service, signed as the service does it.
struct SignedAnswers : testing::Test {
  SignedAnswers() { KeySettings::current().ServiceShared = "0123456789abcde"; }
  ~SignedAnswers() override { KeySettings::current().ServiceShared = {}; }

  static std::string signedAnswer(std::map<std::string, std::string> form, int64_t age, const std::string& data) {
    // The age is subtracted, so a negative one puts the answer in the future.
    std::string time = std::to_string(NetMgr::getTimeStamp() - age);
    form["timestamp"] = time;
    return "{\"data\":{" + data + ",\"timestamp\":" + time + ",\"sign\":\"" +
           formSignature(form, KeySettings::current().ServiceShared) + "\"}}";
  }
  static bool isGenuine(const std::string& answer) { return DwyNetHelper::DefaultCheckSign(answer, false); }
};

TEST_F(SignedAnswers, CountWhileTheyAreFresh) {
  std::map<std::string, std::string> form{{"a", "X"}};
  // The ages keep some distance from the limits, which lie between 58 and 63 back and between 598
  // and 603 ahead, so a tick of the clock meanwhile changes no result.
  for (auto [age, fresh] : {std::pair{0, true}, {58, true}, {63, false}, {-598, true}, {-603, false}})
    EXPECT_EQ(isGenuine(signedAnswer(form, age, R"("a":"X")")), fresh) << age;
}

TEST_F(SignedAnswers, SignEveryKindOfValueAsAText) {
  // A true is signed with a capital, a fraction and null as empty texts, and a list as compact
  // JSON with its escapes resolved.
  std::map<std::string, std::string> form{{"flag", "True"}, {"half", ""}, {"list", R"([1,"中"])"}, {"none", ""}};
  std::string data = R"("flag":true,"half":0.5,"list":[ 1, "\u4e2d" ],"none":null)";
  EXPECT_TRUE(isGenuine(signedAnswer(form, 0, data)));
  std::string forged = signedAnswer(form, 0, data);
  forged.replace(forged.find("true"), 4, "false");
  EXPECT_FALSE(isGenuine(forged));
}

TEST_F(SignedAnswers, NonsenseIsRefused) {
  for (auto nonsense :
       {"", "{", "[]", R"({"data":[]})", R"({"data":{}})", R"({"data":{"timestamp":"soon","sign":"x"}})"})
    EXPECT_FALSE(isGenuine(nonsense)) << nonsense;
}

TEST(CloudCopyName, KeepsWhateverTheSaveIsCalled) {
  for (auto name : {"First", "a~b", "~", "山门 1"}) {
    CloudSlotHead head;
    head.ID = 12;
    head.SaveName = name;
    head.LastModifier = 638'000'000'000'000'000;
    // Some names contain ~, which also separates the parts, so splitting at each one would lose a
    // piece.
    Ref read = CloudCopyName::read(CloudCopyName::of(head));
    ASSERT_TRUE(read);
    EXPECT_EQ(read->ID, 12);
    EXPECT_EQ(read->SaveName, name);
    EXPECT_EQ(read->LastModifier, head.LastModifier);
  }
  EXPECT_FALSE(CloudCopyName::read("0~a~5"));
  EXPECT_FALSE(CloudCopyName::read("x~a~5"));
  // A missing time is read as 0, whereas a missing or zero ID makes the whole name invalid.
  EXPECT_EQ(CloudCopyName::read("7~a")->LastModifier, 0);
}

TEST(PublishedFile, NamesLeadNowhereElse) {
  for (auto plain : {"wells.lua", "a-b_c.2.lua"}) EXPECT_TRUE(PublishedFile::isPlainName(plain)) << plain;
  for (auto path : {"", "../a.lua", "a/b.lua", ".a", "a?b", "a b"})
    EXPECT_FALSE(PublishedFile::isPlainName(path)) << path;
}

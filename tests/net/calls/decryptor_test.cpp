#include "net/calls/decryptor.h"

#include <gtest/gtest.h>

#include "core/data/cipher.h"
#include "tests/net/logged.h"

namespace tidewheel::net {
namespace {

const CipherKeys cipherKeys = {.eDataKey = "TidewheelSample0123456789ABCDEFG"};

// A member that hides this text.
std::string Hidden(const std::string& text, const std::string& key = cipherKeys.eDataKey) {
  const std::string iv = "0123456789abcdef";
  return R"("_data":")" + core::ToBase64(iv) + "$" + core::ToBase64(core::Encrypt(text, key, iv)) + '"';
}

Task<ServerResponse> Open(const std::string& answer) {
  Completion<ServerResponse> request;
  request.Set(ServerResponse{Json::Parse(answer)});
  return Decryptor(cipherKeys).HandleRequest(request.GetTask());
}

TEST(Decryptor, OpensAnAnswerInPlace) {
  struct {
    std::string answer, opened;
  } cases[] = {
      {R"({"events":[{"type":"x"}],"batch":null})", R"({"events":[{"type":"x"}],"batch":null})"},
      {R"({"a":1,)" + Hidden(R"({"b":2,"a":3})") + R"(,"c":4})", R"({"a":3,"c":4,"b":2})"},
      {"[5,{" + Hidden(R"({"a":1})") + "}]", R"([5,{"a":1}])"},
      {"{" + Hidden("{" + Hidden(R"({"a":1})") + R"(,"b":[{)" + Hidden(R"({"c":2})") + "}]}") + "}",
       R"({"b":[{"c":2}],"a":1})"},
      {R"({"_data":7})", R"({"_data":7})"},
      {R"({"events":[{)" + Hidden("{}") + "}]}", R"({"events":[{)" + Hidden("{}") + "}]}"},  // out of reach
  };
  for (auto& c : cases) EXPECT_EQ(Open(c.answer).Value().content.Write(), c.opened);
}

TEST(Decryptor, FailsWhenItCannot) {
  const std::string cases[] = {R"("_data":"")", R"("_data":"YWJj")", R"("_data":"!$!")",
                               Hidden("[1]"),   Hidden("{"),         Hidden("{}", std::string(32, 'x'))};
  for (auto& hidden : cases) EXPECT_EQ(Open("{" + hidden + "}").Status(), TaskStatus::Failed) << hidden;
}

TEST(Decryptor, LogsNoCredentials) {
  Logged logged;
  Open("{" + Hidden(R"({"name":"Ann","token":"S"})") + "}").Forget();
  EXPECT_EQ(logged.lines, R"({"name":"Ann","token":"***"})");
}

}  // namespace
}  // namespace tidewheel::net

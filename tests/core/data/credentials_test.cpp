/*
 * Feeds log texts to WithoutCredentials and compares the result as a whole, so that the fields
 * around a masked one must come through unchanged.
 */
#include "core/data/credentials.h"

#include <gtest/gtest.h>

namespace tidewheel::core {
namespace {

TEST(Credentials, AreMaskedWhereverTheyStand) {
  // A masked value is replaced whole, be it an object or a number, and JSON inside a string is
  // searched too. "email" is masked as the value of that key but not as a type. Text that breaks
  // off can't be searched by key, so all of it goes.
  struct {
    const char *text, *logged;
  } cases[] = {
      {R"({"name":"Ann","id_token":"S","list":[{"password":{"old":"S"}}],"code":7,"migration_code":"S"})",
       R"({"name":"Ann","id_token":"***","list":[{"password":"***"}],"code":"***","migration_code":"***"})"},
      {R"({"identifier":"{\"channel\":\"club\",\"token\":\"S\"}"})",
       R"({"identifier":"{\"channel\":\"club\",\"token\":\"***\"}"})"},
      {R"(["wss://game/cable?token=S","Your password was changed"])",
       R"(["***","Your password was changed"])"},
      {R"({"cable_url":"ws://game/cable/S"})", R"({"cable_url":"***"})"},
      {R"({"product":"p1","receipt":"S"})", R"({"product":"p1","receipt":"***"})"},
      {R"({"type":"email","email":"a@b.c"})", R"({"type":"email","email":"***"})"},
      {R"({"token":"S)", "***"},  // cut off
      {"<html>", "<html>"},
      {"", ""},
  };
  for (auto& c : cases) EXPECT_EQ(WithoutCredentials(c.text), c.logged);
}

}  // namespace
}  // namespace tidewheel::core

#include "engine/platform/url_opener.h"

#include <gtest/gtest.h>

namespace tidewheel {
namespace {

TEST(UrlOpener, OpensNoFiles) {
  for (const char* url : {"https://a.b/c?d=e:f", "mailto:a@b.c", "market://details?id=x"}) {
    EXPECT_TRUE(UrlOpener::Takes(url)) << url;
  }
  for (const char* url : {"", "/bin/sh", "FILE:///bin/sh", "file:x", "-help:x", "../a:b", "page.html"}) {
    EXPECT_FALSE(UrlOpener::Takes(url)) << url;
  }
}

}  // namespace
}  // namespace tidewheel

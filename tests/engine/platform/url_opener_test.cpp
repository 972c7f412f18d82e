/*
 * Checks that web and mail addresses are taken in upper or lower case, and that paths, other
 * schemes and texts without a scheme are refused.
 */
#include "engine/platform/url_opener.h"

#include <gtest/gtest.h>

namespace tidewheel {
namespace {

TEST(UrlOpener, OpensWebPagesAndLettersOnly) {
  for (const char* url : {"https://a.b/c?d=e:f", "mailto:a@b.c", "HTTP://a.b"}) {
    EXPECT_TRUE(UrlOpener::Takes(url)) << url;
  }
  for (const char* url : {"", "/bin/sh", "FILE:///bin/sh", "file:x", "javascript:x", "steam://run/1",
                          "-help:x", "../a:b", "page.html", "https"}) {
    EXPECT_FALSE(UrlOpener::Takes(url)) << url;
  }
}

}  // namespace
}  // namespace tidewheel

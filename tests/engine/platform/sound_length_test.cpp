#include "engine/platform/sound_length.h"

#include <gmock/gmock.h>

#include "engine/platform/folder.h"

namespace tidewheel {

namespace {

TEST(SoundLength, IsReadOffTheHeadersAndNeverBeyondTheEnd) {
  using namespace std::string_literals;
  // 8000 bytes a second, and a chunk of an odd size before the samples.
  const std::string wav = "RIFF\0\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\x40\x1f\0\0\x40\x1f\0\0\1\0\x08\0"s +
                          "LIST\3\0\0\0abc\0"s + "data\xa0\x0f\0\0"s + std::string(4000, '\0');
  const std::string ogg = Folder("content/sounds").Read("click.ogg").value();
  EXPECT_DOUBLE_EQ(SoundLength(wav), 0.5);
  EXPECT_NEAR(SoundLength(ogg), 0.16, 0.001);
  for (const std::string& file : {wav, ogg}) {
    for (size_t size = 0; size < file.size(); size += 7) EXPECT_LE(SoundLength(file.substr(0, size)), 0.5);
  }
}

}  // namespace

}  // namespace tidewheel

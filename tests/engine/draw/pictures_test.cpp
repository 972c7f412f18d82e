/*
 * Checks that pictures survive encoding and decoding, that damaged or too costly files end in a
 * std::runtime_error, and that a size limit shrinks large ones. The sources are made in memory,
 * with Noise where exact bytes are compared and WidePng and WideJpeg where size matters. The last
 * test goes through files on disk and checks that errors name the path.
 */
#include "engine/draw/pictures.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <fstream>

#include "tests/engine/draw/strange_pictures.h"

namespace tidewheel {
namespace {

// Noise does not compress, so that every byte of the file counts.
Pixels Noise(int width, int height) {
  Pixels picture{width, height, {}};
  uint32_t state = 1;
  for (int i = 0; i < width * height * 4; i++) {
    // The fixed seed gives the same picture on each run, and the multiplication wraps at 32 bits.
    // The first state is 1015568748, whose top byte is 60; the low bits would repeat too soon to
    // be noise.
    state = state * 1664525 + 1013904223;
    picture.rgba.push_back(static_cast<uint8_t>(state >> 24));
  }
  return picture;
}

TEST(Pictures, PngKeepsEveryPixel) {
  for (auto [width, height] : {std::pair{1, 1}, {3, 2}, {101, 57}}) {
    Pixels picture = Noise(width, height), read = DecodePicture(EncodePng(picture));
    EXPECT_EQ(read.width, width);
    EXPECT_EQ(read.height, height);
    EXPECT_EQ(read.rgba, picture.rgba);
  }
}

TEST(Pictures, JpegKeepsTheColours) {
  // Neither 33 nor 17 is a multiple of JPEG's blocks of 8, so the right and bottom edges come out
  // of partly used blocks.
  Pixels picture{33, 17, {}};
  for (int i = 0; i < 33 * 17; i++) picture.rgba.insert(picture.rgba.end(), {200, 100, 50, 255});
  Pixels read = DecodePicture(EncodeJpeg(picture));
  ASSERT_EQ(read.rgba.size(), picture.rgba.size());
  for (size_t i = 0; i < read.rgba.size(); i++) ASSERT_NEAR(read.rgba[i], picture.rgba[i], 4) << i;
}

TEST(Pictures, DamagedAndHugeOnesAreErrors) {
  std::string png = EncodePng(Noise(20, 20)), jpeg = EncodeJpeg(Noise(64, 64));
  auto changed = [](std::string bytes, size_t at, std::string_view with) {
    return bytes.replace(at, with.size(), with);
  };
  // Byte 16 of a PNG is where width and height begin, four bytes each, after the signature, chunk
  // length and chunk type. The string with \0 in it needs its length given, or it would end at the
  // first one.
  std::string cases[] = {
      "",
      "<html>404</html>",
      png.substr(0, 8),
      png.substr(0, 30),
      png.substr(0, png.size() / 2),
      changed(png, png.size() / 2, "damage"),
      changed(png, 16, std::string("\0\0\xFF\xFF\0\0\xFF\xFF", 8)),
      changed(png, 16, "\xFF\xFF\xFF\xFF\xFF\xFF\xFF\xFF"),
      changed(png, 16, std::string(8, '\0')),
      jpeg.substr(0, 3),
      jpeg.substr(0, 20),
      jpeg.substr(0, jpeg.size() / 2),
      jpeg.substr(0, jpeg.size() - 2),
      changed(jpeg, 2, "damage"),
  };
  for (const std::string& bytes : cases)
    EXPECT_THROW(DecodePicture(bytes), std::runtime_error) << &bytes - cases;

  // Whatever else is wrong in a file, it is a picture or an error.
  for (std::string file : {png, jpeg}) {
    for (size_t at = 0; at < file.size(); at += at < 50 ? 3 : 101) {
      std::string bytes = changed(file, at, std::string(1, static_cast<char>(file[at] ^ 0x55)));
      try {
        DecodePicture(bytes);
      } catch (const std::runtime_error&) {
      }
    }
  }
}

TEST(Pictures, LargeOnesAreMadeSmallerWhileTheyAreRead) {
  // The longer side comes down to 512 and the other follows, but not below 1: 3 x 9000 would come
  // out 0.17 wide.
  struct {
    std::string bytes;
    int width, height;
  } cases[] = {{WidePng(1800, 900), 512, 256},  {WidePng(1800, 900, true), 512, 256},
               {WidePng(3, 9000), 1, 512},      {WidePng(1, 1, true), 1, 1},
               {WidePng(12, 3, true), 12, 3},   {WidePng(512, 100), 512, 100},
               {WideJpeg(1800, 900), 512, 256}, {WideJpeg(1800, 900, 1), 512, 256},
               {WideJpeg(530, 1060), 256, 512}, {WideJpeg(100, 512), 100, 512},
               {WideJpeg(3, 100), 3, 100}};
  for (auto& c : cases) {
    Pixels picture = DecodePicture(c.bytes, 512);
    ASSERT_EQ(std::pair(picture.width, picture.height), std::pair(c.width, c.height)) << &c - cases;
    ASSERT_EQ(picture.rgba.size(), size_t{4} * c.width * c.height);
    if (c.width < 10) continue;
    // In the middle row, red is checked a quarter in and blue three quarters in, so swapped sides
    // or channels would show.
    const uint8_t* row = &picture.rgba[size_t{4} * c.width * (c.height / 2)];
    EXPECT_NEAR(row[4 * (c.width / 4)], 200, 5) << &c - cases;
    EXPECT_NEAR(row[4 * (c.width * 3 / 4) + 2], 200, 5) << &c - cases;
  }
}

TEST(Pictures, NoneTakesLongerToReadOrMoreMemoryThanItHasTo) {
  EXPECT_NO_THROW(DecodePicture(WideJpeg(1000, 1000, 1)));
  EXPECT_THROW(DecodePicture(WideJpeg(1000, 1000, 1000)), std::runtime_error);

  EXPECT_NO_THROW(DecodePicture(WideJpeg(4000, 3000, 1), 512));
  EXPECT_THROW(DecodePicture(WideJpeg(5000, 3000, 1), 512), std::runtime_error);
  std::string plain = WideJpeg(5000, 3000);
  EXPECT_NO_THROW(DecodePicture(plain, 512));
  const size_t scan = plain.find("\xFF\xDA");  // which now brings one colour only
  // With its marker, a scan header for three components takes 14 bytes and one for a single
  // component 10.
  plain.replace(scan, 14, std::string("\xFF\xDA\0\x08\x01\x01\0\0\x3F\0", 10));
  EXPECT_THROW(DecodePicture(plain, 512), std::runtime_error);
}

TEST(Pictures, Files) {
  std::string path = testing::TempDir() + "tidewheel_picture.png";
  Pixels picture = Noise(5, 4);
  SavePicture(path, picture);
  EXPECT_EQ(LoadPicture(path).rgba, picture.rgba);
  EXPECT_EQ(MeasurePicture(path), std::pair(5, 4));

  std::ofstream(path, std::ios::trunc) << "no picture";
  for (const std::string& wrong : {path, path + ".missing", testing::TempDir()}) {
    try {
      EXPECT_THROW(MeasurePicture(wrong), std::runtime_error);
      LoadPicture(wrong);
      ADD_FAILURE() << wrong;
    } catch (const std::runtime_error& error) {
      EXPECT_NE(std::string(error.what()).find(wrong), std::string::npos) << error.what();
    }
  }

  // A photo with long notes in front; the picture itself hasn't all come.
  std::string photo = EncodeJpeg(Noise(70, 30)), note = "\xFF\xE1\xFF\xFF" + std::string(0xFFFF - 2, 'x');
  photo.insert(2, note + note);
  // With P bytes of photo and N per note, half of P + 2N plus another N is P / 2 + 2N, so the cut
  // comes after both notes and halfway through the photo.
  std::ofstream(path, std::ios::trunc) << photo.substr(0, photo.size() / 2 + note.size());
  EXPECT_EQ(MeasurePicture(path), std::pair(70, 30));
  std::remove(path.c_str());
  EXPECT_THROW(SavePicture("/nowhere/a.png", picture), std::runtime_error);
}

}  // namespace
}  // namespace tidewheel

/*
 * Makes films with unusual proportions of sound and pictures for the video tests. WriteLongSound
 * copies the streams of a short film into a new one, keeps its first pictures and repeats a single
 * packet of sound for as long as asked. DenseSound can take the place of that sound: it describes
 * its codec and supplies packets of few bytes that unpack to very many samples.
 */
#pragma once

#include <algorithm>
#include <string>
#include <utility>

#include "engine/video/ffmpeg.h"

namespace tidewheel {

// A sound of some bytes that unpacks to 35 seconds of silence, in one piece.
struct DenseSound {
  // 140,000 samples at 4000 a second are the 35 seconds.
  static constexpr int samples = 140'000, rate = 4000;

  static void Describe(AVCodecContext& codec) {
    // The length is given because the text has zero bytes in it and would otherwise end at the
    // first.
    const std::string facts(
        "\0\0\0\x24"
        "alac"
        "\0\0\0\0"
        "\0\x02\x22\xE0"
        "\0\x10\x28\x0A\x0E\x01\0\xFF"
        "\0\0\0\0"
        "\0\0\0\0"
        "\0\0\x0F\xA0",
        36);
    // The context still holds the data of the codec it was copied from, which would leak when the
    // pointer is replaced.
    Av().av_freep(&codec.extradata);
    codec.codec_id = AV_CODEC_ID_ALAC;
    codec.sample_rate = rate;
    codec.ch_layout = {.order = AV_CHANNEL_ORDER_NATIVE, .nb_channels = 1, .u = {.mask = AV_CH_LAYOUT_MONO}};
    codec.extradata_size = static_cast<int>(facts.size());
    // It has to come from FFmpeg's allocator, as the context frees it, with room behind it because
    // FFmpeg may read past the end.
    codec.extradata = static_cast<uint8_t*>(Av().av_malloc(facts.size() + AV_INPUT_BUFFER_PADDING_SIZE));
    std::ranges::copy(facts, codec.extradata);
  }
  static std::string Bytes() {
    std::string bits(55, '0');
    bits[46] = '1';  // no prediction that would take a division by zero
    // One group of 26 bits for each 65,536 samples begun: three for 140,000. With the 55 before
    // and the 3 after, that makes 136 bits, or 17 bytes, and 20 spare ones follow.
    for (int left = samples; left > 0; left -= 1 << 16) bits += '0' + std::string(25, '1');
    bits += "111";
    std::string bytes(bits.size() / 8 + 20, '\0');
    // The first bit is the highest of its byte: bit 46 goes into byte 5, shifted by 1.
    for (size_t i = 0; i < bits.size(); ++i)
      bytes[i / 8] |= static_cast<char>((bits[i] - '0') << (7 - i % 8));
    return bytes;
  }
};

// Writes a film that has so many pictures, and sounds for so many seconds: always the same moment of
// "tone.mp4", or a dense one.
inline void WriteLongSound(const std::string& path, int pictures, int seconds, bool isDense = false) {
  AVFormatContext* opened = nullptr;
  Checked(Av().avformat_open_input(&opened, "tests/engine/video/tone.mp4", nullptr, nullptr), "open");
  const AvOwned<AVFormatContext> from(opened);
  Checked(Av().avformat_find_stream_info(opened, nullptr), "read");
  AVFormatContext* made = nullptr;
  Checked(Av().avformat_alloc_output_context2(&made, nullptr, "mp4", nullptr), "begin");
  const AvOwned<AVFormatContext> to(made);
  // Streams are made in the same order, so the index of a packet fits both films.
  for (unsigned i = 0; i < opened->nb_streams; ++i) {
    const AvOwned<AVCodecContext> codec(Av().avcodec_alloc_context3(nullptr));
    Av().avcodec_parameters_to_context(codec.get(), opened->streams[i]->codecpar);
    if (isDense && codec->codec_type == AVMEDIA_TYPE_AUDIO) DenseSound::Describe(*codec);
    AVStream* stream = Av().avformat_new_stream(made, nullptr);
    Av().avcodec_parameters_from_context(stream->codecpar, codec.get());
    // Lets the new container choose its own tag for the codec.
    stream->codecpar->codec_tag = 0;
    stream->time_base = opened->streams[i]->time_base;
  }
  // The prefix keeps a colon in the path from being read as a protocol.
  Checked(Av().avio_open(&made->pb, ("file:" + path).c_str(), AVIO_FLAG_WRITE), "write");
  Checked(Av().avformat_write_header(made, nullptr), "write");

  bool hasSound = false;
  for (const AvOwned<AVPacket> packet(Av().av_packet_alloc());
       (pictures > 0 || !hasSound) && Av().av_read_frame(opened, packet.get()) >= 0;
       Av().av_packet_unref(packet.get())) {
    const int index = packet->stream_index;
    const bool isSound = opened->streams[index]->codecpar->codec_type == AVMEDIA_TYPE_AUDIO;
    // The first packet of sound passes and later ones are skipped; pictures pass until their
    // number is used up.
    if (isSound ? std::exchange(hasSound, true) : --pictures < 0) continue;
    const std::string bytes = isSound && isDense
                                  ? DenseSound::Bytes()
                                  : std::string(reinterpret_cast<char*>(packet->data), packet->size);
    const AVRational base = made->streams[index]->time_base;
    // With a base of 1/48000 and packets of 1024, 600 seconds take 28,125 packets. The packet must
    // have a duration, as it divides here.
    const int64_t length = packet->duration,
                  count = isSound ? int64_t{seconds} * base.den / base.num / length : 1;
    for (int64_t i = 0; i < count; ++i) {
      const AvOwned<AVPacket> copy(Av().av_packet_alloc());
      // The packet only borrows the bytes; FFmpeg copies them while writing, so they need to live
      // no longer than the call.
      copy->data = reinterpret_cast<uint8_t*>(const_cast<char*>(bytes.data()));
      copy->size = static_cast<int>(bytes.size());
      copy->stream_index = index;
      copy->flags = packet->flags;
      copy->dts = isSound ? i * length : packet->dts;
      copy->pts = isSound ? copy->dts : packet->pts;
      // A dense packet claims just the time of the one it replaces, not its 35 seconds.
      copy->duration = length;
      // The sound comes all at once, so the writer has to sort it among the pictures by time.
      Checked(Av().av_interleaved_write_frame(made, copy.get()), "write");
    }
  }
  Checked(Av().av_write_trailer(made), "end");
}

}  // namespace tidewheel

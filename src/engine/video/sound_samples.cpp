/*
 * Decodes a sound file that lies in memory into mono float samples. MemoryFile gives the container
 * reader its bytes, the codec turns packets into frames, and the resampler mixes the channels and
 * changes the rate. The samples are appended in the order of the file, and the whole sound is
 * returned at once.
 */
#include "engine/video/sound_samples.h"

#include <algorithm>
#include <cstring>

#include "engine/platform/speaker.h"
#include "engine/video/ffmpeg.h"

namespace tidewheel {
namespace {

// Lets the libraries read a file that lies in memory.
class MemoryFile {
 public:
  explicit MemoryFile(const std::string& bytes) : _bytes(bytes) {
    constexpr int size = 1 << 15;
    // Comes from the library's allocator, because the library may free it and put another in its
    // place.
    auto* buffer = static_cast<uint8_t*>(Av().av_malloc(size));
    _file = Av().avio_alloc_context(buffer, size, 0, this, Read, nullptr, Seek);
  }
  MemoryFile(const MemoryFile&) = delete;
  ~MemoryFile() {
    // Takes the buffer from the context, as it may no longer be the one that was allocated.
    // Freeing the context doesn't free it.
    Av().av_freep(&_file->buffer);
    Av().avio_context_free(&_file);
  }
  AVIOContext* Get() const { return _file; }

 private:
  static int Read(void* self, uint8_t* to, int size) {
    auto& file = *static_cast<MemoryFile*>(self);
    const size_t count = std::min<size_t>(size, file._bytes.size() - file._place);
    std::memcpy(to, file._bytes.data() + file._place, count);
    file._place += count;
    // At the end of the bytes the library expects this code and not a count of 0.
    return count ? static_cast<int>(count) : AVERROR_EOF;
  }
  // Moves the place as fseek does: in 100 bytes, -10 from the end is 90. The end itself is
  // allowed, and the next read reports it. Since the place never passes the size, the subtraction
  // in Read can't wrap around.
  static int64_t Seek(void* self, int64_t offset, int from) {
    auto& file = *static_cast<MemoryFile*>(self);
    const auto size = static_cast<int64_t>(file._bytes.size());
    // A question for the size, which must not move the place.
    if (from & AVSEEK_SIZE) return size;
    const int64_t place = offset + (from == SEEK_CUR   ? static_cast<int64_t>(file._place)
                                    : from == SEEK_END ? size
                                                       : 0);
    if (place < 0 || place > size) return AVERROR(EINVAL);
    file._place = place;
    return place;
  }

  // Not a copy, so the string has to live as long as this.
  const std::string& _bytes;
  size_t _place = 0;
  AVIOContext* _file;
};

AvOwned<SwrContext> MakeResampler(AVCodecContext& codec) {
  AVChannelLayout mono{.order = AV_CHANNEL_ORDER_NATIVE, .nb_channels = 1, .u = {.mask = AV_CH_LAYOUT_MONO}};
  SwrContext* made = nullptr;
  Checked(Av().swr_alloc_set_opts2(&made, &mono, AV_SAMPLE_FMT_FLT, SpeakerStream::rate, &codec.ch_layout,
                                   codec.sample_fmt, codec.sample_rate, 0, nullptr),
          "convert the sound");
  // Owned before it is initialized, so that the throw below frees it.
  AvOwned<SwrContext> resampler(made);
  Checked(Av().swr_init(made), "convert the sound");
  return resampler;
}

}  // namespace

std::vector<float> DecodeSound(const std::string& file) {
  // Declared before the reader, so that it is destroyed after it.
  const MemoryFile memory(file);
  AVFormatContext* reader = Av().avformat_alloc_context();
  // With its input already set, the reader needs no address, hence the nulls below.
  reader->pb = memory.Get();
  AvOptions options{{"format_whitelist", "ogg,wav"}};
  Checked(Av().avformat_open_input(&reader, nullptr, nullptr, options.Get()), "open the sound");
  const AvOwned<AVFormatContext> opened(reader);
  Checked(Av().avformat_find_stream_info(reader, nullptr), "read the sound");
  const AVCodec* kind = nullptr;
  const int track =
      Checked(Av().av_find_best_stream(reader, AVMEDIA_TYPE_AUDIO, -1, -1, &kind, 0), "find the sound");
  const AvOwned<AVCodecContext> codec(Av().avcodec_alloc_context3(kind));
  Checked(Av().avcodec_parameters_to_context(codec.get(), reader->streams[track]->codecpar),
          "read the sound");
  Checked(Av().avcodec_open2(codec.get(), kind, nullptr), "decode the sound");
  const AvOwned<SwrContext> resampler = MakeResampler(*codec);

  std::vector<float> samples;
  const AvOwned<AVFrame> frame(Av().av_frame_alloc());
  // Sends one packet and collects each frame that it yields. The samples grow by an upper bound
  // and are then cut to what was really made, so no gap stays between frames.
  auto take = [&](const AVPacket* packet) {
    Av().avcodec_send_packet(codec.get(), packet);  // a damaged one is left out
    while (Av().avcodec_receive_frame(codec.get(), frame.get()) >= 0) {
      const int room = std::max(0, Av().swr_get_out_samples(resampler.get(), frame->nb_samples));
      const size_t before = samples.size();
      samples.resize(before + room);
      auto* to = reinterpret_cast<uint8_t*>(samples.data() + before);
      const int made = Av().swr_convert(resampler.get(), &to, room,
                                        const_cast<const uint8_t**>(frame->extended_data), frame->nb_samples);
      samples.resize(before + std::max(0, made));
    }
  };
  for (const AvOwned<AVPacket> packet(Av().av_packet_alloc()); Av().av_read_frame(reader, packet.get()) >= 0;
       Av().av_packet_unref(packet.get())) {
    // Other tracks, such as a cover picture, are passed over.
    if (packet->stream_index == track) take(packet.get());
  }
  // An empty packet makes the codec give out the frames that it still holds.
  take(nullptr);
  return samples;
}

}  // namespace tidewheel

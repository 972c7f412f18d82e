#pragma once

#include <memory>
#include <string_view>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

// clang-format off
#define TIDEWHEEL_FFMPEG(F)                                                                                    \
  F(av_dict_free) F(av_dict_set) F(av_find_best_stream) F(av_frame_alloc) F(av_frame_free)                     \
  F(av_frame_get_buffer) F(av_frame_make_writable) F(av_freep) F(av_interleaved_write_frame)                    \
  F(av_log_set_level) F(av_malloc) F(av_max_alloc) F(avio_alloc_context) F(avio_context_free)                  \
  F(av_packet_alloc) F(av_packet_free) F(av_packet_rescale_ts) F(av_packet_unref) F(av_read_frame)             \
  F(av_seek_frame) F(av_strdup) F(av_strerror) F(av_write_trailer) F(avcodec_alloc_context3) F(avcodec_find_decoder)\
  F(avcodec_find_encoder) F(avcodec_flush_buffers) F(avcodec_free_context) F(avcodec_open2)                    \
  F(avcodec_parameters_from_context) F(avcodec_parameters_to_context) F(avcodec_receive_frame)                 \
  F(avcodec_receive_packet) F(avcodec_send_frame) F(avcodec_send_packet) F(avformat_alloc_context)             \
  F(avformat_alloc_output_context2) F(avformat_close_input) F(avformat_find_stream_info)                       \
  F(avformat_free_context) F(avformat_new_stream) F(avformat_open_input) F(avformat_write_header)              \
  F(avio_closep) F(avio_open) F(swr_alloc_set_opts2) F(swr_convert) F(swr_free) F(swr_get_out_samples)         \
  F(swr_init) F(sws_freeContext) F(sws_getCachedContext) F(sws_scale)
// clang-format on

namespace tidewheel {

// The video libraries bring a hundred others with them, which would take longer to load than the game takes
// to start. So they are loaded by the thread that first needs them.
struct Ffmpeg {
#define TIDEWHEEL_MEMBER(name) decltype(&::name) name;
  TIDEWHEEL_FFMPEG(TIDEWHEEL_MEMBER)
#undef TIDEWHEEL_MEMBER
};
// Throws a std::runtime_error when they aren't installed.
const Ffmpeg& Av();

// Hands a result on, or throws a std::runtime_error that says what couldn't be done, and why.
int Checked(int result, std::string_view doing);

struct AvFree {
  void operator()(AVCodecContext* codec) const { Av().avcodec_free_context(&codec); }
  void operator()(AVFrame* frame) const { Av().av_frame_free(&frame); }
  void operator()(AVPacket* packet) const { Av().av_packet_free(&packet); }
  void operator()(SwrContext* resampler) const { Av().swr_free(&resampler); }
  void operator()(SwsContext* scaler) const { Av().sws_freeContext(scaler); }
  void operator()(AVFormatContext* file) const;
};
template <class T>
using AvOwned = std::unique_ptr<T, AvFree>;

class AvOptions {
 public:
  AvOptions(std::initializer_list<std::pair<const char*, const char*>> options);
  AvOptions(const AvOptions&) = delete;
  ~AvOptions() { Av().av_dict_free(&_options); }
  AVDictionary** Get() { return &_options; }

 private:
  AVDictionary* _options = nullptr;
};

}  // namespace tidewheel

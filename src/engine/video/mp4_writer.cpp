/*
 * Encodes RGBA pictures as H.264 and writes them into an MP4 file. Mp4Writer turns its calls into
 * jobs for its thread, and the Encoder does the work there. The first picture opens the file; each
 * one is converted to YUV and sent to the codec, whose packets are written as they come. What goes
 * wrong in Add is kept until Finish, which has to be the last call, as it drains the codec and
 * closes the file.
 */
#include "engine/video/mp4_writer.h"

#include <atomic>
#include <cmath>
#include <cstdio>
#include <stdexcept>

#include "engine/video/ffmpeg.h"

namespace tidewheel {

class Mp4Writer::Encoder {
 public:
  Encoder(std::string path, FilmFormat format) : _path(std::move(path)), _format(format) {}
  // Without a Finish that reached its end, what lies at the path is removed.
  ~Encoder() {
    _file.reset();
    if (!_isFinished) std::remove(_path.c_str());
  }

  // A failure is kept for the end: the game goes on whatever becomes of its film.
  void Add(const Pixels& picture, double seconds) {
    // After the first failure the remaining pictures are ignored, so Finish reports the cause and
    // not what followed from it.
    if (_failure || isGivenUp) return;
    try {
      if (!_file) Open();
      Fill(picture);
      // In milliseconds: 0.0417 seconds become 42. The times have to grow, so two pictures can't
      // share a millisecond.
      _frame->pts = std::llround(seconds * ticks);
      Encode(_frame.get());
    } catch (...) {
      _failure = std::current_exception();
    }
  }

  void Finish() {
    if (_failure) std::rethrow_exception(_failure);
    if (!_file) throw std::runtime_error("the film has no picture");
    // The order matters: the codec's last packets have to be in the file before the trailer
    // describes them, and closing writes out what is still buffered.
    Encode(nullptr);
    Checked(Av().av_write_trailer(_file.get()), "end the film");
    Checked(Av().avio_closep(&_file->pb), "close the film");
    // If the writer went away in the meantime, the file counts as unfinished and the destructor
    // removes it.
    _isFinished = !isGivenUp;
  }

  std::atomic<bool> isGivenUp = false;

 private:
  static constexpr int ticks = 1000;  // a second

  void Open() {
    AVFormatContext* file = nullptr;
    Checked(Av().avformat_alloc_output_context2(&file, nullptr, "mp4", nullptr), "begin a film");
    // Owned at once, so that a throw below doesn't leak it. The file may then be half made, but
    // the failure that Add keeps prevents its use.
    _file.reset(file);
    // Comes before the stream is described, because opening the codec produces the header data
    // that is copied into the stream.
    OpenCodec();
    AVStream* stream = Av().avformat_new_stream(file, nullptr);
    stream->time_base = _codec->time_base;
    Checked(Av().avcodec_parameters_from_context(stream->codecpar, _codec.get()), "describe the film");
    const std::string address = "file:" + _path;
    Checked(Av().avio_open(&file->pb, address.c_str(), AVIO_FLAG_WRITE), "write " + _path);
    file->url = Av().av_strdup(address.c_str());  // where it reads the film again, to put its index first
    Checked(Av().avformat_write_header(file, AvOptions{{"movflags", "+faststart"}}.Get()), "write " + _path);

    _packet.reset(Av().av_packet_alloc());
    _frame.reset(Av().av_frame_alloc());
    _frame->format = _codec->pix_fmt;
    _frame->width = _format.width;
    _frame->height = _format.height;
    Checked(Av().av_frame_get_buffer(_frame.get(), 0), "make room for a picture");
    _scaler.reset(Av().sws_getCachedContext(nullptr, _format.width, _format.height, AV_PIX_FMT_RGBA,
                                            _format.width, _format.height, _codec->pix_fmt, SWS_FAST_BILINEAR,
                                            nullptr, nullptr, nullptr));
  }

  void OpenCodec() {
    const AVCodec* kind = Av().avcodec_find_encoder(AV_CODEC_ID_H264);
    if (!kind) throw std::runtime_error("the video libraries can't write H.264");
    _codec.reset(Av().avcodec_alloc_context3(kind));
    _codec->width = _format.width;
    _codec->height = _format.height;
    _codec->pix_fmt = AV_PIX_FMT_YUV420P;
    _codec->time_base = {1, ticks};
    _codec->framerate = {_format.framesPerSecond, 1};
    _codec->bit_rate = _format.bitRate;
    // In pictures: 3 seconds at 24 a second make a key frame at least every 72.
    _codec->gop_size = _format.keyFrameSeconds * _format.framesPerSecond;
    // Without B-frames, packets leave the codec in the order in which their pictures show.
    _codec->max_b_frames = 0;
    _codec->thread_count = 1;  // the other cores are the game's
    // MP4 keeps the codec's headers once for the whole file, and not in front of the key frames.
    _codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    Checked(Av().avcodec_open2(_codec.get(), kind, AvOptions{{"preset", "veryfast"}}.Get()),
            "start encoding");
  }

  void Fill(const Pixels& picture) {
    if (picture.width != _format.width || picture.height != _format.height)
      throw std::invalid_argument("a picture hasn't the size of its film");
    // The codec may still refer to the last picture. The frame then gets a new buffer instead of
    // being painted over.
    Checked(Av().av_frame_make_writable(_frame.get()), "make room for a picture");
    const uint8_t* planes[4] = {picture.rgba.data()};
    const int strides[4] = {picture.width * 4};
    Av().sws_scale(_scaler.get(), planes, strides, 0, picture.height, _frame->data, _frame->linesize);
  }

  // None: what the codec still holds.
  void Encode(const AVFrame* frame) {
    Checked(Av().avcodec_send_frame(_codec.get(), frame), "encode a picture");
    for (;;) {
      const int result = Av().avcodec_receive_packet(_codec.get(), _packet.get());
      // The codec either wants another picture first, or has given out everything after the empty
      // one.
      if (result == AVERROR(EAGAIN) || result == AVERROR_EOF) return;
      Checked(result, "encode a picture");
      _packet->duration = ticks / _format.framesPerSecond;  // counts for the last one only
      // Writing the header may have changed the stream's time base. If it became 1/16000, for
      // example, 42 milliseconds turn into 672. The write below takes the packet's data over, so
      // nothing has to be let go here.
      Av().av_packet_rescale_ts(_packet.get(), _codec->time_base, _file->streams[0]->time_base);
      Checked(Av().av_interleaved_write_frame(_file.get(), _packet.get()), "write " + _path);
    }
  }

  const std::string _path;
  const FilmFormat _format;
  AvOwned<AVFormatContext> _file;
  AvOwned<AVCodecContext> _codec;
  AvOwned<AVFrame> _frame;
  AvOwned<AVPacket> _packet;
  AvOwned<SwsContext> _scaler;
  std::exception_ptr _failure;
  bool _isFinished = false;
};

Mp4Writer::Mp4Writer(std::string path, FilmFormat format)
    : _encoder(std::make_unique<Encoder>(std::move(path), format)) {}

// Pictures that still wait are skipped by Add from now on. Members go in reverse order, so the
// thread goes before the encoder that its jobs refer to.
Mp4Writer::~Mp4Writer() { _encoder->isGivenUp = true; }

void Mp4Writer::Add(Pixels picture, double seconds) {
  _thread
      .RunAsync(
          [&encoder = *_encoder, picture = std::move(picture), seconds] { encoder.Add(picture, seconds); })
      .Forget();
}

Task<> Mp4Writer::FinishAsync() {
  return _thread.RunAsync([&encoder = *_encoder] { encoder.Finish(); });
}

}  // namespace tidewheel

/*
 * Turns a film into RGBA pictures and 16-bit stereo sound, one piece at a time. FilmReader passes
 * its calls on to a Decoder, which Open makes, so Open has to come before Read and Seek. Packets
 * go from the file to the codec of their track; the frames that come out are scaled or resampled
 * and land in the FilmPiece that Read returns. Seek leaves behind a time with which both tracks
 * compare their frames, so that those before it are held back or dropped. The given-up flag
 * belongs to the FilmReader and stops both the library's waiting and the loop in Read.
 */
#include "engine/video/film_reader.h"

#include <array>
#include <cmath>
#include <stdexcept>
#include <utility>

#include "engine/platform/speaker.h"
#include "engine/video/ffmpeg.h"

namespace tidewheel {
namespace {

// 1088 is 1080 rounded up to whole blocks of 16 rows, as H.264 codes them. The first limit is for
// what a codec may decode, the second is the area that pictures are scaled down to.
constexpr int64_t mostPixels = 1920 * 1088, mostShown = 1280 * 720;
constexpr double longest = 3600;                       // seconds
// Left and right count as two values, hence the 2.
constexpr size_t mostSound = 2 * SpeakerStream::rate;  // a second
constexpr int lowestRate = 4000;
constexpr int64_t largestSoundFrame = 1 << 17;  // samples of all channels; usual ones have a few thousand

AvOwned<AVFormatContext> OpenFilm(const FilmSource& source, std::atomic<bool>& isGivenUp) {
  const bool isWeb = source.kind == FilmSource::Kind::Web;
  if (isWeb && !source.place.starts_with("http://") && !source.place.starts_with("https://"))
    throw std::runtime_error("a film's address has to be http or https");
  // The protocols also bind what the library opens by itself, so a redirection can't lead from the
  // web to a file. http and https run over tcp and tls, which therefore have to be listed too.
  AvOptions options{{"protocol_whitelist", isWeb ? "http,https,tcp,tls" : "file"},
                    {"format_whitelist", "mov"},
                    {"max_streams", "16"},
                    {"tls_verify", "1"},
                    {"rw_timeout", "30000000"}};  // microseconds
  // Allocated by hand, because the callback has to be in place before opening begins to wait. A
  // result other than 0 breaks the wait off.
  AVFormatContext* file = Av().avformat_alloc_context();
  file->interrupt_callback = {[](void* flag) -> int { return *static_cast<std::atomic<bool>*>(flag); },
                              &isGivenUp};
  // With the prefix, a colon in a file's name isn't taken for the end of a protocol.
  const std::string address = isWeb ? source.place : "file:" + source.place;
  Checked(Av().avformat_open_input(&file, address.c_str(), nullptr, options.Get()), "open the film");
  // Owned from here on and not before: when opening fails, the library has already freed the
  // context itself.
  AvOwned<AVFormatContext> opened(file);
  Checked(Av().avformat_find_stream_info(file, nullptr), "read the film");
  return opened;
}

// The pictures or the sound of a film; without a codec where it has none that can be played.
struct FilmTrack {
  // The codec stays empty in three cases: the film has no such track, there is no decoder for it,
  // or the decoder won't start. The caller decides whether that matters.
  FilmTrack(AVFormatContext& file, AVMediaType type) {
    const int index = Av().av_find_best_stream(&file, type, -1, -1, nullptr, 0);
    if (index < 0) return;
    stream = file.streams[index];
    const AVCodec* kind = Av().avcodec_find_decoder(stream->codecpar->codec_id);
    if (!kind) return;
    codec.reset(Av().avcodec_alloc_context3(kind));
    // Both limits have to be set before the codec opens and decodes anything.
    codec->max_pixels = mostPixels;
    codec->max_samples = largestSoundFrame;
    if (Av().avcodec_parameters_to_context(codec.get(), stream->codecpar) < 0 ||
        Av().avcodec_open2(codec.get(), kind, nullptr) < 0)
      codec.reset();
  }
  // Asks for the codec first, since the stream may be null without one.
  bool Has(const AVPacket& packet) const { return codec && packet.stream_index == stream->index; }

  const AVStream* stream = nullptr;
  AvOwned<AVCodecContext> codec;
};

}  // namespace

class FilmReader::Decoder {
 public:
  Decoder(const FilmSource& source, std::atomic<bool>& isGivenUp)
      : _isGivenUp(isGivenUp),
        _file(OpenFilm(source, isGivenUp)),
        _pictures(*_file, AVMEDIA_TYPE_VIDEO),
        _sound(*_file, AVMEDIA_TYPE_AUDIO) {
    if (!_pictures.codec) throw std::runtime_error("the film has no pictures that can be shown");
  }

  // The library marks an unknown length with the most negative number, which becomes 0 here.
  double Duration() const { return std::max(0.0, static_cast<double>(_file->duration) / AV_TIME_BASE); }

  // Ends at the number of pictures, at the end of the film, when the film is given up, or with a
  // second of sound. A packet is decoded whole, so the piece can hold slightly more than was asked
  // for.
  FilmPiece Read(size_t pictures) {
    FilmPiece piece;
    while (piece.pictures.size() < pictures && !piece.isLast && !_isGivenUp) {
      // Where pictures are rare, the next may be far away. The one held back is what shows now, so
      // it goes out without waiting for a later one.
      if (piece.sound.size() >= mostSound) {
        TakeSkipped(piece);
        break;
      }
      const int result = Av().av_read_frame(_file.get(), _packet.get());
      piece.isLast = result == AVERROR_EOF;
      if (piece.isLast) {
        // The codec may still hold pictures when the file has ended. They come before the one held
        // back, which is needed just when none of them was later than the sought time.
        DecodePictures(nullptr, piece);
        TakeSkipped(piece);
        break;
      }
      // A wait that was broken off ends here with a throw, while a flag set between two packets
      // merely ends the loop.
      Checked(result, "read the film");
      if (_pictures.Has(*_packet)) DecodePictures(_packet.get(), piece);
      if (_sound.Has(*_packet)) DecodeSound(piece);
      // The packet is used again for the next read, so its data has to be let go first.
      Av().av_packet_unref(_packet.get());
    }
    return piece;
  }

  // Goes to a key frame at or before the time, as decoding can't begin elsewhere; the frames in
  // between are sorted out by comparing them with _from. If the film's own clock starts at 0.5,
  // Seek(2) asks the file for 2.5 seconds, or 2500000.
  void Seek(double seconds) {
    const auto time = static_cast<int64_t>((seconds + Start()) * AV_TIME_BASE);
    Checked(Av().av_seek_frame(_file.get(), -1, time, AVSEEK_FLAG_BACKWARD),
            "go to another place of the film");
    // The codecs still hold frames of the old place. After the end of the film they also take no
    // packets until they are flushed.
    for (FilmTrack* track : {&_pictures, &_sound}) {
      if (track->codec) Av().avcodec_flush_buffers(track->codec.get());
    }
    _from = seconds;
    _hasSkipped = false;
  }

 private:
  double Start() const {
    return _file->start_time == AV_NOPTS_VALUE ? 0 : static_cast<double>(_file->start_time) / AV_TIME_BASE;
  }
  // Turns a track's ticks into seconds from the film's beginning. With a time base of 1/12800 and
  // a start of 0.5, tick 25600 is 2 - 0.5 = 1.5.
  double TimeOf(const AVFrame& frame, const FilmTrack& track) const {
    return static_cast<double>(frame.best_effort_timestamp) * av_q2d(track.stream->time_base) - Start();
  }

  // None: what the codec still holds.
  void DecodePictures(const AVPacket* packet, FilmPiece& piece) {
    const int sent = Av().avcodec_send_packet(_pictures.codec.get(), packet);
    // Reading again after the end sends the empty packet a second time, and the codec answers with
    // the end, which is no error.
    if (sent != AVERROR_EOF) Checked(sent, "decode the film");
    while (Av().avcodec_receive_frame(_pictures.codec.get(), _frame.get()) >= 0) {
      // A picture at exactly the sought time is held back too. For a seek to 5 and pictures at
      // 4.96, 5 and 5.04, the first two are kept in turn; the third then brings out the one at 5
      // before itself. Swapping saves a copy and leaves the older frame to be written over.
      if (TimeOf(*_frame, _pictures) <= _from) {
        std::swap(_frame, _skipped);
        _hasSkipped = true;
        continue;
      }
      TakeSkipped(piece);
      Take(*_frame, piece);
    }
  }

  // Of the pictures between a key frame and the time that was sought, only the last one shows.
  void TakeSkipped(FilmPiece& piece) {
    if (std::exchange(_hasSkipped, false)) Take(*_skipped, piece);
  }

  // Scales both sides alike until the area fits, and never enlarges. For 1920 × 1088 the factor is
  // the root of 921600 / 2088960, about 0.664, which gives 1275 × 722. Rounding down keeps within
  // the limit, and a very thin film still gets a side of 1.
  void Take(const AVFrame& frame, FilmPiece& piece) {
    const double part = std::min(1.0, std::sqrt(double{mostShown} / frame.width / frame.height));
    auto shown = [&](int side) { return std::max(1, static_cast<int>(side * part)); };
    Pixels pixels{shown(frame.width), shown(frame.height), {}};
    // The library returns the old scaler if sizes and format are the same, and otherwise frees it
    // and makes another. Ownership is given up for the call, or it would be freed twice.
    _scaler.reset(Av().sws_getCachedContext(
        _scaler.release(), frame.width, frame.height, static_cast<AVPixelFormat>(frame.format), pixels.width,
        pixels.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
    if (!_scaler) throw std::runtime_error("the film's pictures can't be shown");
    constexpr size_t overrun = 64;  // the scaler writes whole blocks
    const size_t size = size_t{4} * pixels.width * pixels.height;
    pixels.rgba.resize(size + overrun);
    uint8_t* planes[4] = {pixels.rgba.data()};
    const int strides[4] = {pixels.width * 4};
    Av().sws_scale(_scaler.get(), frame.data, frame.linesize, 0, frame.height, planes, strides);
    // Drops the spare bytes again, so that the data is exactly width × height × 4.
    pixels.rgba.resize(size);
    piece.pictures.push_back({TimeOf(frame, _pictures), std::move(pixels)});
  }

  // Sound that is damaged is left out.
  void DecodeSound(FilmPiece& piece) {
    if (Av().avcodec_send_packet(_sound.codec.get(), _packet.get()) < 0) return;
    while (Av().avcodec_receive_frame(_sound.codec.get(), _frame.get()) >= 0) {
      // A frame that begins before the sought time is dropped whole.
      if (TimeOf(*_frame, _sound) < _from || !CanResample(*_frame)) continue;
      // An upper bound, which includes what the resampler holds back. The sound grows by that much
      // and is then cut to what was made: with 1000 values before, room for 1200 and 1100 made, it
      // goes to 3400 and back to 3200.
      const int room = std::max(0, Av().swr_get_out_samples(_resampler.get(), _frame->nb_samples));
      const size_t before = piece.sound.size();
      piece.sound.resize(before + size_t{2} * room);
      auto* to = reinterpret_cast<uint8_t*>(piece.sound.data() + before);
      const int made =
          Av().swr_convert(_resampler.get(), &to, room, const_cast<const uint8_t**>(_frame->extended_data),
                           _frame->nb_samples);
      piece.sound.resize(before + size_t{2} * std::max(0, made));
    }
  }

  // Keeps one resampler for as long as channels, format and rate stay the same, and makes a new
  // one when they change in the middle of a film.
  bool CanResample(AVFrame& frame) {
    const std::array form{frame.ch_layout.nb_channels, frame.format, frame.sample_rate};
    // The form is remembered even if it turns out unusable, so further frames of that kind are
    // refused without another try.
    if (std::exchange(_soundForm, form) == form) return _resampler != nullptr;
    _resampler.reset();
    if (frame.sample_rate < lowestRate) return false;  // a moment of it would be minutes
    AVChannelLayout stereo{
        .order = AV_CHANNEL_ORDER_NATIVE, .nb_channels = 2, .u = {.mask = AV_CH_LAYOUT_STEREO}};
    SwrContext* made = nullptr;
    Av().swr_alloc_set_opts2(&made, &stereo, AV_SAMPLE_FMT_S16, SpeakerStream::rate, &frame.ch_layout,
                             static_cast<AVSampleFormat>(frame.format), frame.sample_rate, 0, nullptr);
    // Owned before it is initialized, so that a failure there frees it.
    _resampler.reset(made);
    if (made && Av().swr_init(made) < 0) _resampler.reset();
    return _resampler != nullptr;
  }

  const std::atomic<bool>& _isGivenUp;
  // Has to stay before the tracks: they are built from it and point to its streams.
  AvOwned<AVFormatContext> _file;
  FilmTrack _pictures, _sound;
  AvOwned<AVPacket> _packet{Av().av_packet_alloc()};
  AvOwned<AVFrame> _frame{Av().av_frame_alloc()}, _skipped{Av().av_frame_alloc()};
  AvOwned<SwsContext> _scaler;
  AvOwned<SwrContext> _resampler;
  std::array<int, 3> _soundForm{};  // that it was made for
  double _from = 0;
  bool _hasSkipped = false;
};

// Defined here, where Decoder is a complete type, which the unique_ptr needs to delete it.
FilmReader::FilmReader() = default;
FilmReader::~FilmReader() = default;

double FilmReader::Open(const FilmSource& source) {
  // The new decoder is opened completely before it replaces an earlier one.
  _decoder = std::make_unique<Decoder>(source, isGivenUp);
  if (_decoder->Duration() > longest) throw std::runtime_error("the film lasts for more than an hour");
  return _decoder->Duration();
}

FilmPiece FilmReader::Read(size_t pictures) { return _decoder->Read(pictures); }

void FilmReader::Seek(double seconds) { _decoder->Seek(seconds); }

}  // namespace tidewheel

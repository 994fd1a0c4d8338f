/*
 * Turns a WebM file, on disk or in memory, into timed RGBA pictures and timed stereo samples.
 * FFmpeg's demuxer hands out packets of both tracks in file order; Read gives each track its own
 * and queues the other's, Next feeds them to the codec until a frame comes out, and NextPicture or
 * NextSound converts that frame. Both tracks share the file position and the one decoded frame, so
 * each frame has to be converted before Next is called again. Failures while opening are thrown as
 * a FormatError, whereas packets that can't be decoded later are passed over.
 */
#include "engine/movies/movie_file.h"

#include <algorithm>
#include <deque>
#include <utility>

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include "engine/base/errors.h"
#include "engine/sound/mixer.h"

namespace engine {
namespace {

// Bounds the memory of one picture: 8192 x 8192 pixels of 4 bytes are 256 MiB.
constexpr int largestSide = 8192;

// Lets a unique_ptr own what FFmpeg allocates. Some of its release functions take the pointer
// itself, others the address of the pointer so as to null it; the right call is chosen while
// compiling.
template <auto release>
struct Release {
    template <class T>
    void operator()(T* held) const {
        if constexpr (std::is_invocable_v<decltype(release), T**>)
            release(&held);
        else
            release(held);
    }
};
template <class T, auto release>
using Held = std::unique_ptr<T, Release<release>>;
using Packet = Held<AVPacket, av_packet_free>;

// Hands a result of 0 or more back, since it may carry a value; a negative one is an FFmpeg error
// code and is thrown with FFmpeg's own words for it.
int Check(int result, std::string_view what) {
    if (result >= 0) return result;
    char why[AV_ERROR_MAX_STRING_SIZE];
    av_strerror(result, why, sizeof why);
    throw FormatError(std::string(what) + ": " + why);
}

/// A file in memory.
struct Cursor {
    // Shared, so that the bytes stay while they are read, even if the clip they came from is gone.
    std::shared_ptr<const std::vector<std::uint8_t>> file;
    std::int64_t at = 0;

    static int Read(void* self, std::uint8_t* to, int most) {
        Cursor& c = *static_cast<Cursor*>(self);
        // The minimum is taken in 64 bits and only then narrowed, so a rest of more than 2 GiB
        // doesn't overflow. With 100 bytes left and 65536 asked for, 100 are copied.
        const auto count = static_cast<int>(std::min<std::int64_t>(most, std::ssize(*c.file) - c.at));
        // FFmpeg wants this code at the end, not a count of 0.
        if (count <= 0) return AVERROR_EOF;
        std::copy_n(c.file->data() + c.at, count, to);
        c.at += count;
        return count;
    }
    static std::int64_t Seek(void* self, std::int64_t offset, int from) {
        Cursor& c = *static_cast<Cursor*>(self);
        const std::int64_t size = std::ssize(*c.file);
        // With this flag FFmpeg asks for the size only; the position must stay as it is.
        if (from & AVSEEK_SIZE) return size;
        const std::int64_t base = from == SEEK_SET ? 0 : from == SEEK_CUR ? c.at : size;
        // Keeps the position between 0 and the size, on which Read relies when it works out what
        // is left.
        return c.at = std::clamp<std::int64_t>(base + offset, 0, size);
    }
};

// The context doesn't free its buffer, so that goes first. It is taken from the context because
// FFmpeg may have replaced the one it was given.
void ReleaseInput(AVIOContext* input) {
    if (input) av_freep(&input->buffer);
    avio_context_free(&input);
}

/// One track of the file.
struct Track {
    int index = -1;  // none
    AVRational timeBase{};
    // NextSound moves it to the end of each block, so that a block without a stamp follows on; a
    // picture without one repeats the time of the last.
    double time = 0;  // of what comes without one
    Held<AVCodecContext, avcodec_free_context> codec;
    std::deque<Packet> packets;  // came while the other track was read
};

}  // namespace

// Must stay at one address, because FFmpeg keeps a pointer to `cursor`.
struct MovieFile::Decoder {
    explicit Decoder(const Source& source);

    void Open(Track& track, AVMediaType type);
    Packet Read(Track& track);
    bool Next(Track& track);
    double Time(Track& track) const {
        const std::int64_t stamp = frame->best_effort_timestamp;
        if (stamp != AV_NOPTS_VALUE) track.time = static_cast<double>(stamp) * av_q2d(track.timeBase);
        return track.time;
    }

    MovieInfo info;
    // The order of these three matters: members are destroyed from the last to the first, so the
    // file is closed before its input is released, and the input before the bytes it reads.
    Cursor cursor;
    Held<AVIOContext, ReleaseInput> input;
    Held<AVFormatContext, avformat_close_input> file;
    Track pictures, sound;
    bool atBeginning = true;  // of the pictures
    Held<AVFrame, av_frame_free> frame{av_frame_alloc()};
    Held<SwsContext, sws_freeContext> scaler;
    // Not set up yet: swr_convert_frame does that from the first frame it is given.
    Held<SwrContext, swr_free> resampler{swr_alloc()};
    Held<AVFrame, av_frame_free> converted{av_frame_alloc()};
};

MovieFile::Decoder::Decoder(const Source& source) {
    av_log_set_level(AV_LOG_QUIET);
    AVFormatContext* opened = avformat_alloc_context();
    std::string path;
    if (const auto* bytes = std::get_if<1>(&source)) {
        constexpr int bufferSize = 1 << 16;
        cursor.file = *bytes;
        input.reset(avio_alloc_context(static_cast<unsigned char*>(av_malloc(bufferSize)), bufferSize, 0,
                                       &cursor, Cursor::Read, nullptr, Cursor::Seek));
        opened->pb = input.get();
    } else {
        // The prefix keeps a path with a colon in it from being taken for another protocol.
        path = "file:" + std::get<0>(source);
    }
    // No other format is let in: some of them open further files.
    Check(avformat_open_input(&opened, path.c_str(), av_find_input_format("matroska"), nullptr),
          "no movie that can be read");
    // Owned only from here on, since avformat_open_input frees the context itself when it fails.
    file.reset(opened);
    Check(avformat_find_stream_info(opened, nullptr), "a damaged movie");

    Open(pictures, AVMEDIA_TYPE_VIDEO);
    Open(sound, AVMEDIA_TYPE_AUDIO);
    if (!pictures.codec && !sound.codec) throw FormatError("a movie with neither pictures nor sound");
    // An unknown length is a negative number here, so it is refused as well. Looping needs the
    // length: each round begins that much later than the one before.
    if (file->duration <= 0) throw FormatError("a movie that doesn't tell its length");
    info.length = static_cast<double>(file->duration) / AV_TIME_BASE;
    info.hasSound = sound.codec != nullptr;
    if (pictures.codec) {
        info.width = pictures.codec->width;
        info.height = pictures.codec->height;
        info.frameRate = static_cast<float>(av_q2d(file->streams[pictures.index]->avg_frame_rate));
        if (std::clamp(info.width, 1, largestSide) != info.width ||
            std::clamp(info.height, 1, largestSide) != info.height)
            throw FormatError("a movie of " + std::to_string(info.width) + " x " +
                              std::to_string(info.height) + " pixels");
    }
}

// A missing track is no error: its codec stays null and its index negative, which matches no
// packet. A track that is there but has no decoder is one.
void MovieFile::Decoder::Open(Track& track, AVMediaType type) {
    const AVCodec* codec = nullptr;
    track.index = av_find_best_stream(file.get(), type, -1, -1, &codec, 0);
    if (track.index == AVERROR_STREAM_NOT_FOUND) return;
    Check(track.index, "a movie in an unknown coding");
    const AVStream& stream = *file->streams[track.index];
    track.timeBase = stream.time_base;
    track.codec.reset(avcodec_alloc_context3(codec));
    Check(avcodec_parameters_to_context(track.codec.get(), stream.codecpar), "a damaged movie");
    Check(avcodec_open2(track.codec.get(), codec, nullptr), "a damaged movie");
}

// Takes the oldest queued packet, or else reads on in the file. If pictures P1 and P2 come before
// sound S1, asking for sound queues P1 and P2 and returns S1; the next two calls for pictures then
// get them without reading. Null at the end of the file or when reading fails.
Packet MovieFile::Decoder::Read(Track& track) {
    if (!track.packets.empty()) {
        Packet packet = std::move(track.packets.front());
        track.packets.pop_front();
        return packet;
    }
    while (true) {
        Packet packet(av_packet_alloc());
        if (av_read_frame(file.get(), packet.get()) < 0) return nullptr;
        if (packet->stream_index == track.index) return packet;
        Track& other = &track == &pictures ? sound : pictures;
        if (packet->stream_index == other.index) other.packets.push_back(std::move(packet));
    }
}

/// False at the end.
bool MovieFile::Decoder::Next(Track& track) {
    // A track that wasn't opened is at its end at once.
    if (!track.codec) return false;
    while (true) {
        // Asks for a frame before it sends anything, because one packet can give several frames or
        // none.
        const int result = avcodec_receive_frame(track.codec.get(), frame.get());
        if (result == 0) return true;
        if (result == AVERROR_EOF) return false;
        // Reached when the codec wants more and also when it reports an error; either way the next
        // packet is tried. After the null one the codec gives out the frames it still holds, then
        // AVERROR_EOF ends the loop.
        avcodec_send_packet(track.codec.get(), Read(track).get());  // a null one stands for the end
    }
}

MovieFile::MovieFile(const Source& source) : decoder(std::make_unique<Decoder>(source)) {}
MovieFile::~MovieFile() = default;

const MovieInfo& MovieFile::Info() const { return decoder->info; }

std::optional<MovieFile::TimedPicture> MovieFile::NextPicture() {
    Decoder& d = *decoder;
    if (!d.Next(d.pictures)) return std::nullopt;
    const AVFrame& frame = *d.frame;
    const int width = d.info.width, height = d.info.height;
    // The quick way leaves out the last columns of a width that is no multiple of 8.
    const int way = SWS_BILINEAR | (width % 8 ? SWS_ACCURATE_RND : 0);
    // The old scaler is given up with release() because this call either returns it again or frees
    // it and makes another. So a movie that changes its size midway still gives pictures of the
    // size in `info`.
    d.scaler.reset(sws_getCachedContext(d.scaler.release(), frame.width, frame.height,
                                        static_cast<AVPixelFormat>(frame.format), width, height,
                                        AV_PIX_FMT_RGBA, way, nullptr, nullptr, nullptr));
    if (!d.scaler) throw FormatError("a movie whose pictures have an unknown form");
    const int* colours = sws_getCoefficients(frame.colorspace);
    // Takes the movie's own colour matrix and range to full-range RGB. 1 << 16 stands for 1.0 in
    // fixed point, so contrast and saturation stay as they are.
    sws_setColorspaceDetails(d.scaler.get(), colours, frame.color_range == AVCOL_RANGE_JPEG, colours, 1, 0,
                             1 << 16, 1 << 16);

    TimedPicture next{d.Time(d.pictures), {width, height, {}}};
    if (std::exchange(d.atBeginning, false)) next.time = 0;  // some begin a little late
    next.picture.pixels.resize(static_cast<std::size_t>(width) * height);
    // A row length below 0 begins with the bottom row.
    auto* lastRow = reinterpret_cast<std::uint8_t*>(&next.picture.At(0, height - 1));
    // For 640 columns of 4 bytes this is -2560: the movie's top row goes to row height - 1 and
    // each further one 2560 bytes before it, until the last lands in row 0.
    const int rowLength = -width * static_cast<int>(sizeof(Color32));
    sws_scale(d.scaler.get(), frame.data, frame.linesize, 0, frame.height, &lastRow, &rowLength);
    return next;
}

std::optional<MovieFile::TimedSound> MovieFile::NextSound() {
    Decoder& d = *decoder;
    if (!d.Next(d.sound)) return std::nullopt;
    TimedSound next{d.Time(d.sound), {}};
    AVFrame& converted = *d.converted;
    const auto convert = [&] {
        // Clears the format fields along with the old samples, so they have to be set anew each
        // time.
        av_frame_unref(&converted);
        converted.format = AV_SAMPLE_FMT_FLT;
        converted.sample_rate = Mixer::rate;
        converted.ch_layout = AV_CHANNEL_LAYOUT_STEREO;
        return swr_convert_frame(d.resampler.get(), &converted, d.frame.get());
    };
    // A resampler keeps the input form it was set up for and refuses another. A fresh one adapts
    // to this frame; if that fails too, the form can't be converted.
    if (convert() < 0) {  // the sound has changed its form
        d.resampler.reset(swr_alloc());
        Check(convert(), "a movie whose sound has an unknown form");
    }
    const auto* samples = reinterpret_cast<const float*>(converted.data[0]);
    // nb_samples counts per channel, hence twice as many floats.
    next.pairs.assign(samples, samples + 2 * converted.nb_samples);
    d.sound.time = next.time + static_cast<double>(converted.nb_samples) / Mixer::rate;
    return next;
}

// Seeking alone isn't enough. Queued packets belong to the old position, and a codec that has
// reached its end keeps reporting it until it is flushed.
void MovieFile::Rewind() {
    decoder->atBeginning = true;
    av_seek_frame(decoder->file.get(), -1, 0, AVSEEK_FLAG_BACKWARD);
    for (Track* track : {&decoder->pictures, &decoder->sound}) {
        track->packets.clear();
        if (track->codec) avcodec_flush_buffers(track->codec.get());
    }
}

}  // namespace engine

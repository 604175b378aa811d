#include "engine/sound/audio_clip.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <ogg/ogg.h>
#include <vorbis/vorbisfile.h>

#include <bit>

#include "core/files/file_io.h"
#include "core/files/there.h"
#include "core/log/log.h"
#include "core/script/limits.h"
#include "engine/app/guarded.h"

namespace Tolvaran::Engine {

static bool isTooLongSince(double begun) {
  constexpr double Longest = 0.2;  // of computing, where a sound one takes a thousandth
  return ScriptLimits::secondsComputed() - begun > Longest;
}

// In a damaged file, or a stranger's, the library can search for hours for where it goes on, and nothing else could end
// that. So from some time on it can't read any more.
struct AudioClip::Decoder {
  explicit Decoder(const std::string& bytes, bool opens = true) : bytes(bytes) {
    ov_callbacks callbacks{read, seek, nullptr, tell};
    open = opens && ov_open_callbacks(this, &file, nullptr, 0, callbacks) == 0;
  }
  ~Decoder() {
    if (open) ov_clear(&file);
  }

  void begin() { begun = ScriptLimits::secondsComputed(); }
  bool givesUp() { return isGivenUp = isGivenUp || isTooLongSince(begun); }

  static size_t read(void* to, size_t size, size_t count, void* self) {
    auto& d = *static_cast<Decoder*>(self);
    if (d.givesUp()) return errno = EIO, 0;
    size_t taken = std::min(size * count, d.bytes.size() - d.place);
    memcpy(to, d.bytes.data() + d.place, taken);
    d.place += taken;
    return size ? taken / size : 0;
  }
  static int seek(void* self, ogg_int64_t offset, int whence) {
    auto& d = *static_cast<Decoder*>(self);
    if (d.givesUp()) return -1;
    int64_t place = offset + (whence == SEEK_CUR ? d.place : whence == SEEK_END ? d.bytes.size() : 0);
    if (place < 0 || place > int64_t(d.bytes.size())) return -1;
    d.place = place;
    return 0;
  }
  static long tell(void* self) { return static_cast<Decoder*>(self)->place; }

  const std::string& bytes;
  size_t place = 0;
  OggVorbis_File file{};
  double begun = ScriptLimits::secondsComputed();
  bool open = false, isGivenUp = false;
  float** samples = nullptr;
  int count = 0, next = 0, channels = 0;
};

AudioClip::Reader::Reader(Ref<AudioClip> clip)
    : decoder_(new Decoder(clip->bytes_, !clip->isGivenUp_)), clip_(std::move(clip)) {
  if (clip_->isGivenUp_) warnOnce("A sound isn't played any more: computing it took too long");
}
AudioClip::Reader::~Reader() = default;

bool AudioClip::Reader::read(float& left, float& right) {
  if (clip_->isGivenUp_) return false;
  auto& d = *decoder_;
  if (d.next == d.count) {
    int part;
    d.begin();
    do d.count = d.open ? ov_read_float(&d.file, &d.samples, 1024, &part) : 0;
    while (d.count == OV_HOLE);
    d.next = 0;
    if (d.count <= 0) {
      d.count = 0;
      return false;
    }
    d.channels = ov_info(&d.file, -1)->channels;
  }
  // A file can hold any number, which the player's volume would only make a little smaller.
  const auto within = [](float sample) { return std::fmin(std::fmax(sample, -1.f), 1.f); };
  left = within(d.samples[0][d.next]);
  right = within(d.samples[d.channels > 1][d.next]);
  ++d.next;
  return true;
}

void AudioClip::Reader::rewind() {
  decoder_->begin();
  if (decoder_->open) ov_pcm_seek(&decoder_->file, 0);
  decoder_->next = decoder_->count = 0;
}

int AudioClip::Reader::rate() const { return decoder_->open ? ov_info(&decoder_->file, -1)->rate : 44100; }

constexpr std::string_view BeginOfSound = "\1vorbis";

// A dozen bytes of its head can name a table of millions of places. The library makes room for them when it opens the
// sound, and lays them out each time that it begins to play, partly on the stack of the sound device's thread.
static bool hasLargeTables(const std::string& bytes) {
  constexpr uint64_t Most = 1 << 17;  // numbers in all tables; encoders make two thirds of that at most
  constexpr uint64_t Mark = 0x564342;
  constexpr size_t Part = 1 << 16;  // of the file; the head is rarely longer
  ogg_sync_state pages;
  ogg_stream_state packets;
  ogg_sync_init(&pages);
  ogg_stream_init(&packets, 0);

  ogg_page page;
  ogg_packet head{};
  int packet = 0;  // the third has the tables
  const double begun = ScriptLimits::secondsComputed();
  for (size_t taken = 0; packet < 3;) {
    const int found = ogg_sync_pageout(&pages, &page);
    if (found == 0) {
      const size_t part = std::min(bytes.size() - taken, Part);
      if (part == 0 || isTooLongSince(begun)) break;
      memcpy(ogg_sync_buffer(&pages, long(part)), bytes.data() + taken, part);
      ogg_sync_wrote(&pages, long(part));
      taken += part;
    } else if (found > 0) {
      const std::string_view body(reinterpret_cast<char*>(page.body), size_t(page.body_len));
      if (body.starts_with(BeginOfSound))
        ogg_stream_reset_serialno(&packets, ogg_page_serialno(&page));
      else if (packet == 0)
        continue;  // of something else in the file
      ogg_stream_pagein(&packets, &page);
      while (packet < 3 && ogg_stream_packetout(&packets, &head) > 0) ++packet;
    }
  }

  // They begin at any bit: 24 of the mark, 16 for the numbers in each place, 24 for the places.
  uint64_t bits = 0, numbers = 0;
  for (long i = 0; packet == 3 && i < 8 * head.bytes; ++i) {
    bits = bits >> 1 | uint64_t(head.packet[i / 8] >> i % 8 & 1) << 63;
    const uint64_t each = bits >> 24 & 0xffff, places = bits >> 40;
    const bool isTable = (bits & 0xffffff) == Mark && std::bit_width(each) + std::bit_width(places) <= 24;
    if (isTable) numbers += std::max<uint64_t>(each, 1) * places;  // an empty place takes room, too
  }
  ogg_stream_clear(&packets);
  ogg_sync_clear(&pages);
  return packet < 3 || numbers > Most;
}

Ref<AudioClip> AudioClip::load(const std::string& file) {
  if (!isFile(file)) return nullptr;
  auto clip = make<AudioClip>();
  try {
    clip->bytes_ = readFile(file).value_or("");
  } catch (const std::system_error& e) {
    KLog::Err("{0}", e.what());
    return nullptr;
  }
  const std::string_view bytes = clip->bytes_;
  const bool isSingle = bytes.find(BeginOfSound) == bytes.rfind(BeginOfSound);
  if (!isSingle || hasLargeTables(clip->bytes_)) return nullptr;
  Decoder decoder(clip->bytes_);
  if (!decoder.open || ov_streams(&decoder.file) != 1) return nullptr;
  clip->length_ = std::max(ov_time_total(&decoder.file, -1), 0.0);
  return clip;
}

}  // namespace Tolvaran::Engine

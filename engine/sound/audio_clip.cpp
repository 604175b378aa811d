#include "engine/sound/audio_clip.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include "core/files/file_io.h"
#include "core/files/there.h"
#include "core/log/log.h"
#include "core/script/limits.h"

namespace Tolvaran::Engine {

// In a damaged file, or a stranger's, the library can search for hours for where it goes on, and nothing else could end
// that. So from some time on it can't read any more.
struct AudioClip::Decoder {
  explicit Decoder(const std::string& bytes) : bytes(bytes) {
    ov_callbacks callbacks{read, seek, nullptr, tell};
    open = ov_open_callbacks(this, &file, nullptr, 0, callbacks) == 0;
  }
  ~Decoder() {
    if (open) ov_clear(&file);
  }

  void begin() { begun = ScriptLimits::secondsComputed(); }
  bool givesUp() {
    constexpr double Longest = 0.2;  // of computing, where a sound one takes a thousandth
    return isGivenUp = isGivenUp || ScriptLimits::secondsComputed() - begun > Longest;
  }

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

AudioClip::Reader::Reader(Ref<AudioClip> clip) : decoder_(new Decoder(clip->bytes_)), clip_(std::move(clip)) {}
AudioClip::Reader::~Reader() = default;

bool AudioClip::Reader::read(float& left, float& right) {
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
  left = d.samples[0][d.next];
  right = d.samples[d.channels > 1][d.next];
  ++d.next;
  return true;
}

void AudioClip::Reader::rewind() {
  decoder_->begin();
  if (decoder_->open) ov_pcm_seek(&decoder_->file, 0);
  decoder_->next = decoder_->count = 0;
}

int AudioClip::Reader::rate() const { return decoder_->open ? ov_info(&decoder_->file, -1)->rate : 44100; }

Ref<AudioClip> AudioClip::load(const std::string& file) {
  if (!isFile(file)) return nullptr;
  auto clip = make<AudioClip>();
  try {
    clip->bytes_ = readFile(file).value_or("");
  } catch (const std::system_error& e) {
    KLog::Err("{0}", e.what());
    return nullptr;
  }
  Decoder decoder(clip->bytes_);
  if (!decoder.open) return nullptr;
  clip->length_ = std::max(ov_time_total(&decoder.file, -1), 0.0);
  return clip;
}

}  // namespace Tolvaran::Engine

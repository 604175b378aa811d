// Makes all sounds and the music as Ogg files: make_sound FOLDER [NAME ...]
#include <vorbis/vorbisenc.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "track.h"

namespace fs = std::filesystem;
using namespace Sound;

namespace {

class OggFile {
 public:
  // A file that can't be opened ends the whole program, even when a worker thread is the one that
  // meets it.
  explicit OggFile(const fs::path& path) : file_(fopen(path.c_str(), "wb")) {
    if (!file_) fprintf(stderr, "cannot write %s\n", path.c_str()), exit(1);
    ogg_stream_init(&stream_, 1);
  }
  ~OggFile() {
    ogg_stream_clear(&stream_);
    fclose(file_);
  }
  void add(ogg_packet* packet) { ogg_stream_packetin(&stream_, packet); }
  // With `all` set, pages are forced out even when partly filled; otherwise only when enough data
  // has gathered.
  void write(bool all) {
    ogg_page page;
    while (all ? ogg_stream_flush(&stream_, &page) : ogg_stream_pageout(&stream_, &page)) {
      fwrite(page.header, 1, size_t(page.header_len), file_);
      fwrite(page.body, 1, size_t(page.body_len), file_);
    }
  }

 private:
  FILE* file_;
  ogg_stream_state stream_;
};

void encode(const Track& track, const fs::path& path) {
  vorbis_info info;
  vorbis_info_init(&info);
  vorbis_encode_init_vbr(&info, 2, RATE, 0.25f);
  vorbis_comment comment;
  vorbis_comment_init(&comment);
  vorbis_dsp_state state;
  vorbis_analysis_init(&state, &info);
  vorbis_block block;
  vorbis_block_init(&state, &block);
  OggFile file(path);
  ogg_packet head, tags, codes;
  vorbis_analysis_headerout(&state, &comment, &head, &tags, &codes);
  for (ogg_packet* packet : {&head, &tags, &codes}) file.add(packet);
  // Vorbis wants its three headers in this order, and the sound has to begin on a fresh page,
  // hence the flush.
  file.write(true);

  constexpr size_t PIECE = 4096;
  // The `<=` gives a length that divides evenly one more round with a count of zero: 8192 samples
  // run as 4096, 4096, 0. With 5000 the rounds are 4096 and 904, and the short one closes the
  // stream itself.
  for (size_t at = 0; at <= track.left.size(); at += PIECE) {
    size_t count = std::min(PIECE, track.left.size() - at);  // none at the end, which closes the stream
    if (count) {
      float** room = vorbis_analysis_buffer(&state, int(count));
      std::copy_n(&track.left[at], count, room[0]);
      std::copy_n(&track.right[at], count, room[1]);
    }
    vorbis_analysis_wrote(&state, int(count));
    if (count && count < PIECE) vorbis_analysis_wrote(&state, 0);
    ogg_packet packet;
    while (vorbis_analysis_blockout(&state, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      while (vorbis_bitrate_flushpacket(&state, &packet)) file.add(&packet), file.write(false);
    }
    if (count < PIECE) break;
  }
  file.write(true);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&state);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
}

uint32_t seedOf(const std::string& name) {
  uint32_t seed = 2166136261u;
  // FNV-1a over the bytes of the name, so a sound comes out with the same seed whichever others
  // are made. The cast keeps a negative `char` from spreading its sign over the upper bits.
  for (char c : name) seed = (seed ^ uint8_t(c)) * 16777619u;
  return seed;
}

}  // namespace

int main(int count, char** words) {
  if (count < 2) {
    fprintf(stderr, "usage: make_sound FOLDER [NAME ...]\n");
    return 2;
  }
  fs::path folder = words[1];
  std::vector<std::string> wanted(words + 2, words + count);
  std::vector<Entry::Record> entries = Entry::all();
  // Names must be complete, such as sound/ui/click; one that matches nothing is passed over
  // silently.
  if (!wanted.empty())
    std::erase_if(entries, [&](const auto& e) { return std::ranges::find(wanted, e.name) == wanted.end(); });
  for (const Entry::Record& e : entries) fs::create_directories((folder / e.name).parent_path());

  std::atomic<size_t> next = entries.size();  // the music comes last and takes longest: begin there
  std::vector<std::thread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++) {
    threads.emplace_back([&] {
      // `next--` hands each index to one thread. Three entries give 3, 2, 1, and then 0 ends the
      // first thread that gets it. The counter has wrapped to a huge value by then, so the other
      // threads stop at the upper bound.
      for (size_t k = next--; k > 0 && k <= entries.size(); k = next--) {
        const Entry::Record& entry = entries[k - 1];
        Track track(entry.name, seedOf(entry.name));
        entry.make(track);
        encode(track, folder / (entry.name + ".ogg"));
      }
    });
  }
  for (std::thread& thread : threads) thread.join();
  printf("%zu sounds\n", entries.size());
}

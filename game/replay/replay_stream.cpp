#include "game/replay/replay_stream.h"

#include "core/files/write_fence.h"

namespace Tolvaran {

constexpr size_t LongestText = 1 << 24;  // a damaged length must not ask for all memory

ReplayStream::ReplayStream(const std::string& path, Way way)
    : path_(path),
      file_(path, std::ios::binary | (way == Way::Read ? std::ios::in : std::ios::out | std::ios::trunc)),
      way_(way) {}

void ReplayStream::bytes(void* place, size_t count) {
  if (reading()) {
    file_.read(static_cast<char*>(place), std::streamsize(count));
  } else {
    takeRoom(int64_t(count));
    file_.write(static_cast<char*>(place), std::streamsize(count));
  }
  if (!file_) throw std::runtime_error(reading() ? "the replay is cut off" : "the replay can't be written");
}

// Scripts have it recorded, whoever presses. It takes a while to ask the disk, so that is done a block at a time.
void ReplayStream::takeRoom(int64_t count) {
  if (count > room_) {
    takeMoreRoom(path_, count + DiskBlock);
    room_ += count + DiskBlock;
  }
  room_ -= count;
}

void ReplayStream::one(bool& value) {
  uint8_t byte = value;
  bytes(&byte, 1);
  value = byte != 0;
}

void ReplayStream::one(Str& text) {
  std::string content = text.str();
  size_t length = 0, left = content.size();
  for (int shift = 0;; shift += 7, left >>= 7) {
    auto group = uint8_t((left & 0x7f) | (left > 0x7f ? 0x80 : 0));
    bytes(&group, 1);
    length |= size_t(group & 0x7f) << shift;
    if (length > LongestText || shift > 28) throw std::runtime_error("a text of the replay is too long");
    if (!(group & 0x80)) break;
  }
  content.resize(length);
  bytes(content.data(), length);
  text = content;
}

}  // namespace Tolvaran

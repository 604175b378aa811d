/*
 * Packs bytes with liblzma into one string and unpacks them again, all in memory and on the
 * calling thread. Zip writes the header itself and has the raw encoder put its stream behind it;
 * Unzip lets liblzma's .lzma decoder read both. Who packs with a head must pass the size of its
 * block to Unzip, and cut it off before asking lengthOf. Failures are thrown, and Stream frees the
 * coder on the way out.
 */
#include "save/seven_zip_helper.h"

#include <lzma.h>

#include <cstring>

namespace Tolvaran::SevenZip {

namespace {

constexpr uint32_t DictionarySize = 8 << 20;
constexpr size_t PropertyBytes = 5, LengthBytes = 8;

void check(bool well, const char* what) {
  if (!well) throw std::runtime_error(what);
}

template <class T>
T* raw(std::string_view bytes) {
  return reinterpret_cast<T*>(const_cast<char*>(bytes.data()));
}

struct Stream : lzma_stream {
  Stream() : lzma_stream(LZMA_STREAM_INIT) {}
  ~Stream() { lzma_end(this); }
};

}  // namespace

std::string SevenZipHelper::Zip(std::string_view bytes, std::string_view head, const Progress& progress) {
  lzma_options_lzma options;
  lzma_lzma_preset(&options, LZMA_PRESET_DEFAULT);
  options.dict_size = DictionarySize;
  options.nice_len = 128;
  options.mf = LZMA_MF_BT4;
  options.ext_flags = 0;  // no end marker: the length stands in front
  lzma_set_ext_size(options, bytes.size());
  const lzma_filter filters[] = {{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, nullptr}};

  std::string out(head);
  // A head of 10 bytes takes 2000, one of 3000 stays as it is, and without one the properties come
  // first.
  if (!head.empty()) out.resize(std::max(out.size(), HeadBlock), '\0');
  // Shares its options with the encoder's filter, so that the header names the settings the stream
  // is packed with.
  const lzma_filter plain{LZMA_FILTER_LZMA1, &options};
  uint8_t properties[PropertyBytes];
  check(lzma_properties_encode(&plain, properties) == LZMA_OK, "the packer's settings are refused");
  out.append(raw<char>({reinterpret_cast<char*>(properties), PropertyBytes}), PropertyBytes);
  uint64_t length = bytes.size();
  out.append(reinterpret_cast<char*>(&length), LengthBytes);

  Stream stream;
  check(lzma_raw_encoder(&stream, filters) == LZMA_OK, "packing can't begin");
  stream.next_in = raw<const uint8_t>(bytes);
  stream.avail_in = bytes.size();
  constexpr size_t Piece = 1 << 18;
  lzma_ret state = LZMA_OK;
  while (state == LZMA_OK) {
    size_t have = out.size();
    out.resize(have + Piece);
    stream.next_out = raw<uint8_t>(out) + have;
    stream.avail_out = Piece;
    state = lzma_code(&stream, LZMA_FINISH);
    // What the encoder left unused goes: if it fills 1000 of the 262144 bytes, 261144 are cut off,
    // and the next piece joins without a gap.
    out.resize(out.size() - stream.avail_out);
    if (progress) progress(stream.total_in);
  }
  check(state == LZMA_STREAM_END, "packing failed");
  return out;
}

uint64_t SevenZipHelper::lengthOf(std::string_view packed) {
  uint64_t length = 0;
  if (packed.size() >= PropertyBytes + LengthBytes) std::memcpy(&length, packed.data() + PropertyBytes, LengthBytes);
  return length;
}

std::string SevenZipHelper::Unzip(std::string_view packed, size_t head, uint64_t most) {
  packed.remove_prefix(std::min(head, packed.size()));
  check(packed.size() >= PropertyBytes + LengthBytes, "input .lzma is too short");
  const uint64_t length = lengthOf(packed);
  check(length <= most, "the packed data is damaged");

  Stream stream;
  check(lzma_alone_decoder(&stream, UINT64_MAX) == LZMA_OK, "unpacking failed");
  stream.next_in = raw<const uint8_t>(packed);
  stream.avail_in = packed.size();
  std::string out;
  lzma_ret state = LZMA_OK;
  while (state == LZMA_OK && out.size() < length) {
    size_t have = out.size();
    // Grows with what has really been unpacked, so that a false length can't claim its memory at
    // once: 3 MiB are reached by way of 1 and 2. The text may move as it grows, so next_out is set
    // anew.
    out.resize(std::min<uint64_t>(length, std::max<uint64_t>(have * 2, 1 << 20)));
    stream.next_out = raw<uint8_t>(out) + have;
    stream.avail_out = out.size() - have;
    while (state == LZMA_OK && stream.avail_out > 0) state = lzma_code(&stream, LZMA_FINISH);
  }
  // LZMA_OK will do, as the decoder may fill the last byte before it reports the end. Input that
  // stops early ends the loop with an error state. A length of 0 skips the loop and gives an empty
  // string.
  check((state == LZMA_OK || state == LZMA_STREAM_END) && stream.avail_out == 0 && out.size() == length,
        "the packed data is damaged");
  return out;
}

}  // namespace Tolvaran::SevenZip

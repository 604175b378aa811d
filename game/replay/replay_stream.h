#pragma once
#include <bit>
#include <fstream>

#include "core/object/list.h"

namespace Tolvaran {

// A replay's file, either written or read: the same call moves a value into the file or out of it.
// Numbers are little-endian; a text is its length in groups of seven bits, then its bytes.
class ReplayStream {
 public:
  enum class Way { Write, Read };

  ReplayStream(const std::string& path, Way way);
  bool reading() const { return way_ == Way::Read; }
  bool atEnd() { return file_.peek() == std::fstream::traits_type::eof(); }
  void flush() { file_.flush(); }

  // All throw when the file ends too early or can't be written.
  template <class... Values>
  void pass(Values&... values) {
    (one(values), ...);
  }
  template <class T>
  void passList(List<T>& list) {
    constexpr int Longest = 1'000'000;  // a damaged length must not ask for all memory
    int count = list.Count();
    pass(count);
    if (count > Longest) throw std::runtime_error("a list of the replay is too long");
    if (reading()) list = List<T>::make();
    for (int i = 0; i < count; ++i) {
      if (reading()) list.Add({});
      pass(list[i]);
    }
  }

 private:
  template <class T>
  void one(T& value) requires(sizeof(T) == 4) {
    static_assert(std::endian::native == std::endian::little);
    bytes(&value, sizeof value);
  }
  void one(bool& value);
  void one(Str& text);
  void bytes(void* place, size_t count);
  void takeRoom(int64_t count);

  std::string path_;
  std::fstream file_;
  Way way_;
  int64_t room_ = 0;  // taken, and not yet filled
};

}  // namespace Tolvaran

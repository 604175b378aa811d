#pragma once
#include <cstdlib>
#include <new>

#include "core/prelude.h"
#include "core/system/memory_shortage.h"

namespace Tolvaran {

// A growing text without the costs of a string: whoever writes makes room first, then puts characters in place.
class TextBuffer {
 public:
  TextBuffer() = default;
  TextBuffer(const TextBuffer&) = delete;
  ~TextBuffer() { std::free(begin_); }

  // Room for so many more characters; returns where they go.
  char* room(size_t bytes) {
    if (size_t(limit_ - end_) < bytes) grow(bytes);
    return end_;
  }
  void advance(char* end) { end_ = end; }
  void add(char c) {
    *room(1) = c;
    ++end_;
  }
  void add(std::string_view text) {
    std::memcpy(room(text.size()), text.data(), text.size());
    end_ += text.size();
  }
  size_t size() const { return end_ - begin_; }
  std::string_view view() const { return {begin_, size()}; }
  void clear() { end_ = begin_; }
  void cut(size_t size) { end_ = begin_ + size; }

 private:
  void grow(size_t bytes) {
    const size_t used = size();
    const size_t capacity = std::max({size_t(256), 2 * used, used + bytes});
    auto begin = static_cast<char*>(std::realloc(begin_, capacity));
    if (!begin) {
      MemoryShortage::note();
      throw std::bad_alloc();
    }
    begin_ = begin;
    end_ = begin + used;
    limit_ = begin + capacity;
  }

  char* begin_ = nullptr;
  char* end_ = nullptr;
  char* limit_ = nullptr;
};

}  // namespace Tolvaran

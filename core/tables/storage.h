#pragma once
#include <algorithm>

#include "core/object/class.h"

namespace Tolvaran {

// A place for one value of any described type, empty at first.
class Storage {
 public:
  explicit Storage(const Type& type) : type_(type) {}
  Storage(const Storage&) = delete;
  ~Storage() { clear(type_, bytes_); }

  void* place() { return bytes_; }
  // With a value of the same type
  void exchange(void* other) { std::swap_ranges(bytes_, bytes_ + type_.size, static_cast<char*>(other)); }

  // Makes the value 0, false or null.
  static void clear(const Type& type, void* place) {
    if (type.kind == Kind::Text) {
      *static_cast<Str*>(place) = nullptr;
    } else if (type.kind == Kind::Any) {
      *static_cast<Value*>(place) = Value();
    } else if (isCounted(type.kind)) {
      *static_cast<Ref<Object>*>(place) = nullptr;
    } else {
      std::memset(place, 0, type.size);
    }
  }
  // Whether the value is 0, false or null.
  static bool isClear(const Type& type, const void* place) {
    if (type.kind == Kind::Any) return static_cast<const Value*>(place)->isNull();
    const auto bytes = static_cast<const char*>(place);
    constexpr char NOTHING[16] = {};
    if (type.size == 8) return std::memcmp(bytes, NOTHING, 8) == 0;
    if (type.size == 4) return std::memcmp(bytes, NOTHING, 4) == 0;
    return std::memcmp(bytes, NOTHING, type.size) == 0;
  }

 private:
  const Type& type_;
  alignas(8) char bytes_[16] = {};
};

// A value converted to a key or element of this type. Throws if it cannot be. A script's table runs code of the script
// meanwhile, which may change any list: so places in lists are looked for afterwards.
struct Stored : Storage {
  Stored(const Type& type, const Value& value) : Storage(type) { store(type, place(), value); }
};

}  // namespace Tolvaran

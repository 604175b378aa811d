#pragma once
#include "core/json/text_buffer.h"

namespace Tolvaran {

// Writes JSON text piece by piece; commas are its own care. A large text may be written over many frames.
class JsonWriter {
 public:
  void beginObject() { open('{'); }
  void endObject() { close('}'); }
  void beginArray() { open('['); }
  void endArray() { close(']'); }
  void name(std::string_view name);
  // A name with its quotation marks and colon.
  void writtenName(std::string_view written) {
    raw(written);
    comma_ = false;
  }

  void null() { raw("null"); }
  void boolean(bool value) { raw(value ? "true" : "false"); }
  void integer(int64_t value);
  void unsignedInteger(uint64_t value);
  // Whole numbers keep ".0", so that they come back as numbers of the same kind.
  void real(float value);
  void real(double value);
  void text(std::string_view value);
  // A value that is JSON already.
  void raw(std::string_view json) {
    separate();
    out_.add(json);
  }

  // Holds until the next piece is written.
  std::string_view str() const { return out_.view(); }
  size_t size() const { return out_.size(); }
  int depth() const { return depth_; }
  int opened() const { return opened_; }  // objects and lists so far

  // What was written since then is taken back.
  struct Place {
    size_t size;
    int depth;
    bool comma;
    int opened;
  };
  Place place() const { return {out_.size(), depth_, comma_, opened_}; }
  void backTo(const Place& place) {
    out_.cut(place.size);
    depth_ = place.depth;
    comma_ = place.comma;
    opened_ = place.opened;
  }

 private:
  void separate() {
    if (comma_) out_.add(',');
    comma_ = true;
  }
  void open(char bracket) {
    separate();
    out_.add(bracket);
    comma_ = false;
    ++depth_;
    ++opened_;
  }
  void close(char bracket) {
    out_.add(bracket);
    comma_ = true;
    --depth_;
  }
  void quoted(std::string_view value);
  template <class Number>
  void number(Number value);
  bool shortReal(float value);
  template <class Real>
  void writeReal(Real value);

  TextBuffer out_;
  bool comma_ = false;
  int depth_ = 0, opened_ = 0;
};

}  // namespace Tolvaran

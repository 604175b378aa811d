#pragma once
#include <stdexcept>

#include "core/prelude.h"

namespace Tolvaran {

// The text says where: "file:line:column: what".
class JsonError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// Reads JSON text from front to back, without building a tree. Every call checks what it finds.
//
//   in.beginObject();
//   while (in.nextMember()) {
//     if (in.name() == "Seed") seed = in.text(); else in.skip();
//   }
class JsonReader {
 public:
  enum class Kind { Object, Array, Text, Number, Boolean, Null, End };
  static constexpr int MAX_DEPTH = 500;

  // The text must outlive the reader. The source is the file's name, for messages.
  explicit JsonReader(std::string_view text, std::string_view source = "JSON");

  Kind peek();
  // Of the number that stands here: neither point nor exponent.
  bool isWhole() const;
  // Of the object that stands here.
  bool isFirstMember(std::string_view name) const;
  void beginObject() { open('{'); }
  // Goes to the next member's value, or past the end of the object.
  bool nextMember() {
    if (!moreMembers()) return false;
    readName();
    return true;
  }
  // The same in two steps, for those who know which name to expect: written as it stands, with quotation marks and
  // colon.
  bool moreMembers() { return next('}'); }
  bool passName(std::string_view written) {
    if (size_t(end_ - at_) < written.size() || std::memcmp(at_, written.data(), written.size()) != 0) return false;
    at_ += written.size();
    return true;
  }
  void readName();
  // Holds until the next member.
  std::string_view name() const { return name_; }
  void beginArray() { open('['); }
  bool nextElement() { return next(']'); }

  // Reads null if it stands here.
  bool null() {
    blanks();
    if (at_ == end_ || *at_ != 'n') return false;
    word("null");
    return true;
  }
  bool boolean();
  int64_t integer();
  uint64_t unsignedInteger();
  double real();
  float real32();
  // Holds until the next text.
  std::string_view text();
  // Passes over a value, and returns it as it stands.
  std::string_view skip();
  // Nothing but blanks may follow.
  void finish();
  // For another attempt at the same value
  struct Place {
    const char* at;
    int depth;
    bool first;
  };
  Place place() const { return {at_, depth_, first_}; }
  void backTo(const Place& place) { at_ = place.at, depth_ = place.depth, first_ = place.first; }

  [[noreturn]] void fail(const std::string& what) const { failAt(at_, what); }

 private:
  void blanks() {
    while (at_ != end_ && *at_ <= ' ' && (*at_ == ' ' || *at_ == '\n' || *at_ == '\r' || *at_ == '\t')) ++at_;
  }
  void open(char bracket);
  // Passes the comma before the next item, or the closing bracket.
  bool next(char bracket) {
    blanks();
    if (at_ != end_ && *at_ == bracket) {
      ++at_;
      --depth_;
      first_ = false;
      return false;
    }
    if (!first_) {
      if (at_ == end_ || *at_ != ',') failSeparator(bracket);
      ++at_;
      blanks();
    }
    first_ = false;
    return true;
  }
  void word(std::string_view expected);
  std::string_view quoted(std::string& buffer);
  void escape(std::string& buffer);
  unsigned hex4();
  std::string_view number();
  template <class Real>
  bool shortReal(Real& value);
  template <class Number>
  Number parsed();
  [[noreturn]] void failSeparator(char bracket) const;
  [[noreturn]] void failAt(const char* place, const std::string& what) const;

  const char* begin_;
  const char* at_;
  const char* end_;
  std::string_view name_;
  std::string nameBuffer_;
  std::string textBuffer_;
  std::string source_;
  int depth_ = 0;
  bool first_ = true;  // no member or element read yet in the innermost bracket
};

}  // namespace Tolvaran

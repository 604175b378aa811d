/*
 * Writes and reads the fields of a message in one buffer, with separate positions for the two:
 * written_ and read_. Both directions check the room left before they copy, and throw CmdIOError
 * instead of passing the end.
 */
#include "debug/inspector/cmd.h"

#include "debug/inspector/enums/net_cmd.h"

namespace Tolvaran::RemoteDebugger {

static const char* describe(CmdIOErrorCode code) {
  switch (code) {
    case CmdIOErrorCode::ReadOverflow: return "[UsCmdIOError] Not enough space for reading.";
    case CmdIOErrorCode::WriteOverflow: return "[UsCmdIOError] Not enough space for writing.";
    case CmdIOErrorCode::TypeMismatched: return "[UsCmdIOError] Reading/writing a string as a primitive.";
  }
  return "[UsCmdIOError]";
}

CmdIOError::CmdIOError(CmdIOErrorCode code) : std::runtime_error(describe(code)), ErrorCode(code) {}

Cmd::Cmd(int nSize) : buffer_(size_t(nSize) + BUFFER_REVERSE, 0) {}
Cmd::Cmd(std::string received) : buffer_(std::move(received)) {}

Str Cmd::ReadString() {
  int32_t count = ReadInt32();
  // A negative count is refused before the cast would make it huge. The subtraction can't wrap,
  // because read_ never passes the size.
  if (count < 0 || buffer_.size() - read_ < size_t(count)) throw CmdIOError(CmdIOErrorCode::ReadOverflow);
  Str text = std::string_view(buffer_).substr(read_, count);
  read_ += count;
  return text;
}

// The length goes first as 4 bytes, so "abc" takes 7.
void Cmd::WriteString(const Str& value) {
  WriteInt32(int32_t(value.size()));
  WriteByte(value);
}

void Cmd::WriteByte(std::string_view bytes) {
  if (buffer_.size() - written_ < bytes.size()) throw CmdIOError(CmdIOErrorCode::WriteOverflow);
  bytes.copy(buffer_.data() + written_, bytes.size());
  written_ += bytes.size();
}

}  // namespace Tolvaran::RemoteDebugger

#include "debug/inspector/cmd.inc"

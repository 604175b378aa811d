#pragma once
#include <stdexcept>

#include "debug/inspector/bytes_converter.h"
#include "debug/inspector/enums/cmd_io_error_code.h"

namespace Tolvaran::RemoteDebugger {

enum class NetCmd;

class CmdIOError : public std::runtime_error {
 public:
  explicit CmdIOError(CmdIOErrorCode code);
  const CmdIOErrorCode ErrorCode;
};

// One message between the inspector's tool and the game: its number, then its fields. They are read in the order in
// which they were written.
class Cmd : public Object {
  GAME_CLASS(Cmd)
 public:
  static constexpr int BUFFER_SIZE = 10485760;  // greatest message that the game accepts
  static constexpr int BUFFER_REVERSE = 200;    // room beside the text of a message

  explicit Cmd(int nSize = BUFFER_SIZE - BUFFER_REVERSE);
  HIDDEN explicit Cmd(std::string received);

  int get_WrittenLen() const { return int(written_); }
  int get_ReadOffset() const { return int(read_); }
  HIDDEN std::string_view written() const { return std::string_view(buffer_).substr(0, written_); }

  NetCmd ReadNetCmd() { return NetCmd(ReadInt16()); }
  int16_t ReadInt16() { return ReadPrimitive<int16_t>(); }
  int32_t ReadInt32() { return ReadPrimitive<int32_t>(); }
  float ReadFloat() { return ReadPrimitive<float>(); }
  float ReadSingle() { return ReadFloat(); }
  bool ReadBool() { return ReadInt32() == 1; }
  Str ReadString();
  HIDDEN std::string_view rest() const { return std::string_view(buffer_).substr(read_); }  // of a received one

  void WriteNetCmd(NetCmd cmd) { WriteInt16(int16_t(cmd)); }
  void WriteInt16(int16_t value) { WritePrimitive(value); }
  void WriteInt32(int32_t value) { WritePrimitive(value); }
  void WriteFloat(float value) { WritePrimitive(value); }
  void WriteSingle(float value) { WriteFloat(value); }
  void WriteBool(bool value) { WriteInt32(value); }
  void WriteString(const Str& value);
  void WriteStringStripped(const Str& value, int /*stripLen*/ = 64) { WriteString(value); }  // always the whole text
  HIDDEN void WriteByte(std::string_view bytes);  // no count: they fill the rest of the message

 private:
  template <Travelling T>
  T ReadPrimitive();
  template <Travelling T>
  void WritePrimitive(T value) {
    WriteByte(Generic::Convert(value));
  }

  std::string buffer_;
  size_t written_ = 0, read_ = 0;
};

template <Travelling T>
T Cmd::ReadPrimitive() {
  if (buffer_.size() < read_ + sizeof(T)) throw CmdIOError(CmdIOErrorCode::ReadOverflow);
  T value = Generic::Convert<T>(buffer_, read_);
  read_ += sizeof(T);
  return value;
}

}  // namespace Tolvaran::RemoteDebugger

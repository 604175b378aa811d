#pragma once

namespace Tolvaran::RemoteDebugger {

// A connection that carries frames: the length of a body in 4 bytes, and the body. It never waits for the other side:
// what can't be sent yet is kept, and so is a frame that has arrived in part.
class FrameSocket {
 public:
  FrameSocket(int socket, size_t largestFrame);
  FrameSocket(const FrameSocket&) = delete;
  ~FrameSocket() { close(); }

  bool isOpen() const { return socket_ >= 0; }
  void close();
  void setLargestFrame(size_t bytes) { largest_ = bytes; }

  // The next whole body, if it has arrived. A frame that is too large ends the connection.
  std::optional<std::string> take();
  void send(std::string_view body);
  void flush();  // sends on what is kept
  size_t waiting() const { return out_.size() - sent_; }

 private:
  bool receive();

  int socket_;
  size_t largest_;
  std::string in_, out_;
  size_t taken_ = 0, sent_ = 0;
};

}  // namespace Tolvaran::RemoteDebugger

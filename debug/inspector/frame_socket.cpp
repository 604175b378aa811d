#include "debug/inspector/frame_socket.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include "debug/inspector/bytes_converter.h"

namespace Tolvaran::RemoteDebugger {

static bool waits(int error) { return error == EAGAIN || error == EWOULDBLOCK || error == EINTR || error == ENOTCONN; }

FrameSocket::FrameSocket(int socket, size_t largestFrame) : socket_(socket), largest_(largestFrame) {
  int yes = 1;  // small messages don't wait for the answer to the one before
  ::setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
}

void FrameSocket::close() {
  if (socket_ >= 0) ::close(std::exchange(socket_, -1));
}

std::optional<std::string> FrameSocket::take() {
  constexpr size_t Head = sizeof(int32_t);
  while (isOpen()) {
    size_t there = in_.size() - taken_;
    if (there < Head) {
      if (!receive()) break;
      continue;
    }
    auto length = Generic::Convert<int32_t>(in_, taken_);
    if (length <= 0) {  // nothing follows
      taken_ += Head;
      continue;
    }
    if (size_t(length) > largest_) {
      KLog::Warn("Inspector: a frame of {0} bytes is too large, the connection is closed", length);
      close();
    } else if (there >= Head + size_t(length)) {
      std::string body = in_.substr(taken_ + Head, length);
      taken_ += Head + length;
      return body;
    } else if (!receive()) {
      break;
    }
  }
  return {};
}

bool FrameSocket::receive() {
  in_.erase(0, std::exchange(taken_, 0));
  constexpr size_t Piece = 1 << 16;
  size_t there = in_.size();
  in_.resize(there + Piece);
  ssize_t got = ::recv(socket_, in_.data() + there, Piece, MSG_DONTWAIT);
  int error = errno;
  in_.resize(there + size_t(std::max<ssize_t>(got, 0)));
  if (got == 0 || (got < 0 && !waits(error))) close();
  return got > 0;
}

void FrameSocket::send(std::string_view body) {
  if (!isOpen()) return;
  out_ += Generic::Convert(int32_t(body.size()));
  out_ += body;
  flush();
}

void FrameSocket::flush() {
  while (isOpen() && waiting() > 0) {
    ssize_t put = ::send(socket_, out_.data() + sent_, waiting(), MSG_DONTWAIT | MSG_NOSIGNAL);
    if (put < 0) {
      if (!waits(errno)) close();
      return;
    }
    sent_ += size_t(put);
  }
  out_.clear();
  sent_ = 0;
}

}  // namespace Tolvaran::RemoteDebugger

#pragma once
#include "core/object/object.h"

namespace Tolvaran::Engine {

// One question to a server, or a file by its "file://" address. It is answered between frames, on the main thread.
class WebRequest : public Object {
 public:
  std::string url;
  std::string method = "GET";
  std::vector<std::string> headers;  // "Name: value"
  std::string body;
  std::vector<std::pair<std::string, std::string>> form;  // sent instead of a body, as a POST
  int timeout = 30;                                       // seconds
  size_t longest = 64 << 20;                              // a longer answer counts as a network error
  std::function<void(WebRequest&)> onDone;

  bool done = false;
  std::string networkError;  // empty when there was an answer
  int status = 0;            // of the server; 0 for files
  std::string answer;
  bool failed() const { return !networkError.empty() || status >= 400; }
  void cancel();  // done, and its callback isn't called any more
};

class Web {
 public:
  // From now on only these addresses are asked, and what lies below them: scripts and the texts that players send each
  // other can name any.
  static void allow(std::vector<std::string> addresses);
  static void send(WebRequest* request);
  static Ref<WebRequest> get(const std::string& url, std::function<void(WebRequest&)> onDone = {});
  static std::string escaped(const std::string& text);  // for use in an address
  static void advance();                                // each frame
  static void close();
};

}  // namespace Tolvaran::Engine

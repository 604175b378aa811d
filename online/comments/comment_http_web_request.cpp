/*
 * Sends forms by POST to the comment service, one at a time per object, and hands a parsed answer
 * to the caller's handler. post and postParts build the body, then both go through send, which
 * ends the running question before it notes the new topic and start time. Once a handler has
 * returned, the topic is null while timestamp stays set; an answer that throws sets failed_
 * instead and keeps the topic. timedOut and CommentMgr::stepList tell the states apart by these
 * three fields, and end makes the object idle again.
 */
#include "online/comments/comment_http_web_request.h"

#include "core/time/machine.h"
#include "core/time/ticks.h"
#include "engine/app/time.h"
#include "online/comments/p_invoke.h"

namespace Tolvaran {

using Engine::Web;
using Engine::WebRequest;

namespace {

constexpr size_t LongestReply = 1 << 20;
constexpr int Patience = 60;  // seconds; who waits gives up earlier

std::string boundaryOfNow() { return std::string(29, '-') + formatText("{0:x}", ticksOf(Machine::now())); }

// The service expects every file under this name, and the texts in this form.
std::string multipart(const std::string& boundary, const CommentHttpWebRequest::Fields& texts,
                      const CommentHttpWebRequest::Fields& files) {
  const std::string line = "\r\n", mark = "--" + boundary;
  std::string body;
  for (auto& [name, bytes] : files) {
    body += mark + line + "Content-Disposition: form-data; name=\"npc\"; filename=\"" + name + "\"" + line;
    body += "Content-Type: application/octet-stream" + line + line + bytes;
  }
  bool any = false;
  for (auto& [name, value] : texts) {
    // An empty text is left out whole, so the service gets no part of that name.
    if (value.empty()) continue;
    any = true;
    body += line + mark + line + "Content-Disposition: form-data; Content-Type: text/plain; name=\"" + name + "\"";
    body += line + line + value;
  }
  return body + (any ? line : "") + mark + "--" + line;
}

}  // namespace

// An answer above 1 << 20 = 1048576 bytes is refused before it is parsed. What is thrown here ends
// in the catch of send, so the handler never runs for such an answer.
CommentReply CommentReply::read(const WebRequest& request) {
  if (request.failed()) throw std::runtime_error(request.networkError + " " + std::to_string(request.status));
  if (request.answer.size() > LongestReply) throw std::runtime_error("the answer is too long");
  CommentReply reply;
  JsonReader in(request.answer, "the comment service");
  in.beginObject();
  while (in.nextMember()) {
    if (in.name() == "state")
      reply.state = int(in.integer());
    else if (in.name() == "msg")
      reply.msg = in.skip();
    else
      in.skip();
  }
  in.finish();
  return reply;
}

// An empty msg or a JSON null gives an empty text. The JSON text "12" gives 12 and a bare number
// 12 gives 12 too, so a caller who wants a number need not care which was sent.
Str CommentReply::text() const {
  JsonReader in(msg);
  if (msg.empty() || in.null()) return {};
  return in.peek() == JsonReader::Kind::Text ? Str(in.text()) : Str(msg);
}

void CommentHttpWebRequest::post(const Str& topic, const Fields& form, Handler handler) {
  std::string body;
  // Only values are escaped, so a field's name must be one that needs no escaping.
  for (auto& [name, value] : form) body += (body.empty() ? "" : "&") + name + "=" + Web::escaped(value);
  send(topic, "application/x-www-form-urlencoded", std::move(body), std::move(handler));
}

void CommentHttpWebRequest::postParts(const Str& topic, const Fields& texts, const Fields& files, Handler handler) {
  // Made once and used twice: the header must name the very boundary that separates the parts, and
  // a second call could read a later tick.
  std::string boundary = boundaryOfNow();
  send(topic, "multipart/form-data; boundary=" + boundary, multipart(boundary, texts, files), std::move(handler));
}

void CommentHttpWebRequest::send(const Str& topic, const std::string& type, std::string body, Handler handler) {
  // Has to come first, because it clears the topic and the timestamp that the next lines set.
  end();
  commentNameLock = topic;
  timestamp = Engine::Time::real();
  auto request = make<WebRequest>();
  request->url = PInvoke::MessageAddress().str();
  request->method = "POST";
  request->headers = {"Content-Type: " + type, "Expect:"};
  request->body = std::move(body);
  request->timeout = Patience;
  // The captured Ref keeps this object alive until the answer is there, even if its owner has let
  // go of it.
  request->onDone = [keep = Ref(this), handler = std::move(handler)](WebRequest& answered) {
    keep->running_ = nullptr;
    try {
      handler(CommentReply::read(answered));
      // Reached only if nothing was thrown. A handler must not ask its next question with this
      // same object, as the new topic would be wiped here.
      keep->commentNameLock = nullptr;
    } catch (const std::exception& e) {
      keep->failed_ = true;
      KLog::Warn("the comment service: {0}", e.what());
    }
  };
  running_ = request;
  Web::send(request);
}

void CommentHttpWebRequest::end() {
  if (running_) std::exchange(running_, nullptr)->cancel();
  commentNameLock = nullptr;
  timestamp = -1;
  failed_ = false;
}

bool CommentHttpWebRequest::timedOut(float seconds) const {
  // Sent at 100 with 10 seconds allowed, it is false at 110 and true from just after that. An idle
  // object, at -1, never times out.
  return failed_ || (timestamp >= 0 && Engine::Time::real() - timestamp > seconds);
}

}  // namespace Tolvaran

#include "online/comments/comment_http_web_request.inc"

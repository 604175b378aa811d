#pragma once
#include "engine/web/web.h"

namespace Tolvaran {

// A question to the comment service whose answer somebody waits for, frame by frame. The object is used again: who
// waits notes its index, and stops when another question has it.
class IWebRequest : public Object {
  GAME_CLASS(IWebRequest)
 public:
  virtual bool get_IsWaitReceive() const = 0;
  virtual Str GetLastResponseV() const = 0;
  virtual int get_RequestIdx() const = 0;
};

// What a server's answer says: its state, and its message as JSON.
struct CommentReply {
  int state = 0;
  std::string msg;

  static CommentReply read(const Engine::WebRequest& request);  // throws if it is none
  Str text() const;                                             // a text without its quotation marks
};

// Asks questions of one kind, one at a time: a new question ends the one that is still running.
class CommentHttpWebRequest : public IWebRequest {
  GAME_CLASS(CommentHttpWebRequest)
 public:
  using Fields = std::vector<std::pair<std::string, std::string>>;
  using Handler = std::function<void(const CommentReply&)>;

  int requsetidx = 0;
  bool inFightUsing = false;
  Str lastResponsev;
  Str commentNameLock;  // the topic of the running question
  Str mode;
  int page = 0;
  int thingid = 0;
  double timestamp = -1;  // when it was sent, in seconds of the program; -1: idle
  Str shareid;

  bool get_IsWaitReceive() const override { return inFightUsing; }
  Str GetLastResponseV() const override { return lastResponsev; }
  int get_RequestIdx() const override { return requsetidx; }

  // The handler hears answers that can be read; nobody hears of others.
  HIDDEN void post(const Str& topic, const Fields& form, Handler handler);
  HIDDEN void postParts(const Str& topic, const Fields& texts, const Fields& files, Handler handler);
  HIDDEN void end();
  HIDDEN bool timedOut(float seconds) const;  // or it is known that no answer comes

 private:
  void send(const Str& topic, const std::string& type, std::string body, Handler handler);

  Ref<Engine::WebRequest> running_;
  bool failed_ = false;
};

}  // namespace Tolvaran

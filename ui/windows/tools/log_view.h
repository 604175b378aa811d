#pragma once
#include <mutex>

#include "core/log/console.h"
#include "uikit/list_view.h"

namespace Tolvaran {

// The program's messages in a list, as they come. Any thread may write them.
class LogView {
 public:
  struct Log {
    std::string message;
    ConsoleKind type;
    bool isAdded = false;  // not heard, but said before
  };

  ~LogView() { stop(); }
  void showIn(UI::ListView* list);

  void start();
  void stop();  // what there is stays
  void clear();
  void addNew(ConsoleKind type, std::string_view message);  // unless a message says it already
  void forgetAdded();                                       // what addNew has brought
  void update();                                            // every frame
  std::string text() const;                                 // of all that is shown, a line for each

  bool restrictLogCount = false;
  int maxLogs = 1000;       // of a restricted list
  bool followsAll = false;  // down to the newest message, also when it says the same once more
  bool collapse = false;    // hides what repeats the message before it

 private:
  void add(ConsoleKind type, std::string_view message, bool isAdded = false);

  std::mutex lock_;  // of these two
  std::vector<Log> logs;
  bool changed_ = false;

  std::vector<Log> shown_;
  std::string lasttxt;  // the newest message that was scrolled to
  bool collapsed_ = false;
  int listener_ = 0;
  Ref<UI::ListView> list_;
};

}  // namespace Tolvaran

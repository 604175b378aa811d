#pragma once
#include "core/tasks/task.h"

namespace Tolvaran {

namespace Engine {
class WebRequest;
}

// Brings a file to the shared storage or back. It tries twice; then it may ask the player whether to try once more.
//   Ref task = new COSXMLByteDownloadTask("Comment/Star.txt", false);
//   co_await task->Begin();
//   if (task->State == COSXMLTask::Completed && task->Result) use(task->Result->DecryptContent);
class COSXMLTask : public Object {
 public:
  enum TaskState { Waiting, Running, Completed, Failed };
  struct Answer {
    std::string bytes;
    std::string DecryptContent;  // as a readable text
  };

  TaskState State = Waiting;
  std::optional<Answer> Result;  // none after a failure, and when there is no such file
  int RetryCount = 0;            // failed attempts

  Task<> Begin(bool canRetry = false, bool isSilent = true);
  void Stop();

 protected:
  explicit COSXMLTask(std::string bucket) : bucket_(std::move(bucket)) {}
  virtual Task<> DoRun() = 0;  // sets State and Result

  enum class Existence { Yes, No, Unknown };
  Task<Existence> look(std::string key);
  Task<bool> answered(Ref<Engine::WebRequest> request);  // whether all went well
  void end(bool well);
  Task<> endWith(Ref<Engine::WebRequest> request);  // whose answer holds nothing

  std::string bucket_;
  Ref<Engine::WebRequest> request_;  // the one that is under way

 private:
  Task<> Run();
};

}  // namespace Tolvaran

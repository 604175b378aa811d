#pragma once
#include <map>
#include <optional>

#include "core/tasks/task.h"
#include "online/enums/request_state.h"

namespace Tolvaran {

namespace Engine {
class WebRequest;
}
class WaitingBox;

using NetForm = std::vector<std::pair<std::string, std::string>>;  // in the order in which it is sent

// One question to a service. It tries again if it is told to, and says in the end what has become of it:
//   Ref ask = new NetHelper(address, form, true);
//   co_await ask->Get();
//   if (ask->State == g_emRequestState::Sussess) use(*ask->Result);
class NetHelper : public Object {
 public:
  NetHelper(std::string url, NetForm form, bool isSilent, int netErrRetry = 0, bool failedExitGame = false);
  ~NetHelper() override;

  Task<> PostJson() { return run(Kind::PostJson); }
  Task<> PostForm() { return run(Kind::PostForm); }
  Task<> Get() { return run(Kind::Get); }
  Task<> Delete() { return run(Kind::Delete); }

  std::string Url;
  NetForm Form;
  bool IsSilent;  // shows no waiting box
  int MaxRetryWhenNetErr;
  int CurRetryWhenNetErr = 0;
  bool FailedExitGame;                                        // a final failure is told, and the player may try again
  int TimeOut = 10;                                           // seconds
  Str Message;                                                // of the waiting box
  std::function<void(Engine::WebRequest&)> SetRequest;        // headers
  std::function<bool(const std::string&, bool)> CheckResult;  // the answer, and whether it tells an error
  std::map<int, std::function<Task<>()>> CustomDealHttpErrCode;  // errors that are dealt with elsewhere
  std::vector<int> AllowHttpErrCode;                             // errors that count as answers
  std::string CodePropertyName = "code";

  g_emRequestState State = g_emRequestState::None;
  std::optional<std::string> Result;
  int Code = 0;  // of the last error that had one

 private:
  enum class Kind { PostJson, PostForm, Get, Delete };
  enum class Failure { None, Network, Http, Check };

  Task<> run(Kind kind);
  Ref<Engine::WebRequest> makeRequest(Kind kind) const;
  bool readCode(const std::string& answer);
  Failure judge(const Engine::WebRequest& request, Kind kind);
  Task<bool> mayTryAgain(Kind kind, Failure failure);

  std::unique_ptr<WaitingBox> box_;
  int64_t failedTime_ = 0;  // of the first failure that was told
  bool inManuallyRetry_ = false;
};

}  // namespace Tolvaran

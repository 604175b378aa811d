/*
 * Sends a request and repeats it until an answer is accepted or the attempts are used up. run()
 * builds a new WebRequest for each attempt, waits for it, reads an error's code and lets judge()
 * decide; after a failure mayTryAgain() chooses between another round and giving up. The outcome
 * is left in State, Result and Code, so one object can carry only one request at a time.
 */
#include "online/net/net_helper.h"

#include "assets/tf_mgr.h"
#include "core/json/json.h"
#include "engine/web/web.h"
#include "online/net/dwy_net_message_helper.h"
#include "online/net/waiting_box.h"
#include "online/net_mgr.h"

namespace Tolvaran {

using Engine::Web;
using Engine::WebRequest;

constexpr int AllowRetryTime = 300;  // seconds after its first failure in which a post may be repeated
constexpr size_t LongestAnswer = 1 << 20;

NetHelper::NetHelper(std::string url, NetForm form, bool isSilent, int netErrRetry, bool failedExitGame)
    : Url(std::move(url)),
      Form(std::move(form)),
      IsSilent(isSilent),
      MaxRetryWhenNetErr(netErrRetry),
      FailedExitGame(failedExitGame),
      Message(TFMgr::Get("正在连接服务器...")) {}

// Defaulted here because unique_ptr needs the whole WaitingBox to delete it, and the header only
// declares that class.
NetHelper::~NetHelper() = default;

Ref<WebRequest> NetHelper::makeRequest(Kind kind) const {
  Ref request = make<WebRequest>();
  request->url = Url;
  request->timeout = TimeOut;
  request->longest = LongestAnswer;
  // Get and Delete carry the form in the address, as in "?a=1&b=2"; the posts carry it in the
  // body.
  bool asQuery = kind == Kind::Get || kind == Kind::Delete;
  std::string pairs;
  if (kind == Kind::PostJson) {
    JsonWriter body;
    body.beginObject();
    for (auto& [name, value] : Form) {
      body.name(name);
      body.text(value);
    }
    body.endObject();
    pairs = body.str();
  } else {
    for (auto& [name, value] : Form)
      pairs += (pairs.empty() ? "" : "&") + Web::escaped(name) + "=" + Web::escaped(value);
  }
  if (asQuery) {
    request->method = kind == Kind::Get ? "GET" : "DELETE";
    request->url += "?" + pairs;
  } else {
    request->method = "POST";
    request->body = pairs;
  }
  if (kind == Kind::PostForm) request->headers = {"Content-Type: application/x-www-form-urlencoded"};
  if (kind == Kind::PostJson || kind == Kind::Get) request->headers = {"Content-Type: application/json;charset=utf-8"};
  // Runs last, so it sees the finished request; assigning headers there replaces the content type
  // set above.
  if (SetRequest) SetRequest(*request);
  return request;
}

// Looks only at the top level of a JSON object. If the member is missing or the answer can't be
// read, Code keeps its former value.
bool NetHelper::readCode(const std::string& answer) {
  try {
    JsonReader in(answer, Url);
    in.beginObject();
    while (in.nextMember()) {
      if (in.name() != CodePropertyName) {
        in.skip();
        continue;
      }
      Code = int(in.integer());
      return true;
    }
  } catch (const JsonError&) {}  // an error without a code
  return false;
}

NetHelper::Failure NetHelper::judge(const WebRequest& request, Kind kind) {
  if (!request.networkError.empty()) return Failure::Network;
  bool isError = request.failed();
  // Code comes from the answer's JSON and not from the HTTP status, so AllowHttpErrCode lists the
  // service's own codes. Except for Delete, an allowed error still has to pass CheckResult; it
  // then ends as HttpError with a Result.
  if (isError && std::ranges::find(AllowHttpErrCode, Code) == AllowHttpErrCode.end()) return Failure::Http;
  if (kind != Kind::Delete && CheckResult && !CheckResult(request.answer, isError)) return Failure::Check;
  return Failure::None;
}

Task<> NetHelper::run(Kind kind) {
  // Holds this object while the coroutine sleeps, in case the caller lets go of it.
  Ref keep = this;
  for (;;) {
    State = g_emRequestState::None;
    if (!IsSilent && !inManuallyRetry_ && !box_) box_ = std::make_unique<WaitingBox>(Message);
    Ref request = makeRequest(kind);
    Web::send(request);
    co_await Until([&] { return request->done; });

    // An error with a handler of its own ends the request without a retry; State stays None and
    // this answer isn't put into Result.
    if (request->networkError.empty() && request->failed() && readCode(request->answer)) {
      auto special = CustomDealHttpErrCode.find(Code);
      if (special != CustomDealHttpErrCode.end()) {
        co_await special->second();
        break;
      }
    }
    Failure failure = judge(*request, kind);
    if (failure == Failure::None) {
      State = request->failed() ? g_emRequestState::HttpError : g_emRequestState::Sussess;
      Result = request->answer;
      break;
    }
    bool again = co_await mayTryAgain(kind, failure);
    if (!again) break;
  }
  box_ = nullptr;
}

Task<bool> NetHelper::mayTryAgain(Kind kind, Failure failure) {
  // Counts repeats, not sends: with MaxRetryWhenNetErr at 2 the request goes out three times
  // before a failure is final. Failed checks and HTTP errors use up repeats just as network errors
  // do.
  if (CurRetryWhenNetErr < MaxRetryWhenNetErr) {
    ++CurRetryWhenNetErr;
    co_return true;
  }
  Result.reset();
  State = g_emRequestState::NetErr;
  if (!FailedExitGame) co_return false;

  Str text = TFMgr::Get("网络错误,请检查网络稍后再试");
  if (kind == Kind::Delete)
    text = TFMgr::Get("网络错误,请检查网络并重启游戏再次尝试");
  else if (failure == Failure::Http)
    text = TFMgr::Get("网络状态异常,请稍后再试(错误代码:{0})", {Code});
  else if (failure == Failure::Check)
    text = TFMgr::Get("数据校验失败,请联系客服或稍后再试");
  bool isPost = kind == Kind::PostJson || kind == Kind::PostForm;
  int64_t now = NetMgr::getTimeStamp();
  if (isPost && failedTime_ == 0) failedTime_ = now;
  Ref<DwyNetMessageHelper> message = new DwyNetMessageHelper;
  co_await message->ShowError(text, !isPost || now - failedTime_ <= AllowRetryTime);
  if (message->State != g_emDwyNetMessageSelectState::WaitRetry) co_return false;
  inManuallyRetry_ = true;
  CurRetryWhenNetErr = 0;
  co_return true;
}

}  // namespace Tolvaran

/*
 * Drives a transfer from Begin through Run to the DoRun of the derived task, which waits for its
 * requests with the helpers here and closes with end.
 */
#include "online/storage/cosxml_task.h"

#include "assets/tf_mgr.h"
#include "core/log/log.h"
#include "engine/web/web.h"
#include "online/net/dwy_net_message_helper.h"
#include "online/storage/cos_client.h"

namespace Tolvaran {

Task<> COSXMLTask::Begin(bool canRetry, bool isSilent) {
  // Keeps the task alive while the coroutine is suspended, even if the caller lets go of it.
  Ref keep = this;
  co_await Run();
  if (State == Completed || !canRetry) co_return;
  Ref<DwyNetMessageHelper> message = new DwyNetMessageHelper;
  co_await message->ShowError(TFMgr::Get("网络错误,请检查网络稍后再试"), true, isSilent);
  if (message->State == g_emDwyNetMessageSelectState::WaitRetry) co_await Run();
}

Task<> COSXMLTask::Run() {
  Ref keep = this;
  bool again = true;
  while (again) {
    State = Running;
    co_await DoRun();
    // The first failure finds 0 and runs again, the second finds 1 and stops. After the player's
    // consent the count is already 2, so that run gets a single attempt.
    again = State == Failed && RetryCount++ == 0;
  }
}

void COSXMLTask::end(bool well) {
  State = well ? Completed : Failed;
  if (!well) Result.reset();
}

Task<> COSXMLTask::endWith(Ref<Engine::WebRequest> request) {
  const bool well = co_await answered(request);
  if (well) Result = Answer{};
  end(well);
}

Task<bool> COSXMLTask::answered(Ref<Engine::WebRequest> request) {
  request_ = request;
  co_await Until([&] { return request->done; });
  co_return !request->failed();
}

Task<COSXMLTask::Existence> COSXMLTask::look(std::string key) {
  Ref request = CosClient::exists(bucket_, key);
  bool well = co_await answered(request);
  if (!well) KLog::Err("{0}: {1}", key, request->networkError.empty() ? request->answer : request->networkError);
  // A failed request gives Unknown, so that a lost connection isn't taken for a missing file.
  co_return !well ? Existence::Unknown : request->answer == "1" ? Existence::Yes : Existence::No;
}

void COSXMLTask::Stop() {
  if (!request_ || request_->done) return;
  request_->cancel();
  request_->networkError = "stopped";
}

}  // namespace Tolvaran

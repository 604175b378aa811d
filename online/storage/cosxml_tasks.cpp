/*
 * Carries out the single transfers. Downloads first look whether the key exists, then fetch it;
 * uploads put their content straight away, and deletion looks at every key before one request
 * removes those found. Uploads and deletion fail at once while a script acts.
 */
#include "online/storage/cosxml_tasks.h"

#include "core/crypto/crypto.h"
#include "core/crypto/key_settings.h"
#include "core/files/file_io.h"
#include "core/files/script_reach.h"
#include "core/log/log.h"
#include "engine/web/web.h"
#include "online/storage/cos_client.h"

namespace Tolvaran {

Task<> COSXMLByteDownloadTask::DoRun() {
  auto existence = co_await look(key_);
  // A missing file ends as Completed without a Result, an unknown state as Failed, which Run may
  // try again.
  if (existence != Existence::Yes) co_return end(existence == Existence::No);
  Ref request = CosClient::get(bucket_, key_);
  bool well = co_await answered(request);
  if (!well) co_return end(false);
  try {
    // Without decryption both fields hold the same bytes; with it, only DecryptContent is
    // replaced.
    Result = Answer{request->answer, request->answer};
    if (needDecrypt_)
      Result->DecryptContent = AES::Decrypt2Str(request->answer, KeySettings::current().ServiceTransfer);
  } catch (const CryptoError& e) {
    KLog::Err("{0}: {1}", key_, e.what());
    // Also resets the Result that was set before the decryption failed.
    co_return end(false);
  }
  end(true);
}

COSXMLByteUploadTask::COSXMLByteUploadTask(std::string key, std::string_view content, bool needEncrypt,
                                           std::string bucket)
    : COSXMLTask(std::move(bucket)),
      key_(std::move(key)),
      bytes_(needEncrypt && !content.empty() ? AES::Encrypt(content, KeySettings::current().ServiceTransfer)
                                             : std::string(content)) {}

Task<> COSXMLByteUploadTask::DoRun() {
  if (ScriptActs::now()) co_return end(false);  // it would go out in the player's name
  // Sends a copy, since a second attempt needs bytes_ again.
  co_await endWith(CosClient::put(bucket_, key_, bytes_));
}

Task<> COSXMLDeleteTask::DoRun() {
  if (ScriptActs::now()) co_return end(false);
  std::vector<std::string> there;
  bool known = true;
  for (auto& key : keys_) {
    auto existence = co_await look(key);
    known &= existence != Existence::Unknown;
    if (existence == Existence::Yes) there.push_back(key);
  }
  // One unknown key fails the whole task before anything is deleted. If all are known and none is
  // there, it has succeeded without a request.
  if (!known || there.empty()) co_return end(known);
  co_await endWith(CosClient::remove(bucket_, there));
}

Task<> COSXMLFileDownloadTask::DoRun() {
  auto existence = co_await look(key_);
  if (existence != Existence::Yes) co_return end(existence == Existence::No);
  Ref request = CosClient::get(bucket_, key_);
  bool well = co_await answered(request);
  try {
    if (well) writeFile(file_, request->answer);
    if (well) Result = Answer{};
  } catch (const std::exception& e) {
    KLog::Err("CosTransferMgr_DoRun=>{0}", e.what());
    // A file that can't be written counts like a failed request, so it is fetched again on the
    // next attempt.
    well = false;
  }
  end(well);
}

Task<> COSXMLFileUploadTask::DoRun() {
  if (ScriptActs::now()) co_return end(false);
  std::optional<std::string> content;
  try {
    content = readFile(file_);
  } catch (const std::system_error& e) { KLog::Err("{0}", e.what()); }
  // Covers both a read that gave nothing and one that threw.
  if (!content) co_return end(false);
  co_await endWith(CosClient::put(bucket_, key_, std::move(*content)));
}

}  // namespace Tolvaran

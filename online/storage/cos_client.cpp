/*
 * Sends the requests for objects in the shared storage. The four calls differ in method, path and
 * body and all go through ask, which returns the request without waiting for the answer; the
 * caller watches its done flag.
 */
#include "online/storage/cos_client.h"

#include "engine/web/web.h"
#include "online/account/platform_account.h"

namespace Tolvaran {

using Engine::Web;
using Engine::WebRequest;

static Ref<WebRequest> ask(const char* method, std::string path, const std::string& bucket,
                           const std::vector<std::string>& keys, std::string body = {}) {
  path += "?bucket=" + Web::escaped(bucket);
  // Each key gets a parameter of its own: bucket "b" with keys "x" and "y" gives
  // "?bucket=b&key=x&key=y". Escaping keeps an "&" in a key from starting another parameter.
  for (auto& key : keys) path += "&key=" + Web::escaped(key);
  Ref request = PlatformAccount::request(method, path);
  request->headers.push_back("Content-Type: application/octet-stream");
  request->body = std::move(body);
  Web::send(request);
  return request;
}

Ref<WebRequest> CosClient::exists(const std::string& bucket, const std::string& key) {
  return ask("GET", "/objects/exists", bucket, {key});
}
Ref<WebRequest> CosClient::get(const std::string& bucket, const std::string& key) {
  return ask("GET", "/objects", bucket, {key});
}
Ref<WebRequest> CosClient::put(const std::string& bucket, const std::string& key, std::string bytes) {
  return ask("PUT", "/objects", bucket, {key}, std::move(bytes));
}
Ref<WebRequest> CosClient::remove(const std::string& bucket, const std::vector<std::string>& keys) {
  return ask("DELETE", "/objects", bucket, keys);
}

}  // namespace Tolvaran

/*
 * Sends web requests through one curl multi handle. A request waits in a queue until one of 64
 * places is free, becomes a transfer, and gets on only when advance() is called, so that has to
 * happen again and again. A transfer that ends well may follow a redirect; otherwise its request
 * is marked done and its callback runs. Addresses are held against the allowed list at the start
 * and at each redirect.
 */
#include "engine/web/web.h"

#include <curl/curl.h>

#include <deque>
#include <filesystem>

#include "core/log/log.h"
#include "core/time/async_operation.h"
#include "engine/app/guarded.h"

namespace Tolvaran::Engine {

namespace {

// Owns the curl handle, headers and form of one request and frees them together, hence no copies.
// The list holds it by pointer because curl keeps its address, which must not change as the list
// grows.
struct Transfer {
  Ref<WebRequest> request;
  CURL* handle;
  curl_slist* headers = nullptr;
  curl_mime* form = nullptr;
  int redirects = 0;

  explicit Transfer(WebRequest* request) : request(request), handle(curl_easy_init()) {}
  Transfer(const Transfer&) = delete;
  ~Transfer() {
    curl_slist_free_all(headers);
    curl_mime_free(form);
    curl_easy_cleanup(handle);
  }
};
CURLM* transfers = nullptr;
std::vector<std::unique_ptr<Transfer>> running;
std::deque<Ref<WebRequest>> waiting;  // scripts can ask for thousands of pictures, and curl looks through all it has
// Unset lets every address through, an empty list none.
std::optional<std::vector<std::string>> allowed;

// curl takes "/../" for the folder above, and servers may do so with "/%2e%2e/" and "\\..\\".
bool leadsUp(const std::string& path) {
  int length = 0;
  char* decoded = curl_easy_unescape(nullptr, path.data(), int(path.size()), &length);
  std::string plain(decoded ? decoded : "", length);
  curl_free(decoded);
  std::ranges::replace(plain, '\\', '/');
  // Compares whole parts of the path: "/a/%2e%2e/b" leads up, "/a..b/" does not.
  return std::ranges::count(std::filesystem::path(plain), "..") > 0;
}

bool isAllowed(const std::string& url) {
  return !allowed || std::ranges::any_of(*allowed, [&](const std::string& address) {
    if (address.empty() || !url.starts_with(address)) return false;
    const std::string inside = url.substr(address.size());
    // The match has to end at a border: an entry ending in "/api" covers "/api/x" and "/api?x" but
    // not "/apix". Dots behind "?" or "#" are no path and don't count.
    return (inside.empty() || address.ends_with('/') || inside[0] == '/' || inside[0] == '?') &&
           !leadsUp(inside.substr(0, inside.find_first_of("?#")));
  });
}

size_t receive(char* data, size_t size, size_t count, void* to) {
  auto& request = *static_cast<WebRequest*>(to);
  // Taking fewer bytes than were offered makes curl end the transfer with a write error, so an
  // answer never grows beyond longest.
  if (request.answer.size() + size * count > request.longest) return 0;
  request.answer.append(data, size * count);
  return size * count;
}

void prepare(Transfer& t) {
  auto& request = *t.request;
  CURL* curl = t.handle;
  if (!isAllowed(request.url)) KLog::Warn("The settings name no service at {0}", request.url);
  curl_easy_setopt(curl, CURLOPT_URL, isAllowed(request.url) ? request.url.c_str() : "");  // fails like a wrong one
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https,file");
  curl_easy_setopt(curl, CURLOPT_TIMEOUT, long(request.timeout));
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");
  curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, receive);
  curl_easy_setopt(curl, CURLOPT_WRITEDATA, &request);
  // Lets advance() find the transfer again from curl's handle.
  curl_easy_setopt(curl, CURLOPT_PRIVATE, &t);
  for (auto& header : request.headers) t.headers = curl_slist_append(t.headers, header.c_str());
  curl_easy_setopt(curl, CURLOPT_HTTPHEADER, t.headers);
  if (!request.form.empty()) {
    t.form = curl_mime_init(curl);
    for (auto& [name, value] : request.form) {
      auto part = curl_mime_addpart(t.form);
      curl_mime_name(part, name.c_str());
      curl_mime_data(part, value.data(), value.size());
    }
    curl_easy_setopt(curl, CURLOPT_MIMEPOST, t.form);
  } else if (!request.body.empty() || request.method != "GET") {
    curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
    // curl doesn't copy these bytes. The transfer holds the request, but its body must stay
    // unchanged until it is done.
    curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request.body.data());
    // The fields alone would make it a POST; this sends the request's own method instead.
    curl_easy_setopt(curl, CURLOPT_CUSTOMREQUEST, request.method.c_str());
  }
}

// A service may send a question on, but only to where the settings would let it go: it can hold the player's key.
bool goesOn(Transfer& transfer) {
  constexpr int MostRedirects = 10;
  WebRequest& request = *transfer.request;
  const char* next = nullptr;
  // curl isn't told to follow redirects, so it only reports the address, and the checks below come
  // before anything is sent there.
  curl_easy_getinfo(transfer.handle, CURLINFO_REDIRECT_URL, &next);
  if (!next) return false;
  const std::string url = next;
  // The tenth redirect is still followed, the eleventh refused.
  if (!url.starts_with("http") || !isAllowed(url) || ++transfer.redirects > MostRedirects) {
    KLog::Warn("{0} sends on to {1}, where nothing is asked", request.url, url);
    request.networkError = "sent on to another address";
    return false;
  }
  // Drops what came with the redirect, or it would stand before the real answer.
  request.answer.clear();
  // A finished handle starts again only when it is taken out and added anew. Its other options
  // stay as prepare() set them.
  curl_multi_remove_handle(transfers, transfer.handle);
  curl_easy_setopt(transfer.handle, CURLOPT_URL, url.c_str());
  curl_multi_add_handle(transfers, transfer.handle);
  return true;
}

void startNext() {
  constexpr size_t AtOnce = 64;
  while (!waiting.empty() && running.size() < AtOnce) {
    const Ref request = std::move(waiting.front());
    waiting.pop_front();
    if (request->done) continue;  // cancelled
    auto& transfer = running.emplace_back(std::make_unique<Transfer>(request));
    prepare(*transfer);
    curl_multi_add_handle(transfers, transfer->handle);
  }
}

void finish(Transfer& transfer, CURLcode result) {
  if (result == CURLE_OK && goesOn(transfer)) return;
  auto found = std::find_if(running.begin(), running.end(), [&](auto& t) { return t.get() == &transfer; });
  // Leaves the list before the callback runs, since that may send or cancel requests and so change
  // the list. Until the end, held keeps the request alive.
  auto held = std::move(*found);
  running.erase(found);
  auto& request = *held->request;
  long status = 0;
  curl_easy_getinfo(held->handle, CURLINFO_RESPONSE_CODE, &status);
  curl_multi_remove_handle(transfers, held->handle);
  request.status = status;
  if (result != CURLE_OK) request.networkError = curl_easy_strerror(result);
  request.done = true;
  Faults::afterMods = true;  // whatever comes from outside may be anything
  // Moved out first, so it runs at most once, and what it captured is released after the call.
  if (auto onDone = std::exchange(request.onDone, {})) guarded("web request", [&] { onDone(request); });
}

}  // namespace

// A waiting request is only marked, and startNext() passes over it; a running one leaves curl at
// once. Neither gets its callback.
void WebRequest::cancel() {
  onDone = {};
  done = true;
  auto found = std::find_if(running.begin(), running.end(), [this](auto& t) { return t->request == this; });
  if (found == running.end()) return;
  curl_multi_remove_handle(transfers, (*found)->handle);
  // Comes last, as the transfer may hold the last reference to this request.
  running.erase(found);
}

void Web::allow(std::vector<std::string> addresses) { allowed = std::move(addresses); }

void Web::send(WebRequest* request) {
  // Also true after close(), so curl starts anew with the next request.
  if (!transfers) {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    transfers = curl_multi_init();
  }
  waiting.push_back(request);
  startNext();
}

Ref<WebRequest> Web::get(const std::string& url, std::function<void(WebRequest&)> onDone) {
  auto request = make<WebRequest>();
  request->url = url;
  request->onDone = std::move(onDone);
  send(request);
  return request;
}

std::string Web::escaped(const std::string& text) {
  char* escaped = curl_easy_escape(nullptr, text.data(), text.size());
  std::string result = escaped ? escaped : "";
  curl_free(escaped);
  return result;
}

void Web::advance() {
  startNext();
  if (running.empty()) return;
  int count;
  curl_multi_perform(transfers, &count);
  if (asyncInLockstep && count > 0) {  // a script's frames take no time, but servers do
    constexpr int FrameMilliseconds = 16;
    curl_multi_poll(transfers, nullptr, 0, FrameMilliseconds, nullptr);
    curl_multi_perform(transfers, &count);
  }
  while (auto message = curl_multi_info_read(transfers, &count)) {
    if (message->msg != CURLMSG_DONE) continue;
    Transfer* transfer;
    // Read before finish(), because the message is lost once its handle is taken out of curl.
    CURLcode result = message->data.result;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    finish(*transfer, result);
  }
}

void Web::close() {
  // Handles leave curl before they are freed, and the multi handle goes after them. Requests
  // dropped here get no callback and are not marked done.
  for (auto& transfer : running) curl_multi_remove_handle(transfers, transfer->handle);
  running.clear();
  waiting.clear();
  if (transfers) curl_multi_cleanup(transfers);
  transfers = nullptr;
  allowed.reset();
}

}  // namespace Tolvaran::Engine

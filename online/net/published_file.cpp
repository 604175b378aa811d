/*
 * Fetches a file from the repair address together with its signature, and gives out the content
 * only if the two match. ask() starts a request and returns at once, so fetch() has both under way
 * and waits for them together. On failure content stays empty and trouble says why.
 */
#include "online/net/published_file.h"

#include "core/crypto/key_settings.h"
#include "core/crypto/public_key.h"
#include "engine/web/web.h"
#include "game/g_env.h"

namespace Tolvaran {

using Engine::Web;
using Engine::WebRequest;

constexpr size_t LongestPublished = 1 << 20;
constexpr int PatienceSeconds = 10;

static Ref<WebRequest> ask(const std::string& name) {
  Ref request = make<WebRequest>();
  request->url = GEnv::RepairAddress.str() + "/" + name;
  request->timeout = PatienceSeconds;
  request->longest = LongestPublished;
  Web::send(request);
  return request;
}

static std::string troubleWith(const WebRequest& request) {
  if (!request.networkError.empty()) return request.networkError;
  return request.failed() ? "HTTP " + std::to_string(request.status) : "";
}

Task<PublishedFile> PublishedFile::fetch(std::string name) {
  PublishedFile file;
  if (GEnv::RepairAddress.empty()) {
    file.trouble = "no address";
    co_return file;
  }
  Ref content = ask(name), signature = ask(name + ".sig");
  co_await Until([&] { return content->done && signature->done; });
  // Trouble with the content is told first; a signature that can't be had counts as a wrong one.
  file.trouble = troubleWith(*content);
  if (!file.trouble.empty()) co_return file;
  bool genuine = !signature->failed() &&
                 isPublished(KeySettings::current().ServicePublishing, name, content->answer, signature->answer);
  if (genuine)
    file.content = std::move(content->answer);
  else
    file.trouble = name + " isn't signed by the makers";
  co_return file;
}

// Slashes and a leading dot are refused, so "CMD/list.txt" and ".." both fail, though fetch()
// itself takes names with a folder. The lambda takes an unsigned char because isalnum() is
// undefined for other negative values.
bool PublishedFile::isPlainName(std::string_view name) {
  auto fits = [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-' || c == '.'; };
  constexpr size_t Longest = 100;  // a folder may be called after it
  return !name.empty() && name.size() <= Longest && name[0] != '.' && std::ranges::all_of(name, fits);
}

}  // namespace Tolvaran

#pragma once

namespace Tolvaran {

namespace Engine {
class WebRequest;
}

// The place where the services keep small files that all players share. Requests are sent at once.
struct CosClient {
  static Ref<Engine::WebRequest> exists(const std::string& bucket, const std::string& key);  // answers "1" or "0"
  static Ref<Engine::WebRequest> get(const std::string& bucket, const std::string& key);
  static Ref<Engine::WebRequest> put(const std::string& bucket, const std::string& key, std::string bytes);
  static Ref<Engine::WebRequest> remove(const std::string& bucket, const std::vector<std::string>& keys);
};

}  // namespace Tolvaran

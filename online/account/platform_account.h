#pragma once

namespace Tolvaran {

namespace Engine {
class WebRequest;
}

// The account that the player signs in with. A key that the game makes at the first sign-in with a service tells who it
// is; it lies in the player's folder in "account.key", and whoever takes it to another machine takes the account along.
class PlatformAccount {
 public:
  using SignedIn = std::function<void(bool success, const Str& id, const Str& name)>;

  static void Init();
  static void LoginWithCallback(SignedIn callback);                              // called once, between two frames
  static void SetName(const Str& name, std::function<void(bool success)> done);  // by which other players know it
  static void Logout();
  static void ExitGame() { Logout(); }

  // The player's secret for the comment service; see CommentKeys. Who has no account is known by his id.
  static std::string commentKey();

  // A question to the account's services, in the player's name; send it with Engine::Web.
  static Ref<Engine::WebRequest> request(std::string method, const std::string& path);

 private:
  static std::string key();
  static std::string nameOf(const std::string& id);  // here; id: the service's number for the player
  static inline std::string session_, key_;
};

}  // namespace Tolvaran

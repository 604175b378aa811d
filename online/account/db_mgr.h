#pragma once

namespace Tolvaran {

// Statistics of play: a few facts about who plays and how far they come. Without an account service nothing is sent.
class DBMgr {
 public:
  using Properties = std::vector<std::pair<std::string, std::string>>;

  static void Init(const Str& channel, const Str& version);
  static void Login(const Str& uid);
  static void Logout();
  static void SetUserName(const Str& username);
  static void SetLevel(int level);
  static void SetServer(const Str& server);
  // save: at most once on this machine
  static void Track(const Str& eventNameDic, const Properties& objs = {}, bool save = false);
  static void SetStaticProperties(const Properties& objs);  // of every later event
  static void ClearStaticProperties() { properties_.clear(); }

 private:
  static void send(const std::string& event, const Properties& properties);
  static inline Properties properties_;
  static inline std::string channel_, version_;
};

}  // namespace Tolvaran

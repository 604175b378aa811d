#pragma once

namespace Tolvaran {

class DwyNetHelper : public Object {
  GAME_CLASS(DwyNetHelper)
 public:
  static bool DefaultCheckSign(const Str& /*content*/, bool /*isHttpError*/) {
    return LATER("checking answers of the services");
  }
};

class DwyNetMessageHelper : public Object {
  GAME_CLASS(DwyNetMessageHelper)
 public:
  static void ShowError(const Str& /*text*/, bool /*canRetry*/, bool /*IsSilent*/ = true) {
    LATER("telling errors of the services");
  }
};

// Statistics of play.
class DBMgr : public Object {
  GAME_CLASS(DBMgr)
 public:
  static void Track(const Str& /*event*/, const Dict<Str, Value>& /*properties*/ = {}, bool /*save*/ = false) {
    LATER("sending statistics");
  }
};

// Files to and from the storage of the services.
class CosTransferMgr : public Object {
  GAME_CLASS(CosTransferMgr)
 public:
  void Init() { LATER("sharing files"); }
};

}  // namespace Tolvaran

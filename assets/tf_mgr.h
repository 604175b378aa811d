#pragma once
// Texts that a player sees are written in Chinese and shown in the player's language: TFMgr::Get("获得").

namespace Tolvaran {

class TFMgr : public Object {
  GAME_CLASS(TFMgr)
 public:
  static Ref<TFMgr> Instance;

  // The text itself when it has no translation.
  static Str Get(const Str& text) { return Instance->KV.get(text, text); }

  bool get_IsSimpleChinese() const { return lan == "cn"; }
  bool get_NotSimpleChinese() const { return !get_IsSimpleChinese(); }
  bool get_SpaceConnect() const { return LATER("languages with blanks between words"); }

  Str get_SpaceConnectStr() const { return get_SpaceConnect() ? " " : ""; }  // between words

  Str lan = "cn";
  Dict<Str, Str> KV;
};

}  // namespace Tolvaran

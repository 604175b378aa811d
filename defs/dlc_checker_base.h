#pragma once

namespace Tolvaran {

enum class DLC;

// What belongs to content packs. "No pack" is DLC::_COUNT, and always installed.
class DLCTypeBase : public Object {
  GAME_CLASS(DLCTypeBase)
 public:
  // By name or number; a text that names none gives _COUNT.
  static DLC GetDlcByStr(const Str& s);
  static bool IsInstalled(DLC pack);
};

// Remembers which packs its texts name: they are read once.
class DLCCheckerBase : public DLCTypeBase {
  GAME_CLASS(DLCCheckerBase)
 public:
  // 0 and 1 choose the first and the second pack.
  DLC GetFromDLC(const Str& text, int flag);

 private:
  static constexpr int UNREAD = 3000;
  int _FromDlc = UNREAD;
  int _FromDlc2 = UNREAD;
};

// Records within a definition that belong to a pack of their own.
class SimpeDLCCheckXMLAttr : public DLCCheckerBase {
  GAME_CLASS(SimpeDLCCheckXMLAttr)
 public:
  XML("@FromDLC") Str FromDLC;
  virtual bool IsInstalled() { return DLCTypeBase::IsInstalled(GetFromDLC(FromDLC, 0)); }
};
class SimpeDLCCheckXMLNode : public DLCCheckerBase {
  GAME_CLASS(SimpeDLCCheckXMLNode)
 public:
  Str FromDLC;
  virtual bool IsInstalled() { return DLCTypeBase::IsInstalled(GetFromDLC(FromDLC, 0)); }
};

}  // namespace Tolvaran

/*
 * Writes, deletes and dates the files of what the player makes, and turns texts into table cells
 * and back. A path is the base folder, "/Settings", the kind and the file name joined as they are,
 * so the kind has to bring its own slashes. Failures travel as texts, which tellSaved and
 * tellRemoved turn into messages.
 */
#include "ui/windows/making/made_content.h"

#include "assets/tf_mgr.h"
#include "core/files/file_util.h"
#include "core/log/log.h"
#include "core/text/format.h"
#include "core/text/string_util.h"
#include "mods/made_by_player.h"
#include "online/account/db_mgr.h"
#include "ui/windows/making/reincarnation_mgr.h"
#include "ui/windows/prompt.h"
#include "ui/windows/wnd_message.h"

namespace Tolvaran {

Str MadeContent::folder() { return OfPeople.path(); }

Str MadeContent::write(const Str& base, const char* kind, const Str& file, const std::string& text) {
  const std::string into = base.str() + "/Settings" + kind;
  try {
    // Has to exist before the write and last until it is over, so that the file's first time is
    // kept.
    const MadeByPlayer::WrittenAnew kept(into + file.str());
    return FileTools::Write(text, into, file.str());
  } catch (const std::exception& e) { return e.what(); }
}

Str MadeContent::remove(const char* kind, const Str& file) {
  const std::string error = MadeByPlayer::remove(folder().str() + "/Settings" + kind + file.str());
  KLog::Dbg("Dele--{0}", error);
  return error;
}

int64_t MadeContent::age(const char* kind, const Str& name) {
  return MadeByPlayer::madeAt(folder().str() + "/Settings" + kind + name.str() + ".txt");
}

std::string MadeContent::cell(const Str& text) {
  std::string plain = text.str();
  for (char& c : plain)
    if (c == '\t' || c == '\n' || c == '\r') c = ' ';
  return plain;
}

// Breaks are turned into a backslash and an n first, because cell would make spaces of them.
std::string MadeContent::cellOfLines(const Str& text) { return cell(replaceAll(text.str(), "\n", "\\n")); }

Str MadeContent::lines(const Str& cell) { return replaceAll(cell.str(), "\\n", "\n"); }

// Takes the text by value, so that it outlives the caller while this waits.
Task<> MadeContent::announce(Str what) {
  Ref<Wnd_Message> notice = Wnd_Message::Show(what, Wnd_Message::NoButton, {}, true);
  co_await RealSeconds(0.2);
  notice->Close();
}

void MadeContent::tellSaved(const Str& failure) {
  if (!failure.empty()) return Prompt::tell(formatText("Save Fail:{0}", failure));
  if (!ReincarnationMgr::CreatEnd()) return;  // which has told why
  Prompt::tell(TFMgr::Get("保存成功"));
  DBMgr::Track("#CreateReincarnation", {}, true);
}

void MadeContent::tellRemoved(const Str& failure) {
  Prompt::tell(failure.empty() ? TFMgr::Get("删除成功") : TFMgr::Get("无法删除：\n{0}", {failure}));
}

}  // namespace Tolvaran

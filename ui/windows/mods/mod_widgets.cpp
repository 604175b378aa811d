/*
 * Prepares texts and list items for the windows about mods, so that they look the same in each.
 * The text helpers shorten, colour and filter what a mod's record says. The others fill items
 * taken from a list's pool, or set a pair of voting buttons. Nothing is stored here: state lives
 * in the records and the widgets.
 */
#include "ui/windows/mods/mod_widgets.h"

#include "assets/tf_mgr.h"
#include "core/text/unicode.h"
#include "game/game_ult.h"
#include "game/game_watch.h"
#include "mods/mod_faults.h"
#include "ui/bindings/UI_CreatModBtn.h"
#include "ui/bindings/UI_ModCreatCheckbox.h"
#include "ui/bindings/UI_ProgressBar1.h"
#include "ui/enums/work_shop_tag.h"
#include "ui/windows/mods/small_mod_windows.h"
#include "ui/windows/mods/wnd_work_shop_ui_manager.h"

namespace Tolvaran::ModWidgets {

Str shortened(const Str& text, int most) {
  // The dots come on top of `most`, and only if something was cut off.
  std::string_view start = firstChars(text.sv(), most);
  return start.size() < text.sv().size() ? Str(start) + "..." : text;
}

Str marked(const Str& text) { return "[color=#b3402a]" + text + "[/color]"; }

Str faultsOf(const ModData& mod, size_t most) {
  auto faults = ModFaults::of(mod);
  // Null, not an empty text, says that nothing is wrong; callers can test it with isNull().
  if (faults.empty()) return nullptr;
  if (faults.size() > most) {
    // Counted before the list is cut: ten faults with a limit of 8 give eight lines and a ninth
    // that tells of 2 more.
    const Str more = TFMgr::Get("……还有{0}处", {int(faults.size() - most)});
    faults.resize(most);
    faults.push_back(more.str());
  }
  return marked(replaceAll(joinText("\n", faults), "&", "&amp;"));  // it tells how "<" is written
}

Str introductionOf(const ModData& mod) {
  std::string text = mod.Desc.str();
  // The mark is in the language of whoever wrote the text.
  for (const std::string& mark : {TFMgr::Get("[简介]").str(), std::string("[简介]")})
    if (size_t at = text.find(mark); at != std::string::npos) {
      // All that stands before the mark goes with it. A text with neither mark is kept whole.
      text.erase(0, at + mark.size());
      break;
    }
  // If nothing but line breaks is left, the search gives npos and the whole text is erased.
  text.erase(0, text.find_first_not_of("\r\n"));
  return GameUlt::GetNewWord(text);
}

Str tagsOf(const ModData& mod, bool hiddenToo) {
  Str text = "";
  for (auto& tag : mod.Tags)
    if (hiddenToo || (tag != ModData::OtherWorld && tag != ModData::NotOtherWorld))
      text += (text.empty() ? "" : ",") + Wnd_WorkShopUIManager::GetTagStr(tag);
  return text;
}

std::vector<Str> offeredTags() {
  std::vector<Str> tags;
  // Counting starts at Reincarnation, so tags with a lower value aren't offered.
  for (int tag = int(WorkShopTag::Reincarnation); tag < int(WorkShopTag::_Count); ++tag)
    tags.emplace_back(enumOf<WorkShopTag>()->nameOf(tag));
  if (GameWatch::Instance()->gmod == GameWatch::GMode::ST) tags.emplace_back("Language");
  return tags;
}

Row* addRow(UI::ListView& list, const Str& title, const Str& tags) {
  // Letters are half as wide as characters.
  int mostOfTags = TFMgr::Instance->get_IsSimpleChinese() ? 6 : 14;
  auto row = as<Row>(list.addItemFromPool());
  row->face()->set_title(GameUlt::GetNewWord(title));
  row->face()->m_type->set_text(shortened(tags, mostOfTags));
  // A row from the pool may still carry the state of its former use, so this is put back along
  // with the texts.
  row->face()->m_down->set_value(0);
  return row;
}

void setWaiting(Row& row, bool waiting) { row.m_sub->m_Loading->set_selectedIndex(waiting); }

void addPicture(UI::ListView& list, const Str& address, bool enlarges) {
  auto item = list.addItemFromPool();
  item->set_icon(address);
  // set() replaces the handler that a reused item may have from an earlier picture, where add()
  // would pile them up.
  if (enlarges) item->onClick().set([address] { Wnd_ModPreviewWindow::get_Instance()->ShowPreview(address); });
}

void showFiles(UI::ListView& list, const List<Str>& paths) {
  list.removeChildren();
  for (auto& path : paths) addPicture(list, "file://" + path, false);
}

void showVote(UI::Button& good, UI::Button& bad, int vote) {
  // A vote of any other value turns both buttons off.
  good.set_selected(vote == ModData::VotedFor);
  bad.set_selected(vote == ModData::VotedAgainst);
}

void linkVotes(UI::Button& good, UI::Button& bad) {
  // Both handlers hold references to both buttons, so neither button may be destroyed while the
  // other can still be clicked.
  good.onClick().set([&] { showVote(good, bad, ModData::VotedFor); });
  bad.onClick().set([&] { showVote(good, bad, ModData::VotedAgainst); });
}

}  // namespace Tolvaran::ModWidgets

/*
 * Helpers shared by the windows that offer a choice. They hook a window to its frame, turn list
 * positions into the numbers the entries carry, and supply fallback texts.
 */
#include "ui/windows/pickers/picking.h"

#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/thing_def.h"
#include "ui/bindings/UI_TipContext4.h"
#include "ui/bindings/UI_WindowCloseButton.h"

namespace Tolvaran {

void useFrame(Window* window, UI::InGame::UI_WindowFrame* frame) {
  window->set_closeButton(frame->closeButton());
  window->set_dragArea(frame->m_dragArea);
  window->CenterOn(Root::instance());
}

// Positions shift with what is listed, so callers get each entry's data instead, in the order of
// the selection.
List<int> selectedData(UI::ListView* list) {
  auto numbers = List<int>::make();
  for (int position : list->getSelection()) numbers.Add(list->getChildAt(position)->get_data());
  return numbers;
}

void keepOnly(UI::ListView* list, int position) {
  for (int other : list->getSelection())
    if (other != position) list->removeSelection(other);
}

void setMember(std::set<int>& set, int member, bool isMember) {
  if (isMember)
    set.insert(member);
  else
    set.erase(member);
}

Str titleOrDefault(const Str& title) { return title.empty() ? TFMgr::Get("请选择") : title; }

// Two chosen where one to three are allowed reads "2/(1-3)".
Str countText(int count, int least, int most) { return formatText("{0}/({1}-{2})", count, least, most); }

// The line becomes a child of the list itself, so a second call adds nothing.
void explainEmpty(UI::ListView& list, const char* why) {
  if (list.get_childCount() == 0) list.addItemFromPool(UI::InGame::UI_TipContext4::URL)->set_text(TFMgr::Get(why));
}

void showThingIcon(UI::Loader* icon, ThingDef* def) {
  icon->set_url(formatText("thing://{0},{1}", int(def->Type), def->Name));
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_note_book.h"

#include "core/text/format.h"
#include "game/world.h"
#include "ui/bindings/UI_InputTextAreaSorcll.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "uikit/root.h"

namespace Tolvaran {

// Each change is kept at once, so that a save made while the window is open has it.
void Wnd_NoteBook::OnInit() {
  SingletonWindowEx::OnInit();
  set_closeButton(UIInfo->m_frame->closeButton());
  auto tabs = UIInfo->tabs().get();
  for (int i = 0; i < tabs->get_childCount(); ++i) tabs->getChildAt(i)->set_text(formatText("{0}", i + 1));
  tabs->onClickItem().add([this, tabs] { ShowIndex(tabs->get_selectedIndex()); });
  UIInfo->page()->m_title->set_maxLength(100'000);  // each letter lays all of it out anew
  UIInfo->page()->m_title->onChanged().add(
      [this] { World::Instance->SetNoteBook(curindex, UIInfo->page()->get_text()); });
  CenterOn(Root::instance(), true);
}

void Wnd_NoteBook::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  ShowIndex(curindex);
}

void Wnd_NoteBook::ShowIndex(int index) {
  curindex = index;
  UIInfo->tabs()->set_selectedIndex(index);
  UIInfo->page()->set_text(World::Instance->GetNoteBook(index));
}

}  // namespace Tolvaran

#include "ui/windows/hud/wnd_note_book.inc"

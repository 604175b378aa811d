/*
 * Fills the lore window from one file of definitions with two types of records: an "Icon" is a
 * piece of lore to click on, and a "Content" is a text that belongs to the icon named in its Root.
 * attach() must come first, since it stores the window and reads the records. show() then builds
 * the icons, and a click on one leads to OnClickIcon, which lists its texts.
 */
#include "ui/windows/guide/lore_book.h"

#include "core/xml/xml.h"
#include "defs/ui_lists.h"
#include "game/world.h"
#include "mods/mods_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/race_def.h"
#include "online/comments/comment_mgr.h"
#include "ui/bindings/UI_IllustratedHandbookContext.h"
#include "ui/bindings/UI_IllustratedHandbookDiagram.h"
#include "ui/bindings/UI_IllustratedHandbookTxt.h"
#include "ui/bindings/UI_NameLable2.h"
#include "ui/windows/comments/comment_entry.h"
#include "uikit/scroll_pane.h"

namespace Tolvaran {

using namespace UI::InGame;

void LoreBook::attach(UI_IllustratedHandbookWindow& pages) {
  pages_ = &pages;
  InitHelpData();
}

void LoreBook::InitHelpData() {
  constexpr const char* File = "Settings/Ui/IllustratedHandbook.xml";
  Str text = ModsMgr::Instance->OpenTextLanguageOveride(File);
  // An empty text is not parsed; the list of records is null then.
  records_ = text.empty() ? nullptr : fromXml<UIHelpDefs>(text.sv(), File)->Datas;
}

void LoreBook::show() {
  pages_->m_contextlist->removeChildrenToPool();
  pages_->m_iconlist->removeChildrenToPool();
  for (auto& record : records_) {
    if (record->Type != "Icon") continue;
    auto& icon = *as<UI_IllustratedHandbookDiagram>(pages_->m_iconlist->addItemFromPool());
    // A piece is open once the world counts at least one for its Def. Without a world, all the
    // pieces are locked.
    bool open = World::Instance && World::Instance->GetIllustratedHandbookNum(record->Def) > 0;
    icon.set_enabled(open);
    icon.m_lock->set_visible(!open);
    icon.set_text(record->Title);
    icon.set_icon(record->Icon);
    // The name is copied into the handler, which replaces the one a pooled icon may have from its
    // last use.
    icon.onClick().set([this, name = record->Name] { OnClickIcon(name); });
    // Def serves twice: as the key of the count above and as the name of a race. Lore that is
    // about no race has no topic.
    RaceDef* race = NpcMgr::Instance ? NpcMgr::Instance->GetRaceDef(record->Def) : nullptr;
    Ref<CommentUIDef> topic;
    if (race && open)
      topic = CommentMgr::GenCommentUIDef(CommentNpcTypes::Animal, race->Name, race->DisplayName, race->Desc, {},
                                          !race->FromMod.empty());
    // Called with a null topic as well, so that a reused icon doesn't keep the comments of another
    // piece.
    ConstructCommentUI(icon.m_Btn_Comment, topic);
  }
}

void LoreBook::OnClickIcon(const Str& name) {
  auto& texts = *pages_->m_contextlist;
  texts.removeChildrenToPool();
  for (auto& record : records_) {
    // Several texts may share one Root; they appear one below the other in the order of the file.
    if (record->Type != "Content" || record->Root != name) continue;
    auto& page = *as<UI_IllustratedHandbookContext>(texts.addItemFromPool());
    page.set_text(record->Title);
    page.m_content->set_text(record->Text);
  }
  texts.get_scrollPane()->scrollTop();
}

}  // namespace Tolvaran

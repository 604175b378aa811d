// Which arts of the library are listed: by method, element, kind and search.
#include "game/define/game_define.h"
#include "practice/cang_jing_ge_mgr.h"
#include "practice/enums/esoterica_type.h"
#include "practice/enums/esoterica_unit_kind.h"
#include "practice/esoterica_mgr.h"
#include "practice/gong_def.h"
#include "practice/practice_mgr.h"
#include "ui/bindings/UI_BookShelfCheck.h"
#include "ui/bindings/UI_Empty.h"
#include "ui/bindings/UI_GongKindFlag.h"
#include "ui/bindings/UI_GongName.h"
#include "ui/bindings/UI_InputTextField.h"
#include "ui/bindings/UI_ModCreatCheckbox.h"
#include "ui/framework/text_search.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/practice/art_texts.h"
#include "ui/windows/practice/wnd_cang_jing_ge_window.h"
#include "ui/windows/practice/wnd_select_gongs2.h"
#include "uikit/list_view.h"

namespace Tolvaran {
namespace {

// kinds_ holds these numbers together with the values of g_emEsotericaType, so 8 and 9 must stay
// clear of the types that get a box of their own.
constexpr int Elements = 6, OtherKind = 7, FightSpells = 8, Favourites = 9;  // the last two follow the kinds of arts
constexpr const char* NoGong = "None";
constexpr const char* Groups[] = {"无上大法", "登仙之法", "元神之法", "金丹之法", "凡俗之法"};

// The type alone would let in skills of another kind, so the template's Kind decides. A definition
// that is no EsotericaTemplateData counts as no fight spell.
bool isFightSpell(EsotericaData& art) {
  auto made = as<EsotericaTemplateData>(&ArtText::definition(art));
  return art.Type == g_emEsotericaType::Skill && made && made->Kind == g_emEsotericaUnitKind::FightSkill;
}

}  // namespace

// Fills both lists of tick boxes afresh. The sets are emptied along with the lists and the boxes
// start unticked, so what is shown and what passes() reads agree from the start.
void Wnd_CangJingGeWindow::makeFilters() {
  auto add = [this](UI::ListView& list, const Str& title, std::set<int>& ticked, int value) {
    auto& box = *as<UI::InGame::UI_BookShelfCheck>(list.addItemFromPool());
    box.set_title(title);
    box.tickBox()->set_selected(false);
    // The handler keeps a reference to the set it changes, so only members of the window may be
    // handed in, not a local set.
    box.tickBox()->onChanged().set([this, &ticked, value, tick = box.tickBox().get()] {
      setMember(ticked, value, tick->get_selected());
      CheckEsoLise();
    });
  };
  elements_.clear();
  kinds_.clear();
  UIInfo->elements()->removeChildrenToPool();
  UIInfo->kinds()->removeChildrenToPool();
  // The box number is the value of g_emElementKind itself, which passes() compares with the art's
  // Element.
  for (int i = 0; i < Elements; ++i)
    add(*UIInfo->elements(), TFMgr::Get(GameDefine::Element2Txt.get(g_emElementKind(i))), elements_, i);
  // Counting starts at 1. Arts of type None have no box under their own value, and passes() counts
  // them under 7.
  for (int i = 1; i <= OtherKind; ++i)
    add(*UIInfo->kinds(), TFMgr::Get(GameDefine::GetEsotericaTypeStr(g_emEsotericaType(i))), kinds_, i);
  add(*UIInfo->kinds(), tr("战斗法术"), kinds_, FightSpells);
  add(*UIInfo->kinds(), tr("收藏"), kinds_, Favourites);
}

// Rebuilds the rows from the library and from which groups are unfolded. A group with two methods
// gives one row while folded and three while unfolded, so row numbers shift and hold only until
// the next rebuild.
void Wnd_CangJingGeWindow::RefreshGongList() {
  auto& held = CangJingGeMgr::Instance->esodic;
  // This row names no methods, which CheckEsoLise takes to mean the whole library.
  rows_ = {{tr("全部秘籍")}};
  if (held.ContainsKey(NoGong)) rows_.push_back({tr("独本遗册"), List<Str>{NoGong}});
  for (int group = 0; group < int(std::size(Groups)); ++group) {
    List<Str> gongs;
    // The arts without a method are sorted out by name first, as GetGongDef is to be asked only
    // for real methods.
    for (auto& [name, arts] : held)
      if (name != NoGong && Wnd_SelectGongs2::GLevel2GInfoIdx(PracticeMgr::Instance->GetGongDef(name)->Level) == group)
        gongs.Add(name);
    if (gongs.empty()) continue;
    // The heading carries the methods of its whole group, folded or not, so choosing it lists the
    // arts of them all.
    rows_.push_back({tr(Groups[group]), gongs, group});
    for (auto& name : expanded_.contains(group) ? gongs : List<Str>())
      rows_.push_back({PracticeMgr::Instance->GetGongDef(name)->DisplayName, List<Str>{name}, -1, true});
  }
  UIInfo->m_gonglist->set_numItems(int(rows_.size()));
}

void Wnd_CangJingGeWindow::RenderGongListItem(int index, Element* element) {
  auto& item = *as<UI::InGame::UI_GongName>(element);
  auto& row = rows_[index];
  item.m_gongtype->set_selectedIndex(!row.isGong);
  item.m_expandgong->set_selectedIndex(expanded_.contains(row.group));
  // Compared by title, because the index of the selected row changes when a group above it folds
  // or unfolds.
  item.m_selected->set_selectedIndex(row.title == shelf_.title);
  item.m_openflag->set_text(row.group < 0 ? "" : expanded_.contains(row.group) ? "-" : "+");
  item.m_levelname->set_text(row.title);
  item.m_gongname->set_text(row.title);
  item.onClick().set([this, index] { _ClickGongName(index); });
  item.foldArea()->set_opaque(true);
  // Stopping the event keeps a click on the fold mark from also counting as a click on the row,
  // which would select it and clear the search.
  item.foldArea()->onClick().set([this, index](UI::Event* event) {
    event->stop();
    _ClickGongExpand(index);
  });
  // Only the row of a single method has a kind and an element to show. Its list holds exactly one
  // name, so the first can be read.
  if (!row.isGong) return;
  auto& gong = *PracticeMgr::Instance->GetGongDef(row.gongs[0]);
  item.kindMark()->m_Kinds->set_selectedIndex(int(gong.GongKind));
  item.kindMark()->m_Element->set_selectedIndex(int(gong.ElementKind));
}

// The row is copied into shelf_, since RefreshGongList replaces rows_ right after. The search text
// is cleared before CheckEsoLise because passes() reads it.
void Wnd_CangJingGeWindow::_ClickGongName(int index) {
  shelf_ = rows_[index];
  UIInfo->m_F->set_text("");
  RefreshGongList();
  CheckEsoLise();
}

// Folding leaves shelf_ alone, so the arts on show stay as they are.
void Wnd_CangJingGeWindow::_ClickGongExpand(int index) {
  const int group = rows_[index].group;
  if (group < 0) return;
  setMember(expanded_, group, !expanded_.contains(group));
  RefreshGongList();
}

// The tests are joined by "and": search, learnable only, favourites, element, kind. Within the
// elements, and within the kinds, one match is enough.
bool Wnd_CangJingGeWindow::passes(EsotericaData* art) const {
  if (!art || ArtText::definition(*art).isLost()) return false;
  Str typed = UIInfo->m_F->get_text(), unused;
  if (!mentions(art->DisplayName, typed) &&
      !mentions(ArtText::description(*art) + ArtText::effect(*art, nullptr), typed))
    return false;
  // The tick counts only with a disciple present. The reason CheckEsoLearn gives for a refusal
  // isn't needed here.
  if (_npc && UIInfo->m_onlylrean->tickBox()->get_selected() && !CheckEsoLearn(art, unused)) return false;
  if (kinds_.contains(Favourites) && !CangJingGeMgr::Instance->CheckCollectList(art->Name)) return false;
  if (!elements_.empty() && !elements_.contains(int(art->Element))) return false;
  // Favourites narrows the choice and is no kind. With {9} ticked, 1 == 1 and any kind will do;
  // with {2, 9}, 2 != 1, so the art must be of type 2 and a favourite.
  bool anyKind = kinds_.size() == kinds_.count(Favourites);
  return anyKind || kinds_.contains(art->Type == g_emEsotericaType::None ? OtherKind : int(art->Type)) ||
         (kinds_.contains(FightSpells) && isFightSpell(*art));
}

// Builds the list of arts for the chosen row, then has showChoice present it. Each tick and each
// new row comes through here.
void Wnd_CangJingGeWindow::CheckEsoLise() {
  auto& library = *CangJingGeMgr::Instance;
  auto seen = Set<Str>::make();
  auto offer = [&](const Str& name) {
    // The same art may stand under several methods. Add refuses a name seen before, so it is
    // tested and listed only once.
    if (seen.Add(name) && passes(EsotericaMgr::Instance->GetSysEsoterica(name, true))) showesoshowlist.Add(name);
  };
  showesoshowlist.Clear();
  if (shelf_.gongs.empty())
    for (auto& name : library.allesolist) offer(name);
  for (auto& gong : shelf_.gongs)
    for (auto& name : library.esodic.get(gong)) offer(name);
  showChoice();
}

}  // namespace Tolvaran

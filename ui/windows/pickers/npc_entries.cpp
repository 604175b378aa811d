/*
 * Fills the rows of lists in which people are picked, and words what is told about them.
 * addNpcEntry() prepares a row and stores the person's ID in it; the functions for highlight and
 * tick then find rows by position. The texts about treasures all rest on treasuresOf(), so the
 * warning before setting out agrees with what each person's description says.
 */
#include "ui/windows/pickers/npc_entries.h"

#include "assets/listing.h"
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "defs/enums/gong_kind.h"
#include "game/define/game_define.h"
#include "game/stage/stage.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"
#include "ui/bindings/UI_HeadProgressBar.h"
#include "ui/portraits/small_portrait.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "uikit/tweens.h"

namespace Tolvaran {

using UI::InGame::UI_Bnt_SelectNpcItem;

namespace {

// A cultivator fights with treasures, and nobody takes one by themselves.
bool needsTreasure(Npc& npc) { return npc.get_IsDisciple() && npc.get_GongKind() != g_emGongKind::Body; }

// Each name begins with a line break, so the result can follow a heading directly. An empty result
// means that none is carried.
Str treasuresOf(Npc& npc) {
  Str names;
  for (auto slot : Npc::get_AtkFabaoEquipTypes())
    if (ItemThing* treasure = npc.GetEquip(slot)) names += "\n" + treasure->GetName();
  return names;
}

}  // namespace

void sortDisciplesFirst(List<Ref<Npc>> npcs) {
  // Pairs compare by their first part, then the second: disciple 9 comes before outsider 4, and
  // null entries go to the end.
  auto rank = [](Npc* npc) { return npc ? std::pair(!npc->get_IsDisciple(), npc->ID) : std::pair(true, INT32_MAX); };
  if (!npcs.empty()) npcs.Sort([&](Npc* a, Npc* b) { return rank(a) < rank(b); });
}

// The row may have been used before, so highlight and mark are reset. The ID goes into the data,
// while the name takes the number of the candidate.
UI_Bnt_SelectNpcItem* addNpcEntry(UI::ListView* list, Npc* npc, int candidate) {
  auto entry = as<UI_Bnt_SelectNpcItem>(list->addItemFromPool());
  entry->m_HighLight->set_selectedIndex(0);
  entry->elsewhereMark()->set_visible(false);
  entry->set_title(npc->GetName());
  entry->set_data(npc->ID);
  entry->set_name(std::to_string(candidate));
  entry->m_Sex->set_selectedIndex(npc->get_Sex() != g_emNpcSex::Male);
  // Health is a fraction and the bar counts in percent: 0.8 becomes 80.
  entry->healthBar()->set_value(npc->get_HealthValue() * 100);
  entry->m_Nei->set_selectedIndex(npc->get_IsDisciple());
  showSmallPortrait(*entry, npc, *entry->face());
  // Empty for those without a stage, which also clears the text and tooltip of a reused row.
  const Str stage = npc->get_IsDisciple() && !npc->get_IsLingShou() ? levelText(*npc) : Str();
  entry->m_stage->set_text(stage);
  entry->set_tooltip(stage);
  return entry;
}

// A position that matches no row, such as -1, takes the highlight off all of them.
void highlightOnly(UI::ListView* list, int position) {
  for (int i = 0; i < list->get_childCount(); ++i)
    as<UI_Bnt_SelectNpcItem>(list->getChildAt(i))->m_HighLight->set_selectedIndex(i == position);
}

void bringTickTo(UI::ListView* list, int position, UI::Element* tickRow) {
  constexpr float Right = 6, Bottom = 1;  // below the name
  if (position < 0 || position >= list->get_childCount()) return;
  auto entry = list->getChildAt(position);
  const float x = entry->get_width() - tickRow->get_width() - Right;
  const float scrolledOut = entry->toObject({}, list).y;  // it waits at the list's edge
  // How far the tick must move to stay in view. In a list 300 high with rows of 60, a row whose
  // top is at -20 gives 20, and one at 280 gives -40. The rows must not be taller than the list,
  // or the bounds of the clamp would cross.
  const float inside = std::clamp(scrolledOut, 0.f, list->get_height() - entry->get_height()) - scrolledOut;
  const float y = entry->get_height() - tickRow->get_height() - Bottom;
  const Vec2 at = entry->toObject({x, y + inside}, tickRow->get_parent());
  tickRow->setPosition(std::round(at.x), std::round(at.y));
}

// A box not yet ticked bounces from 1.3 down to its own size to draw the eye; the pivot keeps it
// centred meanwhile.
void offerTick(UI::Button* box, bool taken) {
  box->set_selected(taken);
  if (taken) return;
  box->setPivot(0.5f, 0.5f);
  box->setScale(1.3f, 1.3f);
  UI::Tweens::scale(box, {1, 1}, 0.5f)->ease(Engine::Ease::OutBounce);
}

// Expects the box to have changed already. With `most` at 3 and three taken, a fourth tick is
// undone with a tip, and the lines below then record it as not taken. Unticking is not held up by
// the limit.
void takeTicked(UI::ListView* list, int position, UI::Button& box, std::set<int>& taken, int most) {
  if (box.get_selected() && int(taken.size()) >= most) {
    Stage::Get().ShowTip(TFMgr::Get("可选择的人数已达上限"));
    box.set_selected(false);
  }
  setMember(taken, position, box.get_selected());
  as<UI::Button>(list->getChildAt(position))->set_selected(box.get_selected());
}

// With 1 chosen of at least 3 it says that 2 are lacking; with enough it is empty.
Str howToTake(int count, int least) {
  return count < least ? Str(formatText(TFMgr::Get("还差{0}人：点一个人，再点“已选”带上他"), least - count)) : Str();
}

Str describeForChoice(Npc* npc) {
  Str sex = TFMgr::Get(npc->get_Sex() == g_emNpcSex::Male ? "男" : "女");
  // Cut rather than rounded: 17.9 is shown as 17, where the format alone would make it 18.
  float age = std::floor(npc->PropertyMgr->Age);  // as their own window tells it
  auto& practice = *npc->PropertyMgr->Practice;
  // The numbers in the braces choose the arguments, so their order here differs from that in the
  // text. A disciple without a practice gets this short form too.
  if (!npc->get_IsDisciple() || !practice.get_Gong())
    return formatText(TFMgr::Get("性别：{1}\n年龄：{0:N0}\n"), age, sex);
  return formatText(TFMgr::Get("所修功法：{0}({2})\n{1}\n性别：{5}\n年龄：{3:N0}\n道行：{4:N0}"),
                    practice.get_Gong()->DisplayName, levelText(*npc),
                    GameDefine::Element2Txt.get(practice.get_Gong()->ElementKind), age, practice.GetDaoHang(false),
                    sex);
}

// Health is told of everyone, spiritual energy and treasures only of those who fight with them.
Str readinessOf(Npc& npc) {
  Str text = formatText(TFMgr::Get("健康：{0:P0}"), npc.get_HealthValue());
  if (!needsTreasure(npc)) return text;
  text += "\n" + formatText(TFMgr::Get("灵气：{0:N0}/{1:N0}"), npc.get_LingV(), npc.get_MaxLing());
  const Str names = treasuresOf(npc);
  return text + "\n" +
         (names.empty() ? TFMgr::Get("[color=#990000]没有带法宝[/color]") : TFMgr::Get("带着的法宝：") + names);
}

Str treasuresCarried(Npc& npc) {
  // The smaller of what the person can handle and the slots there are: a property of 5 with three
  // slots gives 3.
  const int room = std::min(int(npc.GetProperty(Npc::NpcFightFabaoNum)), Npc::get_AtkFabaoEquipTypes().Count());
  const Str names = treasuresOf(npc);
  return formatText(TFMgr::Get("能带{0}件法宝"), room) + "\n" +
         (names.empty() ? TFMgr::Get("眼下一件也没带") : TFMgr::Get("带着的法宝：") + names);
}

// Reads the IDs that addNpcEntry() stored in the selected rows. IDs that lead to nobody are passed
// over, and the text is empty if no one lacks a treasure.
Str whoIsUnarmed(UI::ListView* list) {
  std::vector<Str> names;
  for (int id : selectedData(list))
    if (Npc* npc = Npc::byId(id); npc && needsTreasure(*npc) && treasuresOf(*npc).empty())
      names.push_back(npc->GetName());
  return names.empty() ? Str() : TFMgr::Get("没有带法宝：{0}", {Str(listNames(names))});
}

}  // namespace Tolvaran

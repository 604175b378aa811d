/*
 * Shows a disciple's body as a tree of parts, along with the weapons made of it and what their
 * levels need. Showing the window picks the person, then Jump2Part() picks a weapon and perhaps a
 * part. ShowSuperPart() rebuilds the tree and calls refresh(), which OnUpdate() repeats from time
 * to time to redraw the lists and the panel of whatever is chosen. The chosen person, weapon, part
 * and level are shared by nearly all of these methods. A null part means that the weapon's panel
 * is shown.
 */
#include "ui/windows/practice/wnd_body_practice.h"

#include "defs/enums/fight_camp.h"
#include "defs/enums/gong_kind.h"
#include "game/define/game_define.h"
#include "game/game_ult.h"
#include "npc/enums/npc_sex.h"
#include "npc/population/body_def.h"
#include "practice/enums/body_part_kind.h"
#include "practice/enums/body_practice_property.h"
#include "practice/enums/gong_stage_level.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "things/thing_mgr.h"
#include "ui/bindings/UI_BodyQuenchingTreeNode.h"
#include "ui/bindings/UI_Checkbox.h"
#include "ui/bindings/UI_GameSpeedBtns.h"
#include "ui/bindings/UI_ItemTextOnly_bodypractice.h"
#include "ui/bindings/UI_Item_SuperPartLevelText.h"
#include "ui/bindings/UI_NameLable1.h"
#include "ui/bindings/UI_NormalSlider.h"
#include "ui/bindings/UI_TreeTriangle.h"
#include "ui/bindings/UI_bnt_superpart.h"
#include "ui/framework/opened_with.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/hud/wnd_game_speed_btn.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/practice/disciple_heads.h"

namespace Tolvaran {

using namespace UI::InGame;
using PartKind = g_emBodyPartKind;
using Property = g_emBodyPractice_Property;

namespace {

// Stands among the weapons for the body as a whole. Chosen, it lists the parts of the whole body
// instead of those that a weapon names.
constexpr const char* WholeBody = "_SYS_CORE_";

// Climbs to the nearest virtual part, or to the last one whose parent has no definition. This is
// the part whose folder holds the given one.
NpcBodyPart* FindRoot(NpcBodyPart* part) {
  while (part->def && part->def->Kind != PartKind::Virtual && part->Parent && part->Parent->def) part = part->Parent;
  return part;
}

// Goes down depth first. A part that is skipped takes all below it along, whereas a virtual part
// is left out but its children are still visited.
void gatherParts(NpcBodyPart& from, std::vector<NpcBodyPart*>& parts) {
  for (auto& part : from.Child) {
    if (!part->def || part->def->CantPractice > 0 || part->def->Kind == PartKind::Meridian) continue;
    if (part->def->Name == "Genitals" && part->Owner->get_Sex() == g_emNpcSex::Female) continue;
    if (part->def->Kind != PartKind::Virtual) parts.push_back(part);
    gatherParts(*part, parts);
  }
}

// How a weapon's value is made up. Unless the weapon is cast, only a third of its penetration counts.
Str explain(SuperPart& weapon, Property property, Npc& npc, float factor) {
  auto own = weapon.GetExData(property);
  // With basev 10, b 20 and basep 0.5 the base is 10 + 20 * 1.5 = 40. A property without data of
  // its own counts as zero throughout.
  float extra = own ? own->addv : 0, base = own ? own->basev + own->b * (own->basep + 1) : 0;
  // Relies on the order of the enum: properties after CatchFabao get nothing from the person.
  if (property <= Property::CatchFabao) extra += npc.GetProperty("BodyPractice_SuperPartAddv_" + Arg(property).text());
  Str format = GameDefine::BPPropertyValueFormat.get(property);
  return tr("{0}\n基础值: {1}\n提升率：{2:P3}\n额外加值：{3}", TFMgr::Get(GameDefine::BPPropertyDesc.get(property)),
            formatText(format, factor * base), own ? own->addp : 0.f, formatText(format, factor * extra)) +
         (factor < 1 ? tr("\n[color=#990000](主动释放时灵气穿透会提高到3倍)[/color]") : Str(""));
}

}  // namespace

void Wnd_BodyPractice::OnInit() {
  SingletonWindowEx::OnInit();
  auto& info = *UIInfo;
  clickback = true;
  useFrame(this, info.m_frame);
  ConstructCommentUI(info.m_Btn_Comment, {CommentSecondaryUITypes::RefineBody});
  info.parts()->nodeRenderer = [this](UI::TreeNode* node, Component* cell) { RenderTreeNode(node, cell); };
  info.parts()->onClickItem().add([this](UI::Event* event) {
    auto node = UIInfo->parts()->nodeOf(clickedEntry<Element>(event));
    if (!node) return;
    // A click folds or unfolds a folder; just the leaves are parts to be shown.
    node->get_isFolder() ? node->set_expanded(!node->get_expanded()) : ShowPart(as<NpcBodyPart>(node->data.toObject()));
  });
  info.superParts()->onClickItem().add(
      [this](UI::Event* event) { ShowSuperPart(clickedEntry<Element>(event)->get_data().toText()); });
  info.levels()->onClickItem().add([this](UI::Event* event) {
    // Kept by place in the list, which is the level less one. It stays chosen until the weapon's
    // level changes or a weapon is picked.
    shownLevel_ = UIInfo->levels()->getChildIndex(clickedEntry<Element>(event));
    UpdateSuperPartInfo();
  });
  info.disciples()->onClickItem().add(
      [this](UI::Event* event) { ShowBody(as<Npc>(clickedEntry<Element>(event)->get_data().toObject())); });
  // Rebuilds the tree alone; the chosen weapon and part stay as they are.
  info.possibleBox()->onChanged().add([this] { UpdateBody(); });
  auto& speed = *info.speedPanel();
  Wnd_GameSpeedBtn::Register(speed.m_goStopBtn, speed.m_speedBtn, speed.m_speedBtnList, false);
  wireQuenching();
}

void Wnd_BodyPractice::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  auto [npc, weapon, part] = openedWith<Wnd_BodyPractice>(objs);
  // Without arguments the person shown before is kept. OnHide() clears it, so a closed window
  // can't be reopened that way: the next line hides it again.
  if (!objs.empty()) _npc = npc;
  if (!_npc || !_npc->get_Practice()->BodyPracticeData) return Hide();
  // Counts from an earlier showing are dropped, and the results that lie ready now are noted for
  // each part.
  resultsSeen_.Clear();
  for (auto& [part, results] : body().DidQueching) resultsSeen_[part] = results.Count();
  for (int i = 0; i < UIInfo->colours()->get_childCount(); ++i)
    as<UI::Button>(UIInfo->colours()->getChildAt(i))->set_selected(body().ColorCare(i * 3));
  RegistNpcList();
  auto& speed = *UIInfo->speedPanel();
  Wnd_GameSpeedBtn::ResetSpeed(speed.m_goStopBtn, speed.m_speedBtn, speed.m_speedBtnList);
  // If no weapon was asked for and a part is being worked on, the window opens there. Otherwise,
  // or if that work isn't found, it goes by the arguments.
  if (auto doing = objs.Count() < 2 && !body().DoingPart.empty() ? body().GetDoingQuenching(body().DoingPart) : nullptr)
    return Jump2Part(doing->from, doing->part);
  Jump2Part(weapon, part);
}

void Wnd_BodyPractice::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (!_npc || !refresh_.due()) return;
  // Checked each time, as the person may be gone or lose the practice while the window is open.
  if (!_npc->IsValid || !_npc->get_Practice()->BodyPracticeData) return Hide();
  offerFreshResult();
  refresh();
}

void Wnd_BodyPractice::OnHide() {
  SingletonWindowEx::OnHide();
  SelectMethod = _SelectItemKey = Str();
  SelectPart = nullptr;
  // With no person set, refresh() and OnUpdate() do nothing until the next showing.
  _npc = nullptr;
}

void Wnd_BodyPractice::refresh() {
  if (!_npc) return;  // not opened yet
  DiscipleHeads::refresh(*UIInfo->disciples(), _npc);
  // Draws the present cells again instead of rebuilding the tree, so folders stay open or shut as
  // they were.
  for (int i = 0; i < UIInfo->parts()->get_childCount(); ++i) {
    auto cell = as<Component>(UIInfo->parts()->getChildAt(i));
    RenderTreeNode(UIInfo->parts()->nodeOf(cell), cell);
  }
  ShowSuperPartList();
  UpdateDoingQuenchingList();
  // Page 0 is for a part and page 1 for a weapon; the next line fills the one that is seen.
  UIInfo->m_SelectPart->set_selectedIndex(!SelectPart);
  SelectPart ? updatePart() : UpdateSuperPartInfo();
}

void Wnd_BodyPractice::RegistNpcList() {
  DiscipleHeads::fill(*UIInfo->disciples(), g_emGongKind::Body, g_emFightCamp::Player);
}

// --- Weapons

void Wnd_BodyPractice::Jump2Part(const Str& super, const Str& part) {
  // Has to come first: it fills nodes_ for the weapon and clears the chosen part. A weapon that
  // the person lacks gives way to the whole body.
  ShowSuperPart(!super.empty() && body().SuperParts.ContainsKey(super) ? super : Str(WholeBody));
  if (part.empty()) return;
  // A part can be missing from the tree when closed ones are filtered out. It is shown all the
  // same, just without a marked node.
  if (UI::TreeNode* node = nodes_.get(part)) UIInfo->parts()->selectNode(node, true);
  ShowPart(_npc->get_BodyData()->GetPart(part));
}

void Wnd_BodyPractice::ShowSuperPartList() {
  UIInfo->superParts()->set_numItems(body().SuperParts.Count());
  int place = 0;
  for (auto& [name, weapon] : body().SuperParts) {
    auto& entry = *as<UI_bnt_superpart>(UIInfo->superParts()->getChildAt(place++));
    entry.set_title(weapon->DisName);
    entry.set_data(name);
    entry.set_selected(name == SelectSuperPart);
    entry.set_tooltip(body().GetSupetPartPropertyDesc(name, false));
    // Page 0 is for a weapon not yet made, 1 for one at work, 2 for one that is made but not
    // running.
    entry.m_Mode->set_selectedIndex(weapon->Level < 1 ? 0 : weapon->get_IsRuning() ? 1 : 2);
    entry.m_level->set_text(weapon->Level < 1 ? Str("") : GameUlt::Num2BigString(weapon->Level));
  }
}

void Wnd_BodyPractice::ShowSuperPart(const Str& name) {
  SelectSuperPart = name;
  // Otherwise refresh() would go on showing the part instead of the weapon.
  SelectPart = nullptr;
  // Levels count from 1 and the list from 0, so a weapon at level 3 points to the fourth entry,
  // the next to be reached.
  shownLevel_ = body().GetSuperPartData(name)->Level;
  UpdateBody();
  refresh();
}

void Wnd_BodyPractice::UpdateSuperPartInfo() {
  auto& info = *UIInfo;
  auto& weapon = *body().GetSuperPartData(SelectSuperPart);
  auto& def = *PracticeMgr::Instance->GetBPSuperPartDef(SelectSuperPart);
  info.superPartTitle()->set_title(
      weapon.Level < 1 ? tr("{0}(未修成)", def.displayName())
                       : Str(formatText("{0}({1})", def.displayName(), GameUlt::Num2BigString(weapon.Level))));
  info.wholenessBar()->set_value(weapon.Integrity * 100);
  info.damagedNote()->set_visible(weapon.Level > 0 && !weapon.get_IsRuning());
  // The whole body is left out, and so is a weapon not yet made.
  info.unequippedNote()->set_visible(SelectSuperPart != WholeBody && weapon.Level > 0 && !int(weapon.EKind));

  // Compared with the level of the last call, so that a choice made by clicking survives the
  // regular refreshes. When level 2 becomes 3, the view moves on to entry 3.
  if (std::exchange(level_, weapon.Level) != weapon.Level) shownLevel_ = weapon.Level;  // on to the next
  // At the highest of 9 levels the next would be entry 9, which is held to 8. The outer max turns
  // the -1 of an empty list into 0.
  shownLevel_ = std::max(std::min(shownLevel_, def.Levels.Count() - 1), 0);
  info.levels()->set_numItems(def.Levels.Count());
  for (int i = 0; i < def.Levels.Count(); ++i) {
    auto& entry = *as<UI_Item_SuperPartLevelText>(info.levels()->getChildAt(i));
    entry.set_title(GameUlt::Num2BigString(i + 1));
    entry.set_tooltip(withoutLastBreak(def.Levels[i]->Title + "\n" + def.Levels[i]->Desc));
    entry.set_selected(i == shownLevel_);
    entry.m_Mode->set_selectedIndex(i < weapon.Level);
  }
  showNeeded(def);

  // Entries stand for the properties from 1 up to ResistanceTu, hence i + 1 below; the value 0 has
  // no entry.
  info.properties()->set_numItems(int(Property::ResistanceTu));
  for (int i = 0; i < info.properties()->get_childCount(); ++i) {
    auto property = Property(i + 1);
    float factor = property == Property::ArmorPenetration ? 1 / 3.f : 1;
    auto entry = info.properties()->getChildAt(i);
    entry->set_text(
        formatText(TFMgr::Get(GameDefine::BPPropertyName.get(property)), factor * weapon.GetValue(property, _npc)));
    // Resistances get no tip, and entries are reused, so the old one is cleared.
    entry->set_tooltip(property < Property::ResistanceJin ? onDark(explain(weapon, property, *_npc, factor)) : Str());
  }
}

// The qualities that the chosen level needs, below their parts of the body. The tip of each says what it does.
void Wnd_BodyPractice::showNeeded(const BPSuperPartDef& weapon) {
  // The values are the pages of an entry, so their order must fit the layout.
  enum Mode { PartLacks, Part, Lacking, Reached };
  struct Row {
    Str text, tip;
    Mode mode;
  };
  std::vector<Row> rows;
  for (auto& part : weapon.Parts) {
    // Where this part's heading will stand if it gets one. An index stays good while the rows
    // grow; a reference might not.
    const size_t head = rows.size();
    for (auto& label : part->Labels) {
      auto& levels = label->levels();
      // A quality with fewer levels listed than the chosen one needs nothing there and is passed
      // over.
      const int need = shownLevel_ < int(levels.size()) ? levels[shownLevel_] : 0;
      if (need < 1 || !PracticeMgr::Instance->GetBodyQuenchingLabelDef(label->Name)) continue;
      // The heading waits for the first quality that is needed, so a part without one leaves no
      // empty heading.
      if (rows.size() == head) {
        Str name = formatText("[{0}]", BodyViews::partName(*_npc, part->Name));
        rows.push_back({name, name, Part});
      }
      auto& quality = BodyViews::labelDef(label->Name);
      const int has = body().GetPartLabelLevel(part->Name, label->Name);
      rows.push_back({formatText("{0}({1}/{2})", quality.DisplayName, has, need),
                      GameUlt::RemoveHtmlAndUBBTag(quality.Desc), has < need ? Lacking : Reached});
      // One quality short is enough to mark the whole part as lacking.
      if (has < need) rows[head].mode = PartLacks;
    }
  }
  auto& list = *UIInfo->superPartText();
  list.set_numItems(int(rows.size()));
  for (int i = 0; i < int(rows.size()); ++i) {
    auto& entry = *as<UI_ItemTextOnly_bodypractice>(list.getChildAt(i));
    entry.set_text(rows[i].text);
    entry.set_tooltip(rows[i].tip);
    entry.m_Mode->set_selectedIndex(rows[i].mode);
  }
}

// --- Parts

g_emGongStageLevel Wnd_BodyPractice::stageFor(NpcBodyPart* part) {
  // Flesh opens first, then bone, then organs. Kinds not named here ask for no stage.
  switch (part->def->Kind) {
    case PartKind::Flesh: return g_emGongStageLevel::Qi;
    case PartKind::Bone: return g_emGongStageLevel::Dan1;
    case PartKind::Organ: return g_emGongStageLevel::Dan2;
    default: return g_emGongStageLevel::None;
  }
}

// Used both to filter the tree and to mark closed parts in it, so the two can't disagree.
bool Wnd_BodyPractice::isOpenTo(NpcBodyPart* part) const {
  return _npc->get_Practice()->get_GongStateLevel() >= stageFor(part);
}

void Wnd_BodyPractice::UpdateBody() {
  std::vector<NpcBodyPart*> parts;
  if (SelectSuperPart == WholeBody)
    gatherParts(*_npc->get_BodyData()->BodyRoot, parts);
  else
    for (auto& needed : PracticeMgr::Instance->GetBPSuperPartDef(SelectSuperPart)->Parts)
      if (auto part = _npc->get_BodyData()->GetPart(needed->Name)) parts.push_back(part);
  auto& tree = *UIInfo->parts();
  tree.get_rootNode()->removeChildren();
  // Begun anew together with the tree; the old nodes were just taken out of it, and Jump2Part()
  // must not find them.
  nodes_ = Dict<Str, Ref<UI::TreeNode>>::make();
  std::map<NpcBodyPart*, UI::TreeNode*> folders;
  auto add = [](UI::TreeNode& parent, NpcBodyPart* part, bool folder) {
    auto node = new UI::TreeNode(folder);
    node->data = part;
    parent.addChild(node);
    return node;
  };
  for (auto part : parts) {
    if (UIInfo->possibleBox()->get_selected() && !isOpenTo(part)) continue;
    // The lookup makes an empty entry at first, and the folder is created with the first part that
    // passes the filter. A root whose parts are all closed gets none.
    auto& folder = folders[FindRoot(part)];
    if (!folder) folder = add(*tree.get_rootNode(), FindRoot(part), true);
    nodes_[part->def->Name] = add(*folder, part, false);
  }
  // The parts of a weapon are unfolded at once, while the tree of the whole body starts with its
  // folders as they come.
  if (SelectSuperPart != WholeBody) tree.expandAll();
}

void Wnd_BodyPractice::RenderTreeNode(UI::TreeNode* node, Component* element) {
  // Pages of the cell, in the order of the layout.
  enum { Whole, Lost, Locked, Damaged };
  auto& cell = *as<UI_BodyQuenchingTreeNode>(element);
  auto part = as<NpcBodyPart>(node->data.toObject());
  auto& def = *part->def;
  bool folder = node->get_isFolder(), lost = part->Integrity <= 0, news = false;
  // A folder shows news if a part with results has it as its root, so that news is seen even while
  // it is folded.
  for (auto& [name, results] : body().DidQueching)
    if (auto tempered = _npc->get_BodyData()->GetPart(name)) news |= part == (folder ? FindRoot(tempered) : tempered);
  // Leaves the click to the cell, which the tree's handler looks up.
  cell.m_Button1->set_touchable(false);
  cell.set_selected(!folder && part == SelectPart);
  cell.set_title(folder ? def.DisplayName
                        : tr("{0}({1}级){2}", def.DisplayName, body().GetPartQuenchingCount(def.Name),
                             lost ? tr(" [失去]") : Str("")));
  cell.set_tooltip(folder ? Str()
                          : tr("{0}({1})\n完整度：{2:P2}", def.DisplayName,
                               TFMgr::Get(GameDefine::BodyPartTxt.get(def.Kind)), part->Integrity));
  // The first that holds wins: a part not yet open shows as locked even if it is lost. Folders are
  // never locked or damaged, but can be lost.
  cell.m_Lost->set_selectedIndex(!folder && !isOpenTo(part)       ? Locked
                                 : lost                           ? Lost
                                 : !folder && part->Integrity < 1 ? Damaged
                                                                  : Whole);
  // Covers what is missing: at an integrity of 0.75 a quarter is filled.
  cell.missingShare()->set_fillAmount(1 - part->Integrity);
  cell.m_Doing->set_selectedIndex(news ? 2 : 0);
  cell.m_Kind->set_selectedIndex(int(def.Kind));
}

}  // namespace Tolvaran

#include "ui/windows/practice/wnd_body_practice.inc"

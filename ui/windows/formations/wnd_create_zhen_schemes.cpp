// Schemes in the editor: each shape has three places for them.
#include "npc/npc.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/formations/zhen_shape_description.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_ZhenInfo.h"
#include "ui/bindings/UI_ZhenSchemePoint.h"
#include "ui/bindings/UI_xruiButton.h"
#include "ui/framework/misc.h"
#include "ui/windows/formations/node_texts.h"
#include "ui/windows/formations/wnd_accident_zhen.h"
#include "ui/windows/formations/wnd_create_zhen.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/pickers/picking.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

// The lookup is done only for display. The stored name stays as it is, so saveScheme can compare
// it with Unnamed.
static Str nameOf(const ZhenScheme& scheme) { return TFMgr::Get(scheme.name); }

static Str schemeTip(const ZhenScheme* scheme) {
  if (!scheme) return tr("[点击配置阵法]");
  // With fewer than two ids nobody is looked up, and both headings get the text for nobody.
  if (scheme->npcids.Count() < 2) return tr("{0}\n阵枢：\n　无\n阵眼:\n　无\n[点击编辑配置]", nameOf(*scheme));
  auto lines = List<Str>::make();
  auto addPeople = [&](const Str& heading, int first, int end) {
    lines.Add(heading);
    const int before = lines.Count();
    // Ids that find nobody are skipped. If no line has followed the heading by the end, the text
    // for nobody is added, so a heading never stands alone.
    for (int i = first; i < end; ++i)
      if (auto npc = Npc::byId(scheme->npcids[i])) lines.Add("　" + npc->GetName());
    if (lines.Count() == before) lines.Add(tr("　无"));
  };
  lines.Add(nameOf(*scheme));
  addPeople(tr("阵枢："), 0, 1);
  addPeople(tr("阵眼："), 1, scheme->npcids.Count());
  lines.Add(tr("[点击编辑配置]"));
  return joinLines(lines);
}

void Wnd_CreateZhen::bindSchemes() {
  auto& ui = *UIInfo;
  explainValues(ui.m_propdesc->m_title, [this] { return selectZhenV.get(); });
  ui.m_editzhanname->onClick().add(this, &Wnd_CreateZhen::renameScheme);
  ui.m_shapetoscheme->onClick().add(this, &Wnd_CreateZhen::Shape2Scheme);
  ui.m_schemetoshape->onClick().add([this] { afterAskingToSave([this] { SelectShapeID(nShapeID); }); });
  ui.schemes()->onClickItem().add([this](UI::Event* event) {
    const int slot = UIInfo->schemes()->getChildIndex(clickedEntry<Element>(event));
    // The shape's ID is taken at the click, because picked_ may be another shape once the question
    // about saving is answered.
    afterAskingToSave([this, shape = picked_->ID, slot] { openSchemeSlot(shape, slot); });
  });
  ui.schemeFrame()->closeButton()->onClick().add([this] { UIInfo->m_s2scheme->set_selectedIndex(0); });
  int slot = 0;
  for (auto button : {ui.m_scheme1, ui.m_scheme2, ui.m_scheme3})
    button->onClick().add([this, slot = slot++] { openSchemeSlot(nShapeID, slot); });
}

// The oldest first
std::vector<ZhenScheme*> Wnd_CreateZhen::schemesOf(int shapeId) {
  std::vector<ZhenScheme*> schemes;
  for (auto& [id, scheme] : ZhenMgr::Instance->m_mapZhenScheme)
    if (scheme->nShapeID == shapeId) schemes.push_back(scheme);
  // The position in this order is the slot number. showSchemeSlots, Shape2Scheme and
  // openSchemeSlot all count by it, so a change here must suit all three.
  std::ranges::sort(schemes, {}, &ZhenScheme::ID);
  return schemes;
}

// --- Choosing one

void Wnd_CreateZhen::showSchemeSlots(ZhenShape& shape) {
  auto schemes = schemesOf(shape.ID);
  // Pads the local copy with nulls for unused slots, or cuts it: one scheme gives that scheme and
  // then nulls up to SchemesPerShape.
  schemes.resize(SchemesPerShape);
  for (int i = 0; i < SchemesPerShape; ++i) {
    auto& slot = *Misc::GetOrAddChild<UI::InGame::UI_ZhenInfo>(UIInfo->schemes(), i);
    slot.set_name(std::to_string(i));  // for lessons
    slot.schemeName()->set_text(schemes[i] ? nameOf(*schemes[i]) : tr(ZhenScheme::Unnamed));
    slot.usedMark()->m_state->set_selectedIndex(schemes[i] != nullptr);
    slot.set_tooltip(schemeTip(schemes[i]));
  }
}

void Wnd_CreateZhen::Shape2Scheme() {
  auto& ui = *UIInfo;
  // The three slot buttons open a scheme without asking to save, so unsaved changes have to be
  // refused before they are shown.
  if (draft_.changed()) return Prompt::tell(tr("当前阵图仍未保存，无法配置布局"));
  if (!nShapeID) return Prompt::tell(tr("当前阵图无内容，无法配置布局"));
  auto schemes = schemesOf(nShapeID);
  schemes.resize(SchemesPerShape);
  auto scheme = schemes.begin();
  for (auto button : {ui.m_scheme1, ui.m_scheme2, ui.m_scheme3}) {
    button->set_title(*scheme ? nameOf(**scheme) : tr("未使用配置"));
    ++scheme;
  }
  HideNodeInfo();
  ui.m_s2scheme->set_selectedIndex(1);
}

void Wnd_CreateZhen::openSchemeSlot(int shapeId, int slot) {
  const auto schemes = schemesOf(shapeId);
  UIInfo->m_s2scheme->set_selectedIndex(0);
  // A slot past the last scheme creates a new one. With one scheme, slot 0 opens it, while slots 1
  // and 2 each lead to a single new scheme, whose later place follows from its ID.
  SelectZhenScheme(slot < int(schemes.size()) ? schemes[slot]->ID : ZhenMgr::Instance->CreateZhenScheme(shapeId)->ID);
}

void Wnd_CreateZhen::SelectZhenScheme(int id) {
  constexpr int SchemePanel = 2;
  ZhenScheme* scheme = ZhenMgr::Instance->GetZhenScheme(id);
  // Returns before anything is changed, so an unknown id leaves the editor with what it had.
  if (!scheme) return Prompt::tell(tr("ui状态异常，请关闭ui再次打开"));
  // Must come before the switch: stopOffering does nothing in a scheme, and the list offered for a
  // shape would stay.
  stopOffering();
  nZhenSchemeID = id;
  nShapeID = scheme->nShapeID;
  UIInfo->m_extra->set_selectedIndex(SchemePanel);
  UIInfo->m_zhenname->set_text(nameOf(*scheme));
  load(scheme->npcids);
}

// --- Keeping and using it

void Wnd_CreateZhen::saveScheme(const Action<>& then) {
  ZhenScheme* scheme = ZhenMgr::Instance->GetZhenScheme(nZhenSchemeID);
  if (!scheme) return;
  draft_.save(*scheme);
  RecalcZhenSchemeValue();
  // A scheme that still has the default name is asked for one. The next step doesn't wait for the
  // answer, and may already open something else.
  if (scheme->name == ZhenScheme::Unnamed) renameScheme();
  if (then) then();
}

// The name is the scheme's, whatever the editor shows by the time it is given.
void Wnd_CreateZhen::renameScheme() {
  Ref<ZhenScheme> scheme = ZhenMgr::Instance->GetZhenScheme(nZhenSchemeID);
  if (!scheme) return;
  // The captured Ref keeps the scheme alive until the name is given. The title changes only if the
  // editor still shows that scheme.
  askName(tr("修改名称"), nameOf(*scheme), [this, scheme](const Str& name) {
    scheme->name = name;
    if (scheme->ID == nZhenSchemeID) UIInfo->m_zhenname->set_text(name);
    Misc::ShowMsg(tr("你保存了一个阵法配置，现在你可以通过阵枢角色身上的结阵按钮来进行结阵。"), false);
  });
}

// The stored scheme is deployed, without what wasn't saved. The list would lie in front of its preview.
void Wnd_CreateZhen::deploy() {
  ZhenShape* shape = openShape();
  if (!shape || shape->nodes.empty()) return Prompt::tell(tr("无效阵图，无法布阵"));
  if (!shape->Legal) return Prompt::tell(tr("残缺阵图，无法布阵"));
  Ref<ZhenScheme> scheme = ZhenMgr::Instance->GetZhenScheme(nZhenSchemeID);
  if (Wnd_AccidentZhen::MakeAccidentZhen(scheme)) return Hide();
  // The first id is the core's person. Without a scheme or any ids, whyNotBy is asked about
  // nobody, and the reason it gives, if any, goes on a second line.
  const bool isSet = scheme && !scheme->npcids.empty();
  const Str reason = Wnd_AccidentZhen::whyNotBy(isSet ? Npc::byId(scheme->npcids[0]) : nullptr);
  Prompt::tell(tr("阵枢需要一个满足条件的角色主持才可以布阵") + (reason.empty() ? reason : "\n" + reason));
}

}  // namespace Tolvaran

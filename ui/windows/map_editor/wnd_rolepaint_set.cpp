/*
 * Edits the looks of an Npc directly, not on a copy. OnInit ties sliders to parts of the face and
 * boxes to hair, beard and body. OnShowUpdate keeps the present looks in before_ and then fills
 * the controls. The handlers write to npc_, and changed() triggers UpdateNpcView. Saving merely
 * hides the window, while Cancel() first puts before_ back.
 */
#include "ui/windows/map_editor/wnd_rolepaint_set.h"

#include "core/text/convert.h"
#include "game/enums/event.h"
#include "game/event_mgr.h"
#include "npc/enums/npc_body_type.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_ReincarnationPropertyPanelComboBox.h"
#include "ui/bindings/UI_StoriesSkillSliderH.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WndBnt2.h"
#include "ui/framework/opened_with.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/menu/face_parts.h"
#include "ui/windows/panels/texts.h"
#include "uikit/group.h"

namespace Tolvaran {

namespace {

// All that is kept as a number
std::vector<int Npc::*> numbersOfLooks() {
  // before_.ids is filled and read back by position in this list, so the order must be the same
  // both times. Parts added to FacePart::all() are covered by themselves.
  std::vector<int Npc::*> ids{&Npc::HairID, &Npc::HuziID};
  for (auto& part : FacePart::all()) ids.push_back(part.ofNpc);
  return ids;
}

// An Npc without AnimalHumanFrom, or with a human body type there, is no beast.
bool looksLikeBeast(Npc& npc) { return npc.AnimalHumanFrom && npc.AnimalHumanFrom->bodyType != AToHFrom::Human; }

// Both ends are included: 1 and 3 give "1", "2", "3".
List<Str> numbers(int first, int last) {
  auto texts = List<Str>::make();
  for (int i = first; i <= last; ++i) texts.Add(std::to_string(i));
  return texts;
}

}  // namespace

void Wnd_RolepaintSet::OnInit() {
  SingletonWindowEx::OnInit();
  set_modal(true);
  auto& ui = *UIInfo;
  portrait_ = make<NpcRolepaintUI>(ui.portrait().get());
  auto& face = FacePart::all();
  // Controls and parts are matched by position, so this order must follow that of FacePart::all().
  parts_ = {
      {ui.m_Eyebrows, ui.m_ebleveltxt, ui.eyebrowRow(), &face[0]}, {ui.m_Eyes, ui.m_eleveltxt, ui.eyeRow(), &face[1]},
      {ui.m_LEyes, ui.m_leleveltxt, ui.eyelidRow(), &face[2]},     {ui.m_Nose, ui.m_bzleveltxt, ui.noseRow(), &face[3]},
      {ui.m_Mouth, ui.m_zbleveltxt, ui.mouthRow(), &face[4]},      {ui.m_Ear, ui.m_edleveltxt, ui.earRow(), &face[5]},
      {ui.m_Yinji, ui.m_yjleveltxt, ui.markRow(), &face[6]},       {ui.m_Bahen, ui.m_bhleveltxt, nullptr, &face[7]},
      {ui.m_Shipin, ui.m_spleveltxt, ui.jewelleryRow(), &face[8]}};
  // The handlers hold references to elements of parts_, so the vector must not grow or be refilled
  // afterwards.
  for (auto& part : parts_) part.slider->onChanged().add([this, &part] { take(part); });

  auto stores = [this](UI::ComboBox* box, const std::function<void(int)>& store) {
    box->onChanged().add([this, box, store] {
      // The value of a box is the id as text; one that cannot be read is stored as 0.
      store(int(parseInteger(box->get_value()).value_or(0)));
      changed();
    });
  };
  stores(ui.m_Hair, [this](int id) { npc_->HairID = id; });
  stores(ui.m_Beard, [this](int id) { npc_->HuziID = id; });
  stores(ui.m_Body, [this](int id) { npc_->BodyType = g_emNpcBodyType(id); });
  ui.m_Body->set_items({tr("正常"), tr("壮"), tr("胖")});
  ui.m_Body->set_values(numbers(1, 3));
  // Takes effect when the field loses the focus, not with each letter.
  ui.fixedPortrait()->m_title->onFocusOut().add(
      [this] { npc_->SetFixedRolepaint(UIInfo->fixedPortrait()->get_text()); });
  ui.saveButton()->onClick().set([this] { Hide(); });
  ui.cancelButton()->onClick().set([this] { Cancel(); });
  ui.m_frame->closeButton()->onClick().set([this] { Cancel(); });
  CenterOn(Root::instance(), true);
}

void Wnd_RolepaintSet::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  npc_ = openedWith<Wnd_RolepaintSet>(objs);
  // Kept before anything is shown, because show() and showHair() may already alter ears, hair and
  // beard, and Cancel() must undo that too.
  before_ = {{}, npc_->BodyType, npc_->Rolepaint};
  for (auto id : numbersOfLooks()) before_.ids.push_back(npc_.get()->*id);
  for (auto& part : parts_) {
    show(part);
    if (part.row) part.row->set_visible(!looksLikeBeast(*npc_));
  }
  showHair();
  UIInfo->fixedPortrait()->set_text(npc_->Rolepaint);
  UIInfo->m_Body->set_value(std::to_string(int(npc_->BodyType)));
  // Comes last, so the portrait gets the Npc after those adjustments.
  portrait_->SetNpc(npc_);
}

void Wnd_RolepaintSet::changed() { EventMgr::Instance->EventTrigger(g_emEvent::UpdateNpcView, npc_); }

// A picture that is no longer offered stays, but for ears.
void Wnd_RolepaintSet::show(const Part& part) {
  auto& ids = part.face->idsFor(npc_->get_Sex());
  int& id = npc_.get()->*part.face->ofNpc;
  auto place = std::ranges::find(ids, id);
  // Ears that are not on offer become the first on the list, which therefore must not be empty.
  // For other parts the slider stands at 0 while the Npc keeps its id.
  if (place == ids.end() && part.face->ofNpc == &Npc::EarID) {
    id = ids[0];
    changed();
  }
  int index = place == ids.end() ? 0 : int(place - ids.begin());
  part.slider->set_enabled(ids.size() > 1);
  // Five pictures give a maximum of 4. A single one gives 1 rather than 0, so the range is not
  // empty, and the slider is disabled.
  part.slider->set_max(float(std::max<size_t>(ids.size(), 2) - 1));
  part.slider->set_value(float(index));
  part.level->set_text(std::to_string(index));
}

void Wnd_RolepaintSet::take(const Part& part) {
  auto& ids = part.face->idsFor(npc_->get_Sex());
  // Rounds to the nearest picture: 2.6 takes number 3. An index past the list, as 1 with a single
  // picture, is dropped.
  size_t index = size_t(std::nearbyint(part.slider->get_value()));
  if (index >= ids.size()) return;
  part.level->set_text(std::to_string(index));
  // The event goes out only if the id is a new one, so moving the slider within one step triggers
  // nothing.
  if (std::exchange(npc_.get()->*part.face->ofNpc, ids[index]) != ids[index]) changed();
}

void Wnd_RolepaintSet::showHair() {
  constexpr float BeardAge = 30;
  constexpr int OfBeasts = 6, OfMen = 11, OfOthers = 6, Beards = 6;
  bool man = npc_->get_Sex() == g_emNpcSex::Male, beast = looksLikeBeast(*npc_);
  // Only for those who are neither male nor beast: an id of 9 becomes 6.
  if (!man && !beast) npc_->HairID = std::min(npc_->HairID, OfOthers);
  auto& hair = *UIInfo->m_Hair;
  // The numbers of beasts begin at 0, the others at 1.
  hair.set_items(beast ? numbers(0, OfBeasts) : numbers(1, man ? OfMen : OfOthers));
  hair.set_values(hair.get_items());
  hair.set_value(std::to_string(npc_->HairID));
  bool grown = man && npc_->get_Age() >= BeardAge;
  // Anyone not male or under 30 loses the beard, and the box offers just 0 and is disabled.
  if (!grown) npc_->HuziID = 0;
  auto& beard = *UIInfo->m_Beard;
  beard.set_items(numbers(0, grown ? Beards : 0));
  beard.set_values(beard.get_items());
  beard.set_value(std::to_string(npc_->HuziID));
  beard.set_enabled(grown);
}

void Wnd_RolepaintSet::Cancel() {
  size_t next = 0;
  for (auto id : numbersOfLooks()) npc_.get()->*id = before_.ids[next++];
  npc_->BodyType = before_.body;
  npc_->Rolepaint = before_.fixed;
  // Sent once, after all values are back.
  changed();
  Hide();
}

}  // namespace Tolvaran

#include "ui/windows/map_editor/wnd_rolepaint_set.inc"

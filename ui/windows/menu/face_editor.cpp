/*
 * Lets the player change a person's face with one slider per part. Opening remembers the current
 * picture ids, and each slider move writes straight into the person and redraws the portrait.
 * Every way out runs through close, which puts the remembered ids back; Save therefore overwrites
 * them first.
 */
#include "ui/windows/menu/face_editor.h"

#include "core/text/format.h"
#include "npc/population/race_def.h"
#include "ui/bindings/UI_NpcRolepaint.h"
#include "ui/bindings/UI_ScrollFaceSliders.h"
#include "ui/bindings/UI_SliderHCompont_Bar.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/framework/slider_h_common.h"
#include "ui/portraits/npc_rolepaint_mgr.h"

namespace Tolvaran {

FaceEditor::FaceEditor(UI::InGame::UI_RoleGraphPanel* panel, const Action<>& changed)
    : panel_(panel), portrait_(make<NpcRolepaintUI>(panel->portrait().get())), changed_(changed) {
  auto& sliders = *panel->sliders();
  // Paired by index with FacePart::all(), so both orders must stay the same.
  UI::InGame::UI_SliderHComponet* inOrder[] = {sliders.m_Eyebrows, sliders.m_Eyes,  sliders.m_LEyes,
                                               sliders.m_Nose,     sliders.m_Mouth, sliders.m_Ear,
                                               sliders.m_Yinji,    sliders.m_Bahen, sliders.m_Shipin};
  for (size_t i = 0; i < std::size(inOrder); ++i) parts_.push_back({inOrder[i], &FacePart::all()[i]});
  for (auto& part : parts_) {
    Wnd_SliderHCommon::Init(part.slider, UI::ProgressTitle::None, true, 1, {}, true);
    // The handler holds a reference into parts_, so the vector must not grow or be reordered after
    // this loop.
    part.slider->bar()->onChanged().add([this, &part] { take(part); });
  }
  panel->okButton()->onClick().add(this, &FaceEditor::Save);
  panel->resetButton()->onClick().add(this, &FaceEditor::Reset);
  panel->closeButton()->onClick().add(this, &FaceEditor::close);
  panel->set_visible(false);
}

void FaceEditor::open(Npc* npc) {
  npc_ = npc;
  const bool isHuman = NpcRolepaintMgr::get_Instance()->GetNpcRolepaintData(npc)->get_IsHumanFace();
  for (auto& part : parts_) {
    int& id = npc->*part.face->ofNpc;
    auto& ids = part.face->idsFor(npc->get_Sex());
    // An id that is not offered becomes the first one before it is remembered, so cancelling does
    // not bring it back. An empty list leaves the id alone.
    if (!ids.empty() && std::ranges::find(ids, id) == ids.end()) id = ids.front();
    part.saved = id;
    part.isSeen = isHuman || part.face->ofNpc == &Npc::YinjiID || part.face->ofNpc == &Npc::BahenID;
  }
  panel_->sliders()->m_race->set_selectedIndex(npc->get_Race()->Name != "Human");
  panel_->set_visible(true);
  // Nothing to take back yet; this fills the sliders and the portrait.
  Reset();
}

void FaceEditor::show(const Part& part) {
  auto& ids = part.face->idsFor(npc_->get_Sex());
  int count = int(ids.size()), place = int(std::ranges::find(ids, npc_.get()->*part.face->ofNpc) - ids.begin());
  // The slider holds a position in the list, not an id: with ids 1, 2, 3, 5, 6, id 5 is at
  // position 3 and reads 4/5. An unknown id shows as the first, an empty list as 0/0.
  if (place == count) place = 0;
  const bool chosen = part.isSeen && count > 1;
  part.slider->set_enabled(chosen);
  if (part.face->ofNpc == &Npc::ShipinID) panel_->sliders()->ornamentCaption()->set_greyed(!chosen);
  part.slider->bar()->set_max(float(std::max(count - 1, 1)));
  part.slider->bar()->set_value(float(place));
  part.slider->m_title->set_text(formatText("{0}/{1}", std::min(place + 1, count), count));
}

void FaceEditor::take(const Part& part) {
  auto place = size_t(std::nearbyint(part.slider->bar()->get_value()));
  // The bar's maximum is at least 1, so with one id or none its position can lie past the list.
  if (place >= part.face->idsFor(npc_->get_Sex()).size()) return;
  npc_.get()->*part.face->ofNpc = part.face->idsFor(npc_->get_Sex())[place];
  show(part);
  portrait_->SetNpc(npc_);
}

void FaceEditor::Reset() {
  for (auto& part : parts_) {
    npc_.get()->*part.face->ofNpc = part.saved;
    show(part);
  }
  portrait_->SetNpc(npc_);
}

void FaceEditor::Save() {
  for (auto& part : parts_) part.saved = npc_.get()->*part.face->ofNpc;
  close();
}

void FaceEditor::close() {
  // A second close does nothing, as Reset needs a person.
  if (!npc_) return;
  Reset();
  portrait_->UIHide();
  panel_->set_visible(false);
  npc_ = nullptr;
  // Called last, when the person has been restored or saved and let go.
  changed_();
}

}  // namespace Tolvaran

#include "ui/windows/menu/face_editor.inc"

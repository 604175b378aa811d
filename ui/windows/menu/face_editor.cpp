#include "ui/windows/menu/face_editor.h"

#include "core/text/format.h"
#include "npc/enums/npc_sex.h"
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
    : panel_(panel), portrait_(make<NpcRolepaintUI>(panel->m_n281.get())), changed_(changed) {
  auto& sliders = *panel->m_n289;
  std::vector<int> six{1, 2, 3, 4, 5, 6}, seven{1, 2, 3, 4, 5, 6, 7}, eyes{1, 2, 3, 4, 5, 6, 7, 8, 10},
      marks{0, 1, 2, 3, 4, 5};
  parts_ = {{sliders.m_Eyebrows, &Npc::EyebrowsID, six, seven},
            {sliders.m_Eyes, &Npc::REyesID, seven, eyes},
            {sliders.m_LEyes, &Npc::LEyesID, seven, eyes},
            {sliders.m_Nose, &Npc::NoseID, {1, 2, 3, 4}, {1, 2, 3, 5, 6}},
            {sliders.m_Mouth, &Npc::MouthID, six, six},
            {sliders.m_Ear, &Npc::EarID, {1, 3}, {1, 2}},
            {sliders.m_Yinji, &Npc::YinjiID, marks, marks},
            {sliders.m_Bahen, &Npc::BahenID, marks, marks},
            {sliders.m_Shipin, &Npc::ShipinID, {}, {0, 1, 2, 3, 4}}};
  for (auto& part : parts_) {
    Wnd_SliderHCommon::Init(part.slider, UI::ProgressTitle::None, true, 1, {}, true);
    part.slider->m_n14->onChanged().add([this, &part] { take(part); });
  }
  panel->m_n282->onClick().add(this, &FaceEditor::Save);
  panel->m_n283->onClick().add(this, &FaceEditor::Reset);
  panel->m_n285->onClick().add(this, &FaceEditor::close);
  panel->set_visible(false);
}

const std::vector<int>& FaceEditor::idsOf(const Part& part) const {
  return npc_->get_Sex() == g_emNpcSex::Male ? part.ofMen : part.ofOthers;
}

void FaceEditor::open(Npc* npc) {
  npc_ = npc;
  for (auto& part : parts_) part.saved = npc->*part.id;
  panel_->m_n289->m_race->set_selectedIndex(npc->get_Race()->Name != "Human");
  panel_->set_visible(true);
  Reset();
}

void FaceEditor::show(const Part& part) {
  auto& ids = idsOf(part);
  int count = int(ids.size()), place = int(std::ranges::find(ids, npc_.get()->*part.id) - ids.begin());
  if (place == count) place = 0;
  part.slider->set_enabled(count > 1);
  part.slider->m_n14->set_max(float(std::max(count - 1, 1)));
  part.slider->m_n14->set_value(float(place));
  part.slider->m_title->set_text(formatText("{0}/{1}", std::min(place + 1, count), count));
}

void FaceEditor::take(const Part& part) {
  auto place = size_t(std::nearbyint(part.slider->m_n14->get_value()));
  if (place >= idsOf(part).size()) return;
  npc_.get()->*part.id = idsOf(part)[place];
  show(part);
  portrait_->SetNpc(npc_);
}

void FaceEditor::Reset() {
  for (auto& part : parts_) {
    npc_.get()->*part.id = part.saved;
    show(part);
  }
  portrait_->SetNpc(npc_);
}

void FaceEditor::Save() {
  for (auto& part : parts_) part.saved = npc_.get()->*part.id;
  close();
}

void FaceEditor::close() {
  if (!npc_) return;
  Reset();
  portrait_->UIHide();
  panel_->set_visible(false);
  npc_ = nullptr;
  changed_();
}

}  // namespace Tolvaran

#include "ui/windows/menu/face_editor.inc"

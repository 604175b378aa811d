/*
 * Lets the player tick traits up to a limit while those that exclude one another are kept apart.
 * OpenFeatureSelect fills a new window, OnShown gathers the traits on offer, and
 * RefreshFeatureList works out the exclusions and draws the rows. Each tick goes through
 * SelectFeatureList, which changes Have and refreshes again, until Close hands Have to the
 * callback.
 */
#include "ui/windows/making/wnd_custom_feature_select.h"

#include "core/text/format.h"
#include "game/define/game_define.h"
#include "npc/enums/npc_sex.h"
#include "npc/npc.h"
#include "npc/population/npc_feature_mgr.h"
#include "npc/population/npc_mgr.h"
#include "ui/bindings/UI_ModCreatCheckbox.h"
#include "ui/bindings/UI_ReincarnationFeaSelect.h"
#include "ui/bindings/UI_WindowCloseButton.h"

namespace Tolvaran {

static NpcFeatureDef* featureOf(const Str& name) { return NpcMgr::Instance->FeatureMgr->GetDef(name); }

Wnd_CustomFeatureSelect* Wnd_CustomFeatureSelect::OpenFeatureSelect(const List<Str>& havef, const List<Str>& storyf,
                                                                    g_emNpcSex npcSex, int count,
                                                                    const Action<List<Str>>& action, OrNull<Npc> npc) {
  auto window = make<Wnd_CustomFeatureSelect>();
  window->Have = havef;
  window->StoryF = storyf;
  window->NpcSex = npcSex;
  window->MaxCount = count;
  window->BackAction = action;
  window->CurNpc = npc;
  window->Show();
  return window;  // the root holds it
}

void Wnd_CustomFeatureSelect::OnInit() {
  OneTimeDialog::OnInit();
  UIInfo->m_close->onClick().add(this, &Wnd_CustomFeatureSelect::Close);
  UIInfo->m_list->itemRenderer = [this](int i, UI::Element* item) { showRow(item, offered_[size_t(i)]); };
}

void Wnd_CustomFeatureSelect::OnShown(const Objects& objs) {
  OneTimeDialog::OnShown(objs);
  for (auto& [name, def] : NpcFeatureMgr::m_mapFeatureDefs) {
    NpcFeatureDef* feature = featureOf(name);
    // A trait that needs no sex (None) is offered to everybody, the others only to the sex they
    // name.
    bool shown = feature->HideInUI == 0 && feature->IsMod != 1;
    if (shown && (feature->SexNeed == g_emNpcSex::None || feature->SexNeed == NpcSex)) offered_.push_back(name);
  }
  RefreshFeatureList();
}

void Wnd_CustomFeatureSelect::RefreshFeatureList() {
  // Built from nothing each time, so that unticking a trait frees what it alone excluded.
  Mutex = List<Str>::make();
  auto exclude = [&](const List<Str>& names) {
    for (auto& name : names)
      for (auto& other : featureOf(name)->Mutex)
        if (!Mutex.Contains(other)) Mutex.Add(other);
  };
  // The story's traits win, so the order matters. If the story excludes B, and Have holds B, which
  // excludes C, then B is removed first and C stays free.
  exclude(StoryF);
  for (auto& name : Mutex) Have.Remove(name);
  exclude(Have);
  UIInfo->m_num->set_text(formatText("{0}/{1}", Have.Count(), MaxCount));
  // The number of rows stays the same; setting it again has them drawn in their new state.
  UIInfo->m_list->set_numItems(int(offered_.size()));
}

void Wnd_CustomFeatureSelect::showRow(UI::Element* item, const Str& name) {
  auto row = as<UI::InGame::UI_ReincarnationFeaSelect>(item);
  NpcFeatureDef* feature = featureOf(name);
  row->set_title(feature->DisplayName);
  row->set_tooltip(CurNpc ? GameDefine::GetFixedStory(CurNpc, feature->Desc) : feature->Desc);
  UI::Button* box = row->tickBox();
  // Traits from the story stay ticked but locked. Excluded ones are locked too.
  bool given = StoryF.Contains(name), free = !given && !Mutex.Contains(name);
  row->set_greyed(!free);
  box->set_touchable(free);
  box->set_selected(given || Have.Contains(name));
  // set replaces the handler of the last drawing, where add would pile up another at each refresh.
  box->onChanged().set([this, name, box] { SelectFeatureList(name, box->get_selected()); });
}

// At the limit a further tick adds nothing, and the refresh unticks its box again. Traits from the
// story don't count towards MaxCount.
void Wnd_CustomFeatureSelect::SelectFeatureList(const Str& name, bool wanted) {
  if (!wanted)
    Have.Remove(name);
  else if (Have.Count() < MaxCount)
    Have.Add(name);
  RefreshFeatureList();
}

void Wnd_CustomFeatureSelect::Close() {
  // Keeps the window alive until the callback has run, as hiding it may drop the last reference.
  Ref<Window> held = this;
  Hide();
  BackAction(Have);
}

}  // namespace Tolvaran

#include "ui/windows/making/wnd_custom_feature_select.inc"

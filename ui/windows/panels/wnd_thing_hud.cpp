/*
 * Keeps a floating label over a thing, an area or a fixed point of the map. Get builds it and
 * slips it beneath the main window; after that OnUpdate decides whether the label is wanted at the
 * current zoom, and only then renews its name, work and position. If both a thing and an area are
 * given, the thing decides.
 */
#include "ui/windows/panels/wnd_thing_hud.h"

#include "defs/area_type_def.h"
#include "defs/enums/npc_specail_flag.h"
#include "game/define/game_define.h"
#include "map/areas/area_base.h"
#include "map/areas/area_mgr.h"
#include "npc/npc.h"
#include "ui/bindings/UI_ProgressBar_Hp.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/tips/map_anchor.h"
#include "view/map/map_camera.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/toils/toil_base.h"

namespace Tolvaran {

Wnd_ThingHUD* Wnd_ThingHUD::Get(Thing* t, AreaBase* a, Vec3 vect) {
  constexpr int Plain = 0, People = 2;
  auto label = make<Wnd_ThingHUD>();
  label->thing = t;
  label->area = a;
  label->pos = vect;
  label->openani = false;
  label->noclose = true;
  label->set_touchable(false);
  label->Show();
  // An Npc takes the page 2 plus its camp, so camp 1 selects page 3; anything else gets page 0.
  label->UIInfo->m_Mode->set_selectedIndex(as<Npc>(t) ? People + int(t->Camp) : Plain);
  label->UIInfo->m_RPG->set_selectedIndex(1);  // what somebody does can be read
  for (Element* bar : std::initializer_list<Element*>{label->UIInfo->m_Hp, label->UIInfo->m_Ling})
    bar->set_visible(false);
  label->UIInfo->progressBox()->set_visible(false);
  label->showName();
  Root::instance()->setChildIndex(label, Root::instance()->getChildIndex(Wnd_GameMain::get_Instance()));
  return label;
}

void Wnd_ThingHUD::showName() {
  constexpr int Rare = 3;
  Str name = thing ? thing->GetName() : area ? area->Name : Str();
  if (thing && thing->get_Rate() >= Rare)
    name = GameDefine::BindUBBColor(GameDefine::GetRateColor(thing->get_Rate()), name);
  if (thing && thing->Count >= 2) name = formatText("{0}x{1}", name, thing->Count);
  // Compares with the last name written here, not with the title. Over a bare point the name is
  // empty, as shownName_ is from the start, so the title is never touched.
  if (name == std::exchange(shownName_, name)) return;  // a title of the owner's own stays
  UIInfo->set_text(name);
}

void Wnd_ThingHUD::showWork(Npc* npc) {
  int penance = npc->CheckSpecialFlag(g_emNpcSpecailFlag::AuctionPunish);
  auto job = npc->JobEngine->get_CurJob();
  float progress = job && job->GetCurToil() ? job->GetCurToil()->Progress : 0;
  UIInfo->progressBox()->set_visible(penance > 0 || progress != 0);
  if (!UIInfo->progressBox()->get_visible()) return;
  // Past the return above, no penance means progress other than 0, which only a job can give, so
  // `job` is not null where it is used.
  UIInfo->job()->set_text(penance > 0 ? tr("被迫服役") : job->GetDesc());
  // Penance counts in thousandths, so 250 fills 0.25. Progress is turned round, so 0.25 fills
  // 0.75.
  UIInfo->m_Progress->set_fillAmount(penance > 0 ? penance / 1000.f : 1 - progress);
}

bool Wnd_ThingHUD::isWanted(float zoom) const {
  constexpr float Things = 6, People = 10, Areas = 16;  // sizes of the camera up to which, or from which, they show
  if (thing)
    return thing->IsValid && !thing->get_InDark() && (thing->IsSelected || zoom <= (as<Npc>(thing) ? People : Things));
  return !area || zoom >= Areas || AreaMgr::Instance->Showing == area->def->Name;
}

void Wnd_ThingHUD::OnUpdate() {
  auto camera = MapCamera::get_Instance();
  // Hides the content and not the window, so a later frame can bring the label back.
  UIInfo->set_visible(camera && camera->MainCamera && isWanted(camera->get_OSize()));
  if (!UIInfo->get_visible()) return;
  showName();
  if (auto npc = as<Npc>(thing)) showWork(npc);
  if (auto at = onScreen(thing ? thing->get_ViewPos() : area ? area->Center : pos)) setPosition(at->x, at->y);
}

}  // namespace Tolvaran

#include "ui/windows/panels/wnd_thing_hud.inc"

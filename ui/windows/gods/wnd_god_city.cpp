/*
 * Shows one god's city over the screen and passes the player's clicks and drags on to it. ShowCity
 * stores the Npc and opens the window, OnShowUpdate builds a CityHelper for it and fills the
 * lists, OnUpdate then runs the animation and the figures, and OnHide lets go of them. While
 * hidden, npc and CityHelper are null, and god() must not be called then, since it goes through
 * npc. Wishes, believers and guardians are refreshed by events, the numbers by asking on each
 * update.
 */
#include "ui/windows/gods/wnd_god_city.h"

#include "core/object/values_as.h"
#include "engine/app/time.h"
#include "game/enums/event.h"
#include "game/main_manager.h"
#include "online/comments/comment_mgr.h"
#include "practice/npc_practice.h"
#include "ui/bindings/UI_EnterBnt.h"
#include "ui/bindings/UI_GodCity_ModRoot.h"
#include "ui/bindings/UI_GodWishPanel.h"
#include "ui/bindings/UI_SelectedBuildingPanel.h"
#include "ui/bindings/UI_WindowCloseButton.h"
#include "ui/bindings/UI_godcity_objnumber.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/hud/wnd_game_speed_btn.h"
#include "ui/windows/panels/texts.h"
#include "ui/windows/prompt.h"
#include "view/map/map_camera.h"

namespace Tolvaran {

using namespace UI::InGame;

constexpr float LeastDrag = 6, RefreshSeconds = 0.5f;

GodPractice& Wnd_GodCity::god() const { return *npc->get_Practice()->GodPracticeData; }

bool Wnd_GodCity::mayRule() const {
  if (!npc->get_IsPlayerThing()) Prompt::tip(tr("这是别人的神国。"));
  return npc->get_IsPlayerThing();
}

void Wnd_GodCity::OnInit() {
  SingletonWindowEx::OnInit();
  clickback = true;
  set_closeButton(UIInfo->closeButton());
  UIInfo->personName()->set_touchable(false);
  UIInfo->m_beginlisten->onClick().add([this] { BeginListen(); });
  GodWishPanel = make<Wnd_GodWish>();
  bindView();
  bindBuildings();
  hearOfGod();
  auto& speed = *UIInfo->speedButtons();
  Wnd_GameSpeedBtn::Register(speed.m_goStopBtn, speed.m_speedBtn, speed.m_speedBtnList, false);
}

void Wnd_GodCity::bindView() {
  auto picture = make<UI::Graph>();
  picture->set_name("city");
  UIInfo->land()->addChildAt(picture, 0);
  picture->fill();
  // The graph outlives each CityHelper, which is null while the window is hidden.
  picture->painter = [this](Engine::Canvas& canvas, Vec2) {
    if (CityHelper) CityHelper->paint(canvas);
  };
  picture->onTouchBegin().add([this](UI::Event* event) {
    lastpos = fromGlobal(event->position);
    dragged_ = 0;
  });
  picture->onTouchMove().add(this, &Wnd_GodCity::DragMove);
  picture->onClick().add(this, &Wnd_GodCity::ClickMod);
  picture->onRightClick().add(this, &Wnd_GodCity::ClickMod);
  picture->on(UI::EventType::Wheel).add([this](UI::Event* event) { CityHelper->zoom(event->wheel * 2); });
}

void Wnd_GodCity::ShowCity(Npc* n) {
  if (n == npc || !GodPractice::of(n)) return;
  // Stored before opening, since OnShowUpdate hides the window again when npc is null.
  npc = n;
  ShowOrUpdate();
}

void Wnd_GodCity::OnShowUpdate(const Objects& objs) {
  SingletonWindowEx::OnShowUpdate(objs);
  if (!npc) return Hide();
  const Vec2 screen{Root::instance()->get_width(), Root::instance()->get_height()};
  UIInfo->setSize(screen.x, screen.y);
  setPosition(0, 0);
  // The wish panel is given this helper and ClearUI writes to it, so it has to exist before both.
  CityHelper = make<GodCityBuildHelper>();
  CityHelper->InitCity(&god(), screen);
  GodWishPanel->Init(&god(), CityHelper, UIInfo->land()->m_WishRoot);
  ClearUI();
  UpdateCoreBeliever();
  ShowGuards();
  events_.start();
  if (MapCamera::Instance) MapCamera::Instance->IsFreeze = true;
  UIInfo->personName()->set_text(npc->GetName());
  Ref topic = CommentMgr::Instance->GetCommentUIDefInGongInfo(CommentGongSubclassTypes::GodCity,
                                                              npc->get_Practice()->get_Gong());
  ConstructCommentUI(UIInfo->m_Btn_Comment, topic);
  auto& speed = *UIInfo->speedButtons();
  Wnd_GameSpeedBtn::ResetSpeed(speed.m_goStopBtn, speed.m_speedBtn, speed.m_speedBtnList);
}

void Wnd_GodCity::OnHide() {
  SingletonWindowEx::OnHide();
  if (MapCamera::Instance) MapCamera::Instance->IsFreeze = false;
  events_.stop();
  GodWishPanel->Hide();
  SelectBuilding = nullptr;
  CityHelper = nullptr;
  // ShowCity ignores an Npc that is already set, so without this the same city could not be opened
  // twice in a row.
  npc = nullptr;
}

void Wnd_GodCity::OnUpdate() {
  SingletonWindowEx::OnUpdate();
  if (!npc) return;
  // The god can die or lose the practice while the window is open; this test comes before the
  // calls that read the record through god().
  if (npc->get_IsDeath() || !npc->IsValid || !GodPractice::of(npc)) return Hide();
  const float dt = Engine::Time::realDelta();
  CityHelper->Update(dt);
  GodWishPanel->Update();
  showListening();
  UIInfo->m_pauseicon->set_visible(!MainManager::Instance->get_Runing());
  UpdateNumbers();
  if ((sinceRefresh_ += dt) < RefreshSeconds) return;
  sinceRefresh_ = 0;
  showDemands();  // faith grows while the game runs
}

// --- What the god's record tells ---

void Wnd_GodCity::hearOfGod() {
  events_.add(g_emEvent::GodWishChanged, [this](Thing* god, const List<Value>& change) {
    if (!npc || god != npc) return;
    auto [went, id] = valuesAs<bool, int>(change);
    !went ? GodWishPanel->AddWishItem(id) : GodWishPanel->RemoveWish(id);
  });
  events_.add(g_emEvent::GodPracticeBelieveChanged, [this](Thing* god, const List<Value>&) {
    if (npc && god == npc) UpdateCoreBeliever();
  });
  events_.add(g_emEvent::GodPracticeGuardChanged, [this](Thing* god, const List<Value>&) {
    if (npc && god == npc) ShowGuards();
  });
}

void Wnd_GodCity::UpdateNumbers() {
  auto show = [](UI_godcity_objnumber* number, const Str& value, bool warns, const Str& tip) {
    number->set_title(value);
    number->m_Mode->set_selectedIndex(warns);
    number->set_tooltip(tip);
  };
  auto against = [&](UI_godcity_objnumber* number, int count, int limit, const Str& tip) {
    // Reaching the limit is still within bounds: 10/10 shows plainly and 11/10 warns.
    show(number, formatText("{0}/{1}", count, limit), count > limit, tip);
  };
  auto& ui = *UIInfo;
  GodPractice& g = god();
  against(ui.population(), g.Population, g.get_MaxPopulation(),
          tr("神民数量\n神民数量会根据门派影响力增长，实现心愿也可能增加神民。\n当前数量大于最大数量会导致怨气累加。"));
  against(ui.safePopulation(), g.Population, int(g.get_SafePopulation()),
          tr("可控神民数量\n与心境层次有关。神民数量超出可控数量会导致怨气累加。"));
  // Need is set against the people present, so the warning means that the buildings ask for more
  // than there are.
  against(ui.workers(), g.CostPopulation, g.Population,
          tr("需要神民\n每种神国建筑都需要一定数量的神民，神民数量不能满足需求数量会导致怨气累加。"));
  against(ui.coreBelievers(), g.lisCoreBelievers.Count(), g.get_MaxCoreBelieverCount(),
          tr("核心信徒数量\n核心信徒会提供可观的信仰收益，当核心信徒的信仰程度达到100%时可以将其转化为护法。\n"
             "核心信徒一旦加入不可移除。\n最大数量不足会导致怨气累加。"));
  show(ui.faith(), formatText("{0:N0}", g.Faith), false,
       tr("信仰\n信仰可以通过前往天下主动获取，或者建立神庙来自动获取，核心信徒也会提供可观的信仰收益。"));
  show(ui.obsession(), formatText("{0:P2}", g.Obsession / 100), g.Obsession >= 1,
       tr("怨气\n 神民怨气，怨气达到100%会引发信仰天劫。"));
  ui.godName()->set_text(g.GetGodName());
}

// --- The pointer on the city ---

void Wnd_GodCity::DragMove(UI::Event* event) {
  const Vec2 at = fromGlobal(event->position), moved = at - std::exchange(lastpos, at);
  // Distances add up whatever their direction, so moving out and back still counts as a drag, and
  // ClickMod then ignores the click that ends it.
  dragged_ += std::abs(moved.x) + std::abs(moved.y);
  if (!CityHelper || event->button != 0 || dragged_ < LeastDrag) return;
  // One move either turns or zooms, by its longer side: 10 to the right turns by 4 degrees, 10
  // down widens the field of view by 1 and so shrinks the city.
  if (std::abs(moved.x) > std::abs(moved.y))
    CityHelper->turn(moved.x * 0.4f);
  else
    CityHelper->zoom(moved.y / -10);
}

void Wnd_GodCity::ClickMod(UI::Event* event) {
  if (dragged_ >= LeastDrag || god().ListenKeep > 0) return;
  ClearUI();
  // No cell is looked for with another button, so a right click just clears the selection.
  const int id = event->button == 0 ? CityHelper->cellAt(UIInfo->land()->fromGlobal(event->position)) : -1;
  GCityCell* cell = god().CityCells.get(id);
  // Built cells can be looked at in anyone's city; empty ones lead to building, which takes the
  // right to rule.
  if (!cell || (cell->BuildingID < 1 && !mayRule())) return;
  CityHelper->selected = CityHelper->marked = id;
  cell->BuildingID < 1 ? UpdateBuildingList() : ShowBuilding(cell->BuildingID);
}

void Wnd_GodCity::ClearUI() {
  CityHelper->selected = CityHelper->marked = -1;
  CityHelper->preview = nullptr;
  UIInfo->m_build->set_visible(false);
  ShowBuilding(0);
}

// --- Listening ---

void Wnd_GodCity::showListening() {
  auto& button = *UIInfo->m_beginlisten;
  const float left = god().ListenKeep, most = npc->get_MaxLing();
  // While listening the button stays usable, as it then serves to stop. To begin, the Ling must be
  // full to within 0.5.
  const bool ready = npc->get_IsPlayerThing() && (left > 0 || npc->get_LingV() >= most - 0.5f);
  button.set_title(left > 0 ? tr("{0:F0}秒", left) : tr("聆听"));
  button.set_greyed(!ready);
  button.set_tooltip(
      tr("消耗所有灵气去聆听信徒的愿望，可以选择满足或者拒绝他们(点击愿望)。\n持续时间：{0:F0}秒\n{3}灵气：{1:F0}/"
         "{2:F0}{4}",
         Ling2ListenTime(most), npc->get_LingV(), most, ready ? "" : "[color=#ff0000]", ready ? "" : "[/color]"));
}

void Wnd_GodCity::BeginListen() {
  // The verdict and the text are read from the button, where showListening put them on the last
  // update.
  const Str offer = UIInfo->m_beginlisten->get_tooltip();
  if (UIInfo->m_beginlisten->get_greyed()) return Prompt::tip(offer);
  // Both prompts hold the record itself, as the window may be closed, and npc null, by the time of
  // the answer.
  const Ref<GodPractice> listener = &god();
  if (listener->ListenKeep > 0)
    return Prompt::confirm(
        tr("是否停止聆听？"), [listener] { listener->StopListen(); }, tr("聆听"));
  auto begin = [listener] {
    // Read at the answer, not at the question, and before it is drained: 90000 gives 90 seconds,
    // and all of it is then taken.
    const float ling = listener->me->get_LingV();
    listener->AddListenKeep(Ling2ListenTime(ling));
    listener->me->AddLing(-ling);
  };
  Prompt::confirm(offer, begin, tr("聆听"));
}

}  // namespace Tolvaran

#include "ui/windows/gods/wnd_god_city.inc"

/*
 * Turns what the simulation reports into pictures, camera moves, effects, sounds and windows. The
 * Make functions give a thing its view, and calls on the map camera or map renderer first test
 * that it exists. Events without a method of their own reach Changed as a name with a value, and
 * windows are opened by name through ShowWindow. In both, the name decides which types the values
 * must have, so a caller and its branch here have to be changed together.
 */
#include "ui/stage/window_stage.h"

#include "assets/tf_mgr.h"
#include "core/object/values_as.h"
#include "defs/enums/element_kind.h"
#include "defs/skill_effect.h"
#include "engine/app/app.h"
#include "engine/app/desktop.h"
#include "engine/app/guarded.h"
#include "engine/draw/pictures.h"
#include "engine/tween/tween.h"
#include "fight/fabao_base.h"
#include "game/define/game_define.h"
#include "game/game_main.h"
#include "game/game_watch.h"
#include "game/kinds_of_game.h"
#include "game/sounds.h"
#include "game/teacher_says.h"
#include "game/world.h"
#include "lua/story_lua_helper.h"
#include "map/grid_mgr.h"
#include "npc/npc.h"
#include "npc/population/npc_random_mechine.h"
#include "practice/npc_practice.h"
#include "things/item_thing.h"
#include "ui/bindings/UI_FiveElement.h"
#include "ui/bindings/UI_RichText.h"
#include "ui/bindings/UI_WindowFrame.h"
#include "ui/bindings/UI_WindowGameBegin.h"
#include "ui/framework/anim_hud_mgr.h"
#include "ui/framework/window_by_name.h"
#include "ui/logic/ui_logic_mgr.h"
#include "ui/logic/ui_logic_mode_select.h"
#include "ui/logic/ui_world_layer.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/stage/service_notes.h"
#include "ui/stage/window_adventure_screen.h"
#include "ui/stage/window_overlay.h"
#include "ui/teaching/teach_ex_mgr.h"
#include "ui/teaching/teaching_mgr.h"
#include "ui/windows/comments/comment_entry.h"
#include "ui/windows/formations/wnd_create_zhen.h"
#include "ui/windows/guide/guide_news.h"
#include "ui/windows/guide/wnd_talk_panel.h"
#include "ui/windows/hud/wnd_game_main.h"
#include "ui/windows/hud/wnd_story_select.h"
#include "ui/windows/making/wnd_custom_editor_mgr.h"
#include "ui/windows/map_editor/wnd_dlg_maker.h"
#include "ui/windows/menu/wnd_npc_gentrate.h"
#include "ui/windows/messages/wnd_msg_show_config.h"
#include "ui/windows/mutation/mutation_news.h"
#include "ui/windows/npc/wnd_npc_talk.h"
#include "ui/windows/panels/wnd_storage_area.h"
#include "ui/windows/practice/wnd_body_tuna_plan.h"
#include "ui/windows/practice/wnd_select_gongs2.h"
#include "ui/windows/school/wnd_school_rule_config.h"
#include "ui/windows/wnd_message.h"
#include "uikit/pointer.h"
#include "uikit/settings.h"
#include "view/effects/effect_pool.h"
#include "view/effects/fabao_view.h"
#include "view/effects/fly_line_render.h"
#include "view/effects/storm_cloud.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"
#include "view/map/places.h"
#include "view/map/render_pool.h"
#include "view/npc/npc_view.h"
#include "view/sound/map_sounds.h"
#include "view/things/building_view.h"
#include "view/things/item_view.h"
#include "view/things/plant_view.h"

namespace Tolvaran {

using Engine::App;

// The overlay is static, so the pointer given to Overlay::set stays valid when this stage is gone,
// and a second stage sets the same one again.
WindowStage::WindowStage() {
  static WindowOverlay overlay;
  Overlay::set(&overlay);
  showAdventuresInWindows();
}

Ref<NpcPicture> WindowStage::MakeNpc(Npc* npc) {
  auto view = make<NpcView>();
  view->Init(npc);
  return view;
}
Ref<FabaoPicture> WindowStage::MakeFabao(FabaoBase* fabao) { return new FabaoHelper(fabao); }
// The cloud is coloured by the element of the item it came from, so FromItem must be set. An item
// of no element gives white instead of a colour from the element table.
Ref<CloudPicture> WindowStage::MakeCloud(FabaoBase* cloud) {
  g_emElementKind element = cloud->FromItem->get_ElementKind();
  return new JieCloudView(element == g_emElementKind::None ? Color{1, 1, 1} : GameDefine::GetElementColor(element));
}
Str WindowStage::DescribePortrait(Npc* npc) { return NpcRolepaintMgr::get_Instance()->GetNpcRolepaintDataJson(npc); }
// The building, plant and item views are made without their thing, whereas MakeNpc and MakeFabao
// hand theirs on.
Ref<BuildingPicture> WindowStage::MakeBuilding(BuildingThing*) { return new BuildingView; }
Ref<PlantPicture> WindowStage::MakePlant(PlantThing*) { return new PlantView; }
Ref<ThingPicture> WindowStage::MakeItem(ItemThing*) { return new ItemView; }

// Made on first demand; later calls return the same picture. map_ owns it, so callers must not
// delete the plain pointer they get.
MapPicture* WindowStage::get_MapPicture() {
  if (!map_) map_ = new MapRender;
  return map_;
}

// Without a camera each cell counts as being in sight. GridMgr is asked for a position just when
// there is a camera to compare it with.
bool WindowStage::InCamera(int key) const {
  return !MapCamera::Instance || MapCamera::Instance->InScreen(GridMgr::Inst->Grid2Pos(key));
}

void WindowStage::LookAt(int key) {
  if (MapCamera::Instance) MapCamera::Instance->LookKey(key);
}

// Without a camera this is a default Vec3, which a caller can't tell from a camera standing at
// that very place.
Vec3 WindowStage::InSight() const { return MapCamera::Instance ? MapCamera::Instance->get_Pos() : Vec3(); }

// Strength comes first here but seconds come first in MapCamera. Both are floats, so the compiler
// would accept them the wrong way round.
void WindowStage::ShakeCamera(float strength, float seconds) {
  if (MapCamera::Instance) MapCamera::Instance->ShakeCamera(seconds, strength);
}

void WindowStage::ShowPaused(bool paused) {
  Engine::guarded("people's movements", [=] { NpcView::PauseAll(paused); });  // a save ends with this
}

// --- Effects and sounds ---

Ref<EffectPicture> WindowStage::ShowEffect(int id, Vec3 at, float seconds) {
  return EffectPool::GetEffect(id, at, seconds);
}
Ref<EffectPicture> WindowStage::ShowEffect(const Str& path, Vec3 at, float seconds) {
  return EffectPool::GetEffect(path, at, seconds);
}
// Gives null when there is no person or when the view is not an NpcView. Both BindEffect methods
// pass that null on to the pool in place of a bone.
static Engine::SceneObject* boneOf(Npc* npc, const Str& bone) {
  auto view = npc ? as<NpcView>(npc->view.get()) : nullptr;
  return view ? view->GetBip(bone) : nullptr;
}
Ref<EffectPicture> WindowStage::BindEffect(int id, Npc* npc, const Str& bone, float seconds) {
  return EffectPool::BindEffect(id, boneOf(npc, bone), seconds);
}
Ref<EffectPicture> WindowStage::BindEffect(const Str& path, Npc* npc, const Str& bone, float seconds) {
  return EffectPool::BindEffect(path, boneOf(npc, bone), seconds);
}

void WindowStage::Fly(Vec3 from, Vec3 to, float seconds, Color color, Thing* end) {
  constexpr Color Pale{0.6f, 0.9f, 1, 1};
  // Alpha is set to 0 before comparing, so colours that differ in alpha alone are treated alike.
  const bool plain = color.withAlpha(0) == Color();  // none is given, or that of no element
  // The two empty arguments are the action on arrival and the thing at the start; the line is tied
  // to a thing at its end alone.
  FlyLineRender::Fly(from, to, seconds, plain ? Pale : color, {}, nullptr, end);
}

int WindowStage::PickEffect(g_emSkillShape shape, g_emFightSkillTargetTeam feel, g_emElementKind element, float draw) {
  return SkillEffect::pick(shape, feel, element, draw);
}

// --- Orders ---

bool WindowStage::OrdersOnePerson() const {
  // Casting counts as well, because MagicCommand is entered with one caster. Before the logic
  // manager exists nobody can be under orders.
  if (!UILogicMgr::Instance) return false;
  const g_emUILogicMode mode = UILogicMgr::Instance->Mode;
  return mode == g_emUILogicMode::IndividualCommand || mode == g_emUILogicMode::MagicCommand;
}

// Icons are taken away by cell and icon name, so HideCommandIcon needs the same pair that was
// given here.
void WindowStage::ShowCommandIcon(int key, const Str& icon, float scale) { RenderPool::AddCMDIcon(key, icon, scale); }
void WindowStage::HideCommandIcon(int key, const Str& icon) { RenderPool::RemoveCMDIcon(key, icon); }

// Bent upwards, so that several between the same places can be told apart.
void WindowStage::ShowLink(int id, Vec3 from, Vec3 to) {
  if (!MapRender::Instance || !MapRender::Instance->LineView2) return;
  auto places = List<Vec3>::make();
  // The bow grows with the flat distance: places 10 apart get a height of 1.5. Differences in
  // depth don't count.
  float height = distance(from.xy(), to.xy()) * 0.15f;
  constexpr int Points = 20;
  for (int i = 0; i < Points; ++i) {
    // Dividing by Points - 1 makes t run from 0 to exactly 1, so the line touches both places.
    float t = float(i) / (Points - 1);
    // 4t(1-t) is 0 at both ends and peaks at 1 halfway. With a height of 1.5, the first point is
    // raised by 0, the tenth (t = 9/19) by about 1.496 and the last by 0 again.
    places.Add(from + (to - from) * t + Vec3(0, 4 * t * (1 - t) * height));
  }
  MapRender::Instance->LineView2->SetLine(places, id);
}

void WindowStage::HideLink(int id) {
  // SetLine without places takes the line away; the id must be the one that ShowLink was given.
  if (MapRender::Instance && MapRender::Instance->LineView2) MapRender::Instance->LineView2->SetLine(id);
}

void WindowStage::OfferComments(Object* button, CommentUIDef* topic, bool modal, const Fn<Ref<CommentUIDef>()>& maker) {
  // The button arrives as a plain object, and one that is no UI element is passed over without a
  // word.
  if (auto element = as<UI::Element>(button)) ConstructCommentUI(element, topic, modal, maker, /*ofScript=*/true);
}
Str WindowStage::CommentTips(Object* element, const Str& previous, const Str& otherTopic) {
  return UpdateCommentTips(as<UI::Element>(element), previous, otherTopic);
}

void WindowStage::PlaySound(const Str& path, float) { Sounds::Instance()->playOnce(path); }
// Values outside 0 to 1 are cut off: 1.5 becomes 1 and -0.2 becomes 0.
void WindowStage::SetInterfaceVolume(float volume) { UI::Settings::soundVolume = std::clamp(volume, 0.f, 1.f); }
void WindowStage::PlayMusic(const Str& path) { Sounds::Instance()->play(Sounds::Music, path, true, /*fade=*/true); }

static void askForOldSect(const Action<Str>& named) {
  // The apology comes first, and its confirmation opens the question for the name. named is copied
  // into the action, so that it does not depend on the caller's reference when the player answers.
  auto ask = [named](const Str&) {
    Wnd_Message::Show(TFMgr::Get("老门派"), Wnd_Message::Ok, named, true, TFMgr::Get("输入老门派的名字"),
                      Wnd_Message::Input);
  };
  Wnd_Message::Show(TFMgr::Get("抱歉，因为某种异常的原因系统忘记了您老门派的名字，需要您重新告诉我们。谢谢。"),
                    Wnd_Message::Ok, ask);
}

// Somebody, what he gained, and the item whose picture stands for it.
static void showGain(const List<Value>& gain) {
  auto owner = gain[0].to<Thing*>();
  const Str item = gain[2].toText();
  // Without an item the picture's address is empty, not a bare prefix. The owner's ID is read
  // here, so gain[0] must hold a real thing.
  AnimHUDMgr::get_Instance()->AnimHUDToGameMain(owner, gain[1].toText(), item.empty() ? Str() : "thing://2," + item,
                                                std::to_string(owner->ID), "titlemove", 0.2f);
}

// An empty name stands for the system's own.
static void showPointer(const Str& name) {
  constexpr Vec2 Tip{3, 2};
  Ref<Engine::Texture> picture = name.empty() ? nullptr : Engine::Pictures::texture(name);
  // A name for which no texture is found ends up with the empty image, too.
  Engine::Desktop::setCursor(picture ? picture->image() : Engine::Image(), Tip);
}

static void leaveOut(UILogicMode_Select* selection, Thing* gone) {
  // Null when the current mode is not UILogicMode_Select, as the caller casts to that type.
  if (!selection) return;
  // If the current thing is the one that left, the whole selection goes; otherwise just that thing
  // is taken out and the rest stays chosen.
  if (selection->get_CurSelectThing() == gone)
    selection->ClearSelect();
  else
    selection->CancelSelect(gone);
}

// What is chosen in these windows counts when they close. A save has it before, and they stay open.
template <class... Windows>
static void takeChoices() {
  // Called for the window types from left to right. One that isn't shown gives null and is
  // skipped, and the others each get a guard of their own.
  const auto take = [](auto* window) {
    if (window) Engine::guarded("the choices in a window", [&] { window->takeChoices(); });
  };
  (take(Windows::shown()), ...);
}

// The order of the tests matters. Branches that return end the event there, while "snow", "fight",
// "follow", "lesson" and unknown names run on to the guides, the mutation news, the service notes
// and finally the selection.
void WindowStage::Changed(const Str& what, const Value& value) {
  if (what == "sound") {
    auto sound = value.to<List<Value>>();
    // The value is a list of the sound's path and its place, which toPicture converts for the
    // view.
    MapSounds::play(sound[0].toText(), toPicture(sound[1].to<Vec3>()));
    return;
  }
  if (what == "gain") return showGain(value.to<List<Value>>());
  if (what == "snow" && MapRender::Instance) MapRender::Instance->ShowSnow();
  // Stands before the returns below, so that a ready main window also hears of "cursor", "opening"
  // and "saving". It does not hear of "sound" and "gain", which have returned by now.
  if (auto screen = Wnd_GameMain::get_Ready()) screen->Hear(what, value);
  if (what == "cursor") return showPointer(value.toText());
  // True means that the opening is going on and hides the main window; false brings it back.
  if (what == "opening") return value.to<bool>() ? Wnd_GameMain::HideWnd() : Wnd_GameMain::ShowOrUpdateWnd();
  if (what == "saving")
    return takeChoices<Wnd_StorageArea, Wnd_SchoolRuleConfig, Wnd_MsgShowConfig, Wnd_BodyTunaPlan>();
  if (what == "last save") return Wnd_CreateZhen::keepUnsaved();
  if (what == "leaving") return Wnd_CustomEditorMgr::keepUnsaved();
  if (what == "leaving map editor") return Wnd_DlgMaker::keepUnsaved();
  if (what == "fight" && MapCamera::Instance) MapCamera::Instance->RefreshCameraRender();
  // A null value ends the following. It is tested first, because just a real value is converted to
  // a thing.
  if (what == "follow" && MapCamera::Instance)
    MapCamera::Instance->LockAtThing(value.isNull() ? nullptr : value.to<Thing*>());
  // An empty text runs the test of TeachExMgr, a name starts that lesson in TeachingMgr. The
  // manager in question must exist by then.
  if (what == "lesson")
    value.toText().empty() ? TeachExMgr::Instance->Test() : TeachingMgr::Instance->StartTeach(value.toText());
  if (what == "old sect is nameless") askForOldSect(value.to<Action<Str>>());
  tellGuides(what, value);
  tellOfMutations(what, value);
  tellOfServices(what, value);
  // What follows concerns the selection, which needs a current mode; without one the event ends
  // here.
  auto selection = UILogicMgr::Instance ? UILogicMgr::Instance->BasicMode.get() : nullptr;
  if (!selection) return;
  if (what == "select") selection->SelectThing(value.to<Thing*>());
  // Any other mode, such as aiming magic, is left as it is, and the request is dropped rather than
  // kept for later.
  if (what == "select when free" && UILogicMgr::Instance->Mode == g_emUILogicMode::Select)
    selection->SelectThing(value.to<Thing*>());
  if (what == "selected thing left") leaveOut(as<UILogicMode_Select>(selection), value.to<Thing*>());
  // The list holds the old thing and its replacement. The selection moves on just if the old one
  // is the current thing, so a player who has chosen something else keeps it.
  if (what == "select instead")
    if (auto both = value.to<List<Ref<Thing>>>(); selection->get_CurSelectThing() == both[0])
      selection->SelectThing(both[1]);
  if (what == "select group") {
    selection->ClearSelect();  // closes the bar of groups, too
    selection->SelectNpcs(value.to<List<Ref<Thing>>>());
  }
}

// The game must run before people can be made. They show themselves to the player.
static Task<> makeDisciples(int count) {
  // Holding a Ref to the game that asked makes the comparisons below reliable: while it is held,
  // no new game can take the same address.
  Ref<GameMain> game = GameMain::Instance;
  // Waiting also ends when another game has taken over; otherwise this would wait for a game that
  // may never run again.
  co_await Until([&] { return game != GameMain::Instance || game->get_Running(); });
  // Tested again because the wait has two ways to end. In a game that came later nobody is made.
  if (game == GameMain::Instance) make<NpcRandomMechine>(count, true);
}

static void chooseDisciples(const List<Value>& objs) {
  if (!App::attended()) return;
  // A single value is the number of people to make, once the game runs. Two values are a flag and
  // a machine that exists already, and they open the window at once.
  if (objs.Count() == 1) {
    GameWatch::Instance()->StartMonoCoroutine(makeDisciples(valuesAs<int>(objs)));
  } else {
    auto [first, machine] = valuesAs<bool, NpcRandomMechine*>(objs);
    Wnd_NpcGentrate::Begin(machine, first);
  }
}

// Somebody learns a method, or a method is shown.
static void chooseGong(const Value& about) {
  if (!App::attended()) return;
  auto window = Wnd_SelectGongs2::get_Instance();
  // The value is either a person or a text. Whatever is not an Npc object is read as text and
  // handed to the window without anybody to learn it.
  Ref<Npc> npc = about.kind() == Kind::Object ? as<Npc>(about.toObject()) : nullptr;
  if (!npc) {
    window->Select(nullptr, {}, about.toText());
    window->UIInfo->m_frame->set_text(TFMgr::Get("本派的功法"));
    return window->UIInfo->m_hint->set_visible(true);
  }
  window->Select(npc, [npc](const Str& gong) {
    // The Ref keeps the person readable until the choice is made, but he may have left the game by
    // then, hence IsValid. An empty name means that nothing was chosen.
    if (npc->IsValid && !gong.empty()) npc->get_Practice()->PreApprentice(gong);
  });
}

static Str sayingOf(int number) {
  // The sayings are kept by the logic manager, which must exist before the teacher speaks.
  auto& sayings = *UILogicMgr::Instance;
  return number == TeacherSaying::Any ? sayings.GetRandomTeacher() : sayings.GetTeacherData(number);
}

// He speaks up by himself: what the player does just then is meant for something else.
static Ref<Object> letTeacherSpeak(const List<Value>& objs) {
  if (!App::attended()) return nullptr;
  auto [saying, closed] = valuesAs<int, Action<>>(objs);
  Ref panel = showWindow<Wnd_TalkPanel>(TFMgr::Get("神秘修行者"), sayingOf(saying), closed);
  UI::Pointer::instance().cameUp(panel);
  return panel;
}

// Title, text, what a choice leads to, the choices, what happens when it is closed, and the cell that it is about; all
// but the first two may be missing.
static Ref<Object> showStory(const List<Value>& objs) {
  // A story needs a world as well as a player; callers get null without either.
  if (!App::attended() || !World::Instance) return nullptr;
  // Values are matched by position, so the types here must stand in the order in which callers
  // list them.
  auto [title, text, chosen, choices, closed, cell] = valuesAs<Str, Str, Fn<Str(int)>, List<Str>, Action<>, int>(objs);
  auto window = as<Wnd_StorySelect>(
      Wnd_StorySelect::Select(title, text, chosen, choices, nullptr, nullptr, /*talk=*/false, closed));
  window->SetTarget(cell);
  return window;
}

// Windows whose arguments must be unpacked or checked have a branch here; other names go to
// showWindow with the list as it is. Callers must expect null.
Ref<Object> WindowStage::ShowWindow(const Str& name, const List<Value>& objs) {
  if (name == "worldlayer") return UI_WorldLayer::open();
  if (name == "Wnd_GameMain") {
    Wnd_GameMain::ShowOrUpdateWnd();
    return Wnd_GameMain::get_Instance();
  }
  // These two go the common way below, which has no test of its own here for somebody attending.
  // The special branches make that test themselves.
  if ((name == "Wnd_InputNpc" || name == "Wnd_Teach") && !Engine::App::attended()) return nullptr;
  if (name == "Wnd_TalkPanel") return letTeacherSpeak(objs);
  if (name == "Wnd_StorySelect") return showStory(objs);
  if (name == "Wnd_NpcTalk") {
    auto [title, text, chosen, choices, story, npc] =
        valuesAs<Str, Str, Fn<Str(int)>, List<Str>, StoryLuaHelper*, Npc*>(objs);
    return App::attended() ? Wnd_NpcTalk::Select(title, text, chosen, choices, story, npc) : nullptr;
  }
  if (name == "Wnd_NpcGentrate")
    chooseDisciples(objs);
  else if (name == "Wnd_SelectGongs2")
    chooseGong(objs[0]);
  else
    return showWindow(name, objs);
  // Reached after the two choosers, which hand back no window.
  return nullptr;
}

// Called for misses, too: hits is handed on and does not decide whether anything is drawn.
void WindowStage::Strike(Vec3 from, Vec3 to, bool hits) {
  if (MapRender::Instance) MapRender::Instance->Strike(from, to, 0.2f, hits);
}

}  // namespace Tolvaran

#include "ui/stage/window_stage.inc"

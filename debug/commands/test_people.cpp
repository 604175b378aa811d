// Relations, stories and words of people.
#include "core/log/log.h"
#include "core/text/format.h"
#include "debug/commands/command_menu.h"
#include "debug/commands/test_parts.h"
#include "debug/test_manager.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "lua/plant_lua_helper.h"
#include "map/map.h"
#include "map/things_data.h"
#include "npc/mind/npc_relation.h"
#include "npc/npc.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "practice/formations/zhen_mgr.h"
#include "practice/gong_def.h"
#include "practice/npc_practice.h"
#include "practice/practice_mgr.h"
#include "story/events/game_event_mgr.h"
#include "story/events/map_story_mgr.h"
#include "story/g_my_ubb.h"
#include "story/messages/message_mgr.h"
#include "things/plants/plant_thing.h"
#include "ui/windows/practice/wnd_skill_tree.h"
#include "ui/windows/prompt.h"
#include "ui/windows/tips/wnd_dialogbox_window.h"
#include "world/people/people_ids.h"

namespace Tolvaran {

namespace {

// Goes by the order of the map's own list and gives nullptr past its end. The index must not be
// negative.
Npc* onMap(int index) {
  auto all = World::Instance->map->Things->m_lisNpcs;
  return index < all.Count() ? all[index].get() : nullptr;
}

// With the selected person, or asks for one
template <class F>
void withPerson(CommandMenu& menu, const char* name, F act) {
  // The selection is read when the command is chosen, not when the menu is built, and the Ref
  // holds the person while act runs.
  menu.add(name, [act] {
    if (Ref<Npc> npc = as<Npc>(TestManager::GetSelectThing()))
      act(*npc);
    else
      Prompt::tell(TFMgr::Get("选择一个小人先"));
  });
}
// The same with the second person of the map
template <class F>
void withTwo(CommandMenu& menu, const char* name, F act) {
  // The second person is entry 1 of the map's list, whoever is selected. If that one is the
  // selected person, act gets the same person twice; with fewer than two on the map nothing
  // happens.
  withPerson(menu, name, [act](Npc& npc) {
    if (Ref<Npc> other = onMap(1)) act(npc, *other);
  });
}

void say(Npc& npc) {
  // The text mixes UBB tags in square brackets with an HTML tag, so RemoveHtmlAndUBBTag has both
  // kinds to take out before the bubble shows it.
  Str text = formatText(
      TFMgr::Get("{0}很[color=#ff0000]想要[/color]说点说什么，但<font color=#ff0000>是又</font>不知道说什么"),
      npc.GetName());
  Wnd_DialogboxWindow::Get(GameUlt::RemoveHtmlAndUBBTag(text), &npc, 5, 0, 0.5f);
}

// --- Map stories: at a place, on one's own, or of a spirit plant

void askForStory(const Action<Str>& tell) {
  auto& tests = *TestManager::get_Instance();
  auto remember = [tell](const Str& story) {
    // Remembered before it is checked, so a mistyped name is proposed again and can be corrected.
    // Only a name with a definition reaches tell.
    TestManager::get_Instance()->laststory = story;
    if (MapStoryMgr::m_mapStories.ContainsKey(story)) tell(story);
  };
  CommandMenu::askFor("输入故事名", remember, {.proposal = tests.laststory, .prompt = TFMgr::Get("故事")});
}

// Asks twice, first for the place and then for the story, and proposes the last answer each time.
void tellStory(Npc* npc) {
  auto go = [npc = Ref<Npc>(npc)](const Str& place) {
    TestManager::get_Instance()->lastplace = place;
    // [=] copies the place, which is only a reference here and may be gone by the time the second
    // question is answered.
    askForStory([=](const Str& story) { MapStoryMgr::Instance->TriggerStorySelection(story, npc, place); });
  };
  CommandMenu::askText("输入地点名", go, {.proposal = TestManager::get_Instance()->lastplace});
}

// A plant's story has neither person nor place; the plant's Lua helper and its extra text go along
// instead, both fetched when the answer comes.
void tellStory(PlantThing* plant) {
  askForStory([plant = Ref<PlantThing>(plant)](const Str& story) {
    MapStoryMgr::Instance->TriggerStorySelection(story, nullptr, {}, nullptr, {}, plant->get_LuaHelper(),
                                                 plant->GetLingPlantStoryExtxt());
  });
}

// A person leads to both questions, a spirit plant only to the one for the story. An ordinary
// plant counts like no selection and brings the request to choose somebody.
void tellStoryOfSelected() {
  Thing* target = TestManager::GetSelectThing();
  if (auto npc = as<Npc>(target)) return tellStory(npc);
  if (auto plant = as<PlantThing>(target); plant && plant->bLingPlant) return tellStory(plant);
  Prompt::tell(TFMgr::Get("选择一个小人先"));
}

void raidLater() {
  auto data = make<EventSaveData>();
  data->txt = TFMgr::Get("二狗");
  data->param1 = 1;
  // The time is absolute: at second 500 the event is set for 510.
  GameEventMgr::Instance->AddEvent(EventId::SectPicksAFight, World::Instance->get_TolSecond() + 10, data);
}

}  // namespace

void changeGong(Npc& npc) {
  // The answer comes after this function has returned, so the lambda holds the person by Ref and
  // not by the reference passed in.
  Ref<Npc> person = &npc;
  auto change = [person](const Str& gong) {
    // Goes on only if the definition found bears exactly the name entered.
    if (PracticeMgr::Instance->GetGongDef(gong)->Name != gong) return;
    // The tree is reset before the window opens, so the window shows the new one.
    person->get_Practice()->TEST_ResetTree(gong);
    Wnd_SkillTree::get_Instance()->ShowTree(person, 0);
  };
  auto gong = npc.get_Practice()->get_Gong();
  // Stays empty for somebody without a gong; the question then proposes nothing.
  const Str now = gong ? gong->Name : Str();
  CommandMenu::askFor("功法", change, {.proposal = now, .prompt = now});
}

void addMagicTest(CommandMenu& menu) {
  withPerson(menu, "新神通", [](Npc& npc) {
    CommandMenu::askFor("输入ID", [npc = Ref<Npc>(&npc)](const Str& magic) { npc->get_Practice()->AddMagic(magic); });
  });
}

void addPeopleTests(CommandMenu& menu) {
  menu.add("RandomNpc", [] {
    // Only the second person is tested: if the list has an entry 1, it has an entry 0 as well.
    // Despite the label nobody is created; the first person gets the relation "Fancy" to the
    // second.
    if (Ref<Npc> first = onMap(0), second = onMap(1); second)
      first->PropertyMgr->RelationData->AddRelationShip(second, "Fancy");
  });
  menu.on<Npc>("NpcStory", [](Npc& npc) {
    // Needs no second person to run: onMap(1) is passed on even if it is nullptr.
    KLog::Info("{0}", GMyUBB::ParseStory("[rand_lable=desc_action,desc_place]", &npc, onMap(1)));
  });
  withTwo(menu, "测试角色事件", [](Npc& npc, Npc& other) {
    auto tell = [person = Ref<Npc>(&npc), other = Ref<Npc>(&other)](const Str& story) {
      NpcMgr::Instance->TriggerNpcStory(story, person, other, "OBJ");
    };
    CommandMenu::askFor("角色事件名字", tell, {.proposal = "Normal"});
  });
  // This entry and the next are a pair, the one adding the relation "Fancy" that the other
  // removes. Both touch only the selected person's data directly.
  withTwo(menu, "测试角色爱慕关系1",
          [](Npc& npc, Npc& other) { npc.PropertyMgr->RelationData->AddRelationShip(&other, "Fancy"); });
  withTwo(menu, "测试角色爱慕关系2",
          [](Npc& npc, Npc& other) { npc.PropertyMgr->RelationData->RemoveRelationShip(&other, "Fancy"); });
  withTwo(menu, "测试所有角色事件", [](Npc& npc, Npc& other) { NpcMgr::Instance->TestNpcStory(&npc, &other); });
  withPerson(menu, "测试角色气泡", say);
  withPerson(menu, "测试阵眼暴露", [](Npc& npc) { ZhenMgr::Instance->Debug_RevealNode(&npc); });
}

void addStoryTests(CommandMenu& menu) {
  menu.ask("获取秘闻", nullptr, [](int id) { MapStoryMgr::Instance->AddSecret(id, true); });
  menu.ask("测试事件", nullptr, [](int id) { GameEventMgr::Instance->TriggerEvent(id); });
  // The text entered is ignored; answering the question is what sets the event going.
  menu.add("测试触发事件", [] { CommandMenu::askText("测试触发事件", [](const Str&) { raidLater(); }); });
  menu.add("测试历练", tellStoryOfSelected);
  // Asks for place and story as tellStory does, but proposes no earlier answers and leaves
  // laststory and lastplace alone.
  withPerson(menu, "自动测试历练", [](Npc& npc) {
    auto at = [npc = Ref<Npc>(&npc)](const Str& place) {
      auto test = [=](const Str& story) {
        if (MapStoryMgr::m_mapStories.ContainsKey(story)) MapStoryMgr::Instance->TestStory(story, npc, place);
      };
      CommandMenu::askFor("输入故事名", test, {.prompt = TFMgr::Get("故事")});
    };
    CommandMenu::askText("输入地点名", at);
  });
  // Asks for the place only, since no single story has to be chosen.
  withPerson(menu, "自动测试所有历练", [](Npc& npc) {
    auto at = [npc = Ref<Npc>(&npc)](const Str& place) { MapStoryMgr::Instance->TestAllStory(npc, place); };
    CommandMenu::askText("输入地点名", at);
  });
}

void addNoticeTest(CommandMenu& menu) {
  withPerson(menu, "测试通知", [](Npc& npc) {
    // The number goes to MessageMgr as entered, with the selected person as the message's only
    // object.
    auto post = [npc = Ref<Npc>(&npc)](int id) { MessageMgr::Instance->AddMessage(id, {npc}); };
    CommandMenu::askFor("输入ID", post);
  });
}

}  // namespace Tolvaran

// The controls of the page, and of the bar that it shares with the editors of stories and thoughts.
#include "assets/tf_mgr.h"
#include "game/game_ult.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/population/npc_trait_defs.h"
#include "ui/bindings/UI_Button.h"
#include "ui/bindings/UI_Button_iconOnly.h"
#include "ui/bindings/UI_CusList_android.h"
#include "ui/bindings/UI_CustomEditorFunction.h"
#include "ui/bindings/UI_FiveBaseShow.h"
#include "ui/bindings/UI_InputTextArea.h"
#include "ui/bindings/UI_ReincarnationPropertyPaneStory.h"
#include "ui/bindings/UI_ReincarnationPropertyPanelComboBox.h"
#include "ui/bindings/UI_SelectBnt.h"
#include "ui/bindings/UI_SliderHComponet.h"
#include "ui/bindings/UI_SliderHCompont_Bar.h"
#include "ui/bindings/UI_StoriesSkillSliderH.h"
#include "ui/bindings/UI_WndBnt.h"
#include "ui/bindings/UI_WndBnt3_Freesize.h"
#include "ui/framework/slider_h_common.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/making/back_stories_mgr.h"
#include "ui/windows/making/custom_ling_zhi_mgr.h"
#include "ui/windows/making/reincarnation_mgr.h"
#include "ui/windows/making/wnd_custom_editor_mgr.h"
#include "ui/windows/menu/race_choice.h"
#include "ui/windows/npc/experience_choice.h"
#include "ui/windows/panels/wnd_entry_description_panel.h"
#include "ui/windows/prompt.h"

namespace Tolvaran {

// The editor and its page are fetched first, because the set-up methods below reach their controls
// through them.
void ReincarnationMgr::Init() {
  editor_ = Wnd_CustomEditorMgr::get_Instance()->UIInfo->m_ReincarnationEditor;
  _reincarnationGenerate = editor_->m_ReincarnationGenerate;
  rolepaintUI = make<NpcRolepaintUI>(panel().m_NpcRolepaint.get());
  xrolepaintUI = make<NpcRolepaintUI>(panel().m_xNpcRolepaint.get());
  _reincarnationGenerate->m_loading->set_visible(false);
  setUpPage();
  setUpPopups();
  setUpDescription();
  setUpChoices();
  setUpFace();
  setUpPoints();
  CheckMask();
}

void ReincarnationMgr::setUpPage() {
  // The bar's buttons serve three pages. The handler made here looks at the page when it is
  // clicked, not now, and runs the matching action. It keeps copies of the three actions, since it
  // is used long after this method has ended. On any other page index it does nothing.
  auto onPage = [this](auto ofPeople, auto ofStories, auto ofThinks) {
    return [=, this] {
      switch (editor_->m_state->get_selectedIndex()) {
        case People: return ofPeople();
        case Stories: return ofStories();
        case Thinks: return ofThinks();
      }
    };
  };
  editor_->m_save->onClick().set(onPage([this] { Creat(false); }, [] { BackStoriesMgr::get_Instance()->Creat(false); },
                                        [] { CustomLingZhiMgr::get_Instance()->SaveSelect(); }));
  editor_->m_dele->onClick().set(onPage([this] { DeleData(false); },
                                        [] { BackStoriesMgr::get_Instance()->DeleData(false); },
                                        [] { CustomLingZhiMgr::get_Instance()->DeleSelect(); }));
  // Back is not split by page: it comes to this manager from all three.
  editor_->m_back->onClick().set(this, &ReincarnationMgr::Back);

  // A reference to the list itself, so the handlers can keep it after this method ends, for as
  // long as the page lives.
  auto& drawer = *_reincarnationGenerate->m_list;
  // Flips between 0 and 1: from 0 the negation gives 1, from 1 it gives 0. A click on the panel
  // puts it back to 0.
  editor_->m_list->onClick().set([&drawer] { drawer.set_selectedIndex(!drawer.get_selectedIndex()); });
  panel().onClick().add([&drawer] { drawer.set_selectedIndex(0); });
  auto& list = *_reincarnationGenerate->people();
  // The same methods as on the bar, but true makes them work on the ticked people.
  list.m_save->onClick().set([this] { Creat(true); });
  list.m_dele->onClick().set([this] { DeleData(true); });
  list.m_upload->onClick().set(this, &ReincarnationMgr::UploadData);
}

void ReincarnationMgr::setUpPopups() {
  // Hides the popup and ties one button to opening it and one to closing it. The pointers are
  // captured by value because the handlers outlive this call.
  auto popup = [this](UI::Group* shown, UI::Element* open, UI::Element* close) {
    shown->set_visible(false);
    open->onClick().set([this, shown] { showPopup(shown, true); });
    close->onClick().set([this, shown] { showPopup(shown, false); });
  };
  auto& p = panel();
  // The save buttons of these popups only close them; the sliders and boxes inside have handlers
  // of their own.
  popup(p.looksPopup(), p.looksButton(), p.m_save);
  popup(p.talentsPopup(), p.talentPointsButton(), p.m_savefive);
  popup(p.skillsPopup(), p.skillPointsButton(), p.m_saveskill);
}

void ReincarnationMgr::setUpDescription() {
  auto& page = *_reincarnationGenerate;
  page.m_ReinDesc->set_visible(false);
  editor_->m_editdesc->onClick().set(this, &ReincarnationMgr::showDescription);
  page.m_descBack->onClick().set([this] { showPopup(_reincarnationGenerate->m_ReinDesc, false); });
  // Only this button takes the text over, cleaned by GetNewWord; going back closes the page and
  // leaves the description as it was. A current person is needed here, as nothing checks for one.
  page.m_descOk->onClick().set([this] {
    _currReincarnateData->Desc = GameUlt::GetNewWord(_reincarnationGenerate->m_descinput->get_title());
    showPopup(_reincarnationGenerate->m_ReinDesc, false);
    set_IsModify(true);
  });
}

// Texts and values belong together by position, so both lists need the same length and order: the
// second sex is shown as 女 and gives "Female". Only the texts are translated.
static void fill(UI::ComboBox& box, const List<Str>& items, const List<Str>& values) {
  auto shown = List<Str>::make();
  for (auto& item : items) shown.Add(TFMgr::Get(item));
  box.set_items(shown);
  box.set_values(values);
}

// The boxes are filled before their handlers are set, so filling them cannot change a person.
void ReincarnationMgr::setUpChoices() {
  auto& p = panel();
  offerRaces(*p.m_Race);
  fill(*p.m_Sex, {"男", "女"}, {"Male", "Female"});
  // The numbers are shown as they are and match the skin colours in the table, 0 to 3.
  p.m_Skin_color->set_items({"0", "1", "2", "3"});
  p.m_Skin_color->set_values({"0", "1", "2", "3"});
  // The values are the body types of the table: 1 normal, 2 strong, 3 fat.
  fill(*p.m_Body, {"正常", "壮", "胖"}, {"1", "2", "3"});
  fill(*p.m_ClothsStuff, {"正常", "花布", "靛蓝布", "紫布", "黄布", "蓝布", "红布", "白布", "黑布"},
       {"", "Item_CottonCloth", "Item_DeepBlueCloth", "Item_PurpleCloth", "Item_YellowCloth", "Item_BlueCloth",
        "Item_RedCloth", "Item_WhiteCloth", "Item_BlackCloth"});

  p.renameButton()->onClick().set(this, &ReincarnationMgr::SetName);
  p.m_Sex->onChanged().set(this, &ReincarnationMgr::SexChange);
  p.m_Race->onChanged().set(this, &ReincarnationMgr::RaceChange);
  p.m_Hair->onChanged().set(this, &ReincarnationMgr::SetHari);
  // Fields that are plain numbers share choose, which gets the box and the field to write. Body
  // type needs a cast to its enum and the cloth is text, so those two have handlers of their own.
  p.m_Beard->onChanged().set([this] { choose(panel().m_Beard, &Record::Beard); });
  p.m_Age->onChanged().set([this] { choose(panel().m_Age, &Record::Age); });
  p.m_Skin_color->onChanged().set([this] { choose(panel().m_Skin_color, &Record::BodyColor); });
  // The 1 handed over with the value is the normal body.
  p.m_Body->onChanged().set([this] {
    _currReincarnateData->BodyType = g_emNpcBodyType(toValue<int>(panel().m_Body->get_value(), 1));
    RefreshReincarnateData();
  });
  p.m_ClothsStuff->onChanged().set([this] {
    _currReincarnateData->ClothesStuff = panel().m_ClothsStuff->get_value();
    RefreshReincarnateData();
  });
  // Half-demons can be seen as people or with what is left of the animal.
  p.m_State->onChanged().set([this] {
    // The choice means something only for a person with an animal origin who is already on show,
    // so all others leave here.
    if (!_currReincarnateData || isHuman() || !_currNpcData || !_currNpcData->AnimalHumanFrom) return;
    // Changes the person on show and not the record, so this view is not saved. The hair choices
    // are brought up to date before he is drawn again.
    _currNpcData->AnimalHumanFrom->bodyType =
        panel().m_State->get_selectedIndex() == 0 ? AToHFrom::Human : AToHFrom::HalfHuman;
    UpHairSelect();
    RefreshNPCViwe();
  });

  UI::InGame::UI_ReincarnationPropertyPaneStory* slots[] = {p.childhoodStory(), p.adultStory(), p.eventStory()};
  // Each handler keeps its own number, taken before the count goes up: childhood 0, adulthood 1,
  // event 2. These are the grades of the stories, so the order of the slots matters.
  for (int i = 0; auto slot : slots) slot->onClick().set([this, i = i++] { OpenStorySelect(i); });
  p.makeThoughtsButton()->onClick().set([] { CustomLingZhiMgr::get_Instance()->Open(); });
  p.addThoughtsButton()->onClick().set(this, &ReincarnationMgr::AddLingZhi);
  auto& chooseTraits = *p.traitsButton();
  chooseTraits.onClick().set(this, &ReincarnationMgr::UpFeatureList);
  p.traits()->onClick().set([] { Wnd_EntryDescriptionPanel::openFirst("ReincarnationMgr"); });

  experiences_ = make<ExperienceChoice>(p.experiences().get());
  experiences_->ofMods = false;
  // True means refused. Being born an animal cannot be chosen or dropped by hand, and the player
  // is told so.
  experiences_->refuses = [](NpcExperienceDef* experience) {
    const bool refused = experience->Name == ExperienceChoice::BornAnimal;
    if (refused) Prompt::tell(TFMgr::Get("此经历不可改变。"));
    return refused;
  };
  // The choice has already changed when this runs, so it is first taken into the record and then
  // shown.
  experiences_->changed = [this](NpcExperienceDef*) {
    takeExperiences();
    RefreshReincarnateData();
  };
  // A click only describes the experience, and says whether the person has it.
  experiences_->clicked = [this](NpcExperienceDef* experience) {
    SetExperienceDesc(experience->DisplayName, experiences_->textOf(experience), experiences_->has(experience));
  };
}

void ReincarnationMgr::setUpPoints() {
  auto& p = panel();
  UI::InGame::UI_SliderHComponet* sliders[] = {p.talentSlider1(), p.talentSlider2(), p.talentSlider3(),
                                               p.talentSlider4(), p.talentSlider5()};
  // As with the stories, each slider keeps its own index, 0 to 4, so the order above decides which
  // talent SetFiveInfo changes.
  for (int i = 0; auto slider : sliders) {
    Wnd_SliderHCommon::Init(slider, UI::ProgressTitle::None, true, 1, {}, true);
    tellAtEnd(slider, FiveBase);
    // No talent slider goes beyond 10.
    slider->bar()->set_max(10);
    slider->bar()->onChanged().set([this, i = i++] { SetFiveInfo(i); });
  }
  // Channels run from 0 to 1. The f matters: 142 / 255.f is about 0.56, while whole numbers would
  // give 0.
  const Color amber{1, 142 / 255.f, 0, 230 / 255.f};
  // The page and the popup each have a chart of the same talents, so a change has to reach both.
  _SoDObj = StarofDavid::NewView(p.talentsChart()->m_FiveBase, amber);
  _SoDObj2 = StarofDavid::NewView(p.talentsPopupChart()->m_FiveBase, amber);
  p.skills()->set_informationOnly(true);
}

}  // namespace Tolvaran

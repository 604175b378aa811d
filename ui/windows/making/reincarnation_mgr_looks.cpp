/*
 * Carries the player's choices on looks into the person's record and shows the result. Race, sex,
 * hair and the other box choices are written to the record, after which RefreshReincarnateData
 * brings the shown person up to date. The face sliders take a shorter way: they write one id to
 * both the record and the shown person and redraw only the portraits. In the other direction, the
 * Up and Refresh methods fill the controls and correct values in the record that no longer fit.
 * Those need a record and a shown person, while the handlers return if there is no record.
 */
#include "assets/tf_mgr.h"
#include "core/text/format.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "npc/enums/backstory_grades.h"
#include "npc/enums/npc_body_type.h"
#include "npc/enums/npc_sex.h"
#include "npc/evolution/animal_thoughts.h"
#include "npc/npc_property_mgr.h"
#include "npc/population/npc_mgr.h"
#include "npc/population/npc_random_mechine.h"
#include "npc/population/race_def.h"
#include "ui/bindings/UI_ReincarnationPropertyPanelComboBox.h"
#include "ui/bindings/UI_StoriesSkillSliderH.h"
#include "ui/portraits/npc_rolepaint_mgr.h"
#include "ui/windows/making/reincarnation_mgr.h"
#include "ui/windows/npc/experience_choice.h"

namespace Tolvaran {

namespace {

constexpr int YoungestBeard = 30;

// Items and values hold the same numbers as text, so that choose() can read the picked one back as
// an int. Both ends are offered: 0 and 6 give seven entries.
void offer(UI::ComboBox& box, int first, int last, int chosen) {
  auto values = List<Str>::make();
  for (int i = first; i <= last; ++i) values.Add(std::to_string(i));
  box.set_items(values);
  box.set_values(values);
  box.set_value(std::to_string(chosen));
}

bool isMale(const ReincarnateData& person) { return person.Sex == g_emNpcSex::Male; }

}  // namespace

void ReincarnationMgr::choose(UI::ComboBox* box, int Record::*member) {
  if (!_currReincarnateData) return;
  _currReincarnateData.get()->*member = toValue<int>(box->get_value(), 0);
  RefreshReincarnateData();
}

void ReincarnationMgr::RaceChange() {
  // Picking the race he already has must not cost him his stories and experiences.
  if (!_currReincarnateData || panel().m_Race->get_value() == _currReincarnateData->raceName()) return;
  auto& person = *_currReincarnateData;
  person.Race = panel().m_Race->get_value();
  person.BackStory1 = person.BackStory2 = 0;
  // isHuman() reads the record, so the new race has to be written before this.
  if (isHuman()) {
    auto childhood = NpcMgr::Instance->GetRandomStory(g_emBackstoryGrades::Childhood, person.Sex, person.Race);
    person.BackStory1 = childhood ? childhood->ID : 0;
    person.Experiences.Remove(ExperienceChoice::BornAnimal);
  } else {
    // The whole list is replaced here, whereas becoming human takes away only this one entry.
    person.Experiences = {ExperienceChoice::BornAnimal};
  }
  // UpHairSelect and SetHari take any other state of a non-human to mean YHair, so the new race
  // starts with the ordinary hair.
  panel().m_State->set_selectedIndex(0);
  RefreshReincarnateData();
}

void ReincarnationMgr::SexChange() {
  auto sex = panel().m_Sex->get_selectedIndex() == 0 ? g_emNpcSex::Male : g_emNpcSex::Female;
  if (!_currReincarnateData || sex == _currReincarnateData->Sex) return;
  auto& person = *_currReincarnateData;
  person.Sex = sex;
  for (auto story : {&Record::BackStory1, &Record::BackStory2, &Record::BackStory3}) {
    // Only a human's stories are looked up, so those of other races stay. A story for sex None
    // suits both sexes and stays too.
    auto known = isHuman() ? NpcMgr::m_mapID2Story.get(person.*story) : nullptr;
    if (known && known->Sex != g_emNpcSex::None && known->Sex != sex) person.*story = 0;
  }
  // Caps the record's hair before the person is refreshed from it: style 9 of a man becomes 6 for
  // a woman.
  UpHairSelect();
  RefreshReincarnateData();
}

void ReincarnationMgr::UpAgeSelect() {
  int least = int(_currNpcData->get_Race()->GenerateMinAge), most = int(_currNpcData->get_MaxAge());
  int age = int(std::nearbyint(_currNpcData->get_Age()));
  // An age above the race's maximum becomes the last one offered: with a maximum of 60, 75 turns
  // into 59. A maximum that is not above the least age corrects nothing.
  _currReincarnateData->Age = most > least && most < age ? most - 1 : age;
  offer(*panel().m_Age, least, std::max(least, most - 1), _currReincarnateData->Age);
}

void ReincarnationMgr::UpHuziSelect() {
  // Reads the record's age, which UpAgeSelect may have just corrected. Whoever may not have a
  // beard loses it in the record and is offered 0 alone.
  bool mayHave = isMale(*_currReincarnateData) && _currReincarnateData->Age >= YoungestBeard;
  if (!mayHave) _currReincarnateData->Beard = 0;
  offer(*panel().m_Beard, 0, mayHave ? 6 : 0, _currReincarnateData->Beard);
  panel().m_Beard->set_enabled(mayHave);
}

void ReincarnationMgr::UpHairSelect() {
  auto& person = *_currReincarnateData;
  if (!isHuman() && panel().m_State->get_selectedIndex() != 0) return offer(*panel().m_Hair, 0, 6, person.YHair);
  int styles = isMale(person) ? 11 : 6;
  person.Hair = std::min(person.Hair, styles);
  offer(*panel().m_Hair, 1, styles, _currNpcData->HairID);
}

void ReincarnationMgr::SetHari() {
  if (!_currReincarnateData) return;
  // The same condition as in UpHairSelect, so that the number goes to the field for which the box
  // was filled.
  bool ofAnimal = !isHuman() && panel().m_State->get_selectedIndex() != 0;
  choose(panel().m_Hair, ofAnimal ? &Record::YHair : &Record::Hair);
}

// --- The face: it changes without the person being made anew ---

template <class Panel>
static auto faceSliders(Panel& p) {
  using Slider = UI::InGame::UI_StoriesSkillSliderH;
  struct Row {
    Slider* slider;
    UI::Element* number;
  };
  // The order must be that of FacePart::all(), because one index picks both the row and the part.
  return std::array<Row, 9>{{{p.m_Eyebrows, p.m_ebleveltxt},
                             {p.m_Eyes, p.m_eleveltxt},
                             {p.m_LEyes, p.m_leleveltxt},
                             {p.m_Nose, p.m_bzleveltxt},
                             {p.m_Mouth, p.m_zbleveltxt},
                             {p.m_Ear, p.m_edleveltxt},
                             {p.m_Yinji, p.m_yjleveltxt},
                             {p.m_Bahen, p.m_bhleveltxt},
                             {p.m_Shipin, p.m_spleveltxt}}};
}

void ReincarnationMgr::setUpFace() {
  for (size_t i = 0; auto& row : faceSliders(panel())) {
    row.slider->set_wholeNumbers(true);
    // Each handler captures its own index, and the increment in the capture moves the loop on.
    row.slider->onChanged().set([this, i = i++] { moveFace(i); });
  }
}

void ReincarnationMgr::upFace() {
  for (size_t i = 0; auto& row : faceSliders(panel())) {
    const FacePart& part = FacePart::all()[i++];
    auto& ids = part.idsFor(_currReincarnateData->Sex);
    int& worn = _currNpcData.get()->*part.ofNpc;
    auto found = std::ranges::find(ids, worn);
    bool ears = part.ofNpc == &Npc::EarID;
    // Only ears are replaced when the id isn't among those for this sex. Other parts keep their id
    // while the slider shows 0.
    if (found == ids.end() && ears) worn = ids[0];
    int place = found == ids.end() ? 0 : int(found - ids.begin());
    _currReincarnateData.get()->*part.ofRecord = worn;
    row.slider->set_enabled(ids.size() > 1);
    // A maximum of at least 1 keeps the range from being empty. Five ids give 4, and a single id
    // gives 1 on a disabled slider.
    row.slider->set_max(float(std::max<size_t>(ids.size(), 2) - 1));
    row.slider->set_value(float(place));
    row.number->set_text(std::to_string(place));
  }
}

void ReincarnationMgr::moveFace(size_t index) {
  if (!_currReincarnateData) return;
  const FacePart& part = FacePart::all()[index];
  auto row = faceSliders(panel())[index];
  auto& ids = part.idsFor(_currReincarnateData->Sex);
  auto place = size_t(std::nearbyint(row.slider->get_value()));
  // With a single id the slider's maximum is still 1, a place that has no id.
  if (place >= ids.size()) return;
  row.number->set_text(std::to_string(place));
  // Without a new id the record must not count as modified.
  if (_currNpcData.get()->*part.ofNpc == ids[place]) return;
  _currNpcData.get()->*part.ofNpc = _currReincarnateData.get()->*part.ofRecord = ids[place];
  set_IsModify(true);
  RefreshNpcRolepaint();
}

// --- Who he is, and how he is seen ---

void ReincarnationMgr::RefreshIdentityInfo() {
  auto& person = *_currReincarnateData;
  auto& p = panel();
  p.fullName()->set_text(fullName(person));
  p.fullName()->set_color(GameUlt::HtmlString2Color("#9e6404"));
  // Gives 0 for male and 1 for female, as SexChange reads it. The text about him below uses this
  // index, so it is set first.
  p.m_Sex->set_selectedIndex(!isMale(person));
  p.m_Race->set_value(person.raceName());
  p.m_Body->set_value(std::to_string(int(person.BodyType)));
  if (p.m_Beard->get_enabled()) p.m_Beard->set_value(std::to_string(_currNpcData->HuziID));
  p.m_Skin_color->set_value(std::to_string(_currNpcData->BodyColor));
  p.m_ClothsStuff->set_value(person.ClothesStuff);
  p.about()->set_text(TFMgr::Get("{0}岁\n{1}\n{2}", {person.Age, p.m_Sex->get_items()[p.m_Sex->get_selectedIndex()],
                                                     _currNpcData->get_Race()->DisplayName}));
  // Seeded with the person's own number, so that random choices made from it while dressing come
  // out alike at each refresh.
  World::SetRandomSeed(_currNpcData->Seed);
  NpcRandomMechine::Dress(_currNpcData, &person);
}

void ReincarnationMgr::RefreshNPCViwe() {
  auto picture = make<UI::Picture>(_ModView.draw(*_currNpcData));
  panel().m_mod->set_texture(picture);
  panel().m_xmod->set_texture(picture);
  RefreshNpcRolepaint();
}

void ReincarnationMgr::RefreshNpcRolepaint() {
  rolepaintUI->SetNpc(_currNpcData);
  xrolepaintUI->SetNpc(_currNpcData);
}

}  // namespace Tolvaran

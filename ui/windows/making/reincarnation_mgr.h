#pragma once
// The page of the editors' window on which the player makes people for later games. Somebody enters a game when one of
// its first disciples is given the same name, sex and race.
#include "core/object/dict.h"
#include "npc/population/life_skills.h"
#include "npc/population/reincarnate_data.h"
#include "ui/bindings/UI_ReincarnationEditor_android.h"
#include "ui/bindings/UI_ReincarnationGenerate_android.h"
#include "ui/bindings/UI_ReincarnationPropertyPanel_android.h"
#include "ui/framework/starof_david.h"
#include "ui/windows/menu/face_parts.h"
#include "ui/windows/npc/figure_picture.h"

namespace Tolvaran {

class ExperienceChoice;
class ModData;
class NpcRolepaintUI;

class ReincarnationMgr : public Object {
  GAME_CLASS(ReincarnationMgr)
 public:
  static inline List<g_emNpcSkillType> skills = {std::begin(LifeSkills), std::end(LifeSkills)};

  enum Page { People, Stories, Thinks };  // of the component that three editors share

  static ReincarnationMgr* get_Instance();
  static void Quit();
  HIDDEN static void keepUnsaved();
  static Str get_modpath();  // the folder of all that is made here

  void Open(bool formMain = true);
  void Close();
  bool anythingUnsaved() const { return !_noSaveData.empty(); }
  void RefreshReincarnateData(ReincarnateData* record = nullptr);  // null: the one who is shown
  void set_IsModify(bool v);

  // reincarnation_mgr_saving.cpp
  static bool CreatEnd() { return writeInfo("自制轮回者"); }  // after something was saved: the folder's record
  static Str FormatContent(ReincarnateData* rdata);           // the card of a person in a mod's description
  // Writes somebody with the stories and thoughts that were made for him, into a folder to be shared if one is given.
  // What went wrong, or empty.
  Str DoCreat(ReincarnateData* person, const Str& mpath, bool needCreat);
  void Creat(bool select);
  void DeleData(bool select);
  void UploadData();

 private:
  using Record = ReincarnateData;
  using Panel = UI::InGame::UI_ReincarnationPropertyPanel_android;
  using Records = List<Ref<ReincarnateData>>;

  void Init();
  void setUpPage();
  void setUpPopups();
  void setUpDescription();
  void setUpChoices();
  void setUpPoints();
  Panel& panel() const { return *_reincarnationGenerate->editor(); }
  bool isHuman() const { return _currReincarnateData->raceName() == "Human"; }

  // --- People (reincarnation_mgr.cpp) ---
  bool RefreshReincarnateList();
  void OpenReinBtn(Record* person);
  void CreatReincarnateData();
  static Ref<Record> GetReincarnateCopy(const Record& oldData);
  static Str fullName(const Record& person);
  void makePreview();
  void dropPreview();
  static void forget(Npc* preview);
  void ClearNPCData();
  void RefreshPanelEnable();
  void showPopup(UI::Group* popup, bool shown);
  void CheckMask();
  void showDescription();
  void SetName();
  void Back();
  void leave();

  // --- Looks (reincarnation_mgr_looks.cpp) ---
  void RaceChange();
  void SexChange();
  void SetHari();
  void choose(UI::ComboBox* box, int Record::*member);
  void UpAgeSelect();
  void UpHuziSelect();
  void UpHairSelect();
  void setUpFace();
  void upFace();
  void moveFace(size_t part);
  void RefreshIdentityInfo();
  void RefreshNPCViwe();
  void RefreshNpcRolepaint();

  // --- Points on base values, skills and interests (reincarnation_mgr_points.cpp) ---
  struct Points;
  static const Points FiveBase, SkillLevels, SkillLoves;
  int left(const Points& kind) const;
  // Calls back with what of the change is possible; the player may first be warned.
  void spend(const Points& kind, int index, int value, int add, const Action<int>& apply);
  void tellAtEnd(UI::InGame::UI_SliderHComponet* slider, const Points& kind);  // if that is for want of points
  void SetFiveInfo(int index);
  void DoSetFiveInfo(int fi, int add);
  void RefreshFiveInfo();
  void SetSkillInfo(int index);
  void DoSetSkillInfo(int fi, int add);
  void SetSkillLove(int index, bool lit);
  void RefreshSkill();

  // --- What else he brings along (reincarnation_mgr_past.cpp) ---
  void RefreshFeature();
  void UpFeatureList();
  void RefreshExperience();
  void takeExperiences();  // from the one who is shown
  void SetExperienceDesc(const Str& title, const Str& text, bool taken);
  void RefreshLingZhi();
  void AddLingZhi();
  void DeleLingZhi(const Str& name);
  void RefreshBackStory();
  void OpenStorySelect(int slot);
  void SetBackStory(NpcBackstoryData* story);

  // --- Saving, sharing (reincarnation_mgr_saving.cpp) ---
  static bool writeInfo(const char* title);
  static Str nameAndSex(const Record& person);
  static Str sameAsOthers(const Records& people,
                          const Records& rivals = {});  // those who have somebody else's name, sex and race
  static Task<> save(Ref<ReincarnationMgr> self, Records people);
  void remove(const Records& people);
  void DoUploadData(const Str& name, const Str& intro, ModData* data, const List<Str>& previews);

  static inline Ref<ReincarnationMgr> instance;
  Ref<UI::InGame::UI_ReincarnationEditor_android> editor_;
  Ref<UI::InGame::UI_ReincarnationGenerate_android> _reincarnationGenerate;
  Ref<Record> _currReincarnateData;
  Ref<Npc> _currNpcData;                  // made from the record; all pages show him
  Dict<int, Ref<Record>> _noSaveData;     // new or changed ones
  std::set<int> untouched_;               // ids of those who were only opened
  Records datas;                          // as they are listed
  Records _SelectData = Records::make();  // the ticked ones
  double atEnd_ = -1;                     // when a button last asked for a point too many
  bool warned_[3] = {};                   // of too many points, by kind
  bool asks_ = false;                     // whether to add them all the same
  Ref<StarofDavid> _SoDObj, _SoDObj2;     // base values, on the page and beside the sliders
  Ref<NpcRolepaintUI> rolepaintUI, xrolepaintUI;
  FigurePicture _ModView;
  Ref<ExperienceChoice> experiences_;
};

}  // namespace Tolvaran

#pragma once
// The page of the editors' window on which the player writes what people lived through before a game.
#include "core/object/dict.h"
#include "npc/population/reincarnate_data.h"
#include "ui/bindings/UI_BackStoriesGenerate.h"
#include "ui/bindings/UI_ReincarnationEditor_android.h"

namespace Tolvaran {

enum class g_emNpcSkillType;

class BackStoriesMgr : public Object {
  GAME_CLASS(BackStoriesMgr)
 public:
  static BackStoriesMgr* get_Instance();
  static void Quit() { instance = nullptr; }
  HIDDEN static void keepUnsaved();
  static bool anythingUnsaved() { return instance && !instance->noSaveData.empty(); }

  void Open(g_emBackstoryGrades grade, bool addnew);
  static void Close();  // what isn't saved is forgotten
  void Creat(bool select);
  void DeleData(bool select);
  // Writes a story, also into a folder to be shared if one is given. What went wrong, or empty.
  static Str DoCreat(NpcBackstoryData* story, const Str& mpath);

 private:
  using Story = NpcBackstoryData;
  using Stories = List<Ref<NpcBackstoryData>>;

  void Init();
  UI::InGame::UI_StoriesPanel& form() const;

  // --- The list (back_stories_mgr.cpp) ---
  bool RefreshStoryList();
  void openStory(Story* story);
  void CreatNewStory(g_emBackstoryGrades grade);
  static Ref<Story> GetBackStoryCopy(const Story& story);
  void modified();
  void ClearBackStory();
  static Task<> save(Ref<BackStoriesMgr> self, Stories stories);
  void remove(const Stories& stories);

  // --- The form (back_stories_form.cpp) ---
  void setUpForm();
  void ShowBackStory();
  void takeText(UI::Element* input, Str Story::*member);
  void changeGrade();
  void showSkills();
  void showBaseValues();
  void showFeatures();
  void chooseFeatures();
  void removeFeature(const Str& name);
  bool isBarred(g_emNpcSkillType skill) const;

  static inline Ref<BackStoriesMgr> instance;
  Ref<UI::InGame::UI_ReincarnationEditor_android> editor_;
  Ref<UI::InGame::UI_BackStoriesGenerate> page_;
  Ref<Story> currBackStoryData;
  Dict<int, Ref<Story>> noSaveData;      // new or changed ones
  Stories datas;                         // as they are listed
  Stories SelectData = Stories::make();  // the ticked ones
  bool noModifyTip = false;              // he doesn't want to be warned again
};

}  // namespace Tolvaran

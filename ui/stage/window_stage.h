/*
 * Declares the stage through which the simulation draws and speaks when there is a screen.
 * Overrides hand back pictures and windows by Ref, while answers to questions arrive through the
 * actions that were passed in. The private members tie separate calls together: one cover for
 * loading texts, one note for saving, and a text gathered while a choice is being answered.
 */
#pragma once
// What the simulation shows, on a screen: pictures of the map and of all things, effects and sounds.
#include "game/stage/stage.h"
#include "view/map/map_sprites.h"

namespace Tolvaran {

class Wnd_Message;

namespace UI::InGame {
class UI_WindowGameBegin;
}

// Must be held by Ref: Choose takes one to this object, so that the stage outlives a question that
// is still open.
class WindowStage : public Stage {
  GAME_CLASS(WindowStage)
 public:
  WindowStage();

  bool get_Silent() const override { return false; }
  Ref<NpcPicture> MakeNpc(Npc*) override;
  Ref<BuildingPicture> MakeBuilding(BuildingThing*) override;
  Ref<PlantPicture> MakePlant(PlantThing*) override;
  Ref<ThingPicture> MakeItem(ItemThing*) override;
  Ref<FabaoPicture> MakeFabao(FabaoBase*) override;
  Ref<CloudPicture> MakeCloud(FabaoBase*) override;
  Str DescribePortrait(Npc* npc) override;
  // The stage keeps ownership of the picture it returns.
  MapPicture* get_MapPicture() override;
  bool InCamera(int key) const override;
  void LookAt(int key) override;
  Vec3 InSight() const override;
  void ShakeCamera(float strength, float seconds) override;
  void ShowPaused(bool paused) override;

  Ref<EffectPicture> ShowEffect(int id, Vec3, float seconds = 0) override;
  Ref<EffectPicture> ShowEffect(const Str& path, Vec3, float seconds = 0) override;
  Ref<EffectPicture> BindEffect(int id, OrNull<Npc>, const Str& bone, float seconds = 0) override;
  Ref<EffectPicture> BindEffect(const Str& path, OrNull<Npc>, const Str& bone, float seconds = 0) override;
  void Fly(Vec3 from, Vec3 to, float seconds, Color color, Thing* end) override;
  void Strike(Vec3 from, Vec3 to, bool hits = true) override;
  void ShowCommandIcon(int key, const Str& icon, float scale = 1) override;
  void HideCommandIcon(int key, const Str& icon) override;
  void ShowLink(int id, Vec3 from, Vec3 to) override;
  void HideLink(int id) override;
  void PlaySound(const Str& path, float volume = 1) override;
  void PlayMusic(const Str& path) override;
  void SetInterfaceVolume(float volume) override;
  int PickEffect(g_emSkillShape shape, g_emFightSkillTargetTeam feel, g_emElementKind element, float draw) override;
  bool OrdersOnePerson() const override;
  // The name fixes what the value must hold: "follow" takes a thing or null, "sound" a list of
  // path and place.
  void Changed(const Str& what, const Value& = {}) override;
  Ref<Object> ShowWindow(const Str& name, const List<Value>& objs = {}) override;
  void OfferComments(Object* button, CommentUIDef* topic, bool modal, const Fn<Ref<CommentUIDef>()>& maker) override;
  Str CommentTips(Object* element, const Str& previous, const Str& otherTopic) override;

  // Notes, questions and texts (window_stage_texts.cpp). Without a window nobody answers: see Stage.
  void ShowMessage(const Str& text, const Str& title = {}) override;
  void Announce(const Str& text, Message_ImportanceLevel level, Object* message) override;
  void ShowTip(const Str& text) override;
  void Ask(const Str& text, const Str& title, Action<bool> answer) override;
  void Choose(const Str& text, const Str& title, const List<Str>& choices, Action<int> answer) override;
  // Null when nobody attends or there is no world.
  Ref<Object> ShowStory(const Str& title, const Str& text, const Fn<Str(int)>& answer = {}) override;
  void AskSectName(const Str& proposal, const List<Str>& endings, Action<Str, Str> answer) override;
  void AskName(Action<Str, Str, g_emNpcSex> answer) override;
  void AskSaveName(const Str& proposal, Action<Str> answer) override;
  void Say(Thing* who, const Str& text, float seconds) override;
  void Tell(const Str& text, float seconds, Action<> closed = {}) override;
  void ShowLoading(const Str& text, const Str& title, const Str& tip) override;
  void CloseWindows() override;

 private:
  void cover(const Str& text);
  void uncover();
  // True if the small note took the text, so that ShowLoading leaves the screen uncovered. Closes
  // the note when the text is empty or no save is running.
  bool showSaving(const Str& text, const Str& title);

  // No value and an empty text differ: the empty text means that gathering has begun and
  // ShowMessage must add to it instead of opening a window.
  std::optional<Str> outcome_;  // while a story is answered: what happens then, told below it
  Ref<MapPicture> map_;
  // Null while no note is open; an open one is updated with each new text.
  Ref<Wnd_Message> savingNote_;
  // Made by cover and dropped by uncover and CloseWindows, so it is null while neither text nor
  // loading covers the map.
  Ref<UI::InGame::UI_WindowGameBegin> cover_;  // hides the whole screen
};

}  // namespace Tolvaran

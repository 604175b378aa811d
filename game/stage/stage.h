#pragma once
#include "game/stage/building_picture.h"
#include "game/stage/effect_picture.h"
#include "game/stage/fabao_picture.h"
#include "game/stage/map_picture.h"
#include "game/stage/npc_picture.h"
#include "game/stage/plant_picture.h"

namespace Tolvaran {

class BuildingThing;
class CommentUIDef;
class FabaoBase;
class ItemThing;
class PlantThing;
enum class Message_ImportanceLevel;
enum class g_emElementKind;
enum class g_emFightSkillTargetTeam;
enum class g_emNpcSex;
enum class g_emSkillShape;

// The simulation's only door to pictures, sounds and windows. What stands here is the silent version;
// the window version derives from it and is set before a game starts.
class Stage : public Object {
  GAME_CLASS(Stage)
 public:
  static Stage& Get();
  static void Set(const Ref<Stage>&);  // null: back to the silent one

  virtual bool get_Silent() const { return true; }

  // Pictures
  virtual Ref<NpcPicture> MakeNpc(Npc*) { return new NpcPicture; }
  virtual Ref<BuildingPicture> MakeBuilding(BuildingThing*) { return new BuildingPicture; }
  virtual Ref<PlantPicture> MakePlant(PlantThing*) { return new PlantPicture; }
  virtual Ref<ThingPicture> MakeItem(ItemThing*) { return new ThingPicture; }
  virtual Ref<FabaoPicture> MakeFabao(FabaoBase*) { return new FabaoPicture; }
  virtual Ref<CloudPicture> MakeCloud(FabaoBase*) { return new CloudPicture; }
  virtual MapPicture* get_MapPicture();
  virtual Str DescribePortrait(Npc*) { return {}; }  // so that it can be drawn when the NPC is gone
  virtual bool InCamera(int /*key*/) const { return true; }
  virtual void LookAt(int /*key*/) {}
  virtual Vec3 InSight() const { return {}; }  // the place that the player looks at
  virtual void ShakeCamera(float /*strength*/, float /*seconds*/) {}
  virtual void ShowPaused(bool) {}  // people stand still, voices stop

  // Effects
  virtual Ref<EffectPicture> ShowEffect(int /*id*/, Vec3, float /*seconds*/ = 0) { return new EffectPicture; }
  virtual Ref<EffectPicture> ShowEffect(const Str& /*path*/, Vec3, float /*seconds*/ = 0) { return new EffectPicture; }
  virtual Ref<EffectPicture> BindEffect(int /*id*/, OrNull<Npc>, const Str& /*bone*/, float /*seconds*/ = 0) {
    return new EffectPicture;
  }
  virtual Ref<EffectPicture> BindEffect(const Str& /*path*/, OrNull<Npc>, const Str& /*bone*/, float /*seconds*/ = 0) {
    return new EffectPicture;
  }
  // A light, pale without a colour; its end follows the thing, if there is one.
  virtual void Fly(Vec3 /*from*/, Vec3 /*to*/, float /*seconds*/, Color = {}, Thing* /*end*/ = nullptr) {}

  // One that suits a spell; draw: 0 to 1, chooses among several.
  virtual int PickEffect(g_emSkillShape, g_emFightSkillTargetTeam, g_emElementKind, float /*draw*/) { return 0; }
  virtual void Strike(Vec3 /*from*/, Vec3 /*to*/, bool /*hits*/ = true) {}  // lightning

  // Marks of orders on cells, and curved lines between things
  virtual void ShowCommandIcon(int /*key*/, const Str& /*icon*/, float /*scale*/ = 1) {}
  virtual void HideCommandIcon(int /*key*/, const Str& /*icon*/) {}
  virtual void ShowLink(int /*id*/, Vec3 /*from*/, Vec3 /*to*/) {}
  virtual void HideLink(int /*id*/) {}
  virtual bool OrdersOnePerson() const { return false; }  // the player tells one NPC what to do

  // Sounds
  virtual void PlaySound(const Str& /*path*/, float /*volume*/ = 1) {}
  virtual void PlayMusic(const Str& /*path*/) {}
  virtual void SetInterfaceVolume(float /*volume*/) {}

  // Notes and questions to the player. Without a player a question is answered with its first choice.
  virtual void ShowMessage(const Str& /*text*/, const Str& /*title*/ = {}) {}
  virtual void Ask(const Str& /*text*/, const Str& /*title*/, Action<bool> answer) {
    if (answer) answer(true);
  }
  virtual void Choose(const Str& /*text*/, const Str& /*title*/, const List<Str>& /*choices*/, Action<int> answer) {
    if (answer) answer(0);
  }
  // Family name, given name and sex of a newborn; what is left open is drawn.
  virtual void AskName(Action<Str, Str, g_emNpcSex> answer) {
    if (answer) answer({}, {}, {});
  }
  // First part and ending of the sect's name.
  virtual void AskSectName(const Str& proposal, const List<Str>& endings, Action<Str, Str> answer) {
    if (answer) answer(proposal, endings[0]);
  }
  virtual void AskSaveName(const Str& proposal, Action<Str> answer) {
    if (answer) answer(proposal);
  }
  // Words over the head of a thing or person; what somebody carries speaks over its bearer.
  virtual void Say(Thing*, const Str& /*text*/, float /*seconds*/) {}
  // A text over the whole screen; the window ends after some seconds, or when the player is through with it.
  virtual void Tell(const Str& /*text*/, float /*seconds*/, Action<> closed = {}) {
    if (closed) closed();
  }
  virtual void ShowMiniHelp(const Str& /*name*/, Thing* = nullptr) {}
  virtual void ShowTip(const Str& /*text*/) {}
  // News: a note that comes after those still shown, in the manner of its importance.
  virtual void Announce(const Str& /*text*/, Message_ImportanceLevel, Object* /*message*/) {}
  // A story with what the player may answer to it; whoever chooses hears which.
  virtual Ref<Object> ShowStory(const Str& /*title*/, const Str& /*text*/, const Fn<Str(int)>& = {}) { return nullptr; }
  // Opens a window by its name, with what it expects; the answer is null where there are no windows.
  virtual Ref<Object> ShowWindow(const Str& /*name*/, const List<Value>& = {}) { return nullptr; }
  // The button of a window to the comments on a topic, and what a tooltip tells of them
  virtual void OfferComments(OrNull<Object> /*button*/, OrNull<CommentUIDef>, bool /*modal*/,
                             const Fn<Ref<CommentUIDef>()>& /*made on a click*/ = {}) {}
  virtual Str CommentTips(OrNull<Object> /*element*/, const Str& /*before*/, const Str& /*other topic*/) { return {}; }
  // What a loading screen says; an empty text ends it.
  virtual void ShowLoading(const Str& /*text*/, const Str& /*title*/, const Str& /*tip*/) {}
  virtual void CloseWindows() {}                                    // all windows of a game
  virtual void SetDesignSize(float /*width*/, float /*height*/) {}  // that the interface is drawn for
  virtual void SetUp() {}                                           // the interface, once
  // Tells the main screen that something it shows has changed: "messages", "commands", "heads", "speed" ...
  virtual void Changed(const Str& /*what*/, const Value& = {}) {}
};

}  // namespace Tolvaran

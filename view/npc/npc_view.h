#pragma once
// Somebody who lives: a figure that turns, walks and works. Files: npc_view.cpp (life, looks, frames),
// npc_view_place.cpp, npc_view_flight.cpp, npc_view_mount.cpp, npc_view_animation.cpp, npc_view_fight.cpp.
#include <map>
#include <set>

#include "defs/enums/equip_type.h"
#include "engine/query/hit_box.h"
#include "engine/visual/figure_renderer.h"
#include "game/stage/npc_picture.h"
#include "npc/npc_animations.h"
#include "view/effects/effect_pool.h"
#include "view/things/thing_view.h"

namespace Tolvaran {

namespace Engine {
class Light;
struct Voice;
}  // namespace Engine

class FlatModel;
class HorseData;
class LineView;
enum class g_emGongStageLevel;

// Where somebody can be hit by a click or a selection.
class NpcHitBox : public Engine::HitBox {
  GAME_CLASS(NpcHitBox)
 public:
  Ref<Npc> npc;
};

class NpcView : public ThingView<NpcPicture> {
  GAME_CLASS(NpcView)
 public:
  static constexpr float Foot = -0.3f;  // from the middle of the cell
  static void Listen();                 // to the events of a new game
  static void UpdateAllNpcView(float dt);
  static void PauseAll(bool paused);
  static void Clear() { allnpcviews.clear(); }  // the map ends
  // The NPCs seen at a place of the picture, front ones first, great beasts last. Before them comes whoever has a sign
  // there.
  static List<Ref<Npc>> At(Vec3 picture, OrNull<Npc> named = nullptr);
  HIDDEN static List<Ref<Npc>> seenAt(Vec2 picture);  // for a look at them, which no recorded game notes
  // Figures glide on between two steps, so a recorded game notes whom the pointer met, and a replay recalls it.
  using Meetings = std::vector<List<Ref<Npc>>>;
  HIDDEN static inline Meetings *noted = nullptr, *recalled = nullptr;
  static List<Ref<Npc>> Between(Vec3 from, Vec3 to, Npc* named = nullptr);

  ~NpcView() override;
  void Init(Thing* t) override;
  void Leave() override;
  void SendViewMessage(const Str& name, const Value& value = {}) override;
  bool get_ViewInScreen() const { return figure_ && (figure_->visible || NpcIcon); }

  // Looks
  void UpdateData() override { needUpdateMod = true; }
  void ChangeNpcPetProperty(const Str& name, float value) override;
  bool UpdateModel() override;
  void OnChangeToCorpse() override;
  void SetVisable(bool b) override { visable = b; }
  void SendMessage2ViewHelper(const Str& name, const Value& value) override;
  void ChangeMaterial(const Str& name, const Value& value) override;
  void RestoreMaterial(const Str& name, const Value& value) override;
  void BindMod(const Str& path, const Str& bone) override;
  void RemoveBindObj(const Str& path, const Str& bone) override;
  Vec3 BonePos(const Str& bone) const override;
  Vec3 get_HeadPos() const { return BonePos("Bip001 Head"); }
  Vec3 get_SpinePos() const { return BonePos("Bip001 Spine"); }
  Vec3 get_HandPos() const { return BonePos("Bip001 R Hand"); }
  Vec3 get_YinHandPos() const { return get_SpinePos(); }  // the second self has no bones of its own
  HIDDEN Engine::SceneObject* GetBip(const Str& bone) const;

  // Place, facing, flight and mount
  Vec3 get_Pos() const;  // where it is seen
  float get_Height() const { return height_; }
  // Up to the eyes of a person, or all of an animal: cells from where its feet are
  HIDDEN Rect bodySeen() const;
  void SetPostion(Vec3 pos) override;
  void SetFakeViewPosition(Vec3 pos) override;
  void Face2Pos(Vec3 pos, bool im = false, bool mustnpc = false) override;
  void Face2Pos(float ang, bool im = false) override;
  Vec3 GetModelOffset() const override { return modelOffset_; }
  void SetModelOffset(Vec3 offset) override;
  void RotHandleScale(float v, float d) override;
  void EnterFly(bool = false) override { flying = replay_ = true; }
  void LeaveFly(bool = false) override { flying = false, replay_ = true; }
  void EnterJump(bool force = false, float dis = 0) override;
  void LeaveJump(bool fix = false) override;

  // Movements, and what is in its hands
  void PlayAnimation(const Str& name, float nt = 0) override;
  Str SmartRaceAni(const Str& name) const;  // how this person does it now
  Str get_RealAni() const { return RealAni; }
  void SetSpeed(float v) override;
  void SetMoveSpeed(float v) override;
  void PauseAni() override;
  void ContinueAni() override;
  void PlayAudio(const Str& path, bool loop = false) override;
  void HandWeapon(bool show, g_emEquipType type = g_emEquipType::Weapon, const Str& tool = {}) override;
  void ChangeItemInHand(OrNull<ThingDef>) override { replay_ = true; }
  void OnPickUpNpc(OrNull<Npc> him, bool putdown) override;
  void AddTalk(bool think = false) override;
  void ShowQuestion(const Str& text, int level, float timeLeft) override;
  void HideQuestion() override;
  void SetCMDIcon(const Str& name) override { SetIcon(name); }
  void RemoveCMDIcon() override { RemoveIcon(); }

  // Fights and cultivation
  void OpenShield() override;
  void CloseShield() override;
  void HideShield() override { shieldHeld_ = false; }  // it stays as it is until the next hit is over
  void ShieldHit(Vec3 from, bool effect = true) override;
  void UpdateGongEffect(bool yt) override;

 private:
  Npc& npc() const;
  void _Update(float dt);
  bool isHidden() const;
  bool isInDark() const;
  bool isInShade() const;  // of a roof
  bool isBeforeEffects() const;
  bool isFoe() const;
  bool isInFight() const;
  void showSign(bool shown);
  void showLines();
  void showPlight();
  void meetWhereSeen();
  void openDoor();
  void roar();
  Color32 tint() const;

  void place(Vec2 at);
  struct Standing;
  static void keepApart();
  void glideAside(float aside);
  static void showFallen();
  bool givesWay() const;
  float breadth();
  void UpdateLateMove(float dt);
  void turn();
  bool fliesHigh() const;
  float flyHeight() const;
  void chooseVessel();
  void climb(float dt);
  void leap(float seconds, bool low);  // up, and as long down
  float leapHeight(float dt);
  void land();
  void drawVessel(Engine::DrawQueue& queue) const;
  void ChangeHorse();
  void ride(float dt);  // after it is known whether he is seen

  void DoPlayAnimation(const Str& name, float nt);
  void repeatSound();
  void gesture(const Str& name);
  void endGesture();
  void BindAniMod();
  void fillHands();
  void beat();
  bool liesAlong() const;

  void OnFightBodyBeHit(const List<Value>& objs);
  bool CheckShield(bool held = false);
  void shakeShield();
  void updateFight(float dt);
  Npc* foe() const;
  void drawLooks(Engine::DrawQueue& queue);
  void drawExtras(Engine::DrawQueue& queue);
  void drawZhenLink(Engine::DrawQueue& queue) const;
  void drawRim(Engine::DrawQueue& queue);
  void lightFigure();
  float markWidth() const override { return 1.3f * stature_; }  // that the feet don't hide it

  static inline std::vector<NpcView*> allnpcviews;

  Engine::Handle<Engine::SceneObject> object_;
  Engine::Handle<Engine::FigureRenderer> figure_, Horseview;
  Engine::Handle<Tolvaran::LineView> LineView;  // while it is selected
  Ref<MapSprite> NpcIcon, Cloud;                // instead of the figure, and below it while it flies
  bool needUpdateMod = true, visable = true, person_ = true, inBed_ = false;
  std::map<std::string, std::vector<Color>> dyes_;  // the last of each name shows
  std::multimap<std::string, HeldEffect> bound_;    // by path and bone
  float alpha_ = 1, targetA = 1, speedA = 0;
  std::set<std::string> lostLimbs_;  // of great beasts
  int stage_ = 0;                    // of their wrath
  std::string hide_;                 // in which it shows
  bool told_ = false;

  Vec2 at_;          // where it is seen
  float aside_ = 0;  // to the right of it, from others in its cell
  float breadth_ = 0;
  float overBeasts_ = 0;  // how far before its place it is drawn, as an animal would hide it where it lies
  Rect body_;             // of an animal, from its feet, as it was drawn last
  bool wasSeen_ = false;
  int lastKey_ = 0;
  int inSight_ = -1;       // its number among those whom nothing may hide
  float seenThrough_ = 0;  // 1: behind a tree that lets it be seen
  Vec3 modelOffset_;
  bool _needCatchPos = false, fristface = true, flying = false;
  float targetdir = 180, size_ = 1, stature_ = 1;
  float stood_ = 0;               // seconds without anything to do
  bool standsAbout_ = false;      // since its last way, whatever it does there
  float height_ = 0, aloft_ = 0;  // aloft: 0 on the ground, 1 where it flies
  struct Leap {
    float passed = 0, seconds = 0;  // up, and as long down
    float height = 0;
    bool strikes = false;
  };
  Leap leap_;
  // What it stands on when it flies
  struct Vessel {
    Ref<Engine::Sprite> sprite;
    float turned = 0;  // radians
    Vec2 size{1, 1};
    Color color{1, 1, 1, 1};
    bool isWeapon = false;
  };
  Vessel vessel_;
  float mounted_ = 0;  // 0 to 1: how far the mount has grown
  int mounting_ = 0;   // how he gets up: 1 to 3, 0 when he sits
  bool rides_ = false;
  float mountSize_ = 1;
  Ref<HorseData> mount_;
  Engine::Handle<Engine::SceneObject> carriedBy_;  // a hand

  std::shared_ptr<const FlatModel> flat_, flatMount_;
  Str LastAni, RealAni;  // as asked for, and as it is done
  bool replay_ = false, weaponInHand_ = false, gallops_ = false;
  Str afterGesture_;  // what a figure that shows a gesture goes back to
  Ref<NpcAnimations::AniData> row_;
  Str tool_;                             // the name of what it works with
  std::shared_ptr<Engine::Voice> song_;  // longer than a round of its movement: it ends with that
  std::shared_ptr<Engine::Voice> sound_;
  Str repeated_;  // what is heard again whenever it has ended
  Ref<Engine::Sprite> load_;
  Color loadColor_;
  int beats_ = 0;
  float icontime = -3;
  std::vector<HeldEffect> aniEffects_;

  HeldEffect Shield, taskflagobj, flyobj, plightSign_;
  std::string_view plight_;  // the effect that shows it
  std::vector<HeldEffect> aura_;
  g_emGongStageLevel lastgonglevel = {};
  bool shieldHeld_ = false;
  float leavetime = 0, shake_ = 0, hurt_ = 0;  // the first two: of the shield
  Vec2 trail_;                                 // where a body cultivator was a moment ago
  Engine::Handle<Engine::Light> figureLight_;
};

}  // namespace Tolvaran

#pragma once
#include "defs/enums/equip_type.h"
#include "game/stage/thing_picture.h"

namespace Tolvaran {

class Npc;
class ThingDef;
enum class g_emNpcAniKind;

// The picture of an NPC; see ThingPicture. Places on the body are named like the figure's bones.
class NpcPicture : public ThingPicture {
  GAME_CLASS(NpcPicture)
 public:
  // Body and looks
  virtual void UpdateData() {}
  virtual bool UpdateModel() { return true; }
  virtual void OnChangeToCorpse() {}
  virtual void SetVisable(bool) {}
  virtual void SetLayer(int /*layer*/, bool /*force*/ = false) {}
  virtual void ChangeNpcPetProperty(const Str& /*name*/, float) {}
  virtual void SendMessage2ViewHelper(const Str& /*name*/, const Value&) {}
  // The figure's material: a number or a colour, until it is restored.
  virtual void ChangeMaterial(const Str& /*name*/, const Value&) {}
  virtual void RestoreMaterial(const Str& /*name*/, const Value&) {}  // to what it was before
  virtual void SetFogReveal(bool) {}                                  // whether the player sees what it sees
  virtual void BindMod(const Str& /*path*/, const Str& /*bone*/) {}
  virtual void RemoveBindObj(const Str& /*path*/, const Str& /*bone*/) {}
  virtual Vec3 BonePos(const Str& /*bone*/) const { return {}; }

  // Place and facing
  virtual void SetFakeViewPosition(Vec3) {}
  virtual void Face2Pos(Vec3, bool /*atOnce*/ = false, bool /*must*/ = false) {}
  virtual void Face2Pos(float /*angle*/, bool /*atOnce*/ = false) {}
  virtual Vec3 GetModelOffset() const { return {}; }
  virtual void SetModelOffset(Vec3) {}
  virtual void RotHandleScale(float /*scale*/, float /*seconds*/) {}

  // Movements
  virtual void PlayAnimation(const Str& /*name*/, float /*from*/ = 0) {}
  virtual void SetAniState(g_emNpcAniKind) {}
  virtual void SetSpeed(float) {}
  virtual void SetMoveSpeed(float) {}
  virtual void PauseAni() {}
  virtual void ContinueAni() {}
  virtual void PlayAudio(const Str& /*path*/, bool /*loop*/ = false) {}
  virtual void EnterFly(bool /*force*/ = false) {}
  virtual void LeaveFly(bool /*force*/ = false) {}
  virtual void EnterJump(bool /*force*/ = false, float /*distance*/ = 0) {}
  virtual void LeaveJump(bool /*fix*/ = false) {}
  virtual void HorseEnter() {}
  virtual void HorseLeave() {}

  // In its hands, over its head, around it
  virtual void HandWeapon(bool, g_emEquipType = g_emEquipType::Weapon, const Str& /*tool*/ = {}) {}
  virtual void ChangeItemInHand(OrNull<ThingDef>) {}
  virtual void OnPickUpNpc(OrNull<Npc>, bool /*putDown*/) {}
  virtual void AddTalk(bool /*think*/ = false) {}
  // A spirit beast waits for praise or blame. Level: how fond it is of the deed; time left: 1 to 0.
  virtual void ShowQuestion(const Str& /*text*/, int /*level*/, float /*timeLeft*/) {}
  virtual void HideQuestion() {}
  virtual void SetCMDIcon(const Str&) {}
  virtual void RemoveCMDIcon() {}
  virtual void OpenShield() {}
  virtual void CloseShield() {}
  virtual void HideShield() {}
  virtual void ShieldHit(Vec3 /*from*/, bool /*effect*/ = true) {}
  virtual void UpdateGongEffect(bool) {}
};

}  // namespace Tolvaran

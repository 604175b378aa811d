#pragma once
// Portraits of people: drawn into widgets, and kept up to date while these are bound to somebody.
#include "core/object/dict.h"
#include "view/npc/npc_rolepaint_part_data.h"

namespace Tolvaran {

class Npc;
class Thing;

namespace Engine {
class Sprite;
}
namespace UI::InGame {
class UI_NpcRolepaint;
}

// The square in which the pictures of a portrait are placed, within its widget.
// A square one that is shrunk, as in the small heads, shows the face only.
struct PortraitFrame {
  explicit PortraitFrame(const UI::InGame::UI_NpcRolepaint& widget);
  Vec2 toWidget(Vec2 place) const { return {corner.x + place.x * unit, corner.y + place.y * unit}; }
  static Vec2 pivotOf(const Engine::Sprite& picture);  // a picture stands and turns about it; 0 to 1
  Vec2 fromWidget(Vec2 at) const { return {(at.x - corner.x) / unit, (at.y - corner.y) / unit}; }

  Vec2 corner;
  float unit, pixel;  // sizes of a unit of places and of a picture's pixel
};

// A window's portrait.
class NpcRolepaintUI : public Object {
  GAME_CLASS(NpcRolepaintUI)
 public:
  NpcRolepaintUI() = default;
  explicit NpcRolepaintUI(UI::InGame::UI_NpcRolepaint* loader);
  ~NpcRolepaintUI() override;

  void SetNpc(OrNull<Npc> npc, const Action<>& callback = {});  // null: nobody
  void UIHide();                                                // it is no longer kept up to date
  void SetRolepaint(UI::InGame::UI_NpcRolepaint* loader, const Action<>& callback = {});
  bool get_Contrary() const { return contrary; }  // looks the other way
  void set_Contrary(bool v);
  void SetLoad(bool loading);
  Ref<NpcRolepaintPartData> RandomRolePartData(NpcRolepaintPartData* data = nullptr, int seed = 0, float scarRate = 0,
                                               float imprintRate = 0, const Action<>& callback = {},
                                               const Str& race = {}, int likeHuman = -1);
  void SetRoleJson(const Str& json, int seed = 0);
  UI::InGame::UI_NpcRolepaint* get_Loader() const;

 private:
  friend class NpcRolepaintMgr;
  Ref<UI::InGame::UI_NpcRolepaint> _loader;
  Ref<Npc> _npc;
  bool contrary = false;
};

class NpcRolepaintMgr : public Object {
  GAME_CLASS(NpcRolepaintMgr)
 public:
  static NpcRolepaintMgr* get_Instance();

  void DoNpcRolepaint(OrNull<Npc> npc, const Action<>& callback, OrNull<UI::InGame::UI_NpcRolepaint> widget);
  void UpdateNpcRolepaint(Npc* npc);
  Ref<NpcRolepaintPartData> GetNpcRolepaintData(Npc* npc);
  Str GetNpcRolepaintDataJson(Npc* npc);
  Ref<NpcRolepaintPartData> SetRandomRolepaint(OrNull<UI::InGame::UI_NpcRolepaint> widget,
                                               OrNull<NpcRolepaintPartData> data, int seed, float scarRate,
                                               float imprintRate, const Action<>& callback, const Str& race,
                                               int likeHuman);
  void SetRolepaintPartData(OrNull<UI::InGame::UI_NpcRolepaint> widget, NpcRolepaintPartData* data,
                            const Action<>& callback = {});
  int GetNpcAgeLevel(Npc* npc);
  static int GetNpcAgeLevel(float age, float maxAge);
  void ClearUIShow(UI::InGame::UI_NpcRolepaint* widget);

 private:
  friend class NpcRolepaintUI;
  void listen();
  void OnNpcChanged(Thing* sender, const List<Value>&);

  std::vector<NpcRolepaintUI*> bound_;
  Ref<Object> heardFrom_;  // the events of this game
};

}  // namespace Tolvaran

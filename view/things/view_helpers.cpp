/*
 * Gives buildings their moving extras: effects during work, floating burners, inscriptions and a
 * figure left behind. ViewHelperBase::of picks at most one helper for a building and then hands it
 * the building. From then on the helper reacts to messages, to work beginning and ending, to
 * ChangeState and to Step. Effects are held in HeldEffect members and ended by assigning an empty
 * one, while objects over a building belong to DisplayHelper, which destroys them itself.
 */
#include "view/things/view_helpers.h"

#include "assets/tf_mgr.h"
#include "core/text/unicode.h"
#include "defs/building_data.h"
#include "defs/enums/gong_kind.h"
#include "defs/enums/produce_kind.h"
#include "defs/enums/thing_dir.h"
#include "defs/equip_data.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "engine/app/random.h"
#include "engine/draw/canvas.h"
#include "engine/draw/pictures.h"
#include "engine/tween/tween.h"
#include "engine/visual/figure_renderer.h"
#include "engine/visual/text_label.h"
#include "game/enums/world_flag.h"
#include "game/game_ult.h"
#include "game/world.h"
#include "npc/npc.h"
#include "npc/npc_equip_data.h"
#include "things/buildings/building_thing.h"
#include "things/item_thing.h"
#include "things/thing_mgr.h"
#include "view/map/map_sprites.h"
#include "view/npc/npc_aura.h"
#include "view/npc/npc_look.h"
#include "view/things/building_view.h"

namespace Tolvaran {

using namespace Engine;

namespace {

// An effect that messages turn on and off
class SwitchedHelper : public ViewHelperBase {
 public:
  explicit SwitchedHelper(const char* effect) : path_(effect) {}
  void OnMessage(const Str& name, const Value& value) override {
    // TurnFire carries its state in the value, whereas OpenZhen and CloseZhen are a pair of
    // messages. Any other message changes nothing.
    bool on = name == "OpenZhen" || (name == "TurnFire" && value.toBool());
    // Turning on twice doesn't start the effect again.
    if (on && !effect_) effect_ = show(path_);
    if (!on && (name == "CloseZhen" || name == "TurnFire")) effect_ = {};
  }
  void ChangeState(bool stands) override {
    // Only hides the effect, so it is back when the building stands again, without a new message.
    if (effect_ && effect_->player) effect_->player->object()->setActive(stands);
  }

 private:
  // Only the pointer is kept, so the text has to outlive the helper, as a literal does.
  const char* path_;
  HeldEffect effect_;
};

// An effect while somebody works there, and for fine work one that tells how it went
class WorkshopHelper : public ViewHelperBase {
 public:
  WorkshopHelper(const char* effect, bool tellsOutcome) : path_(effect), tellsOutcome_(tellsOutcome) {}
  void OnWorkBegin() override { effect_ = show(path_); }
  void OnWorkEnd() override { effect_ = {}; }
  void OnWorkFinished(bool rs) override {
    // Not kept in effect_, so OnWorkEnd doesn't touch it.
    if (tellsOutcome_) show(rs ? "Effect/Building/succeeded" : "Effect/Building/failed");
  }

 private:
  const char* path_;
  bool tellsOutcome_;
  HeldEffect effect_;
};

// Of elixirs: round it float small burners as long as somebody works there.
class DanStoveHelper : public WorkshopHelper {
 public:
  DanStoveHelper() : WorkshopHelper("Effect/Building/refining", true) {}
  void ChangeState(bool stands) override {
    // The burners exist only while the building stands and are made anew afterwards; being told
    // twice that it stands adds no second set.
    if (!stands) return parts_.clear();
    if (!parts_.empty()) return;
    for (Vec2 at : {Vec2{-0.72f, 0.1f}, Vec2{0.72f, 0.1f}, Vec2{0, -0.42f}}) {
      // The delay of up to half a second is drawn once per burner, so that the three don't rise in
      // step.
      Part& part = parts_.emplace_back(Part{make<MapSprite>(), Random::range(0.f, 0.5f)});
      part.sprite->moveTo(toPicture(middle()) + at);
      part.sprite->scale = {0.8f, 0.8f};
      light(part, false);
    }
  }
  void OnWorkBegin() override {
    WorkshopHelper::OnWorkBegin();
    turn(true);
  }
  void OnWorkEnd() override {
    WorkshopHelper::OnWorkEnd();
    turn(false);
  }
  void Tint(Color color) override {
    for (Part& part : parts_) part.sprite->color = color;
  }
  void Step(float dt) override {
    constexpr float Highest = 0.49f, Seconds = 3;  // up, and as many down
    for (Part& part : parts_) {
      float goal = 0;
      // The clock starts at minus the delay, so the goal stays 0 until the delay is over.
      if (works_ && (part.clock += dt) > 0) {
        float t = std::fmod(part.clock / Seconds, 2.f);
        // t runs from 0 to 2 in six seconds, the first half up and the second down. Both are
        // parabolas that slow down at the top: t = 0.5 and t = 1.5 each give 0.75 of the height,
        // about 0.37.
        goal = Highest * (t < 1 ? t * (2 - t) : 1 - (t - 1) * (t - 1));
      }
      // During work a step of 1 exceeds the whole height, so the burner follows the curve exactly.
      // Afterwards it sinks evenly, from the top in three seconds, instead of dropping.
      float step = works_ ? 1 : dt * Highest / Seconds;
      part.height += std::clamp(goal - part.height, -step, step);
      part.sprite->offset.y = part.height;
    }
  }

 private:
  struct Part {
    Ref<MapSprite> sprite;
    float delay, clock = 0, height = 0;
  };
  static void light(Part& part, bool burns) {
    part.sprite->sprite = Pictures::get(Str("res/sprs/buildingnew/building_danstove_part") + (burns ? "_work" : ""));
  }
  void turn(bool works) {
    works_ = works;
    // Restarts every burner's clock behind its own delay and swaps its picture. Height is left
    // alone, so that Step can let it sink.
    for (Part& part : parts_) part.clock = -part.delay, light(part, works);
  }

  std::vector<Part> parts_;
  bool works_ = false;
};

// Shines as soon as the last trial of the world has begun.
class SleeveSpaceHelper : public ViewHelperBase {
 public:
  void Step(float) override {
    // Asked at each step, as no message tells this helper about the flag.
    bool shines = stands_ && World::Instance->GetFlag(g_emWorldFlag::FinaleActive) > 0;
    // Acts only on a change; otherwise the effect would start again with each step.
    if (shines != bool(effect_)) effect_ = shines ? HeldEffect(show("Effect/Building/sleevespace")) : HeldEffect();
  }
  void ChangeState(bool stands) override { stands_ = stands; }

 private:
  HeldEffect effect_;
  bool stands_ = false;
};

// Shows an object of its own over the building.
class DisplayHelper : public ViewHelperBase {
 public:
  ~DisplayHelper() override { clear(); }
  void ChangeState(bool stands) override {
    // Remembered even without an object, since renew may make one later.
    stands_ = stands;
    if (object_) object_->setActive(stands);
  }

 protected:
  void clear() {
    if (object_) object_->destroy();
    object_ = nullptr;
  }
  SceneObject* renew(float height) {
    // A helper shows one object at a time. The new one remains owned here; callers only fill it.
    clear();
    Vec2 at = toPicture(middle());
    object_ = SceneObject::create("display");
    object_->setPosition({at.x, at.y + height, depthAt(at.y) - 1});
    object_->setActive(stands_);  // not over a mere plan
    return object_;
  }

 private:
  Handle<SceneObject> object_;
  bool stands_ = false;
};

// Of gates, steles and tombs; the longer the text, the smaller its signs. Letters are half as wide as those.
class TheTextViewHelper : public DisplayHelper {
 public:
  // `shortest` and `longest` are the sizes for texts of no and of twelve signs, `foot` is where a column ends.
  TheTextViewHelper(float shortest, float longest, float foot) : shortest_(shortest), longest_(longest), foot_(foot) {}
  void OnMessage(const Str& name, const Value& value) override {
    if (name != "SetTitle") return;
    Str text = value.toText();
    // An empty title removes the sign.
    if (text.empty()) return clear();
    constexpr float SignHeight = 0.25f, AboveStones = 0.9f;  // at size 1; a line is wider than a stone
    // Languages written without spaces get a column, others a line.
    const bool vertical = !TFMgr::Instance->get_SpaceConnect();
    // Twelve signs in a column count as 12, twelve letters in a line as 6.
    const float signs = float(charCount(text.sv())) / (vertical ? 1 : 2);
    auto label = renew(vertical ? foot_ : AboveStones)->add<TextLabel>();
    label->text = GameUlt::Cn2Tw(text);
    label->vertical = vertical;
    label->color = {1, 0.9f, 0.65f};
    // For a gate with sizes 1.7 and 0.3, six signs lie halfway at 1.0 and give 0.25. From twelve
    // signs on the size no longer shrinks.
    label->size = SignHeight * lerp(shortest_, longest_, std::min(signs / 12, 1.f));
  }

 private:
  float shortest_, longest_, foot_;
};

// Shows the name of the person buried there.
class TheTombViewHelper : public TheTextViewHelper {
 public:
  TheTombViewHelper() : TheTextViewHelper(0.9f, 0.3f, -0.05f) {}
  void ChangeState(bool stands) override {
    // Has to come first: it stores that the tomb stands, and renew would otherwise leave the new
    // label inactive.
    TheTextViewHelper::ChangeState(stands);
    if (stands && thing->Dir == g_emThingDir::Down && thing->CheckWorkSpace(true) == -1)
      OnMessage("SetTitle", thing->GetName());
  }
};

// A person stands as the weapon asks for, and sits without one.
void takeStance(Figure& body, Npc& npc) {
  constexpr const char* ByKind[] = {"Practice", "Guard", "Idle", "Box", "Guard", "Idle"};
  ItemThing* weapon = npc.Equip ? npc.Equip->GetWeapon() : nullptr;
  EquipData* equip = weapon ? weapon->def->Item->Equip.get() : nullptr;
  // Ordinary weapons don't count, nor does any weapon for the God kind; these people sit and hold
  // nothing.
  const bool armed = equip && !weapon->IsNormalWeapon && npc.get_GongKind() != g_emGongKind::God;
  // Clamped so that a weapon kind outside the table still finds a pose. Entry 0 is also the pose
  // without a weapon.
  body.motion.play(ByKind[armed ? std::clamp(int(equip->WeaponKind), 0, 5) : 0]);
  if (armed) body.setTool(toolOf(*weapon), BodySide::Right, colorOfTool(*weapon));
}

// The body that an immortal has left behind. It floats.
class YiTuiViewHelper : public DisplayHelper {
 public:
  void OnMessage(const Str& name, const Value& value) override {
    // The value is the ID of a person. Another message or an unknown ID leaves the present figure
    // as it is.
    auto npc = name == "UpdateNpcView" ? Npc::byId(value.to<int>()) : nullptr;
    if (!npc) return;
    auto body = renew(-0.1f)->add<FigureRenderer>();
    body->sortingLayer = SortingLayer::Standing;
    // Replaces the whole figure, so tint, scale, stance and speed have to be set after it.
    body->figure = figureOf(*npc);
    body->figure.tint = {255, 236, 190, 255};
    body->figure.scale *= 1.2f;
    takeStance(body->figure, *npc);
    body->figure.motion.speed = 0.4f;
    // Rises by 0.3 in six seconds and sinks again without end. The body's object is given as
    // owner, since the tween has no end of its own, and the random delay keeps several figures
    // from floating in step.
    Tween::value<float>(0, 0.3f, 6,
                        [body = Handle<FigureRenderer>(body)](float height) {
                          if (body) body->lift = height;
                        })
        ->ease(Ease::Linear)
        ->loops(-1, TweenLoop::BackAndForth)
        ->delay(Random::range(0.f, 1.f))
        ->owner(body->object());
    // Made from the finished figure; assigning it lets go of the aura of an earlier one.
    aura_ = auraOf(*npc, *body);
    for (HeldEffect& light : aura_) light->SetScale(body->figure.scale);
  }

 private:
  std::vector<HeldEffect> aura_;
};

// The first match wins: sleeve space, then words in the building's names, and only then what it
// produces. A workshop whose name contains "Gate" therefore gets an inscription and no work
// effect. Null means that the building needs no helper.
Ref<ViewHelperBase> suiting(const BuildingThing& building) {
  using enum g_emProduceKind;
  const BuildingData& data = *building.def->Building;
  if (building.IsSleeveSpace()) return new SleeveSpaceHelper;
  auto is = [&](const char* word) {
    // Both names are searched as one text, with upper and lower case told apart.
    return (data.Perfab.str() + data.HelperClass.str()).find(word) != std::string::npos;
  };
  if (is("Bonfire") || is("Firecracker")) return new SwitchedHelper("Effect/Building/fire");
  if (is("Zhen")) return new SwitchedHelper("Effect/Building/formation");
  if (is("Tomb")) return new TheTombViewHelper;
  if (is("Bei")) return new TheTextViewHelper(0.9f, 0.3f, 0);
  if (is("Gate")) return new TheTextViewHelper(1.7f, 0.3f, 0.9f);
  if (is("YiTui")) return new YiTuiViewHelper;
  switch (data.ProduceKind) {
    case Cooking:
    case DrugProduct:
    case Sacrifice: return new WorkshopHelper("Effect/Building/smoke", false);
    case Smithing: return new WorkshopHelper("Effect/Building/sparks", false);
    case RefiningDan: return new DanStoveHelper;
    case Refining: return new WorkshopHelper("Effect/Building/refining", true);
    default: return nullptr;
  }
}

}  // namespace

Ref<ViewHelperBase> ViewHelperBase::of(BuildingThing& building) {
  Ref<ViewHelperBase> helper = suiting(building);
  // Set only after construction, so constructors of helpers can't use thing or middle().
  if (helper) helper->thing = &building;
  return helper;
}

Vec3 ViewHelperBase::middle() const {
  List<int> cells = thing->GetObstacle();
  // With several cells their common place is used; with one or none, the thing's own position.
  return cells.Count() > 1 ? toWorld(BuildingView::placeOn(cells)) : thing->Pos;
}

}  // namespace Tolvaran

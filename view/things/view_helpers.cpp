#include "view/things/view_helpers.h"

#include "defs/building_data.h"
#include "defs/enums/produce_kind.h"
#include "defs/thing_def.h"
#include "engine/draw/canvas.h"
#include "engine/visual/figure_renderer.h"
#include "engine/visual/text_label.h"
#include "npc/npc.h"
#include "things/buildings/building_thing.h"
#include "things/thing_mgr.h"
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
    bool on = name == "OpenZhen" || (name == "TurnFire" && value.toBool());
    if (on && !effect_) effect_ = show(path_);
    if (!on && (name == "CloseZhen" || name == "TurnFire")) effect_ = {};
  }

 private:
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
    if (tellsOutcome_) show(rs ? "Effect/Building/succeeded" : "Effect/Building/failed");
  }

 private:
  const char* path_;
  bool tellsOutcome_;
  HeldEffect effect_;
};

// Shows an object of its own over the building.
class DisplayHelper : public ViewHelperBase {
 public:
  ~DisplayHelper() override { clear(); }

 protected:
  void clear() {
    if (object_) object_->destroy();
    object_ = nullptr;
  }
  SceneObject* renew(float height) {
    clear();
    Vec2 at = toPicture(middle());
    object_ = SceneObject::create("display");
    object_->setPosition({at.x, at.y + height, depthAt(at.y) - 1});
    return object_;
  }

 private:
  Handle<SceneObject> object_;
};

// Of gates, steles and tombs; long texts get smaller letters.
class TheTextViewHelper : public DisplayHelper {
 public:
  void OnMessage(const Str& name, const Value& value) override {
    if (name != "SetTitle") return;
    Str text = value.toText();
    if (text.empty()) return clear();
    auto label = renew(0.9f)->add<TextLabel>();
    label->text = text;
    label->color = {1, 0.9f, 0.65f};
    label->size = lerp(16.f, 11.f, std::min(float(text.size()) / 36, 1.f));
  }
};

// The body that an immortal has left behind
class YiTuiViewHelper : public DisplayHelper {
 public:
  void OnMessage(const Str& name, const Value& value) override {
    auto npc = name == "UpdateNpcView" ? Npc::byId(value.to<int>()) : nullptr;
    if (!npc) return;
    auto body = renew(-0.1f)->add<FigureRenderer>();
    body->sortingLayer = SortingLayer::Standing;
    body->figure = figureOf(*npc);
    body->figure.tint = {255, 236, 190, 255};
    body->figure.scale = 1.2f;
    body->figure.motion.play("Practice");
    wear(body->figure, {.onBack = {}, .eyesClosed = true});
  }
};

Ref<ViewHelperBase> suiting(const BuildingData& data) {
  using enum g_emProduceKind;
  auto is = [&](const char* word) {
    return (data.Perfab.str() + data.HelperClass.str()).find(word) != std::string::npos;
  };
  if (is("Bonfire") || is("Firecracker")) return new SwitchedHelper("Effect/Building/fire");
  if (is("Zhen")) return new SwitchedHelper("Effect/Building/formation");
  if (is("Bei") || is("Gate") || is("Tomb")) return new TheTextViewHelper;
  if (is("YiTui")) return new YiTuiViewHelper;
  switch (data.ProduceKind) {
    case Cooking:
    case DrugProduct:
    case Sacrifice: return new WorkshopHelper("Effect/Building/smoke", false);
    case Smithing: return new WorkshopHelper("Effect/Building/sparks", false);
    case RefiningDan:
    case Refining: return new WorkshopHelper("Effect/Building/refining", true);
    default: return nullptr;
  }
}

}  // namespace

Ref<ViewHelperBase> ViewHelperBase::of(BuildingThing& building) {
  Ref<ViewHelperBase> helper = suiting(*building.def->Building);
  if (helper) helper->thing = &building;
  return helper;
}

Vec3 ViewHelperBase::middle() const {
  List<int> cells = thing->GetObstacle();
  return cells.Count() > 1 ? toWorld(BuildingView::placeOn(cells)) : thing->Pos;
}

}  // namespace Tolvaran

#include "view/things/item_view.h"

#include "core/log/log.h"
#include "defs/item_data.h"
#include "defs/thing_def.h"
#include "engine/assets/loose_assets.h"
#include "engine/draw/pictures.h"
#include "engine/tween/tween.h"
#include "fight/fabao_data.h"
#include "game/define/game_define.h"
#include "map/running.h"
#include "things/item_thing.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr const char* NoPicture = "res/sprs/item/wood";

const Str& modelOf(const ItemThing& item) { return item.m_sMod.empty() ? item.def->ModPath : item.m_sMod; }

// What is worn is drawn from the wearer's feet on: on the ground a hat would hover a cell above where it lies.
Ref<Sprite> aroundItsPlace(Sprite* picture) {
  if (!picture) return nullptr;
  const Rect& r = picture->rect();
  if (Rect{0, 0, r.width, r.height}.contains(picture->pivot())) return picture;
  return make<Sprite>(picture->texture(), r, Vec2{r.width, r.height} / 2, picture->pixelsPerUnit(), picture->border());
}

}  // namespace

// A magic treasure looks like what it was made from.
Str ItemView::pathOf(const ItemThing& item) {
  ThingDef* source = item.Fabao ? item.Fabao->get_OitemDef() : nullptr;
  const Str* paths = &item.TexPath;
  if (source) paths = source->FabaoTexPath.empty() ? &source->TexPath : &source->FabaoTexPath;
  return variantOf(paths->empty() ? item.def->TexPath : *paths, item.ID);
}

Ref<Sprite> ItemView::spriteOf(const ItemThing& item) {
  if (const Str& model = modelOf(item); LooseAssets::namesAFile(model.sv()))  // a mod's model is a picture
    if (Sprite* own = Pictures::find(model)) return own;
  Str path = pathOf(item);
  return aroundItsPlace(Pictures::get(path.empty() ? Str(NoPicture) : path));
}

Color ItemView::colorOf(const ItemThing& item) {
  auto stuff = materialOf(item.StuffDef);
  // The pictures have colours of their own, which the full one of the material would blacken.
  return stuff ? lerp(stuff->get_ColorWhenBeMain(), Color{1, 1, 1}, 0.5f) : item.def->get_Color();
}

void ItemView::Init(Thing* t) {
  ThingView::Init(t);
  auto& item = *as<ItemThing>(t);
  count_ = item.Count;
  sprite_ = make<MapSprite>();
  sprite_->sprite = spriteOf(item);
  if (item.TexPath.empty() && item.def->TexPath.empty() && modelOf(item).empty())
    KLog::Err("have no tex:{0}", item.def->Name);
  sprite_->layer = SortingLayer::Item;
  sprite_->offset = rest_;
  sprite_->color = colorOf(item);
  sprite_->flipX = item.m_SpaceID == 0 && item.ID % 2;
  SetScale(item.FishScale >= GameDefine::BigFishScale ? 0.5f + 0.7f * std::clamp(item.FishScale / 3.8f, 0.f, 1.f)
                                                      : item.def->TexScale);
  if (item.get_IsFaBao()) {
    halo_ = make<MapSprite>();
    halo_->sprite = Pictures::get("effect/glow");
    halo_->layer = SortingLayer::Item;
    halo_->order = -1;
    halo_->offset = rest_;
    Color rate = GameDefine::GetRateColor(item.get_Rate());
    halo_->color = rate == Color(1, 1, 1, 1) ? Color(0.7f, 0.7f, 0.7f, 0.24f) : rate.withAlpha(0.3f);
  }
  extras_.setHeadHeight(-0.08f);
  extras_.moveTo(toPicture(t->Pos));
  extras_.name(t);
  TrunOnLight();
  if (item.NeedClick && item.get_Rate() > 5) ShowItemRay(GameDefine::GetRateColor(item.get_Rate()));
  if (!isLoading() && !item.nodropanim && item.InWhoseBag == 0) Jump(1);
}

void ItemView::SetPostion(Vec3 pos) {
  ThingView::SetPostion(pos);
  for (auto& part : {sprite_, halo_})
    if (part) part->moveTo(toPicture(pos));
}

// A heap that grows or shrinks gives a little hop.
void ItemView::Render(float dt) {
  ThingView::Render(dt);
  int count = thing_ ? as<ItemThing>(thing_)->Count : count_;
  if (std::exchange(count_, count) != count) Jump(0.1f);
}

void ItemView::Leave() {
  sprite_ = halo_ = nullptr;
  ThingView::Leave();
}

void ItemView::SetScale(float scale) {
  if (sprite_) sprite_->scale = {scale, scale};
}

void ItemView::Jump(float h) {
  if (!sprite_ || std::exchange(jumping_, true)) return;
  Ref<ItemView> keep = this;
  Tween::value<float>(h, 0, 0.3f,
                      [keep](float height) {
                        if (keep->sprite_) keep->sprite_->offset = keep->rest_ + Vec2{0, height};
                      })
      ->ease(Ease::OutBounce)
      ->onEnd([keep] { keep->jumping_ = false; });
}

// On top of the shelf, as the preview of a blueprint shows it
void ItemView::SendViewMessage(const Str& name, const Value&) {
  if (name != "Shelved" || !sprite_) return;
  rest_ = {0, 0.7f};
  for (auto& part : {sprite_, halo_}) {
    if (!part) continue;
    part->layer = SortingLayer::Standing;
    part->order = 0;
    part->back = part == sprite_ ? -0.1f : -0.09f;  // the halo behind it
    part->offset = rest_;
    part->size = 0.6f;
  }
}

}  // namespace Tolvaran

#include "view/things/item_view.inc"

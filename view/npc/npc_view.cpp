#include "view/npc/npc_view.h"

#include "defs/game_define.h"
#include "defs/thing_def.h"
#include "engine/app/time.h"
#include "engine/assets/assets.h"
#include "engine/draw/pictures.h"
#include "engine/sound/audio_source.h"
#include "engine/tween/tween.h"
#include "engine/visual/sprite_renderer.h"
#include "map/grid_mgr.h"
#include "map/map.h"
#include "map/running.h"
#include "npc/npc.h"
#include "things/item_thing.h"
#include "view/map/line_view.h"
#include "view/map/map_camera.h"
#include "view/map/map_render.h"
#include "view/npc/npc_look.h"
#include "work/job_npc_engine.h"
#include "work/jobs/job_base.h"
#include "work/toils/toil_goto.h"

namespace Tolvaran {

using namespace Engine;

namespace {

constexpr float Foot = -0.3f;
constexpr float FlyHeight = 1.6f, JumpHeight = 0.8f, ClimbSpeed = 3;
constexpr float GlideAtMost = 1.5f;  // cells
constexpr float BubbleEvery = 3;     // game seconds
constexpr float StepsPerSecond = 15;
constexpr int PeopleLayer = 10;
constexpr const char* Hand = "Bip001 R Hand";

// Turned by at most `most` degrees, the shorter way round.
float turned(float from, float to, float most) {
  float way = std::remainder(to - from, 360.f);
  return std::abs(way) <= most ? to : from + std::copysign(most, way);
}

Ref<Sprite> fitting(const Str& path) { return Pictures::get(path); }

}  // namespace

Npc& NpcView::npc() const { return *static_cast<Npc*>(thing_); }

void NpcView::Init(Thing* t) {
  ThingView::Init(t);
  object_ = SceneObject::create("npc", MapRender::Instance ? MapRender::Instance->NpcRoot.get() : nullptr);
  figure_ = object_->add<FigureRenderer>();
  figure_->sortingLayer = SortingLayer::Standing;
  object_->layer = PeopleLayer;
  object_->add<NpcHitBox>([&](NpcHitBox& box) {
    box.npc = &npc();
    box.center = {0, 0.55f};
    box.size = {0.8f, 1.2f};
  });
  allnpcviews.push_back(this);
  targetdir = npc().Ang;
  UpdateModel();
  place(toPicture(t->Pos));
  extras_.name(t);
  TrunOnLight();
}

void NpcView::Leave() {
  std::erase(allnpcviews, this);
  if (lines_) lines_->object()->destroy();
  if (object_) object_->destroy();
  lines_ = nullptr;
  object_ = nullptr;
  ThingView::Leave();
}

// --- Looks ---

bool NpcView::UpdateModel() {
  if (!figure_ || !thing_) return false;
  Figure made = figureOf(npc());
  made.facing = figure_->figure.facing;
  std::string playing(figure_->figure.motion.current().name());
  figure_->figure = std::move(made);
  figure_->figure.motion.play(animation_.empty() ? std::string_view(playing) : animation_.sv(), 0);
  extras_.setHeadHeight(npc().get_IsSmartRace() ? 1.35f : 1);
  needUpdateMod = false;
  return true;
}

void NpcView::SetVisable(bool b) { visable = b; }

SceneObject* NpcView::GetBip(const Str& bone) const { return figure_ ? figure_->point(bone) : nullptr; }

Vec3 NpcView::BonePos(const Str& bone) const {
  if (!figure_) return thing_ ? thing_->Pos : Vec3();
  figure_->figure.stand(at_ + Vec2{0, Foot}, height_);
  return toWorld(figure_->figure.point(bone));
}

void NpcView::BindMod(const Str& path, const Str& bone) {
  SceneObject* holder = GetBip(bone);
  if (!holder) return;
  auto prop = SceneObject::create(path, holder)->add<SpriteRenderer>();
  prop->object()->setLocalPosition({0, 0, -0.01f});
  prop->sprite = fitting(path);
  prop->sortingLayer = SortingLayer::Standing;
}

void NpcView::RemoveBindObj(const Str& path) {
  if (!object_) return;
  for (auto sprite : object_->getAllBelow<SpriteRenderer>(true))
    if (sprite->object()->name == path) sprite->object()->destroy();
}

// --- Place and facing ---

void NpcView::place(Vec2 at) {
  at_ = at;
  if (!object_) return;
  Vec2 feet = at + Vec2{modelOffset_.x, modelOffset_.y + Foot};
  object_->setPosition({feet.x, feet.y, depthAt(at.y) - 0.05f});
  extras_.moveTo(at + Vec2{0, height_});
}

Vec3 NpcView::get_Pos() const { return toWorld(at_); }

// On its way it glides from step to step; farther it is put at once.
void NpcView::SetPostion(Vec3 pos) {
  Vec2 target = toPicture(pos);
  if (_needCatchPos && distance(target, at_) < GlideAtMost) return;
  _needCatchPos = false;
  place(target);
}

// Seen there first, and then on the way to where it really is.
void NpcView::SetFakeViewPosition(Vec3 pos) {
  if (distance(toPicture(pos), at_) > GlideAtMost) place(toPicture(pos));
  _needCatchPos = true;
}

void NpcView::UpdateLateMove(float dt) {
  if (!_needCatchPos) return;
  Vec2 target = toPicture(thing_->Pos), way = target - at_;
  float left = way.length(), speed = std::max(npc().GetSpeed(), 0.5f);
  float step = Time::scale() * dt * speed + std::max(0.f, left - speed / StepsPerSecond);
  _needCatchPos = left > step;
  place(_needCatchPos ? at_ + way * (step / left) : target);
}

void NpcView::SetModelOffset(Vec3 offset) {
  modelOffset_ = offset;
  place(at_);
}

void NpcView::Face2Pos(Vec3 pos, bool im, bool) {
  Vec2 way = pos.xy() - thing_->Pos.xy();
  Face2Pos(way.length() < 1e-4f ? 0 : std::atan2(way.x, way.y) * 57.29578f, im);
}

void NpcView::Face2Pos(float ang, bool im) {
  targetdir = ang;
  if (figure_ && (std::exchange(fristface, false) || im)) figure_->figure.facing = ang;
}

void NpcView::turn() {
  float& facing = figure_->figure.facing;
  float way = std::abs(std::remainder(targetdir - facing, 360.f));
  facing = turned(facing, targetdir, 10 + 20 * std::min(way / 180, 1.f));
}

void NpcView::RotHandleScale(float v, float d) {
  Ref<NpcView> keep = this;
  Tween::value<float>(size_, v, d, [keep](float now) { keep->size_ = now; });
}

// --- Movements ---

void NpcView::PlayAnimation(const Str& name, float nt) {
  if (name.empty() || !figure_) return;
  animation_ = name;
  auto& motion = figure_->figure.motion;
  nt > 0 ? motion.playFrom(name, nt) : motion.play(name);
}

void NpcView::SetSpeed(float v) {
  if (figure_) figure_->figure.motion.speed = v;
}
void NpcView::SetMoveSpeed(float v) { SetSpeed(animation_ == "Run" ? v : 1); }
void NpcView::PauseAni() {
  if (figure_) figure_->figure.motion.paused = true;
}
void NpcView::ContinueAni() {
  if (figure_) figure_->figure.motion.paused = false;
}

void NpcView::PlayAudio(const Str& path, bool loop) {
  if (!object_) return;
  auto source = object_->get<AudioSource>();
  if (!source) source = object_->add<AudioSource>();
  source->setClip(path.empty() ? nullptr : Assets::sound(path));
  source->setLoop(loop);
  source->play();
}

void NpcView::EnterFly(bool) { targetHeight_ = FlyHeight; }
void NpcView::LeaveFly(bool) { targetHeight_ = 0; }
void NpcView::EnterJump(bool, float) { targetHeight_ = JumpHeight; }
void NpcView::LeaveJump(bool fix) {
  targetHeight_ = 0;
  if (fix) height_ = 0;
}

// --- Hands and bubbles ---

void NpcView::HandWeapon(bool show, g_emEquipType type, const Str& tool) {
  if (!figure_) return;
  ItemThing* held = show && tool.empty() ? npc().GetEquip(type) : nullptr;
  Str name = held ? Str(held->def->Name) : tool;
  figure_->figure.setTool(show ? toolFor(name) : std::string());
}

void NpcView::ChangeItemInHand(ThingDef* item) {
  SceneObject* hand = GetBip("Bip001 Spine");
  if (!hand) return;
  for (auto& child : hand->children()) child->destroy();
  if (!item || item->TexPath.empty()) return;
  auto load = SceneObject::create("load", hand)->add<SpriteRenderer>();
  load->object()->setLocalPosition({0, -0.1f, -0.02f});
  load->object()->setLocalScale(0.75f);
  load->sprite = fitting(variantOf(item->TexPath, 0));
  load->sortingLayer = SortingLayer::Standing;
}

void NpcView::OnPickUpNpc(Npc* him, bool putdown) {
  auto view = him ? as<NpcView>(him->view.get()) : nullptr;
  if (!view) return;
  view->carriedBy_ = putdown ? nullptr : GetBip(Hand);
  if (!putdown) view->PlayAnimation("sleep002");
}

void NpcView::AddTalk(bool think) {
  float now = World::Instance ? World::Instance->get_TolSecond() : 0;
  SceneObject* head = GetBip("Bip001 Head");
  if (!head || now - icontime < BubbleEvery) return;
  icontime = now;
  auto bubble = SceneObject::create("bubble", head)->add<SpriteRenderer>();
  bubble->object()->setLocalPosition({0.25f, 0.42f, 0});
  bubble->object()->setLocalScale(0.5f);
  bubble->sprite = fitting(think ? "effect/think" : "effect/talk");
  bubble->sortingLayer = SortingLayer::Marker;
  bubble->object()->destroyAfter(5);
}

// --- Each frame ---

// Whoever doesn't belong to the player is seen only where somebody of the player's looks.
bool NpcView::isHidden() const {
  if (!visable || thing_->get_IsHide() || npc().InTomb) return true;
  if (npc().get_IsPlayerThing() || isFogOff()) return false;
  return thing_->get_map() && thing_->get_map()->IsInDark(thing_->Key, true);
}

// The way that a selected one walks
void NpcView::showWay() {
  auto toil = thing_->IsSelected && npc().JobEngine && npc().JobEngine->get_CurJob()
                  ? as<ToilGoto>(npc().JobEngine->get_CurJob()->GetCurToil())
                  : nullptr;
  if (!toil) {
    if (lines_) lines_->object()->destroy();
    lines_ = nullptr;
    return;
  }
  if (!lines_) lines_ = SceneObject::create("ways")->add<LineView>();
  lines_->View = this;
  lines_->SetLine(toil->GetCurPath(), 0);
}

void NpcView::_Update(float dt) {
  if (!figure_ || !thing_) return;
  if (needUpdateMod) UpdateModel();
  UpdateLateMove(dt);
  if (carriedBy_) place(carriedBy_->position().xy() - Vec2{0, Foot});
  auto camera = MapCamera::Instance.get();
  bool seen = !camera || camera->InScreen(toWorld(at_));
  figure_->visible = seen && !isHidden();
  if (!figure_->visible) return;
  if (height_ != targetHeight_) {
    float step = ClimbSpeed * dt * Time::scale();
    height_ += std::clamp(targetHeight_ - height_, -step, step);
    figure_->lift = height_;
    place(at_);
  }
  showWay();
  figure_->figure.scale = size_ * npc().get_AgeScale();
  turn();
}

void NpcView::UpdateAllNpcView(float dt) {
  for (NpcView* view : std::vector(allnpcviews)) view->_Update(dt);
}

static List<Ref<Npc>> peopleIn(const std::vector<HitBox*>& boxes) {
  auto people = List<Ref<Npc>>::make();
  for (HitBox* box : boxes)
    if (auto body = as<NpcHitBox>(box); body && body->npc->view) people.Add(body->npc);
  return people;
}
List<Ref<Npc>> NpcView::At(Vec3 picture) { return peopleIn(HitQuery::atPoint(picture.xy(), 1 << PeopleLayer)); }
List<Ref<Npc>> NpcView::Between(Vec3 from, Vec3 to) {
  return peopleIn(HitQuery::betweenCorners(from.xy(), to.xy(), 1 << PeopleLayer));
}

void NpcView::PauseAll(bool paused) {
  for (NpcView* view : allnpcviews) paused ? view->PauseAni() : view->ContinueAni();
}

}  // namespace Tolvaran

#include "view/npc/npc_view.inc"

// The beast that somebody rides: it goes as its rider is asked to, and carries him on its back.
#include "defs/equip_data.h"
#include "engine/app/random.h"
#include "engine/tween/ease.h"
#include "npc/npc.h"
#include "things/item_thing.h"
#include "view/mods/flat_model.h"
#include "view/npc/npc_view.h"

namespace Tolvaran {

using namespace Engine;

constexpr float HipHeight = 0.36f, GrowsIn = 0.5f, Larger = 1.3f;
constexpr int WaysToMount = 3;

void NpcView::ChangeHorse() {
  ItemThing* item = npc().IsGod || npc().NoRideHorse || !npc().Equip ? nullptr : npc().GetHorseItem();
  HorseData* data = item ? item->GetHorseData() : nullptr;
  // The same beast keeps its figure and the share to which it has grown.
  if (data && data == mount_ && Horseview) return;
  if (Horseview) Horseview->object()->destroy();
  // Cleared before chooseVessel() is called below, which gives the cloud to whoever has a
  // Horseview.
  Horseview = nullptr;
  mounted_ = 0;
  mounting_ = 0;
  mount_ = data;
  if (!data) {
    rides_ = false;
    if (flyobj) chooseVessel();
    return;
  }
  // A child of the rider's object, so that it moves with him and needs only a local offset.
  Horseview = SceneObject::create("mount", object_)->add<FigureRenderer>();
  Horseview->object()->setLocalPosition({0, 0, 0.01f});
  Horseview->sortingLayer = figure_->sortingLayer;
  flatMount_ = FlatModel::find(data->GetMod());
  Horseview->figure = flatMount_ ? flatMount_->figure() : Figure::animal(data->GetMod().sv());
  // A scale of zero or less counts as 1, which makes the mount 1.3 times its usual size.
  mountSize_ = Larger * (data->GetScale() > 0 ? data->GetScale() : 1);
  // It stays hidden until ride() has let mounted_ grow above 0.
  Horseview->visible = false;
  if (flyobj) chooseVessel();
}

void NpcView::ride(float dt) {
  // Set before any return, so that whoever has no mount, or is getting off, is back at his own
  // height.
  figure_->lift = height_;
  if (!Horseview) return;
  // Getting on and staying on depend on different conditions, and rides_ tells which of them
  // applies.
  const bool ridden = !npc().InBuilding && (rides_ ? npc().get_CanDoActionNoMagic() : npc().get_CanDoMagic());
  const bool wasRidden = mounted_ > 0;
  mounted_ = std::clamp(mounted_ + (ridden ? dt : -dt) / GrowsIn, 0.f, 1.f);
  // Only the step away from 0 picks a way to mount; whoever turns back while the beast still
  // shrinks doesn't mount anew.
  if (ridden && !wasRidden && mounted_ > 0) mounting_ = Random::range(1, WaysToMount + 1);
  if (ridden != rides_) rides_ = ridden, replay_ = true;
  // While replay_ is set the new motion is still to come. Without that check a finished old motion
  // would end the mounting in the frame that began it.
  if (mounting_ > 0 && !replay_ && !figure_->figure.motion.playing()) mounting_ = 0, replay_ = true;
  Horseview->visible = figure_->visible && mounted_ > 0;
  if (!Horseview->visible) return;

  Figure& mount = Horseview->figure;
  const char* gait = LastAni == "Die" || LastAni == "Down" ? "Die"
                     : LastAni == "Bat"                    ? "Hit"
                     : npc().IsMoving                      ? "Run"
                                                           : "Idle";
  if (mount.motion.current().name() != gait) mount.motion.play(gait);
  mount.motion.paused = figure_->figure.motion.paused;
  mount.motion.speed = LastAni == "Run" ? figure_->figure.motion.speed : 1;
  mount.facing = figure_->figure.facing;
  // mounted_ drives the size both ways, so the beast also shrinks away visibly after its rider has
  // got off.
  mount.scale = mountSize_ * eased(rides_ ? Ease::InBounce : Ease::OutBounce, mounted_);
  mount.tint = figure_->figure.tint;
  Horseview->lift = height_;
  // The rider keeps his place, and the mount moves under him. From the front and from behind it hides his legs.
  const Turn turn = turnOf(mount.facing);
  const Vec3 offset = mount_->GetOffset();
  const float forward = offset.x + offset.z;  // along its back
  if (turn.facing == Facing::Side)
    Horseview->object()->setLocalPosition({turn.mirrored ? forward : -forward, 0, 0.01f});
  else
    Horseview->object()->setLocalPosition({0, 0, -0.01f});
  if (flatMount_) flatMount_->animate(mount);
  if (!rides_) return;
  // The skeleton must be posed at this height before its seat is asked for below.
  mount.stand({}, height_);
  // Skeletons of animals have one bone for the whole back.
  const Str seat = mount_->GetRideBip();
  // A seat at 1.1 with no offset lifts the rider by 1.1 - 0.36 = 0.74, which brings his hips to
  // the saddle.
  figure_->lift = mount.point(seat == "Bip001 Spine1" ? "Bip001 Spine" : seat.sv()).y - HipHeight + offset.y;
}

}  // namespace Tolvaran

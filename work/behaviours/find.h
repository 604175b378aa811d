#pragma once
// What behaviours look for, and the jobs they make of it.
#include "npc/npc.h"
#include "work/behaviours/behaviour_base.h"
#include "work/jobs/new_job.h"
#include "work/orders/command_mgr.h"

namespace Tolvaran {

struct OrderSearch {
  Fn<bool(Command*)> test = {};
  Fn<int(Command*)> sort = {};  // added to the squared distance
  bool sameCamp = false;
  bool inStories = false;  // also on things that a story holds
};
// The best order of this type for the NPC.
Command* nearestOrder(Npc* npc, int range, const Str& type, const OrderSearch& search = {});
Ref<JobBase> jobForNearest(Npc* npc, int range, const Str& type, const Str& job, const Fn<bool(Command*)>& con = {});

// An order that lies on the NPC itself.
Command* ownOrder(Npc* npc, const Str& type);
struct OrderJob {
  const char* order;
  const char* job;
};
Ref<JobBase> jobForOwn(Npc* npc, std::initializer_list<OrderJob> orders);  // the first that is there

// Fetching a tool that lies about, if the NPC has none and can carry it.
Ref<JobBase> fetchTool(Npc* npc, const Str& name, int range = 9999);
// Disciples leave what others can do to them for a minute.
bool oldEnough(Command* cmd, float seconds = 60);
bool ofDisciple(Command* cmd);
bool lostHands(Npc* npc);
bool healthy(Npc* npc);

}  // namespace Tolvaran

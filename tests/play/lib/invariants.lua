-- What must hold in every game, for the long runs:
--   local watch = require("invariants").begin()   then watch:look() every few seconds, and watch:finish()
-- begin{Item_Name = true} leaves goods out that the game is going to make or spend.
local T = CS.Tolvaran
local Type, Work = T.g_emThingType, T.g_emBehaviourWorkKind
local Day = 600
local Watch = {}
Watch.__index = Watch

local function now() return T.World.Instance.TolSecond end
local function things(kind) return T.ThingMgr.Instance:GetThingList(kind) or {} end
local function people() return T.World.Instance.map.Things:GetPlayerActiveNpcs() end

local function expect(holds, what, ...)
  if not holds then error(("day %.2f: " .. what):format(now() / Day, ...), 0) end
end

-- Goods

-- Nothing in an early game makes, finds, eats or burns these: they are only ever moved.
local Goods = {"Item_MarbleBlock", "Item_CopperBlock", "Item_SilverBlock"}

-- On the ground, in hands and bags, and in the store beside the map
local function countGoods()
  local counts = {}
  for _, item in pairs(things(Type.Item)) do
    local somewhere = item.AtG or item.InWhoseBag > 0 or item.InWhoseHand > 0 or item.IsInRemote
    if item.IsValid and somewhere then counts[item.def.Name] = (counts[item.def.Name] or 0) + item.Count end
  end
  return counts
end

-- Small heaps side by side, so that a carrier takes several in one go.
function Watch:scatter()
  local map = T.World.Instance.map
  for i, name in ipairs(self.tokens) do
    local place = map:GetWalkableAround(map.BornCenter, 12, true, 4 + i)
    for _ = 1, 3 do
      map:DropItems(name, nil, 2, place, true, true, 0, -1, false, true)
      self.goods[name] = (self.goods[name] or 0) + 2
    end
  end
end

local function belongings(npc)
  local all = {}
  local function add(item) all[item.def.Name] = (all[item.def.Name] or 0) + item.Count end
  for _, item in pairs(npc.Bag and npc.Bag.m_lisItems or {}) do add(item) end
  if npc.ItemInHand then add(npc.ItemInHand) end
  return all
end

-- Who leaves the map is still listed for a moment, with empty hands.
local function isHere(npc) return npc.IsValid and not npc.SelfDestroyFlag end

local function everybodysBelongings()
  local all = {}
  for _, npc in pairs(things(Type.Npc)) do
    if isHere(npc) then all[npc.ID] = belongings(npc) end
  end
  return all
end

-- Strangers bring their own, and raiders take something along when they flee.
function Watch:book(these, notThose, sign)
  for id, goods in pairs(these) do
    for name, count in pairs(notThose[id] and {} or goods) do self.goods[name] = (self.goods[name] or 0) + sign * count end
  end
end

function Watch:bookComingsAndGoings()
  local carried = everybodysBelongings()
  self:book(carried, self.carried, 1)
  self:book(self.carried, carried, -1)
  self.carried = carried
end

-- Who flees with loot may be gone before the next look.
function Watch:followLeavers()
  local leavers, events = {}, T.EventMgr.Instance
  events:RegisterEvent(T.g_emEvent.JobEvent, function(npc, what)
    if what[1] > 0 or what[0].jobdef.Name ~= "JobLeaveMap" or not isHere(npc) then return end
    local id, his = npc.ID, belongings(npc)
    self:book({[id] = his}, self.carried, 1)
    leavers[id], self.carried[id] = npc, his
  end)
  events:RegisterEvent(T.g_emEvent.Step, function()
    for id, npc in pairs(leavers) do
      if isHere(npc) then self.carried[id] = belongings(npc) else leavers[id] = nil end
    end
  end)
end

function Watch:checkGoods()
  self:bookComingsAndGoings()
  local counts = countGoods()
  for _, name in ipairs(self.tokens) do
    local count = counts[name] or 0
    expect(count == self.goods[name], "%d of %s have become %d", self.goods[name], name, count)
  end
end

-- Reservations

local function orders()
  local all = {}
  for _, ofOneType in pairs(T.CommandMgr.Instance.m_mapCommands) do
    for _, order in pairs(ofOneType) do
      if order:IsValid() and not order.m_bFinished then all[#all + 1] = order end
    end
  end
  return all
end

-- One may reserve the same thing for job after job, but not for jobs of so many kinds.
local MostKindsOfJobs = 4

function Watch:checkReservations()
  local held = {}
  local function note(what, lock)
    if not lock or lock.LockCount == 0 then return end
    for id in pairs(lock.m_mapLockSave) do
      local holder = id > 0 and T.ThingMgr.Instance:FindThingByID(id)
      if id > 0 and (not holder or holder.ThingType == Type.Npc) then
        local key = what .. " by " .. id
        local job = holder and holder.JobEngine.CurJob
        local kinds = self.held[key] or {count = 0}
        local kind = job and job.jobdef.Name or not holder and now() or "none"
        if not kinds[kind] then kinds[kind], kinds.count = true, kinds.count + 1 end
        expect(kinds.count <= MostKindsOfJobs, "the reservation of %s has outlived its job", key)
        held[key] = kinds
      end
    end
  end
  for _, kind in ipairs{Type.Item, Type.Space} do
    for _, thing in pairs(things(kind)) do
      if thing.AtG and thing.Lock.LockCount > 0 then note(thing.def.Name .. " " .. thing.ID, thing.Lock) end
    end
  end
  for _, order in ipairs(orders()) do note(order.CommandType .. " " .. order.ID, order.m_cLock) end
  self.held = held
end

-- Idleness

local function mayDo(npc, order)
  local kind = order.def.TaskKind
  if order.OwnerThing and not order.OwnerThing.Actable then return false end -- forbidden, or not yet found
  return kind ~= Work.None and npc.JobEngine:CheckBehaviourEnable(kind) and not npc.JobEngine:CheckBehaviourBan(kind) and
         not order.HaveLocked and order:CheckCouldBeFind(npc)
end

-- An order may only just have become possible for a worker, as when a store has room again. So it is noted after half a
-- day without work, and is a fault if he still may do it after a further day.
function Watch:checkIdleness()
  for _, npc in pairs(people()) do
    local id, job = npc.ID, npc.JobEngine.CurJob
    local recovers = npc.HealthState ~= T.g_emNpcHealthState.Normal or job and job.jobdef.Name == "JobMoveToBed"
    local fit = npc.Rank == T.g_emNpcRank.Worker and not recovers
    if not fit or not self.worked[id] or job and job.BehaviourWorkKind ~= Work.None then
      self.worked[id], self.open[id] = now(), nil
    elseif now() - self.worked[id] > (self.open[id] and Day or Day / 2) then
      local open = {}
      for _, order in ipairs(orders()) do
        open[order.ID] = mayDo(npc, order)
        expect(not (open[order.ID] and self.open[id] and self.open[id][order.ID]), "%s stands idle beside the order %s at %s",
               npc:GetName(), order.CommandType, order.OwnerThing and order.OwnerThing.def.Name)
      end
      self.worked[id], self.open[id] = now(), open
    end
  end
end

-- Events

-- One that has left the queue when it was due has happened.
function Watch:noteEvents()
  local events, waiting = T.GameEventMgr.Instance, {}
  for _, entry in pairs(events.Data.Events) do waiting[entry[1]] = events:GetEventData(entry[0] // 1 | 0).Kind end
  for time, kind in pairs(self.waiting) do
    if not waiting[time] and time <= now() then self.events[kind] = (self.events[kind] or 0) + 1 end
  end
  self.waiting = waiting
end

function Watch:checkEvents()
  if T.GameMain.Instance.NoEvent then return end
  local Notice = 3  -- days from the drawing of an event until it happens
  local driver, days = T.GameEventMgr.Instance:GetCurDriver(), now() / Day
  assert(driver.Types.Count > 0)
  for _, kind in pairs(driver.Types) do
    local span = math.max(0, days - kind.ProtectTime - Notice)
    -- Kinds that are overdue on the same day take turns.
    local least, most = span // (kind.IntervalMax + 2 * driver.AverageTimePerEvent), span // kind.IntervalMin + 2
    if kind.Name == "Enemy" then  -- each of the strong puts the next off, so that there are three days between them
      local putOff = (self.events.EnemyLv2 or 0) * (kind.IntervalMax - kind.IntervalMin + 3)
      local FirstRivals = 60  -- from this day on a strong sect has others to fight
      span = math.max(0, math.min(days, FirstRivals) - kind.ProtectTime - Notice)
      least = math.max(0, span - putOff) // (kind.IntervalMax + 2 * driver.AverageTimePerEvent)
    end
    local count = self.events[kind.Name] or 0
    expect(count >= least and count <= most, "%d events of the kind %s, not %s to %s", count, kind.Name, least, most)
  end
end

-- Numbers that must level off

function Watch:takeCensus()
  local day = T.World.Instance.DayCount
  if self.census[day] then return end
  local animals = 0
  for _, npc in pairs(things(Type.Npc)) do
    if npc.RaceType == T.g_emNpcRaceType.Animal then animals = animals + 1 end
  end
  self.census[day] = {plants = #things(Type.Plant), animals = animals, objects = game.objects()}
end

-- The most of the second half of the game is not far above the most of the first. Meadows take some hundred days
-- to fill, so of a long game it is the last quarter.
function Watch:checkGrowth()
  local days = T.World.Instance.DayCount
  local split = days * (days < 100 and 0.5 or 0.75)
  if days < 20 then return end
  for _, limit in ipairs{{"plants", 1.15, 0}, {"animals", 1.5, 10}, {"objects", 1.25, 0}} do
    local what, factor, more = table.unpack(limit)
    local most = {0, 0}
    for day, counts in pairs(self.census) do
      local half = day < split and 1 or 2
      most[half] = math.max(most[half], counts[what])
    end
    expect(most[2] <= most[1] * factor + more, "the %s don't level off: %d, then %d", what, most[1], most[2])
  end
end

-- Cheap checks that run often, as they would miss something in between
function Watch:glance()
  self:bookComingsAndGoings()
  self:checkIdleness()
  self:noteEvents()
end

function Watch:look()
  self:checkGoods()
  self:checkReservations()
  self:glance()
  self:takeCensus()
end

function Watch:finish()
  self:look()
  self:checkEvents()
  self:checkGrowth()
end

local function begin(spent)
  local tokens = {}
  for _, name in ipairs(Goods) do
    if not (spent and spent[name]) then tokens[#tokens + 1] = name end
  end
  local watch = {tokens = tokens, goods = countGoods()}
  for _, notes in ipairs{"held", "worked", "open", "waiting", "events", "census"} do watch[notes] = {} end
  watch.carried = everybodysBelongings()
  setmetatable(watch, Watch)
  watch:scatter()
  watch:followLeavers()
  return watch
end

return {begin = begin, countGoods = countGoods}

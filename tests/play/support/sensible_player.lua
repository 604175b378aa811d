-- Somebody who plays with common sense and no tricks: looks after the colony a few times a day, and gives only orders
-- that the windows offer. One disciple is led as far as it goes; the others keep the house.
local colony = require "colony"
local supplying = require "supplying"
local arming = require "arming"
local cultivating = require "cultivating"
local defending = require "defending"
local travelling = require "travelling"
local T = CS.Tolvaran
local player = {}

local function plan(name, stuff, key) return supplying.build(name, stuff, key) end
local function sow(crop)
  colony.area("Plant", 5, 4).PlantName = crop
  T.TreasureBookMgr.Instance:AddCount(T.g_emTreasureBookCountKind.Plant, 1, {crop})  -- like the field's button
end

-- Chores, done one after another as the hours pass. Those that serve only disciples wait for the first foundation.
local Household = 5
local chores = {
  function()
    colony.area("Storage", 6, 5)
    sow("Wheat")
    plan("TrainingGround", "Item_Wood")
    plan("Well", "Item_RockBrown")
  end,
  function(notes)
    notes.inside = colony.hut("Item_Wood")
    for i = 0, 2 do plan("Bed", "Item_Wood", notes.inside + 2 * colony.size + 2 * i) end
  end,
  function() plan("Kitchen", "Item_RockBrown") end,
  function(notes) plan("Bonfire", "Item_Wood", notes.inside) end,
  function() plan("Workbench", "Item_Wood") end,
  function()
    plan("Table", "Item_Wood")
    plan("Cushion", "Item_Wood")
  end,
  cultivating.furnish,
  function() supplying.make("Workbench", "Item_Staff", 2) end,
  function() T.SchoolMgr.Instance:CreateSchool() end,
  function() sow("TeaBush") end,
  function() sow("Herb") end,
}

function player.pupil() return colony.thing(colony.notes.pupil) end

-- The goods that the method of the sect asks for are made and spent.
function player.spent()
  local items = {}
  for stage in colony.each(T.PracticeMgr.Instance:GetGongDef(T.SchoolMgr.Instance.GongList[0]).Stages) do
    for cost in colony.each(stage.Necks[0].ItemCost) do items[cost.name] = true end
  end
  return items
end

-- Whom the method suits best cultivates, unless his foundation is long in coming. The next one travels and two more
-- guard the house, as soon as enough hands are left at home.
local Patience = 6
local Hands = {traveller = 5, guard = 6, secondGuard = 7}
local function choosePupils()
  local notes, people = colony.notes, colony.people()
  local method = T.PracticeMgr.Instance:GetGongDef(T.SchoolMgr.Instance.GongList[0])
  local function suits(npc) return T.NpcPractice.GetFiveBaseEfficiency(method, npc) end
  table.sort(people, function(a, b)
    local x, y = suits(a), suits(b)
    return x > y or x == y and a.ID < b.ID
  end)
  local function choose(role)
    for _, npc in ipairs(people) do
      local ready = npc.Practice.IsZhuJi
      if ready and not npc.Practice.Gong then
        notes[role] = npc.ID
        return npc.Practice:PreApprentice(method.Name)
      end
      if not ready and T.World.Instance.DayCount < Patience then return end
    end
  end
  if not notes.pupil then choose("pupil") end
  for _, role in ipairs{"traveller", "guard", "secondGuard"} do
    local one = colony.thing(notes[role])
    if notes.pupil and #people >= Hands[role] and (not one or one.IsDeath) then return choose(role) end
  end
end

local function lead()
  if defending.isNeeded() then return end
  local pupil, traveller = player.pupil(), colony.thing(colony.notes.traveller)
  if pupil and pupil.Practice.Gong and not pupil.IsGod then cultivating.guide(pupil) end
  if traveller and traveller.Rank == T.g_emNpcRank.Disciple and not traveller.IsDeath then travelling.guide(traveller) end
  for _, role in ipairs{"guard", "secondGuard"} do
    local guard = colony.thing(colony.notes[role])
    if guard and guard.Rank == T.g_emNpcRank.Disciple and not guard.IsDeath then cultivating.keep(guard) end
  end
end

-- Whoever is left does what needs doing.
local function shareWork()
  local Work = T.g_emBehaviourWorkKind
  for _, npc in ipairs(colony.people()) do
    for _, kind in ipairs{"Build", "Cooking", "Mine", "Plant", "Cutoff", "Treat"} do
      npc.JobEngine:ChangeBehaviourEnable(Work[kind], true)
    end
  end
end

-- Takes in who asks, up to a number; each gets a bed.
local function welcome()
  local Flag, notes = T.g_emNpcSpecailFlag, colony.notes
  local WantsToJoin, Enough = 2, 8
  for npc in colony.each(T.ThingMgr.Instance.NpcList) do
    local asks = npc.IsValid and npc:HasSpecialFlag(Flag.WaitHelping) and npc:CheckSpecialFlag(Flag.HelperType) == WantsToJoin
    if asks and #colony.people() < Enough then npc:AddCommandIfNotExist("WalkerAccept") end
  end
  while notes.beds < #colony.people() do
    if notes.beds % 3 == 0 then notes.annex = colony.hut("Item_Wood") end
    plan("Bed", "Item_Wood", notes.annex + 2 * colony.size + notes.beds % 3 * 2)
    notes.beds = notes.beds + 1
    shareWork()
  end
end

function player.begin(wish)
  colony.start(wish)
  local notes = colony.notes
  notes.chore, notes.beds = 1, #colony.people()
  shareWork()
  colony.people()[notes.beds].JobEngine:SetVipWork(T.g_emBehaviourWorkKind.Build)
end

-- `watch` is called every ten seconds.
function player.playDay(watch)
  local notes = colony.notes
  for _ = 1, 4 do
    local chore = chores[notes.chore]
    if chore and (notes.chore <= Household or notes.pupil) then
      chore(notes)
      notes.chore = notes.chore + 1
    end
    supplying.keepStocks()
    choosePupils()
    lead()
    welcome()
    for _ = 1, colony.Day // 40 do
      game.run(10)
      defending.look()
      if watch then watch() end
    end
  end
end

return player

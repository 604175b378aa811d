-- How a sensible player leads a disciple upwards: a good place, a calm mind, and each neck as it wants to be broken.
local colony, supplying, arming = require "colony", require "supplying", require "arming"
local T = CS.Tolvaran
local Need, Mode, Neck = T.g_emNeedType, T.g_emPracticeBehaviourKind, T.g_emGongBottleNeckType
local cultivating = {}

local function mind(npc) return npc.Needs:GetNeedValue(Need.MindState) end

local function eat(npc, item)
  local found = colony.map().Things:FindItem(npc, 99, item)
  if found then npc:AddCommandIfNotExist("EatItem", {found}) end
  return found
end

local function leads(npc) return npc.ID == colony.notes.pupil end

-- Pills work for three days, and there are only enough for one. Answers whether he takes one now.
local function boosted(npc, pill)
  return leads(npc) and not npc.PropertyMgr:FindModifier((pill:gsub("Item", "Modifier"))) and eat(npc, pill)
end

local function atThunder(practice)
  return practice.TouchNeck and (practice.CurNeck.Kind == Neck.Thunder or practice.CurNeck.Kind == Neck.God)
end

-- Practises while the mind is calm, and calms it before it grows dull; most of all at a neck, where it counts for most.
-- Before a thunder he drills, which brings more insight.
function cultivating.pace(npc)
  local practice = npc.Practice
  if practice.PracticeMode == Mode.Practice and mind(npc) > 60 then boosted(npc, "Item_Dan_Deep") end
  local quiet, atNeck = practice.PracticeMode == Mode.Quiet, practice.TouchNeck and not atThunder(practice)
  if mind(npc) < (atNeck and 88 or 52) then practice:ChangeMode(Mode.Quiet)
  elseif not quiet or mind(npc) > (atNeck and 96 or 84) then
    practice:ChangeMode(atThunder(practice) and Mode.Skill or practice.TouchNeck and Mode.None or Mode.Practice)
  end
end

-- Each art makes the next one dearer, so he learns what carries him through thunder: ling, a calm heart, a shield.
local Wanted = {"_Ling$", "_Shield$", "_Heart$", "_Sea$", "_Breath$", "_Life$", "_Thunder%d$"}
local function isWanted(node)
  for _, ending in ipairs(Wanted) do
    if node:find(ending) then return true end
  end
end

function cultivating.learn(npc)
  local practice, trees = npc.Practice, T.PracticeMgr.Instance.SkillTree
  local waits = false
  for name in colony.each(trees:GetGongTree(practice.Gong.Name)) do
    if isWanted(name) and practice:CheckTreeUnitCanLearn(name, true) == 1 then
      if practice:CheckTreeUnitCanLearn(name, false) == 1 then practice:LearnTreeNode(trees:GetDef(name), 1, true)
      else waits = true end
    end
  end
  local skills, Barrier = npc.PropertyMgr.SkillData, T.g_emNpcSkillType.Barrier
  local level = skills:GetSkillLevel(Barrier)
  if not waits and level < math.min(20, skills:GetSkillMaxLevel(Barrier)) and
     practice.TreeExp >= practice:GetTreeExpNeed((level + 5) // 5) then practice:LearnTreeSkillNode(Barrier) end
end

-- A room of his own, with a bed and a cushion that gathers ling
function cultivating.furnish(notes)
  notes.cell = colony.hut("Item_Wood")
  notes.ownBed = supplying.build("Bed", "Item_Wood", notes.cell + 2 * colony.size).ID
  supplying.build("SpiritCushion", "Item_Wood", notes.cell + colony.size + 2)
end

-- Each element feeds the next: what feeds that of the method, set up beside the cushion, makes practice worth more.
local Feeds = {
  Jin = {"EarthMound", "Item_RockBrown", 20, "Item_Clay", 10}, Mu = {"WaterBasin", "Item_RockBrown", 16},
  Shui = {"MetalPillar", "Item_IronBlock", 12}, Huo = {"WoodTotem", "Item_Wood", 20},
  Tu = {"FirePillar", "Item_RockBrown", 16, "Item_Coal", 10},
}
local Posts = 2
function cultivating.attune(npc)
  local notes = colony.notes
  local posts = notes.posts or 0
  if posts == Posts or T.SchoolMgr.Instance.UnLockLevel < 3 or not supplying.workshop("SpiritCushion") then return end
  for element, feed in pairs(Feeds) do
    if npc.Practice.Gong.ElementKind == T.g_emElementKind[element] then
      local post, stuff, count, also, more = table.unpack(feed)
      if supplying.want(stuff, count) and (not also or supplying.want(also, more)) then
        supplying.build(post, stuff, notes.cell + 4 + posts * 2 * colony.size)
        notes.posts = posts + 1
      end
    end
  end
end

function cultivating.seat(npc)
  cultivating.attune(npc)
  supplying.replace("SpiritCushion", "Item_Wood", 15)
  local cushion = supplying.workshop("SpiritCushion")
  if cushion and npc.MyPractice ~= cushion then npc:SetPracticePlace(cushion) end
  local bed = colony.thing(colony.notes.ownBed)
  if colony.stands(bed) and npc.MyBed ~= bed then npc:SetBed(bed) end
end

local function travels(npc)
  return npc:CheckCommandSingle("GoMapExplore") or T.PlacesMgr.Instance:CheckNpcExplore(npc)
end
local function journey(npc, place)
  if not travels(npc) then npc:AddCommand("GoMapExplore", {place, true, 0}) end
end

-- A core is formed only once, and some necks cost what is rare: for those he waits for a pill, but not for ever.
local function waitsForPill(npc)
  local notes, stage = colony.notes, npc.Practice.LogicStage
  if not leads(npc) then return false end
  if notes.waitsAt ~= stage then notes.waitsAt, notes.waitsSince = stage, T.World.Instance.DayCount end
  return T.World.Instance.DayCount - notes.waitsSince < 8
end

-- Some things he can make of his own ling.
local Condensed = {Item_LingStone = "Magic_LingStoneMake_1", Item_LingCrystal = "Magic_LingCrystalMake_1"}
local function obtains(npc, item, count)
  if supplying.want(item, count) then return true end
  local magic = Condensed[item]
  if magic and npc.Practice:CheckMagic(magic) and not npc:CheckCommandSingle("MagicNormal") then
    npc:AddCommand("MagicNormal", {nil, false, magic}).WorkParam3 = magic
  end
end

local function supplied(npc, neck)
  for cost in colony.each(neck.ItemCost) do
    if not obtains(npc, cost.name, cost.count) then return false end
  end
  return true
end

-- Whether somebody should try to break through now. He waits for a calmer mind while the odds are poor, and for a
-- stronger shield before a thunder, as long as it waits.
local function ready(npc, place)
  local practice = npc.Practice
  local neck = practice.CurNeck
  if npc.LingV < npc.MaxLing * 0.95 then return false end
  if atThunder(practice) then
    local usual = 1  -- power of the thunder's element around
    local blows = neck.ThunderValue * T.JobFunc.GetThunderScale(npc, usual) * 1.1 ^ practice.NeckTryCount
    return npc.MaxLing * npc.ShieldConversion > blows or practice:GetNeckCountdown() < 1.5 * colony.Day
  end
  if neck.Kind == Neck.Gold or practice:GetBrokenRate(1, place) < 0.9 then
    if practice.LogicStage > 9 and mind(npc) > 90 then boosted(npc, "Item_Dan_Neck") end
    if mind(npc) < 85 or mind(npc) < 95 and (boosted(npc, "Item_Dan_Calm") or waitsForPill(npc)) then return false end
  end
  return supplied(npc, neck) and practice:CheckNeckCondition()  -- not while somebody carries it to the store
end

-- Lightning sets fire to what stands near.
local function openPlace()
  local notes = colony.notes
  if not notes.openPlace then
    local found, corner = pcall(colony.site, 9, 9)
    notes.openPlace = found and corner + 4 + 4 * colony.size or colony.home
  end
  return notes.openPlace
end

-- Under thunder a weak treasure spends more ling than it spares.
local function sit(npc, ascending)
  if atThunder(npc.Practice) then
    for treasure in colony.each(npc.Equip:FindFabao()) do npc.Equip:UnEquipItem(treasure, true) end
  end
  local cushion = supplying.workshop(leads(npc) and "SpiritCushion" or "Cushion")
  local place = atThunder(npc.Practice) and openPlace() or cushion and cushion.Key or npc.Key
  local order = npc:AddCommandIfNotExist("BrokenNeck", {place})
  npc.JobEngine:BeginJobImmediately(T.JobMgr.Instance:CreateJob("JobBrokenNeck", order, ascending and {true} or {}))
end

-- On a journey, by a mortal's work, or on the cushion. Who has survived the last thunder may leave the world.
function cultivating.breakThrough(npc)
  local practice = npc.Practice
  if not practice.TouchNeck then return end
  if npc:CheckCommandSingle("BrokenNeck") then
    if npc:HasSpecialFlag(T.g_emNpcSpecailFlag.BrokenNeck) then return supplied(npc, practice.CurNeck) end
    npc:RemoveCommand("BrokenNeck")  -- what couldn't begin at once never does
  end
  local kind = practice.CurNeck.Kind
  if kind == Neck.Explore then journey(npc, "Place_BigBamboo")
  elseif kind == Neck.Work then
    if npc.Rank == T.g_emNpcRank.Disciple then practice:BeginBroken(false) end
  elseif practice.GodCount > 0 then sit(npc, true)
  elseif ready(npc, npc.Key) then sit(npc) end
end

-- Calm wears off the more often it is taken, so there are only a few for what matters. The cushion comes first.
local function brewPills()
  if not supplying.workshop("SpiritCushion") then return end
  for _, pill in ipairs{"Item_Dan_Calm", "Item_Dan_Deep", "Item_Dan_Neck"} do
    if colony.count(pill) < 2 then supplying.want(pill, 2) end
  end
end

local function rise(npc)
  if travels(npc) then
    if not npc.Practice.TouchNeck then T.PlacesMgr.Instance:CallBackNpc(npc) end
    return
  end
  if npc.Rank == T.g_emNpcRank.Disciple then cultivating.pace(npc) end
  cultivating.learn(npc)
  if not npc:CheckCommandSingle("BrokenNeck") then arming.guide(npc) end
  cultivating.breakThrough(npc)
end

-- Leads somebody who stays at home and stands by when raiders come. Such people needn't face heaven.
function cultivating.keep(npc)
  local practice = npc.Practice
  local next = practice.NextNeck
  if next and next.Kind == Neck.Thunder and practice.StageValue > practice.CurStageValue / 2 then
    practice:ChangeMode(mind(npc) < 60 and Mode.Quiet or Mode.Skill)
    return arming.guide(npc)
  end
  rise(npc)
end

function cultivating.guide(npc)
  brewPills()
  if not travels(npc) then cultivating.seat(npc) end
  rise(npc)
end

return cultivating

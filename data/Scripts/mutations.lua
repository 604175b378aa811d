-- Effects and conditions of mutations that are scripts. An effect of the kind Lua names its class in LuaClass; a mod
-- adds one with GameMain:GetMod("MutationHelper").effects.Name = {Apply = ..., Leave = ...}.
local Mutations = GameMain:NewMod("MutationHelper")
local T = CS.Tolvaran
local effects = {}
Mutations.effects = effects

local function classOf(entry)
  return effects[entry.LuaClass or ""] or error("no scripted effect is called " .. tostring(entry.LuaClass))
end

function Mutations:ApplyEffect(npc, card, entry) classOf(entry).Apply(npc, entry, card) end

function Mutations:LeaveEffect(card, entry, times)
  local leave = classOf(entry).Leave
  if leave then leave(entry, times, card) end
end

-- Adds fParam1 to the value of RuntimeVar that sParam1 names.
local function tune(entry, times)
  local rules = T.RuntimeVar.Var
  rules[entry.sParam1] = rules[entry.sParam1] + entry.fParam1 * times
end

effects.Tuning = {
  Apply = function(_, entry) tune(entry, 1) end,
  Leave = function(entry, times) tune(entry, -times) end,
}

effects.Sate = {
  Apply = function(npc)
    for _, need in ipairs(npc and npc.Needs and {T.g_emNeedType.Food, T.g_emNeedType.Water} or {}) do
      npc.Needs:AddNeedValue(need, 100)
    end
  end,
}

-- Work that conditions of the type Lua count, by their LuaConditionKey
local deeds = {Mine = "MineFinish", Fell = "CutTree", Harvest = "PlantHarvest", Make = "MakeItemFinish"}

local function count(key, worker, values)
  local failed = key == "Make" and values[2] == 0
  if not failed and T.MutationMgr.IsNpcCanTriggerMutation(worker) then
    T.MutationMgr.Instance:TryCheckLuaCondition(worker, key, "", 1)
  end
end

function Mutations:OnInit()
  for key, event in pairs(deeds) do
    GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent[event], function(worker, values) count(key, worker, values) end)
  end
end

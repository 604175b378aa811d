-- Applies what the maker of a map has set on its things (Settings/RPG/Things).
local T = CS.Tolvaran
GMod = GMod or {}
GMod.RPGMAP = {}

local function routeNamed(info, name)
  for _, path in pairs(info.PointPaths or {}) do
    if path.pathName == name then return path.keys end
  end
end

local Camps = {Neutral = "None", Kind = "Friend"} -- as the editor calls them

local function setUpNpc(npc, values, info)
  -- A great power keeps its own, whatever is stored: the editor doesn't offer it.
  if not npc.bDaNeng then npc:SetCamp(T.g_emFightCamp[Camps[values.Camp] or values.Camp or "Friend"]) end
  npc:SetAIMoveType(T.g_emRPGNpcAIMoveType[values.MoveAI or "Stay"])
  if values.MoveRoute and values.MoveRoute ~= "None" then npc:SetRoutePath(routeNamed(info, values.MoveRoute)) end
  npc.RPGGuardRange = tonumber(values.GuardRange) or 0
  npc.RPGLeaveFightRange = tonumber(values.LeaveFightRange) or 0
  npc.RPGAttackWait = tonumber(values.AttackWait) or 0
  if values.GroupHatred == "1" then T.RPGMapMgr.Instance:SetNpcGroupHatred(npc) end
  npc:AddLing(npc.MaxLing - npc.LingV) -- its maker has left it without
  npc:InitBehaviour()
end

-- Steps and frames are only told to those who ask for them.
local function follows(callbacks, event)
  local handlers = callbacks and GMod.RPG.map[callbacks.scriptcallback or ""]
  if handlers then return handlers[event] ~= nil end
  for _, callback in pairs(callbacks and callbacks.callbacks or {}) do
    if callback.eventname == event then return true end
  end
  return false
end

local function apply(object, info)
  local thing, values = object:GetRealThing(), {}
  if not thing then return end
  object:PostProcess2Table(values)
  if GMod.RPG.staysAway(values) and GMod.RPG:IsGone(thing.ID) then return T.ThingMgr.Instance:RemoveThing(thing) end
  thing.RpgStepEvent, thing.RpgRenderEvent = follows(object.callbacks, "OnStep"), follows(object.callbacks, "OnRender")
  if values.Name and values.Name ~= "" then thing:SetName(values.Name) end
  if thing.ThingType == T.g_emThingType.Npc then setUpNpc(thing, values, info) end
end

function GMod.RPGMAP:ParseMapData(info)
  for _, object in pairs(info.Objects or {}) do
    local well, problem = pcall(apply, object, info)
    if not well then print(("%s, thing %d: %s"):format(GMod.RPG.mapName, object.thingid, problem)) end
  end
end

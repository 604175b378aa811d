-- Purposes for which the player points at something on the map. The game enters one by its name, with the thing that it
-- is for. A mod adds its own: GameMain:GetMod("_LogicMode").purposes.Name = {enter = ..., fits = ..., apply = ...}
local T = CS.Tolvaran
local Pointing = GameMain:NewMod("_LogicMode")
Pointing.purposes = {}

function Pointing:SetUserData(mode, map) self.mode, self.map = mode, map end

function Pointing:EnterMode(name, objs)
  self.subject = objs.Count > 1 and objs[1] or nil
  if self.subject then self.mode:SetLineStartThing(self.subject) end
  self.mode:OpenThingCheck()
  self.purposes[name].enter(self.mode, self.subject)
end

-- What the game has found on the cell, or else the first thing of the kinds that the purpose looks for.
function Pointing:target(name, key, thing)
  for _, kind in ipairs(self.purposes[name].kinds or {}) do
    thing = thing or self.map.Things:GetThingAtGrid(key, T.g_emThingType[kind])
  end
  return thing
end

function Pointing:CheckThing(name, key, thing)
  return self.purposes[name].fits(self.subject, self:target(name, key, thing), key) and true or false
end

function Pointing:Apply(name, key, thing) self.purposes[name].apply(self.subject, self:target(name, key, thing), key) end
function Pointing:LeaveMode() self.subject = nil end

-- Something is brought to a spirit plant, which feeds on it.
Pointing.purposes.YunYang = {
  enter = function(mode)
    mode:SetKeyCondition("InLight|Npc|Item")
    mode:SetHeadMsg(T.TFMgr.Get("请选择一个物品或者实体"), 0)
  end,
  fits = function(plant, food) return food and plant:CanYunYang(food) end,
  apply = function(plant, food) plant:AddCommand("YunYang", {food.ID, 1}) end,
}

-- An animal that has begun to think watches something.
Pointing.purposes.StudyThing = {
  kinds = {"Item", "Building", "Plant"},
  enter = function(mode)
    mode:SetKeyCondition("InLight")
    mode:SetHeadMsg(T.TFMgr.Get("选择一个目标"), 0)
  end,
  fits = function(animal, thing)
    return thing and thing ~= animal and thing.IsSelectAble and not thing.IsHide and
           T.HumanoidEvolutionMgr.Instance:CanStudy(animal, thing)
  end,
  apply = function(animal, thing) animal:AddCommand("StudyThing", {thing}) end,
}

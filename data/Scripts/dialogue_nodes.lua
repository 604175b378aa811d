-- What the function nodes of dialogues do (Settings/RPG/Dialogues). The window calls Enter, then Update for as long as
-- that answers true, then Leave.
local Nodes = GameMain:GetMod("_DlgNodeMgr")

function Nodes:GetNodeList()
  local names = {}
  for name in pairs(self.classes) do names[#names + 1] = name end
  table.sort(names)
  return names
end

-- A node that lasts fParam1 seconds, if it is `timed`, and then does its work.
local function node(name, timed, work)
  local class = Nodes:Class(name)
  function class:Enter(data) self.left = timed and data.fParam1 or 0 end
  function class:Update(seconds)
    self.left = self.left - seconds
    return self.left > 0
  end
  function class:Leave(data, player, target) work(data, player, target) end
end

node("Silence", true, function() end)
node("Rest", true, function() GMod.RPG:Heal() end)
-- fParam1 of the item sParam1
node("Gift", false, function(data) GMod.RPG:Give(data.sParam1, math.max(1, math.floor(data.fParam1))) end)
node("Challenge", false, function(_, _, target) GMod.RPG:Attack(target) end)
node("SecondSelf", false, function() GMod.RPG:Borrow() end)

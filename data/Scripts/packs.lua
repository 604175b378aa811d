-- Content packs that were switched on again for a running game. A script adds what its pack brings:
-- GameMain:GetMod("_OpenDLC").packs.Name = function() ... end
local Packs = GameMain:NewMod("_OpenDLC")
Packs.packs = {}

function Packs:OpenDLC(name)
  if self.packs[name] then self.packs[name]() end
end

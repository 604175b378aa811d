-- Now and then a herb that drinks ling becomes a spirit plant when it ripens.
local SpiritPlants = GameMain:NewMod("SpiritPlants")
local T = CS.Tolvaran
local drinkers = {MagicHerb = true, FlameGrassPlant = true, SwordGrassPlant = true}

function SpiritPlants:OnInit()
  GameMain:GetMod("_Event"):RegisterEvent(T.g_emEvent.PlantRiped, function(plant)
    if not drinkers[plant.def.Name] or plant.bLingPlant then return end
    if T.World.Instance.GameMode ~= T.g_emGameMode.Fight and T.World.RandomRate(0.1) then plant:ChangeToLingPlant() end
  end)
end

-- A god with a full city: his step, and the opening of his windows.
local figures = require "figures"
local gods = require "gods"
local T = CS.Tolvaran
local npc, god = gods.begin()
gods.found(npc, 480000)
god:TestCreateCell()
gods.fill(god)
god:AddListenKeep(300)
game.run(10)

figures.best("second", function()
  for _ = 1, 15 do god:Step(1 / 15) end
end)
figures.window("the_city", function()
  return T.Wnd_GodCity.Instance, T.Wnd_GodCity.Instance:ShowCity(npc)
end)
figures.window("a_wish", function()
  return T.Wnd_GodWishCheck.Instance, T.Wnd_GodWishCheck.Instance:ShowWish(npc, god.WishMID)
end)

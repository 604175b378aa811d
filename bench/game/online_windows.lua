-- How long the windows of the account and the wardrobe take to open for the first time.
local steps, services, figures = require "steps", require "services", require "figures"
local T = CS.Tolvaran
services.start()
steps.menu()
os.execute("sleep 1")  -- the menu's own pictures are still read meanwhile
game.frames(10)
local function window(name, class)
  figures.first(name, function()
    T[class].Instance:ShowOrUpdate()
    game.hit{x = game.width / 2, y = game.height / 2}
  end)
  T[class].Instance:Hide()
  game.frames(20)
end
window("the_wardrobe", "Wnd_Cosmetics")
window("the_news", "Wnd_Notice")
window("what_is_new", "Wnd_Update")
window("a_rating", "Wnd_Grade")
window("saves_and_their_copies", "Wnd_NewSave")

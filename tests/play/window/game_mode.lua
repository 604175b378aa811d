-- The choice of a mode waits for one, and leads on to the set-up; season traits hold for the game that begins.
local player, steps = require "player", require "steps"
local T = CS.Tolvaran
player.press(steps.menu().m_n6)
local window = steps.window("Wnd_SelectGameMode")
player.press(window.contentPane.m_n73)
assert(window.showing, "no mode was chosen, yet the window closed")
player.press(window.contentPane.m_n8)
steps.look("mode")
player.press(window.contentPane.m_n73)

local setup = steps.window("Wnd_GameDIY")
player.press(setup.contentPane.m_n336)
local traits = setup.contentPane.m_SelectAffixPanel
player.press(traits.m_n368:getChildAt(0).m_Btn)
player.press(traits.m_n369)
steps.look("traits")
steps.enter(steps.begin(setup), "Seasons")
local function rises() return T.AffixMgr.Instance:GetEffectValue(T.g_emEffectAffixType.AnimalToMonster) > 0 end
assert(rises(), "what was chosen is lost")
game.load(game.save("seasons"))
assert(rises(), "the save forgets it")

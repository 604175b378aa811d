-- The desktop may end, and the game be saved, while a story waits for its answer. It is told again after loading.
local player, steps, trips = require "player", require "steps", require "trips"
local T = CS.Tolvaran
local ids = trips.sect(2)
game.attend()

local function story() return T.Wnd_StorySelect.Newest end
local function text() return story() and story().UIInfo.m_desc.text end

local function stories() return T.MapStoryMgr.Instance end

stories():AddSecret(1, false, "Place_SouthMount")
local function person() return trips.again(ids[1]) end
local told = {
  ["about a person"] = function() stories():TriggerStorySelection("Story_First_Ladle", person()) end,
  ["of a secret"] = function()
    stories():TriggerStorySelection("Story_First_Ladle", person(), "Place_SouthMount", stories().lisSecrets[0])
  end,
  ["of one's choice"] = function() T.PlacesMgr.Instance:TriggerStory("Place_SouthMount", ids[1]) end,
}
for what, tell in pairs(told) do
  tell()
  local before = assert(text(), what)
  steps.saveAndLoad()
  assert(text() == before, ("a story %s is lost: %s"):format(what, text()))
  story():Close()
end

-- A disaster that is over when its last story is told again, and has a follower: its own helpers are still known.
local regions = require "regions"
regions.settle("OurPlace")
local function home() return regions.manager():GetRegion("OurPlace") end
regions.manager():StartDisaster(home(), "EarthQuake", "t1")
regions.manager():AddDisasterAid(home(), home().Disaster.AidNeed, -1)
assert(story() and not home().Disaster)
regions.manager():StartDisaster(home(), "Flood", "t1")
steps.saveAndLoad()
local believers = home().SelfReligionPopulation
player.press(story().UIInfo.m_selection:getChildAt(0))
game.frames(60)
assert(home().SelfReligionPopulation > believers, "nobody thanks the sect")
if story() then story():Close() end

-- Neither what was left nor what was answered comes again.
told["about a person"]()
local question = text()
game.frames(60)
player.press(story().UIInfo.m_selection:getChildAt(0))
assert(text() ~= question, "nothing comes of it")
steps.saveAndLoad()
assert(not story(), "a story is told again: " .. tostring(text()))

-- Of a lot that may still be put back, only the drawing is saved.
local function stones() return trips.count("Item_LingStone") end
local before, drawing
for _ = 1, 60 do
  stories():TriggerStorySelection("Story_Lots", person(), "Place_SouthMount")
  before, drawing = stones(), text()
  game.frames(60)
  player.press(story().UIInfo.m_selection:getChildAt(0))
  if stones() > before then break end
  steps.clearAway()
end
assert(stones() > before and text() ~= drawing, "no lot brings stones")
steps.saveAndLoad()
assert(text() == drawing and stones() == before, ("%s\n%d stones, not %d"):format(text(), stones(), before))
steps.clearAway()

-- One of a mod's waits for it.
local mods = require "mods"
mods.make("Tales", {["Settings/MapStories/it.xml"] = [[<Stories><List><Story Name="Story_Tale"><Desc>Once upon a time</Desc>
  <Selections><li><Display>Go on</Display></li></Selections></Story></List></Stories>]]})
mods.goOnWith("Tales")
game.attend()
stories():TriggerStorySelection("Story_Tale", person())
for _, on in ipairs{false, true} do
  steps.autosave()
  game.attend(false)
  mods.use(on and "Tales" or nil)
  game.load(T.GameWatch.Instance.LoadFile)
  game.attend()
  pcall(game.run, 0.2)
  assert((text() == "Once upon a time") == on, on and "a mod's story is lost with an evening without it" or text())
end

-- What brings offers of mutations, and that the shipped pools can fill every one of them.
local colony, mutations = require "colony", require "mutations"
local T = CS.Tolvaran
local Trigger, Extent, Tag = T.g_emMutationTriggerType, T.g_emMutationExtent, T.g_emMutationCardTag
local mgr, offers = mutations.mgr, mutations.offers

local function count(trigger)
  local history = mgr().RecordData:GetTriggerRecord(trigger)
  return history and history.TotalTriggerCount or 0
end
local function describe(offer)
  local names = {offer.Extent, offer.Type, offer.Seed}
  for name in colony.each(offer.ConstantCards) do names[#names + 1] = name end
  for name in colony.each(offer.Conditions) do names[#names + 1] = name end
  for group in colony.each(offer.lstEffects) do
    for name in colony.each(group.Effects) do names[#names + 1] = name end
  end
  return table.concat(names, " ")
end

mutations.start{"TaiShi", "TaiZhong", "TaiXu", "TaiZhen"}

-- The start brings two, and its limits keep them from being equally deep.
assert(offers().Count == 2 and offers()[0].Extent ~= offers()[1].Extent, "not two different offers at the start")
offers():Clear()

-- Every extent and level has three of everything, and a normal effect among them.
local effects = T.MutationMgr.m_MutationEffectDefLoader
for _, extent in ipairs{"Shallow", "Middle", "Deep"} do
  local depth = Extent[extent]
  assert(mgr():RandomConstantCards(depth, 6).Count == 6, "few constant cards: " .. extent)
  for level = 1, 3 do
    for _, one in ipairs{false, true} do
      local where = ("%s, level %d, for one: %s"):format(extent, level, one)
      assert(mgr():RandomConditionByLevel(depth, one, 3, level, level).Count == 3, "few conditions: " .. where)
      for _, tag in ipairs(extent == "Shallow" and {Tag.Unstable} or {Tag.Unstable, Tag.Yin, Tag.Yang}) do
        assert(mgr():RandomEffectByLevel(tag, depth, one, false, false, 3, level, level).Count == 3, "few effects: " .. where)
        for name in colony.each(mgr():RandomEffectByLevel(tag, depth, one, true, false, 999, level, level)) do
          local def = effects:GetDef(name)
          assert(one or def.OneOnly == 0, name .. " needs a person")
          assert(extent ~= "Shallow" or def.WorkCount > 0, name .. " would be used up at once")
        end
      end
    end
  end
end
for _ = 1, 50 do
  local only = mgr():RandomEffectByLevel(Tag.Unstable, Extent.Shallow, true, true, true, 1, 3, 3)[0]
  assert(effects:GetDef(only).Hard == 0, "an easy condition got only a hard effect")
end

-- Every seventh day, once, and the same offer after loading.
mutations.skipDays(6)
assert(count(Trigger.TaiZhong) == 0, "an offer before the seventh day")
local eve = game.save("eve")
local function seventhDay()
  mgr().SkipShowUI = true
  mutations.skipDays(1)
  T.EventMgr.Instance:EventTrigger(T.g_emEvent.DayChange)
  game.run(2)
  assert(count(Trigger.TaiZhong) == 1 and offers().Count == 1, "not one offer on the seventh day")
  return describe(offers()[0])
end
local first = seventhDay()
game.load(eve)
assert(seventhDay() == first, "loading brought another offer")

-- A foundation, with the name of who laid it. It is drawn once the one before is answered.
local disciple = colony.people()[1]
disciple.PropertyMgr.Practice:Up2Disciple("Gong_1_Shui")
game.run(2)
assert(count(Trigger.TaiXu) == 1 and offers().Count == 1, "a foundation queues no offer")
mgr():QuickSelectOne()
game.run(2)
assert(offers()[0].Desc:find(disciple:GetName(), 1, true), "the offer doesn't name the disciple")
mgr():QuickSelectAll()
assert(mutations.cards().Count == 2 and mutations.cards()[1].ID == 2)
assert(mgr():GetCardListByTriggerTypeAndExtent(Trigger.TaiXu, mutations.cards()[1].Extent).Count == 1)
mutations.clear()

-- Each level of renown counts once, however it is reached.
local sect = T.SchoolMgr.Instance
if not sect.Created then sect:CreateSchool() end
local function renown(score)
  sect.BaseScore = score
  return count(Trigger.TaiZhen)
end
assert(renown(650) == 3 and renown(250) == 3 and renown(650) == 3 and renown(1000) == 5, "levels of renown miscounted")
assert(mgr().RecordData:GetTriggerRecord(Trigger.TaiZhen):GetTriggerCount(Extent.Deep) == 1, "the fifth isn't deep")

game.load(game.save("queued"))
assert(count(Trigger.TaiZhen) == 5 and count(Trigger.TaiShi) == 2, "the history is lost")
assert(mgr().m_TriggerStartPhaseDatas.Count + offers().Count == 5, "queued offers are lost")
game.noErrors()

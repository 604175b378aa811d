/*
 * Declares what a story's script can reach through its "story" object: plain fields for the place
 * and the lists to draw from, and methods that work on the secret. The fields are filled from C++
 * by takeLists and takePlace, and two of the methods lead on to the helper of a person.
 */
#pragma once

namespace Tolvaran {

class DropItemData;
class MapStoryDef;
class NpcDamagePackUnit;
class NpcLuaHelper;
class SecretData;
class Thing;

// `story` in the scripts of a story: where it happens, and the lists that they draw from.
class StoryLuaHelper : public Object {
  GAME_CLASS(StoryLuaHelper)
 public:
  // Never negative when it comes from takePlace; below 1 the rank of the place's sect is 0.
  int School = 0;
  Str Place;
  Str StoryName;
  // From here to ItemCache25 the names matter: takeLists finds these fields by the "Cache" in them
  // and copies the field of the same name from the story's definition.
  List<Ref<NpcDamagePackUnit>> DamageCache;
  List<Ref<DropItemData>> ItemCache;
  List<Ref<DropItemData>> ItemCache2;
  List<Ref<DropItemData>> ItemCache3;
  List<Ref<DropItemData>> ItemCache4;
  List<Ref<DropItemData>> ItemCache5;
  List<Ref<DropItemData>> ItemCache6;
  List<Ref<DropItemData>> ItemCache7;
  List<Ref<DropItemData>> ItemCache8;
  List<Ref<DropItemData>> ItemCache9;
  List<Ref<DropItemData>> ItemCache10;
  List<Ref<DropItemData>> ItemCache11;
  List<Ref<DropItemData>> ItemCache12;
  List<Ref<DropItemData>> ItemCache13;
  List<Ref<DropItemData>> ItemCache14;
  List<Ref<DropItemData>> ItemCache15;
  List<Ref<DropItemData>> ItemCache16;
  List<Ref<DropItemData>> ItemCache17;
  List<Ref<DropItemData>> ItemCache18;
  List<Ref<DropItemData>> ItemCache19;
  List<Ref<DropItemData>> ItemCache20;
  List<Ref<DropItemData>> ItemCache21;
  List<Ref<DropItemData>> ItemCache22;
  List<Ref<DropItemData>> ItemCache23;
  List<Ref<DropItemData>> ItemCache24;
  List<Ref<DropItemData>> ItemCache25;
  // This list and the three after it come from takePlace. Their names must stay free of "Cache",
  // or takeLists would look for them in the story's definition too.
  List<Ref<DropItemData>> PlaceProduce;
  List<Ref<DropItemData>> PlaceHighProduce;
  List<int> PlaceSecrets;
  List<Str> PlaceChildren;
  // Null once FinishSecret has been carried out, so the methods that look up bound things then
  // give null.
  Ref<SecretData> Secret;
  Value target;

  HIDDEN void takeLists(MapStoryDef* def);
  HIDDEN void takePlace(const Str& name);
  void FinishSecret();
  int GetPlaceSchoolRank() const;
  Thing* GetBindThing() const;
  NpcLuaHelper* GetBindNpc() const;
  NpcLuaHelper* GetDoingNpc() const;
  void RemoveBindItem();
};

}  // namespace Tolvaran

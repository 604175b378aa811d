#pragma once
// What one thing holds: the items an NPC carries, the materials and products in a building. A bag also keeps the
// owner's requests for items, which carriers fulfil.
#include "core/json/live_object.h"
#include "save/records/sl_bag.h"

namespace Tolvaran {

class Command;
class CommandBagBegItem;
class ExParam;
class ItemThing;
class LockTool;
class Thing;
class ThingDef;
enum class g_emBehaviourWorkKind;
enum class g_emItemLable;

class ThingsBag : public SLClassDataAddion<SL_Bag> {
  GAME_CLASS(ThingsBag)
 public:
  enum class emBegType { None, Build, MakeItem, Drive };

  // A share of an item, handed to whoever uses it up.
  class ItemPackage : public Object {
    GAME_CLASS(ItemPackage, RECORD)
   public:
    Ref<ExParam> Item;
    int Count = 0;
    int Flag = 0;

    ItemPackage();
    ItemPackage(ItemThing* item, int count, int flag);
    HIDDEN ItemThing* thing() const;  // null once it is used up
    HIDDEN Str name() const;          // of its definition
  };

  // A request: so many of an item, or of any item with one of the labels.
  class GetingData : public Object {
    GAME_CLASS(GetingData, RECORD)
   public:
    UNSAVED Ref<CommandBagBegItem> _cmd;
    int CMDID = 0;
    int ID = 0;
    bool IsVaild = false;
    int TaskID = 0;
    int OwnerID = 0;
    Str name;
    List<g_emItemLable> lables;
    List<Str> restricts;  // null: any
    int count = 0;        // asked for
    int rcount = 0;       // to be delivered
    Str tag;
    int tagmin = 0;
    int tagmax = 0;
    Ref<LockTool> locktool;  // what is still to arrive
    emBegType begtype = {};

    UNSAVED CommandBagBegItem* get_cmd();
    void set_cmd(OrNull<Command> cmd);
    UNSAVED int get_NeedCount() const;
    void SetRealItem(ThingDef* def, OrNull<Command> cmd);
    void ClearRealItem(Command* cmd = nullptr);
    void SetRealCount(int count, OrNull<Command> cmd);
    void CatchItem(const Str& defname, int count);
  };

  SAVED int m_nMaxCount = 0;  // stacks; 0: any number
  SAVED List<Ref<GetingData>> m_lisGetingList;
  SAVED int GetDataMID = 0;
  List<Ref<ItemThing>> m_lisItems;
  Ref<Thing> m_cOwner;
  List<Ref<ItemThing>> _lsfabaos;
  int BegWait = 0;
  Action<ItemThing*, bool> EventOnItemChange;  // true: all requests were served at once
  Ref<SL_Bag> loaddata;

  ThingsBag();
  explicit ThingsBag(Thing* owner, int max = 0);
  ~ThingsBag() override;

  // Items
  ItemThing* AddItem(ItemThing* item, GetingData* geting = nullptr);  // null: no room, or already here
  HIDDEN static void takeFromHolder(ItemThing* item);                 // a thing is in one place
  ItemThing* AddItem(const Str& defname, int count);
  ItemThing* RemoveItem(OrNull<ItemThing> item);
  void _ItemDestroy(Thing* thing);
  void AdditemInList(ItemThing* item);
  void RemoveItemInList(ItemThing* item);
  bool ItemInBag(OrNull<ItemThing> item) const;
  void DropItem(ItemThing* item, int key = 0);
  void DropAll();
  void DropAllTask(int taskid);
  void DelAll();
  void DelTask(int taskid);
  void CostItem(const Str& name, int count, const Str& tag = {}, int levelmin = 0, int levelmax = 9999,
                int taskflag = 0);
  void CostItem(ItemThing* item, int count = 0);  // 0: all that is free
  int GetItemCount(const Str& name, const Str& tag = {}, int levelmin = 0, int levelmax = 9999, int taskflag = -1,
                   bool free = false) const;
  int GetItemCountByTag(const Str& tag, int levelmin = 1, int levelmax = 9999,
                        const Fn<bool(ItemThing*)>& test = {}) const;
  // Items that cover the amount. What requests will still bring counts as well; the rest is `need`.
  List<Ref<ItemThing>> FindItem(const Str& name, int count, Out<int> need, bool awayreturn = false, const Str& tag = {},
                                int levelmin = 0, int levelmax = 9999, int taskflag = 0) const;
  ItemThing* FindItemByTag(const Str& tag, bool best = false, int levelmin = 1, int levelmax = 9999,
                           const Fn<bool(ItemThing*)>& test = {}, int taskflag = 0) const;
  List<Ref<ItemPackage>> FindItemsByLables(const List<g_emItemLable>& lables, int count,
                                           const List<Str>& restricts = {}, const Str& tag = {}, int levelmin = 0,
                                           int levelmax = 9999, int flag = 0, int taskflag = 0,
                                           const Str& needname = {}) const;
  ItemThing* LingShouFabaoItem() const { return m_lisItems.empty() ? nullptr : m_lisItems[0].get(); }
  List<Ref<ItemThing>> AllLingShouFabaoItem();
  void Step(float) {}
  Str GetDebugLog();

  // Requests; null when the remote storage had everything
  GetingData* AddBegItem(const Str& name, int count, emBegType begtype = emBegType::Build, const Str& tag = {},
                         int levelmin = 0, int levelmax = 9999, g_emBehaviourWorkKind workkind = {}, int taskid = 0);
  GetingData* AddBegItemByLables(const List<g_emItemLable>& lables, int count, emBegType begtype = emBegType::Build,
                                 const List<Str>& restricts = {}, const Str& tag = {}, int levelmin = 0,
                                 int levelmax = 9999, g_emBehaviourWorkKind workkind = {}, int taskid = 0);
  Command* AddBegItem(ItemThing* item, int count, const Str& carrycmd = "PutCarry");
  void RemoveBeg(emBegType begtype = {}, int taskid = 0);
  void RemoveGetDate(GetingData* data, bool need);
  GetingData* GetGetingData(int id) const;
  GetingData* FindSameGetingData(const Str& name, const List<g_emItemLable>& lables, emBegType begtype, const Str& tag,
                                 int levelmin, int levelmax) const;
  bool AngBegExist() const { return BegWait > 0 || !m_lisGetingList.empty(); }
  void FinishBegByRemoteStorage();

  Ref<SL_Bag> GetSaveData() override;
  void LoadSaveData(SL_Bag* data) override;
  void AfterLoad(Thing* owner);

 private:
  GetingData* addRequest(const Str& name, const List<g_emItemLable>& lables, int count, emBegType begtype,
                         const List<Str>& restricts, const Str& tag, int levelmin, int levelmax,
                         g_emBehaviourWorkKind workkind, int taskid);
  void takeStored(const List<Ref<ItemThing>>& items, int asked, int taskid);
  List<Ref<ItemThing>> takeAll();
  void arrived(GetingData* request, ItemThing* item);
  void resume(GetingData* request);
  void releaseWhenFinished(GetingData* request, Command* cmd);
  void attach(ItemThing* item);
  void detach(ItemThing* item);
  void changed();
  void OnItemDestroy(Thing* thing);
  void OnThingChange(Thing* thing, int change);
};

}  // namespace Tolvaran

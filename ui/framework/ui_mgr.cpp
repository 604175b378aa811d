/*
 * Reads the table of screen windows and opens them in the order of the requests, even if they
 * finish loading in another. OpenDynmicWnd queues a request and starts the loader; OnUILoadFinish
 * keeps the finished window and serves the queue from its front as far as windows are there.
 * InitConfig has to come first, since each request looks up its layer and resource.
 */
#include "ui/framework/ui_mgr.h"

#include "core/files/tab_table.h"

namespace Tolvaran {
namespace {

constexpr int layerDepth = 1000;

}  // namespace

void UiSetting::InitConfig() {
  dictSetting.Clear();
  auto table = KTabReader::Open("Settings/Ui/FrameList.txt");
  if (!table) return;
  for (int row = 2; row <= table->Row(); ++row) {
    auto id = table->GetValue<std::string>(row, "WndID", "");
    if (id.empty()) continue;
    auto setting = make<WndSetting>();
    setting->eWndID = id;
    setting->eLayer = table->GetValue(row, "Layer", 0);
    setting->szRes = table->GetValue<std::string>(row, "Resource", "");
    dictSetting[id] = setting;
  }
}

WndSetting* UiSetting::GetWndSetting(const Str& eWndID) { return dictSetting.at(eWndID); }

Str UIMgr::CreateWndName(const Str& eWndID, const Str& szDynmicKey) {
  return szDynmicKey.empty() ? eWndID : eWndID + "-" + szDynmicKey;
}

void UIMgr::OpenDynmicWnd(const Str& eWndID, const Str& szDynmicKey, const List<Value>& aObjs) {
  auto setting = UiSetting::GetWndSetting(eWndID);
  CloseUI(eWndID, szDynmicKey);
  Request request{CreateWndName(eWndID, szDynmicKey), eWndID, setting->eLayer, aObjs};
  auto same = std::find_if(queue_.begin(), queue_.end(), [&](auto& r) { return r.name == request.name; });
  if (same != queue_.end()) {
    *same = request;  // still loading: the newer arguments count
    return;
  }
  queue_.push_back(request);
  UILoader::LoadUiRes(setting->szRes);
}

void UIMgr::OnUILoadFinish(UIWnd* cWnd) {
  loaded_.push_back(cWnd);
  while (!queue_.empty()) {
    auto mine = std::find_if(loaded_.begin(), loaded_.end(), [](auto& w) { return w->eWndID == queue_.front().id; });
    // The front request still waits, so those behind it wait too, even if their windows are
    // loaded.
    if (mine == loaded_.end()) return;
    Ref<UIWnd> window = *mine;
    loaded_.erase(mine);
    // Copied and removed before opening, because OnOpen may ask for more windows and change the
    // queue.
    Request request = queue_.front();
    queue_.pop_front();
    open(request, window);
  }
}

void UIMgr::open(const Request& request, UIWnd* window) {
  // A window that refuses is dropped; its request is already gone, so the queue moves on.
  if (!window->CanOpen(request.objs)) return;
  open_.push_back({request.name, request.layer, window});
  int depth = request.layer * layerDepth;
  // Each window returns the next free depth: by default, the first two of layer 2 get 2000 and
  // 2001.
  for (auto& other : open_)
    if (other.layer == request.layer) depth = other.window->SetDepth(depth);
  window->OnOpen(request.objs);
}

void UIMgr::CloseUI(const Str& eWndID, const Str& szDynmicKey) {
  Str name = CreateWndName(eWndID, szDynmicKey);
  auto found = std::find_if(open_.begin(), open_.end(), [&](auto& o) { return o.name == name; });
  if (found == open_.end()) return;
  // Keeps the window alive for OnClose once its entry is erased.
  Ref<UIWnd> window = found->window;
  open_.erase(found);
  window->OnClose();
}

UIWnd* UIMgr::find(const Str& name) {
  for (auto& o : open_)
    if (o.name == name) return o.window;
  return nullptr;
}

void UIMgr::reset() {
  queue_.clear();
  loaded_.clear();
  open_.clear();
}

}  // namespace Tolvaran

#include "ui/framework/ui_mgr.inc"

/*
 * Downloads the announcement, splits it into number and text, and compares the number with the one
 * stored as read.
 */
#include "online/dwy_notice_mgr.h"

#include "core/log/log.h"
#include "core/text/convert.h"
#include "online/player_data_mgr.h"
#include "online/storage/cosxml_tasks.h"

namespace Tolvaran {

constexpr const char* ReadVersion = "ReadAnnouncementVersion";

// The first line of the announcement is its number.
Task<> DwyNoticeMgr::FetchAnnouncement() {
  // Keeps this object alive while the download is awaited.
  Ref keep = this;
  Ref task = make<COSXMLByteDownloadTask>("Settings/Notice/Announcement/Announcement.txt", true);
  co_await task->Begin(true);
  if (task->State != COSXMLTask::Completed || !task->Result || task->Result->DecryptContent.empty()) co_return;
  const std::string& text = task->Result->DecryptContent;
  size_t end = text.find("\r\n");
  auto version = end == text.npos ? std::nullopt : parseValue<int>(text.substr(0, end));
  if (!version) co_return KLog::Err("获取公告失败!原因:{0}", text.substr(0, end));
  Version = *version;
  // Skips the two signs of the line end: "12\r\nHello" gives Version 12 and Content "Hello".
  // Without "\r\n" the function has already returned and the old values stay.
  Content = text.substr(end + 2);
}

bool DwyNoticeMgr::CheckAnnouncementIsNew() const {
  return DwyMiscMgr::Instance()->get_Data()->GetInt(ReadVersion) < Version;
}

void DwyNoticeMgr::DoAnnouncementRead() { DwyMiscMgr::Instance()->get_Data()->SetInt(ReadVersion, Version); }

}  // namespace Tolvaran

#include "online/dwy_notice_mgr.inc"

/*
 * Declares the transfers that callers create: bytes in memory, files on disk and deletion. A
 * constructor only prepares the data; the inherited Begin starts the work and calls DoRun,
 * possibly more than once, so the members must stay usable after a failed attempt.
 */
#pragma once
#include "online/storage/cosxml_task.h"

namespace Tolvaran {

class COSXMLByteDownloadTask : public COSXMLTask {
 public:
  COSXMLByteDownloadTask(std::string key, bool needDecrypt, std::string bucket = {})
      : COSXMLTask(std::move(bucket)), key_(std::move(key)), needDecrypt_(needDecrypt) {}

 protected:
  Task<> DoRun() override;

 private:
  std::string key_;
  bool needDecrypt_;
};

class COSXMLByteUploadTask : public COSXMLTask {
 public:
  // Encrypts here and keeps the outcome, so content need not outlive the call. Empty content stays
  // empty even with needEncrypt.
  COSXMLByteUploadTask(std::string key, std::string_view content, bool needEncrypt, std::string bucket = {});

 protected:
  Task<> DoRun() override;

 private:
  std::string key_, bytes_;
};

// Deletes files; those that aren't there are left out.
class COSXMLDeleteTask : public COSXMLTask {
 public:
  explicit COSXMLDeleteTask(std::vector<std::string> keys, std::string bucket = {})
      : COSXMLTask(std::move(bucket)), keys_(std::move(keys)) {}

 protected:
  Task<> DoRun() override;

 private:
  std::vector<std::string> keys_;
};

// Result carries no bytes here; that it is set tells that the file was there and has been written.
class COSXMLFileDownloadTask : public COSXMLTask {
 public:
  COSXMLFileDownloadTask(std::string key, std::string folder, std::string name)
      : COSXMLTask({}), key_(std::move(key)), file_(folder + "/" + name) {}

 protected:
  Task<> DoRun() override;

 private:
  std::string key_, file_;
};

// Reads the file at each attempt, not when the task is made.
class COSXMLFileUploadTask : public COSXMLTask {
 public:
  COSXMLFileUploadTask(std::string key, std::string file)
      : COSXMLTask({}), key_(std::move(key)), file_(std::move(file)) {}

 protected:
  Task<> DoRun() override;

 private:
  std::string key_, file_;
};

}  // namespace Tolvaran

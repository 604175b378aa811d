// services FOLDER [PORT] [--guarded]
// Accounts, notices, repairs, comments and shared fights for games on this machine. The folder keeps its data and keys.
// What it prints belongs into the game's Settings/genv.txt; it stands in FOLDER/genv.txt too. Port 0 takes any that is
// free. With --guarded it ends when its standard input does, so that no test leaves it running.
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "core/files/file_io.h"
#include "tools/services/service.h"

using namespace Tolvaran;

static Services::Service* running = nullptr;

int main(int count, char** words) {
  constexpr int UsualPort = 8427;
  std::string folder;
  int port = UsualPort;
  bool guarded = false;
  for (int i = 1; i < count; ++i) {
    std::string word = words[i];
    if (word == "--guarded") {
      guarded = true;
    } else if (folder.empty() && !word.starts_with("-")) {
      folder = word;
    } else if (!word.empty() && word.find_first_not_of("0123456789") == word.npos && word.size() < 6) {
      port = std::stoi(word);
    } else {
      folder.clear();
      break;
    }
  }
  if (folder.empty()) {
    fprintf(stderr, "services FOLDER [PORT] [--guarded]\n");
    return 2;
  }
  try {
    std::filesystem::create_directories(folder);
    Services::Service service(folder);
    port = service.open(port);
    std::string settings = service.settings(port);
    printf("%s", settings.c_str());
    fflush(stdout);
    writeFile(folder + "/genv.txt", settings);
    running = &service;
    signal(SIGINT, [](int) { running->stop(); });
    signal(SIGTERM, [](int) { running->stop(); });
    std::thread guard;
    if (guarded) {
      guard = std::thread([&] {
        char byte;
        while (read(STDIN_FILENO, &byte, 1) > 0) {}
        service.stop();
      });
    }
    service.run();
    if (guard.joinable()) guard.detach();
  } catch (const std::exception& e) {
    fprintf(stderr, "%s\n", e.what());
    return 1;
  }
  return 0;
}

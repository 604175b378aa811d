/*
 * Lets the player choose a file or folder by running zenity and reading the path it prints. Both
 * public functions build an argument list with dialog, add their own option and pass it to ask,
 * which blocks until the program ends.
 */
#include "core/system/file_dialog.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <vector>

#include "core/log/log.h"

extern char** environ;

namespace Tolvaran {

// Runs a program without a shell and gives its first line of output.
static std::optional<std::string> ask(std::vector<std::string> command) {
  int ends[2];
  // The child must not inherit the pipe's own ends; the copy that dup2 makes as its output stays
  // open.
  if (pipe2(ends, O_CLOEXEC) != 0) return std::nullopt;
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
  std::vector<char*> arguments;
  for (std::string& part : command) arguments.push_back(part.data());
  arguments.push_back(nullptr);
  pid_t child = 0;
  int error = posix_spawnp(&child, arguments[0], &actions, nullptr, arguments.data(), environ);
  posix_spawn_file_actions_destroy(&actions);
  // While this process held the writing end, the read below would never come to the end of the
  // output.
  close(ends[1]);
  std::string answer;
  char block[4096];
  // Reads everything, although one line is wanted, so the child can't get stuck on a full pipe.
  for (ssize_t got; error == 0 && (got = read(ends[0], block, sizeof block)) > 0;) answer.append(block, got);
  close(ends[0]);
  if (error != 0) {
    KLog::Warn("No window for choosing files: {0} can't be started ({1})", command[0], strerror(error));
    return std::nullopt;
  }
  int status = 0;
  waitpid(child, &status, 0);
  // Without a line break find gives npos, and min keeps the whole answer.
  answer.resize(std::min(answer.find('\n'), answer.size()));
  // Zenity exits with a code other than 0 when the player cancels.
  return WIFEXITED(status) && WEXITSTATUS(status) == 0 && !answer.empty() ? std::optional(answer) : std::nullopt;
}

static std::vector<std::string> dialog(const std::string& title, const std::string& folder) {
  std::vector<std::string> command = {"zenity", "--file-selection", "--title=" + title};
  // The slash at the end makes zenity open the folder instead of preselecting it as a file.
  if (!folder.empty()) command.push_back("--filename=" + folder + "/");
  return command;
}

std::optional<std::string> SelectDialogForWindows::GetFileName(const std::string& title, const std::string& folder,
                                                               const std::string& patterns) {
  auto command = dialog(title, folder);
  if (!patterns.empty()) command.push_back("--file-filter=" + patterns);
  return ask(std::move(command));
}

std::optional<std::string> SelectDialogForWindows::GetFolderName(const std::string& title, const std::string& folder) {
  auto command = dialog(title, folder);
  command.push_back("--directory");
  return ask(std::move(command));
}

}  // namespace Tolvaran

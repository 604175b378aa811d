/*
 * Checks a lock between processes by forking a child that tries to take it and answers by its exit
 * code.
 */
#include "core/system/process_lock.h"

#include <sys/wait.h>
#include <unistd.h>

using namespace Tolvaran::VUD;

static bool otherProcessGetsIt() {
  pid_t child = fork();
  // _exit ends the child without running the test program's own exit handlers.
  if (child == 0) _exit(KProcessExcl().tryBegin() ? 0 : 1);
  int status = 0;
  waitpid(child, &status, 0);
  return WEXITSTATUS(status) == 0;
}

TEST(KProcessExcl, OneProcessAtATime) {
  KProcessExcl::Instance().BeginExcl();
  KProcessExcl::Instance().BeginExcl();
  EXPECT_FALSE(otherProcessGetsIt());
  // One EndExcl is enough after two BeginExcl: the calls don't nest.
  KProcessExcl::Instance().EndExcl();
  EXPECT_TRUE(otherProcessGetsIt());
}

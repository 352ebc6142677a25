#pragma once
#include <csignal>
#include <functional>

#include <gtest/gtest.h>
#include <sys/ptrace.h>
#include <sys/wait.h>
#include <unistd.h>

/// Does `work` in a program of its own and kills it at its first call of the system; then again at the second
/// call, and so on until it gets through. `prepare` comes before each run, `check` after it. Gives the number of kills.
inline int cutOffEverywhere(std::function<void()> prepare, std::function<void()> work, std::function<void()> check) {
    for (int calls = 1;; ++calls) {
        int stops = calls * 2;   // the worker stops where a call begins, and where it ends
        prepare();
        pid_t worker = fork();
        if (worker == 0) {
            ptrace(PTRACE_TRACEME, 0, nullptr, nullptr);
            raise(SIGSTOP);
            work();
            _exit(0);
        }
        int state;
        waitpid(worker, &state, 0);
        for (int n = 0; n < stops && WIFSTOPPED(state); ++n) {
            ptrace(PTRACE_SYSCALL, worker, nullptr, nullptr);
            waitpid(worker, &state, 0);
        }
        bool through = !WIFSTOPPED(state);
        if (!through) {
            kill(worker, SIGKILL);
            waitpid(worker, &state, 0);
        }
        check();
        if (through || testing::Test::HasFailure()) {
            EXPECT_TRUE(!through || (WIFEXITED(state) && WEXITSTATUS(state) == 0)) << "the work itself failed";
            return calls - 1;
        }
    }
}

#pragma once

#include <deque>
#include <string>
#include <vector>

#include <sys/types.h>

// The computers of a home: each has its own network interfaces, and a switch joins them. They are network namespaces,
// which need no root.
class HomeComputers {
public:
    // The beginning of a command that runs on one of them.
    using Launcher = std::vector<std::string>;

    explicit HomeComputers(int count);  // throws if this system forbids namespaces

    // Computers are counted from 1.
    Launcher At(int computer) const;
    void SetLine(int computer, bool on) const;  // its cable to the switch
    void LoseBroadcasts(int computer) const;    // from now on, those for it
    int CountOpenPorts(int computer) const;     // that others can reach

private:
    // A stopped process, whose namespaces exist as long as it does.
    struct Keeper {
        explicit Keeper(Launcher launcher);
        ~Keeper();
        Keeper(const Keeper&) = delete;
        Keeper& operator=(const Keeper&) = delete;

        pid_t i_process = -1;
    };
    std::deque<Keeper> l_keepers;  // the first one is the switch
};

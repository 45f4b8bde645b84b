#pragma once

#include <string>

// The starter kit: some of each tool, once. What it holds stands in the configuration.
class Kesh_SpecialOffer {
public:
    static std::string Config();
    static bool GrantPack();  // false: the configuration can't be read, and nothing changes
};

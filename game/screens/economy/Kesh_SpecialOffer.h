#pragma once

#include <string>

// The starter kit: a one-time pack with some of each tool. Its contents are defined in the configuration.
class Kesh_SpecialOffer {
public:
    static std::string Config();
    static bool GrantPack();  // returns false and changes nothing if the configuration is invalid
};

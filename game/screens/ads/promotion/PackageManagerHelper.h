#pragma once

#include <string>

// Finds and starts other games on this machine, by their desktop entries.
class PackageManagerHelper {
public:
    static PackageManagerHelper& GetInstance();

    bool GetPackageInfo(const std::string& packageName) const;  // whether the game is installed
    void StartApplication(const std::string& application) const;
    bool IsSafeMode() const { return false; }  // doesn't exist on desktop systems
};

#pragma once

#include <string>

// Other games on this machine: those that the desktop offers.
class PackageManagerHelper {
public:
    static PackageManagerHelper& GetInstance();

    bool GetPackageInfo(const std::string& packageName) const;  // is it installed?
    void StartApplication(const std::string& application) const;
    bool IsSafeMode() const { return false; }  // a desktop has none
};

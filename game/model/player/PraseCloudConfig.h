#pragma once

#include "engine/scene/Component.h"

#include <string>

// Loads the configuration on creation, before any code reads it, and checks for a newer one in the first frame: a short
// document names the current version, which is downloaded only if it differs from the one applied last. After a
// failure, the next start tries again.
class PraseCloudConfig : public Component {
public:
    // Relative to the servers in the settings; {0} is the program's version.
    std::string VERSION = "/Ostramere_android/getversions.php";
    std::string DATA =
        "/api/GetCloudMsgAdv?lan=null&apkversion={0}&os=android&channelid=null&mcc=null"
        "&version=1&osversion=null&pkg=net.tarvik.google.VeldariaUS&aid=null";
    std::string businessConfig;  // current version as reported by the server

    void getVersion(const std::string& url) { Get(url, &PraseCloudConfig::VersionSuccess); }
    void getData(const std::string& url) { Get(url, &PraseCloudConfig::DataSuccess); }

    bool IsRequesting() const { return b_isRequesting; }

    void OnCreate() override;
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    void Get(const std::string& url, void (PraseCloudConfig::*onSuccess)(const std::string& reply));
    void VersionSuccess(const std::string& reply);
    void DataSuccess(const std::string& reply);

    bool b_isRequesting = false;
};

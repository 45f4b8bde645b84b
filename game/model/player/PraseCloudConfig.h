#pragma once

#include "engine/scene/Component.h"

#include <string>

// Fills the configuration when it is created, before anybody reads it, and looks for a newer one in the
// first frame: a short document names the one in force, and only another than the last applied one is
// downloaded. What fails is left for the next start.
class PraseCloudConfig : public Component {
public:
    // Below the servers that the settings name; {0} is the program's version.
    std::string VERSION = "/Ostramere_android/getversions.php";
    std::string DATA =
        "/api/GetCloudMsgAdv?lan=null&apkversion={0}&os=android&channelid=null&mcc=null"
        "&version=1&osversion=null&pkg=net.tarvik.google.VeldariaUS&aid=null";
    std::string businessConfig;  // the configuration in force, as the server names it

    void getVersion(const std::string& url) { Get(url, &PraseCloudConfig::VersionSuccess); }
    void getData(const std::string& url) { Get(url, &PraseCloudConfig::DataSuccess); }

    bool IsAsking() const { return b_isAsking; }

    void OnCreate() override;
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    void Get(const std::string& url, void (PraseCloudConfig::*onSuccess)(const std::string& reply));
    void VersionSuccess(const std::string& reply);
    void DataSuccess(const std::string& reply);

    bool b_isAsking = false;
};

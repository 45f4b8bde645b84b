/*
 * Fetches pictures for promoted games and answers questions about their ids, installation and
 * links. A picture request picks the normal or high-resolution path, gets the bytes from the
 * package or over HTTP, decodes them away from the frame loop when there is a window, and then
 * raises a shared event with the finished texture. A failure on the way is logged and ends the
 * request without that event. The link builder relies on the same platform lookup that yields a
 * game's id.
 */
#include "game/screens/ads/promotion/CPController.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/draw/Screen.h"
#include "engine/net/Http.h"
#include "engine/platform/Window.h"
#include "game/model/services/Purposes.h"
#include "game/model/shell/PlatformSettings.h"
#include "game/screens/ads/promotion/PackageManagerHelper.h"

#include <future>

namespace {

// 4 << 20 is 4,194,304 bytes, the limit for a download.
constexpr size_t MAX_BYTES = 4u << 20;
constexpr int MAX_SIDE = 2048;
constexpr int MAX_NORMAL_WIDTH = 768;

struct Decoded {
    Image m_image;
    std::string s_error;
};

// Decodes a picture on another thread, because large pictures take longer than a frame. Without a window, no frame has
// to be in time, and processes forked from this one don't have its threads.
class Decoding {
public:
    // A future can only be moved; the shared pointer lets copies of this object refer to the same
    // result. If a decode is still running when the last copy goes, the destructor of the future
    // waits for it.
    explicit Decoding(std::function<std::string()> read)
        : m_result(std::make_shared<std::future<Decoded>>(
              std::async(Window::IsOpen() ? std::launch::async : std::launch::deferred, [read = std::move(read)] {
                  Decoded decoded;
                  decoded.m_image = Image::DecodePng(read(), MAX_SIDE, decoded.s_error);
                  return decoded;
              }))) {}

    // A deferred task reports "deferred", not "timeout", so it counts as done at once and the
    // decoding then happens inside Take.
    bool IsDone() const { return m_result->wait_for(std::chrono::seconds(0)) != std::future_status::timeout; }
    // Call this once only: get() empties the future, for all copies.
    Decoded Take() const { return m_result->get(); }

private:
    std::shared_ptr<std::future<Decoded>> m_result;
};

// A missing or unreadable file gives an empty string, which goes on to the decoder like other
// bytes.
std::string ReadPackaged(const std::string& picture) {
    const auto file = Resources::FindFile("promotion/" + picture + ".png");
    return file ? Files::Read(*file).value_or("") : "";
}

void LogFailure(const std::string& error) { Log::Warning("! Cannot fetch image: {}", error); }

// Without mipmaps, because the picture is drawn at about its original size.
TexturePtr createUITexture2D(const std::string& name, Image image) {
    return Texture::FromImage(name, std::move(image), {.b_hasMips = false});
}

}  // namespace

CPController& CPController::GetInstance() {
    static CPController instance;
    return instance;
}

std::string CPController::getBundleID(const CPUnitData& cpUnitData) {
    // Platforms without an id of their own here leave the switch and get the empty string.
    switch (PlatformSettings::GetCurrentPlatformInfo()->platformType) {
        case PlatformType::GooglePlay: return cpUnitData.bundleID_GP;
        case PlatformType::IPhone:
        case PlatformType::IPad:
        case PlatformType::IUniversal: return cpUnitData.bundleID_iOS;
        case PlatformType::AmazonKindle: break;
    }
    return {};
}

// --- pictures

Routine CPController::fetchImage(CPUnitData cpUnitData, bool targetHDImage) const {
    const std::string path = targetHDImage ? cpUnitData.imagePath_HD : cpUnitData.imagePath;
    // The path is captured by copy, since the read may run on the decoding thread. "icons/a" would
    // read "promotion/icons/a.png".
    std::function<std::string()> read = [path] { return ReadPackaged(path); };
    if (path.find("://") != std::string::npos) {
        const HttpCall call = Http::Send(HttpRequest::Get(Purposes::CONFIGURATION, path).MaxBytes(MAX_BYTES).Quietly());
        co_await call;
        if (call.HasFailed()) {
            LogFailure(call.Error());
            co_return;
        }
        read = [bytes = call.Text()] { return bytes; };
    }
    const Decoding decoding(std::move(read));
    co_await decoding;
    Decoded decoded = decoding.Take();
    if (!decoded.s_error.empty()) {
        LogFailure(decoded.s_error);
        co_return;
    }
    // The texture is made here, after the wait, and not in the decoding task. The event is shared
    // by all requests, so listeners have to tell by the unit and the flag whether a picture is
    // theirs.
    OnImageFetched(cpUnitData, createUITexture2D(path, std::move(decoded.m_image)), targetHDImage);
}

// Taking the shorter side makes the answer the same in portrait and landscape: 1080 x 1920 uses
// HD, 768 x 1024 does not, as 768 itself still counts as normal.
bool CPController::shouldUseHDSize() { return std::min(Screen::Width(), Screen::Height()) > MAX_NORMAL_WIDTH; }

// --- installed games

bool CPController::isAppInstalled(std::string_view /*urlScheme*/, const std::string& bundleID) {
    return PackageManagerHelper::GetInstance().GetPackageInfo(bundleID);
}

void CPController::openInstalledApp(std::string_view /*urlScheme*/, const std::string& bundleID) {
    PackageManagerHelper::GetInstance().StartApplication(bundleID);
}

// --- links

// The "=" and "&" in the query of the inner URL are escaped, so that it stays a single value of the outer URL.
std::string CPController::getDynamicLink(const CPUnitData& cpUnitData, std::string_view cpCategory,
                                         std::string_view cpState, bool installed) {
    if (cpUnitData.dynamicLink.empty()) {
        Log::Info("null dLink");
        return {};
    }
    const std::string bundleID = getBundleID(cpUnitData);
    // With category A and state B the inner query decodes to cpc=A&cps=B and so on, up to i=True
    // or i=False. "fa" carries the running app's own id; "apn" and "ibi" belong to the outer link,
    // so their "&" stays plain, and both get the promoted game's id for the current platform.
    const std::string link = fmt::format("{}?link={}?cpc%3D{}%26cps%3D{}%26cpb%3D{}%26fa%3D{}%26i%3D{}&apn={}&ibi={}",
                                         cpUnitData.dynamicLink, cpUnitData.storeURL, cpCategory, cpState,
                                         cpUnitData.badgeType, PlatformSettings::GetCurrentPlatformInfo()->bundleID,
                                         installed ? "True" : "False", bundleID, bundleID);
    Log::Info("dLink: {}", link);
    return link;
}

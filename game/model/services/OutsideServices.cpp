#include "game/model/services/OutsideServices.h"

#include "engine/base/Build.h"
#include "engine/base/Log.h"
#include "engine/data/Settings.h"
#include "engine/data/Texts.h"
#include "engine/net/Http.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/Device.h"
#include "game/model/services/Purposes.h"
#include "game/model/shell/PlatformSettings.h"

namespace {

// Accepts addresses with and without a trailing slash.
std::string Join(std::string_view address, std::string_view path) {
    if (address.ends_with('/')) address.remove_suffix(1);
    return fmt::format("{}{}", address, path);
}

const char* BoolText(bool on) { return on ? "true" : "false"; }

}  // namespace

bool OutsideServices::HasStorePage() { return !Settings::Text("store.address").empty(); }

void OutsideServices::OpenStorePage() {
    if (HasStorePage()) Desktop::OpenAddress(Settings::Text("store.address"));
}

std::string OutsideServices::PublisherPage(std::string_view path) {
    const std::string address = Settings::Text("publisher.address");
    return address.empty() ? address : Join(address, path);
}

// Development builds also accept http, for tests on the same device.
bool OutsideServices::TakesComments() {
    const std::string address = Settings::Text("comments.address");
    return address.starts_with("https://") || (Build::IsDevelopment() && !address.empty());
}

void OutsideServices::SendComment(const CommentForm& form) {
    const std::string address = Settings::Text("comments.address");
    if (!Ensure(TakesComments(), "comments: can't be sent, the address '{}' isn't https", address)) return;

    const PlatformInfo& edition = *PlatformSettings::GetCurrentPlatformInfo();
    // Without an owner, so that the result is logged even after the dialog was closed. The comment itself isn't logged.
    Http::Send(HttpRequest::Get(Purposes::COMMENT, Join(address, "/submitComment"))
                   .Query("gameplay", BoolText(form.b_gameplay))
                   .Query("control", BoolText(form.b_control))
                   .Query("sound", BoolText(form.b_sound))
                   .Query("art", BoolText(form.b_art))
                   .Query("UI", BoolText(form.b_ui))
                   .Query("others", BoolText(form.b_others))
                   .Query("comment", form.s_comment)
                   .Query("lang", Texts::Language())
                   .Query("v", edition.version)
                   .Query("d", Device::Model())
                   .Query("b", edition.bundleID),
               nullptr, [](const HttpCall& call) {
                   if (call.HasFailed())
                       Log::Info("Submitted comment: no response");
                   else
                       Log::Info("Submitted comment: {}", call.Status());
               });
}

#include "engine/platform/SessionBus.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"

#include <gio/gio.h>

#include <cstdlib>

namespace SessionBus {
namespace {

constexpr int TIMEOUT_MS = 2000;
constexpr guchar URGENCY_NORMAL = 1;

struct Service {
    const char *s_name, *s_path;  // the interface has the same name as the service
};
constexpr Service NOTIFICATIONS{"org.freedesktop.Notifications", "/org/freedesktop/Notifications"};
constexpr Service FILE_MANAGER{"org.freedesktop.FileManager1", "/org/freedesktop/FileManager1"};

// Returns an empty text if no bus is running. Checked here, because GIO would start one.
std::string Address() {
    if (const char* address = std::getenv("DBUS_SESSION_BUS_ADDRESS")) return address;
    const char* folder = std::getenv("XDG_RUNTIME_DIR");
    std::error_code error;
    const bool isThere = folder && std::filesystem::exists(std::filesystem::path(folder) / "bus", error);
    return isThere ? fmt::format("unix:path={}/bus", folder) : std::string();
}

// Returns null and sets the error if there is no bus or no answer.
GVariant* Call(const Service& service, const char* method, GVariant* arguments, GError** error) {
    g_autoptr(GVariant) ownArguments = g_variant_ref_sink(arguments);
    const std::string address = Address();
    if (address.empty()) {
        g_set_error_literal(error, G_IO_ERROR, G_IO_ERROR_NOT_FOUND, "no session bus");
        return nullptr;
    }
    constexpr auto FLAGS = static_cast<GDBusConnectionFlags>(G_DBUS_CONNECTION_FLAGS_AUTHENTICATION_CLIENT |
                                                             G_DBUS_CONNECTION_FLAGS_MESSAGE_BUS_CONNECTION);
    g_autoptr(GDBusConnection) connection =
        g_dbus_connection_new_for_address_sync(address.c_str(), FLAGS, nullptr, nullptr, error);
    if (!connection) return nullptr;
    GVariant* answer =
        g_dbus_connection_call_sync(connection, service.s_name, service.s_path, service.s_name, method, ownArguments,
                                    nullptr, G_DBUS_CALL_FLAGS_NONE, TIMEOUT_MS, nullptr, error);
    g_dbus_connection_close_sync(connection, nullptr, nullptr);
    return answer;
}

}  // namespace

std::optional<uint32_t> Show(const Notification& notification) {
    // GVariant accepts only valid UTF-8.
    const std::string title = Utf8::ReplaceInvalid(notification.s_title),
                      text = Utf8::ReplaceInvalid(notification.s_text),
                      picture = Utf8::ReplaceInvalid(notification.s_picture);
    constexpr guint32 REPLACES_NONE = 0;
    constexpr gint32 DEFAULT_DURATION = -1;
    GVariantBuilder hints;
    g_variant_builder_init(&hints, G_VARIANT_TYPE_VARDICT);
    g_variant_builder_add(&hints, "{sv}", "urgency", g_variant_new_byte(URGENCY_NORMAL));
    GVariant* arguments = g_variant_new("(susssasa{sv}i)", title.c_str(), REPLACES_NONE, picture.c_str(), title.c_str(),
                                        text.c_str(), nullptr, &hints, DEFAULT_DURATION);

    g_autoptr(GError) error = nullptr;
    g_autoptr(GVariant) answer = Call(NOTIFICATIONS, "Notify", arguments, &error);
    if (!answer || !g_variant_is_of_type(answer, G_VARIANT_TYPE("(u)"))) {
        Log::Info("platform: can't show a notification: {}", error ? error->message : "unexpected answer");
        return {};
    }
    guint32 id = 0;
    g_variant_get(answer, "(u)", &id);
    return id;
}

void CloseNotification(uint32_t id) {
    g_autoptr(GVariant) answer = Call(NOTIFICATIONS, "CloseNotification", g_variant_new("(u)", id), nullptr);
}

bool ShowFile(const std::filesystem::path& file) {
    g_autofree char* address = g_filename_to_uri(file.c_str(), nullptr, nullptr);
    if (!address) return false;  // not an absolute path
    const char* items[] = {address, nullptr};
    constexpr const char* STARTUP_ID = "";
    g_autoptr(GError) error = nullptr;
    g_autoptr(GVariant) answer = Call(FILE_MANAGER, "ShowItems", g_variant_new("(^ass)", items, STARTUP_ID), &error);
    // A timeout isn't a failure: the file manager may still be starting.
    return answer || g_error_matches(error, G_IO_ERROR, G_IO_ERROR_TIMED_OUT) ||
           g_error_matches(error, G_DBUS_ERROR, G_DBUS_ERROR_NO_REPLY);
}

}  // namespace SessionBus

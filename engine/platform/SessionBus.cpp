#include "engine/platform/SessionBus.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"

#include <dbus/dbus.h>

#include <cstdlib>
#include <filesystem>

namespace SessionBus {
namespace {

constexpr int LONGEST_WAIT_MS = 2000;
constexpr const char *NAME = "org.freedesktop.Notifications", *PATH = "/org/freedesktop/Notifications";
constexpr unsigned char URGENCY_NORMAL = 1;

// Only a bus that runs: the library would start one otherwise.
std::string Address() {
    if (const char* address = std::getenv("DBUS_SESSION_BUS_ADDRESS")) return address;
    const char* folder = std::getenv("XDG_RUNTIME_DIR");
    std::error_code error;
    const bool isThere = folder && std::filesystem::exists(std::filesystem::path(folder) / "bus", error);
    return isThere ? fmt::format("unix:path={}/bus", folder) : std::string();
}

class Connection {
public:
    Connection() {
        dbus_error_init(&m_error);
        const std::string address = Address();
        if (address.empty()) return;
        m_connection = dbus_connection_open_private(address.c_str(), &m_error);
        if (!m_connection) return;
        dbus_connection_set_exit_on_disconnect(m_connection, FALSE);
        b_isRegistered = dbus_bus_register(m_connection, &m_error);
    }
    ~Connection() {
        dbus_error_free(&m_error);
        if (!m_connection) return;
        dbus_connection_close(m_connection);
        dbus_connection_unref(m_connection);
    }
    Connection(const Connection&) = delete;
    Connection& operator=(const Connection&) = delete;

    // The first value of the answer; 0 for none.
    std::optional<uint32_t> Call(DBusMessage* message) {
        DBusMessage* answer = nullptr;
        if (b_isRegistered) {
            answer = dbus_connection_send_with_reply_and_block(m_connection, message, LONGEST_WAIT_MS, &m_error);
        }
        dbus_message_unref(message);
        if (!answer) {
            Log::Info("platform: no desktop that shows messages: {}", m_error.message ? m_error.message : "no bus");
            return {};
        }
        dbus_uint32_t number = 0;
        dbus_message_get_args(answer, nullptr, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
        dbus_message_unref(answer);
        return number;
    }

private:
    DBusError m_error;
    DBusConnection* m_connection = nullptr;
    bool b_isRegistered = false;
};

DBusMessage* NewCall(const char* method) { return dbus_message_new_method_call(NAME, PATH, NAME, method); }

void AppendUrgency(DBusMessageIter& arguments) {
    DBusMessageIter hints, hint, value;
    const char* name = "urgency";
    dbus_message_iter_open_container(&arguments, DBUS_TYPE_ARRAY, "{sv}", &hints);
    dbus_message_iter_open_container(&hints, DBUS_TYPE_DICT_ENTRY, nullptr, &hint);
    dbus_message_iter_append_basic(&hint, DBUS_TYPE_STRING, &name);
    dbus_message_iter_open_container(&hint, DBUS_TYPE_VARIANT, DBUS_TYPE_BYTE_AS_STRING, &value);
    dbus_message_iter_append_basic(&value, DBUS_TYPE_BYTE, &URGENCY_NORMAL);
    dbus_message_iter_close_container(&hint, &value);
    dbus_message_iter_close_container(&hints, &hint);
    dbus_message_iter_close_container(&arguments, &hints);
}

}  // namespace

std::optional<uint32_t> Show(const Notice& notice) {
    DBusMessage* message = NewCall("Notify");
    // The library ends the program over a broken letter.
    const std::string titleText = Utf8::Mend(notice.s_title), wholeText = Utf8::Mend(notice.s_text),
                      file = Utf8::Mend(notice.s_picture);
    const char *title = titleText.c_str(), *text = wholeText.c_str(), *picture = file.c_str();
    const dbus_uint32_t inPlaceOf = 0;
    const dbus_int32_t asLongAsUsual = -1;
    DBusMessageIter arguments, actions;
    dbus_message_iter_init_append(message, &arguments);
    dbus_message_iter_append_basic(&arguments, DBUS_TYPE_STRING, &title);  // the program's name
    dbus_message_iter_append_basic(&arguments, DBUS_TYPE_UINT32, &inPlaceOf);
    dbus_message_iter_append_basic(&arguments, DBUS_TYPE_STRING, &picture);
    dbus_message_iter_append_basic(&arguments, DBUS_TYPE_STRING, &title);
    dbus_message_iter_append_basic(&arguments, DBUS_TYPE_STRING, &text);
    dbus_message_iter_open_container(&arguments, DBUS_TYPE_ARRAY, DBUS_TYPE_STRING_AS_STRING, &actions);
    dbus_message_iter_close_container(&arguments, &actions);
    AppendUrgency(arguments);
    dbus_message_iter_append_basic(&arguments, DBUS_TYPE_INT32, &asLongAsUsual);
    return Connection().Call(message);
}

void TakeAway(uint32_t number) {
    DBusMessage* message = NewCall("CloseNotification");
    dbus_message_append_args(message, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
    Connection().Call(message);
}

}  // namespace SessionBus

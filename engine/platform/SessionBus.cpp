#include "engine/platform/SessionBus.h"

#include "engine/base/Log.h"
#include "engine/data/Format.h"

#include <dbus/dbus.h>

#include <cctype>
#include <cstdlib>
#include <cstring>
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
        DBusMessage* answer = Ask(message);
        if (!answer) {
            Log::Info("platform: no desktop that shows messages: {}", m_error.message ? m_error.message : "no bus");
            return {};
        }
        dbus_uint32_t number = 0;
        dbus_message_get_args(answer, nullptr, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
        dbus_message_unref(answer);
        return number;
    }

    // Whether somebody does it, also one who is slow to say so: his program may only be starting.
    bool Order(DBusMessage* message) {
        DBusMessage* answer = Ask(message);
        if (answer) dbus_message_unref(answer);
        return answer || dbus_error_has_name(&m_error, DBUS_ERROR_NO_REPLY);
    }

private:
    DBusMessage* Ask(DBusMessage* message) {
        DBusMessage* answer = nullptr;
        if (b_isRegistered) {
            answer = dbus_connection_send_with_reply_and_block(m_connection, message, LONGEST_WAIT_MS, &m_error);
        }
        dbus_message_unref(message);
        return answer;
    }

    DBusError m_error;
    DBusConnection* m_connection = nullptr;
    bool b_isRegistered = false;
};

// "file:///...", with all but plain letters written as %XX.
std::string AddressOf(const std::filesystem::path& file) {
    std::string address = "file://";
    for (const char letter : file.string()) {
        const bool isPlain = std::isalnum(static_cast<unsigned char>(letter)) || std::strchr("/-_.~", letter);
        address += isPlain ? std::string(1, letter) : fmt::format("%{:02X}", static_cast<unsigned char>(letter));
    }
    return address;
}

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

bool ShowFile(const std::filesystem::path& file) {
    constexpr const char *FILES = "org.freedesktop.FileManager1", *FILES_PATH = "/org/freedesktop/FileManager1";
    DBusMessage* message = dbus_message_new_method_call(FILES, FILES_PATH, FILES, "ShowItems");
    const std::string address = AddressOf(file);
    const char *item = address.c_str(), *startup = "";
    const char** items = &item;
    dbus_message_append_args(message, DBUS_TYPE_ARRAY, DBUS_TYPE_STRING, &items, 1, DBUS_TYPE_STRING, &startup,
                             DBUS_TYPE_INVALID);
    return Connection().Order(message);
}

void TakeAway(uint32_t number) {
    DBusMessage* message = NewCall("CloseNotification");
    dbus_message_append_args(message, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
    Connection().Call(message);
}

}  // namespace SessionBus

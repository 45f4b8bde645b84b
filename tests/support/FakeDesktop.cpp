#include "tests/support/FakeDesktop.h"

#include <fmt/format.h>
#include <gio/gio.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <mutex>
#include <stdexcept>
#include <thread>

namespace {

constexpr const char* SERVICE_NAMES[] = {"org.freedesktop.Notifications", "org.freedesktop.FileManager1"};

// Without the machine's own services, which could answer instead.
constexpr const char* BUS_CONFIGURATION =
    R"(<busconfig><type>session</type><listen>{}</listen><policy context="default">
<allow send_destination="*"/><allow receive_sender="*"/><allow own="*"/></policy></busconfig>)";

void WaitUntil(const std::function<bool()>& test) {
    for (int i = 0; i < 60'000 && !test(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

}  // namespace

struct FakeDesktop::NotificationServer {
    std::mutex m_lock;
    std::vector<std::string> l_messages;
    guint32 i_count = 0;

    // Returns the arguments of the reply.
    GVariant* HandleCall(const std::string& method, GVariant* arguments) {
        std::lock_guard lock(m_lock);
        if (method == "Notify") {
            const char *title = "", *text = "";
            g_variant_get(arguments, "(&su&s&s&sasa{sv}i)", nullptr, nullptr, nullptr, &title, &text, nullptr, nullptr,
                          nullptr);
            l_messages.push_back(fmt::format("show {}|{}", title, text));
            return g_variant_new("(u)", ++i_count);
        }
        if (method == "ShowItems") {
            g_autofree const char** files = nullptr;
            g_variant_get(arguments, "(^a&s&s)", &files, nullptr);
            for (const char** file = files; *file; ++file) l_messages.push_back(fmt::format("file {}", *file));
            return nullptr;
        }
        guint32 number = 0;
        g_variant_get(arguments, "(u)", &number);
        l_messages.push_back(fmt::format("close {}", number));
        return nullptr;
    }
};

FakeDesktop::FakeDesktop() : m_server(std::make_shared<NotificationServer>()) {
    std::filesystem::create_directories(m_folder / "systemd");
    WriteProgram("systemd-run");
    WriteProgram("systemctl");
    StartBus();
    SetVariable("PATH", m_folder);
    SetVariable("XDG_RUNTIME_DIR", m_folder);
    SetVariable("DBUS_SESSION_BUS_ADDRESS", "unix:path=" + (m_folder / "bus").string());
}

FakeDesktop::~FakeDesktop() {
    g_dbus_connection_close_sync(m_connection, nullptr, nullptr);
    g_object_unref(m_connection);
    kill(i_busProcess, SIGTERM);
    waitpid(i_busProcess, nullptr, 0);
    for (const auto& [name, value] : l_previousVariables) {
        if (value.empty()) {
            unsetenv(name.c_str());
        } else {
            setenv(name.c_str(), value.c_str(), 1);
        }
    }
}

void FakeDesktop::SetVariable(const char* name, const std::string& value) {
    const char* before = std::getenv(name);
    l_previousVariables.emplace_back(name, before ? before : "");
    setenv(name, value.c_str(), 1);
}

void FakeDesktop::WriteProgram(const std::string& name) {
    const std::filesystem::path path = m_folder / name;
    std::ofstream(path) << "#!/bin/sh\necho \"" << name << " $*\" >> " << m_folder.string() << "/commands\n";
    std::filesystem::permissions(path, std::filesystem::perms::owner_all);
}

void FakeDesktop::StartBus() {
    const std::string address = "unix:path=" + (m_folder / "bus").string();
    std::ofstream(m_folder / "bus.conf") << fmt::format(fmt::runtime(BUS_CONFIGURATION), address);
    std::string program = "dbus-daemon", file = "--config-file=" + (m_folder / "bus.conf").string(), stay = "--nofork";
    char* words[] = {program.data(), file.data(), stay.data(), nullptr};
    if (posix_spawnp(&i_busProcess, words[0], nullptr, nullptr, words, environ) != 0) {
        throw std::runtime_error("dbus-daemon doesn't start: is it installed?");
    }
    constexpr auto FLAGS = static_cast<GDBusConnectionFlags>(G_DBUS_CONNECTION_FLAGS_AUTHENTICATION_CLIENT |
                                                             G_DBUS_CONNECTION_FLAGS_MESSAGE_BUS_CONNECTION);
    WaitUntil([&] {
        m_connection = g_dbus_connection_new_for_address_sync(address.c_str(), FLAGS, nullptr, nullptr, nullptr);
        return m_connection != nullptr;
    });
    if (!m_connection) throw std::runtime_error("can't connect to the message bus");
    AnswerCalls();
}

// Calls are answered on the connection's own thread as they arrive.
void FakeDesktop::AnswerCalls() {
    const auto answer = [](GDBusConnection* connection, GDBusMessage* call, gboolean isIncoming, gpointer server) {
        if (!isIncoming || g_dbus_message_get_message_type(call) != G_DBUS_MESSAGE_TYPE_METHOD_CALL) return call;
        GDBusMessage* reply = g_dbus_message_new_method_reply(call);
        GVariant* result = (*static_cast<std::shared_ptr<NotificationServer>*>(server))
                               ->HandleCall(g_dbus_message_get_member(call), g_dbus_message_get_body(call));
        if (result) g_dbus_message_set_body(reply, result);
        g_dbus_connection_send_message(connection, reply, G_DBUS_SEND_MESSAGE_FLAGS_NONE, nullptr, nullptr);
        g_object_unref(reply);
        g_object_unref(call);
        return static_cast<GDBusMessage*>(nullptr);
    };
    g_dbus_connection_add_filter(
        m_connection, answer, new std::shared_ptr<NotificationServer>(m_server),
        [](gpointer server) { delete static_cast<std::shared_ptr<NotificationServer>*>(server); });
    constexpr guint32 NO_FLAGS = 0;
    for (const char* name : SERVICE_NAMES) {
        g_autoptr(GVariant) reply = g_dbus_connection_call_sync(
            m_connection, "org.freedesktop.DBus", "/org/freedesktop/DBus", "org.freedesktop.DBus", "RequestName",
            g_variant_new("(su)", name, NO_FLAGS), nullptr, G_DBUS_CALL_FLAGS_NONE, -1, nullptr, nullptr);
        if (!reply) throw std::runtime_error("the message bus refused the service's name");
    }
}

std::vector<std::string> FakeDesktop::Messages() {
    std::lock_guard lock(m_server->m_lock);
    return m_server->l_messages;
}

std::vector<std::string> FakeDesktop::Commands(size_t count) {
    std::vector<std::string> commands;
    WaitUntil([&] {
        commands.clear();
        std::ifstream file(m_folder / "commands");
        for (std::string line; std::getline(file, line);) commands.push_back(line);
        return commands.size() >= count;
    });
    return commands;
}

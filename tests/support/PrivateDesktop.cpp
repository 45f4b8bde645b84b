#include "tests/support/PrivateDesktop.h"

#include <dbus/dbus.h>
#include <fmt/format.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <fstream>
#include <stdexcept>

namespace {

constexpr const char* NAME = "org.freedesktop.Notifications";

// Without services of the machine: nobody else may answer.
constexpr const char* CONFIGURATION = R"(<busconfig><type>session</type><listen>{}</listen><policy context="default">
<allow send_destination="*"/><allow receive_sender="*"/><allow own="*"/></policy></busconfig>)";

void WaitUntil(const std::function<bool()>& test) {
    for (int i = 0; i < 5000 && !test(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

}  // namespace

PrivateDesktop::PrivateDesktop() {
    std::filesystem::create_directories(m_folder / "systemd");
    WriteProgram("systemd-run");
    WriteProgram("systemctl");
    StartBus();
    SetVariable("PATH", m_folder);
    SetVariable("XDG_RUNTIME_DIR", m_folder);
    SetVariable("DBUS_SESSION_BUS_ADDRESS", "unix:path=" + (m_folder / "bus").string());
    m_server = std::thread([this] { Serve(); });
}

PrivateDesktop::~PrivateDesktop() {
    b_isEnding = true;
    m_server.join();
    dbus_connection_close(m_connection);
    dbus_connection_unref(m_connection);
    kill(i_bus, SIGTERM);
    waitpid(i_bus, nullptr, 0);
    for (const auto& [name, value] : l_variables) {
        if (value.empty()) {
            unsetenv(name.c_str());
        } else {
            setenv(name.c_str(), value.c_str(), 1);
        }
    }
}

void PrivateDesktop::SetVariable(const char* name, const std::string& value) {
    const char* before = std::getenv(name);
    l_variables.emplace_back(name, before ? before : "");
    setenv(name, value.c_str(), 1);
}

void PrivateDesktop::WriteProgram(const std::string& name) {
    const std::filesystem::path path = m_folder / name;
    std::ofstream(path) << "#!/bin/sh\necho \"" << name << " $*\" >> " << m_folder.string() << "/orders\n";
    std::filesystem::permissions(path, std::filesystem::perms::owner_all);
}

void PrivateDesktop::StartBus() {
    const std::string address = "unix:path=" + (m_folder / "bus").string();
    std::ofstream(m_folder / "bus.conf") << fmt::format(fmt::runtime(CONFIGURATION), address);
    std::string program = "dbus-daemon", file = "--config-file=" + (m_folder / "bus.conf").string(), stay = "--nofork";
    char* words[] = {program.data(), file.data(), stay.data(), nullptr};
    if (posix_spawnp(&i_bus, words[0], nullptr, nullptr, words, environ) != 0) {
        throw std::runtime_error("no dbus-daemon");
    }
    WaitUntil([&] { return (m_connection = dbus_connection_open_private(address.c_str(), nullptr)) != nullptr; });
    if (!m_connection) throw std::runtime_error("the bus doesn't answer");
    dbus_connection_set_exit_on_disconnect(m_connection, FALSE);
    dbus_bus_register(m_connection, nullptr);
    dbus_bus_request_name(m_connection, NAME, 0, nullptr);
}

void PrivateDesktop::Serve() {
    while (!b_isEnding) {
        dbus_connection_read_write(m_connection, 5);
        while (DBusMessage* call = dbus_connection_pop_message(m_connection)) {
            if (dbus_message_get_type(call) == DBUS_MESSAGE_TYPE_METHOD_CALL) Answer(call);
            dbus_message_unref(call);
        }
    }
}

void PrivateDesktop::Answer(DBusMessage* call) {
    const char *program = "", *picture = "", *title = "", *text = "";
    dbus_uint32_t number = 0;
    std::lock_guard lock(m_lock);
    DBusMessage* answer = dbus_message_new_method_return(call);
    if (dbus_message_is_method_call(call, NAME, "Notify")) {
        dbus_message_get_args(call, nullptr, DBUS_TYPE_STRING, &program, DBUS_TYPE_UINT32, &number, DBUS_TYPE_STRING,
                              &picture, DBUS_TYPE_STRING, &title, DBUS_TYPE_STRING, &text, DBUS_TYPE_INVALID);
        l_messages.push_back(fmt::format("show {}|{}", title, text));
        ++i_shown;
        dbus_message_append_args(answer, DBUS_TYPE_UINT32, &i_shown, DBUS_TYPE_INVALID);
    } else {
        dbus_message_get_args(call, nullptr, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
        l_messages.push_back(fmt::format("close {}", number));
    }
    dbus_connection_send(m_connection, answer, nullptr);
    dbus_message_unref(answer);
}

std::vector<std::string> PrivateDesktop::Messages() {
    std::lock_guard lock(m_lock);
    return l_messages;
}

std::vector<std::string> PrivateDesktop::Orders(size_t count) {
    std::vector<std::string> orders;
    WaitUntil([&] {
        orders.clear();
        std::ifstream file(m_folder / "orders");
        for (std::string line; std::getline(file, line);) orders.push_back(line);
        return orders.size() >= count;
    });
    return orders;
}

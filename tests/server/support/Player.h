#pragma once

#include "engine/net/RoomClient.h"
#include "tests/support/AnyPurpose.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <functional>
#include <string>
#include <thread>
#include <vector>

// A client that records its callbacks, one word or phrase each.
struct Player {
    std::vector<std::string> l_log;
    std::function<void(const std::string&)> a_told;
    RoomClient m_client;

    static std::string Write(const RoomProperties& properties) {
        std::string text;
        for (const auto& [key, value] : properties) {
            text += text.empty() ? "" : ",";
            text += key + "=";
            if (const bool* flag = std::get_if<bool>(&value)) text += *flag ? "yes" : "no";
            if (const double* number = std::get_if<double>(&value)) text += fmt::format("{}", *number);
            if (const std::string* word = std::get_if<std::string>(&value)) text += *word;
        }
        return text;
    }

    Player()
        : m_client({
              .a_ready = [this] { Note("ready"); },
              .a_disconnected = [this] { Note("disconnected"); },
              .a_joined = [this] { Note("joined"); },
              .a_createFailed = [this](auto, const auto& why) { Note("create: " + why); },
              .a_joinFailed = [this](auto, const auto& why) { Note("join: " + why); },
              .a_randomJoinFailed = [this](auto, const auto& why) { Note("random: " + why); },
              .a_left = [this] { Note("left"); },
              .a_masterChanged = [this] { Note(fmt::format("master {}", m_client.Master())); },
              .a_playerEntered = [this](const RoomPlayer& player) { Note(fmt::format("+{}", player.i_playerNumber)); },
              .a_playerLeft = [this](const RoomPlayer& player) { Note(fmt::format("-{}", player.i_playerNumber)); },
              .a_propertiesChanged = [this](const RoomProperties& changed) { Note("set " + Write(changed)); },
              .a_event = [this](uint8_t code, uint8_t kind, std::string_view bytes,
                                int sender) { Note(fmt::format("{}/{} {} from {}", code, kind, bytes, sender)); },
          }) {}

    // The record of a player in a room, as games write it.
    static std::string Record(const std::string& user, const std::string& name = "Ann", const char* character = "c1") {
        return fmt::format(R"({{"s_uID":"{}","s_name":"{}","s_cID":"{}"}})", user, name, character);
    }

    void Note(const std::string& what) {
        l_log.push_back(what);
        if (a_told) a_told(what);
    }
    bool HasHeard(const std::string& what) const { return !l_log.empty() && l_log.back().starts_with(what); }
    std::string TakeLog() {  // since the last call
        std::string text;
        for (const std::string& one : std::exchange(l_log, {})) text += (text.empty() ? "" : " | ") + one;
        return text;
    }

    void Connect(const std::string& address, const std::string& version = "1") {
        m_client.Connect(ANY_PURPOSE, version, [address](const auto& done) { done(address); });
    }
};

// Polls until the condition holds. Returns false after the timeout, which only ends a test that has failed: a busy
// machine must not reach it.
inline bool WaitUntil(const std::function<bool()>& isSo, double seconds = 60) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!isSo()) {
        if (std::chrono::steady_clock::now() > end) return false;
        RoomClient::RunCallbacks();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}
// Waits until every player is in the room and sees all the others.
inline bool WaitForAll(const std::vector<Player>& players) {
    return WaitUntil([&] {
        return std::ranges::all_of(players, [&](const Player& player) {
            return player.m_client.IsInRoom() && player.m_client.Players().size() == players.size();
        });
    });
}
inline void PollFor(double seconds) {
    WaitUntil([] { return false; }, seconds);
}

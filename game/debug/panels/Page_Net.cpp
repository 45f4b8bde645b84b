#include "game/debug/panels/Page_Net.h"

#include "engine/base/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Settings.h"
#include "game/debug/panels/DebugPages.h"
#include "game/match/GC_Multiplayer.h"
#include "game/match/rooms/MatchLog.h"
#include "game/match/rooms/NetConnection.h"
#include "game/match/rooms/NetConnectionTester.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/records/Chars.h"
#include "game/rules/Messages.h"
#include "game/rules/tuning/DebugOptions.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/session/GameController.h"

#include <imgui.h>
#include <imgui_stdlib.h>

#include <charconv>

namespace {

constexpr size_t MAX_LINES = 10;
constexpr int MAX_LINE_LETTERS = 240;          // characters shown per line; a room sends its whole state in one message
constexpr const char* CHAT_COLOUR = "ffffff";  // black would be invisible here

const GC::GC_Multiplayer* Match() {
    GameController* session = GameController::Instance;
    return session ? session->gc_multiplayer.get() : nullptr;
}

const char* BoolText(bool value) { return value ? "True" : "False"; }

// The character and skin that the player would use in a match.
std::pair<std::string, std::string> CharacterAndSkin() {
    const UIController_MP* screens = UIController_MP::Instance;
    if (!screens || screens->s_lastSelectedChar.empty()) return {Chars::hathren, "s1_1"};
    return {screens->s_lastSelectedChar, screens->s_lastSelectedCharSkin};
}

const bool b_isNetPageListed = [] {
    DebugPages::AddPanel("Matches", "Match session", &Page_Net::Draw);
    MatchLog::OnRemark.Add([](const std::string& text) { Page_Net::Log(text); });
    MatchLog::OnChat.Add([](const std::string& line) { Page_Net::Log(line, CHAT_COLOUR); });
    return true;
}();

}  // namespace

void Page_Net::Log(const std::string& text, const std::string& colour) {
    if (!DebugOptions::b_mpLog) return;
    unsigned rgb = 0xAAAAAA;
    std::from_chars(colour.data(), colour.data() + colour.size(), rgb, 16);
    ::Log::Info("{}", text);
    if (!l_log.empty() && l_log.back().s_text == text) {  // count repeated lines, otherwise moves would fill the log
        ++l_log.back().i_occurrences;
        return;
    }
    if (l_log.size() >= MAX_LINES) l_log.pop_front();
    l_log.push_back({text, Colour::Hex(rgb)});
}

void Page_Net::Clear() { l_log.clear(); }

std::string Page_Net::s_info() {
    const NetConnection* room = NetConnection::Instance;
    const GC::GC_Multiplayer* match = Match();
    if (!room || !match) return "There is no match in this scene.";
    std::string text = fmt::format("{}: {}\nHosting: {}\n\n", room->b_isHost() ? "Host" : "Client",
                                   room->b_joinedRoom() ? "Playing" : "Standby", BoolText(room->b_isHost()));
    const std::string address = Settings::Text("server.address");
    if (room->IsConnected()) text += "Region: " + (address.empty() ? "this machine" : address);
    text += room->Players().empty() ? "\nConnections: N/A" : "\nConnections:";
    for (const RoomPlayer& player : room->Players()) {
        if (!player.s_user.empty())
            text += "\n" + player.s_user + (player.s_user == room->s_selfUserID() ? " (you)" : "");
    }
    text += match->l_players.empty() ? "\n\nPlayers: N/A" : "\n\nPlayers: ";
    for (const auto& player : match->l_players) {
        const std::string seat = match->IsSelf(player->s_uID) ? fmt::format(" (you), {}", player->i_index) : "";
        text += fmt::format("\n{}: {}{}, {}", player->s_uID, player->s_name, seat, player->s_cID);
    }
    return text;
}

// --- the panel

void Page_Net::Draw() {
    NetConnection* connection = NetConnection::Instance;
    if (!connection || !NetConnectionTester::Instance) return ImGui::TextUnformatted(s_info().c_str());
    DrawRooms(*connection);
    DrawChat(*connection);
    DrawPlayers();
    if (!ImGui::BeginTabBar("pages")) return;
    if (ImGui::BeginTabItem("Log")) {
        DrawLog();
        ImGui::EndTabItem();
    }
    if (ImGui::BeginTabItem("Info")) {
        ImGui::TextUnformatted(s_info().c_str());
        ImGui::EndTabItem();
    }
    ImGui::EndTabBar();
}

void Page_Net::DrawRooms(NetConnection& connection) {
    static std::string code;
    NetConnectionTester& session = *NetConnectionTester::Instance;
    const auto [character, skin] = CharacterAndSkin();
    if (ImGui::Button("public")) session.Net_Public(character, skin, {});
    ImGui::SameLine();
    if (ImGui::Button("list")) Net_List();
    ImGui::SameLine();
    if (ImGui::Button("host private")) session.Net_PrivateHost(character, skin, {});
    ImGui::SetNextItemWidth(120);
    ImGui::InputTextWithHint("##code", "code", &code);
    ImGui::SameLine();
    if (ImGui::Button("join private")) session.Net_PrivateJoin(code, character, skin, {}, {});
    ImGui::SameLine();
    if (ImGui::Button("rejoin")) session.Net_DisconnectAndRejoin(NetConnection::s_cachedRoomID, {}, {}, {});

    if (ImGui::Button("fill seats")) session.Net_PsuedoStart();
    ImGui::SameLine();
    if (ImGui::Button("start")) session.Net_Start();
    ImGui::SameLine();
    if (ImGui::Button("disconnect")) session.Net_Disconnect();

    if (ImGui::Button("leave")) session.OnPause(true);
    ImGui::SameLine();
    if (ImGui::Button("reconnect")) session.OnPause(false);
    ImGui::SameLine();
    if (ImGui::Button("lose connection")) connection.EmulateLostConnection();
}

void Page_Net::DrawChat(NetConnection& connection) {
    static std::string name = PlayerData::Instance().s_name, chat;
    ImGui::SetNextItemWidth(200);
    ImGui::InputTextWithHint("##name", "name", &name);
    ImGui::SameLine();
    if (ImGui::Button("set name") && Match()) GameController::Instance->gc_multiplayer->SendName(name);
    ImGui::SetNextItemWidth(300);
    ImGui::InputTextWithHint("##chat", "say", &chat);
    ImGui::SameLine();
    if (ImGui::Button("send") && connection.b_joinedRoom()) Net_Chat(chat);
}

void Page_Net::DrawPlayers() {
    const GC::GC_Multiplayer* match = Match();
    for (size_t i = 0; match && i < match->l_players.size(); ++i) {
        const PlayerState& player = *match->l_players[i];
        const Colour seat = GameUtils::PlayerIndexToColor(player.i_index);
        if (i > 0) ImGui::SameLine();
        ImGui::TextColored({seat.r, seat.g, seat.b, 1}, "%s", player.s_name.c_str());
    }
    const PlayerState* self = match ? match->selfPlayer() : nullptr;
    const auto known = std::ranges::find(Chars::ids, self ? self->s_cID : "");
    const bool isKnown = known != Chars::ids.end();
    ImGui::Text("%s, %s", self ? self->s_name.c_str() : "(Offline)",
                isKnown ? Chars::names[size_t(known - Chars::ids.begin())] : "(Offline)");
}

void Page_Net::DrawLog() {
    ImGui::Checkbox("keep", &DebugOptions::b_mpLog);
    ImGui::SameLine();
    if (ImGui::Button("clear")) Clear();
    for (auto line = l_log.rbegin(); line != l_log.rend(); ++line) {
        const Colour& colour = line->m_colour;
        ImGui::PushStyleColor(ImGuiCol_Text, {colour.r, colour.g, colour.b, 1});
        const std::string times = line->i_occurrences > 1 ? fmt::format(" ({} times)", line->i_occurrences) : "";
        ImGui::TextWrapped("%.*s%s", MAX_LINE_LETTERS, line->s_text.c_str(), times.c_str());
        ImGui::PopStyleColor();
    }
}

// --- requests to the room

void Page_Net::Net_List() {
    NetConnection& room = *NetConnection::Instance;
    if (!room.IsConnected()) {
        return room.ConnectToMaster([](bool isIn) {
            if (isIn) Net_List();
        });
    }
    if (!room.IsReady()) return;
    room.CountRooms(
        [](int rooms, int players) { Log(fmt::format("No. of live rooms: {} \nNo. of players: {}", rooms, players)); });
}

void Page_Net::Net_Chat(const std::string& text) {
    NetMessage_MSG message;
    message.chat = PlayerData::Instance().s_name + ": " + text;
    Log(message.chat, CHAT_COLOUR);
    NetConnection::Instance->Send(Json::Write(message), [](bool isSent) {
        if (!isSent) Log("Tester: Failed to send chat message");
    });
}

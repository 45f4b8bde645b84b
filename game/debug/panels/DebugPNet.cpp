/*
 * Draws a small connection window for as long as the component is enabled, by subscribing Draw to
 * the debug panels and removing it again in OnDisable.
 */
#include "game/debug/panels/DebugPNet.h"

#include "engine/platform/DebugGui.h"
#include "game/match/rooms/NetConnection.h"

#include <imgui.h>

REGISTER_COMPONENT(DebugPNet);

void DebugPNet::OnEnable() { DebugGui::OnPanels.Add(this, &DebugPNet::Draw); }
void DebugPNet::OnDisable() { DebugGui::OnPanels.Remove(this); }

void DebugPNet::Draw() {
    const NetConnection* connection = NetConnection::Instance;
    const bool isInRoom = connection && connection->b_joinedRoom();
    if (ImGui::Begin("Connection", nullptr, ImGuiWindowFlags_AlwaysAutoResize)) {
        // Prints the opposite of isInRoom: a joined room gives "False", a missing connection
        // "True".
        ImGui::Text("room is null?:%s", isInRoom ? "False" : "True");
        ImGui::Text("Net state:%s", connection ? connection->StateName() : "none");
    }
    ImGui::End();
}

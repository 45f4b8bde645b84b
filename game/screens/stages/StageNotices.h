#pragma once

#include "engine/widgets/Label.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// Tickets for a new country: the first one was won, or there are enough of them.
class KeshTicketComponent : public GenericMenuViewComponent {
public:
    static inline Ref<KeshTicketComponent> Instance;

    // Opens it. ticketCount is what a country costs.
    void Init(bool isFirstShow, bool isTicketFinished, int ticketCount);

    void OnBack() override;
    void OnEnter() override;
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    static void Close(const char* report);
    void ShowForm(bool isBuying);

    Ref<GenericMenuViewBtn> btn_ticket_close, btn_ticket_confirm, btn_ticket_buy;
    Ref<Label> lbl_show_ticket, lbl_buy_ticket;
};

// Takes back the player's yes to what the game sends by itself. Only its button does; a touch anywhere else closes.
class KeshStopCollectingComponent : public GenericMenuViewComponent {
public:
    void OnCreate() override;
    void OnBeginShow() override;
    void OnEnter() override;
    bool WaitsForChoice() const override { return false; }
    void Bind(Binder& binder) override;

private:
    Ref<GenericMenuViewBtn> btn_confirm, btn_cancel, btn_around;
};

// Once, before the first stage that brings a building to the world map.
class Kesh_UnlockTip : public GenericMenuViewComponent {
public:
    void OnCreate() override;
    void OnEnter() override { OnBack(); }
    bool WaitsForChoice() const override { return false; }
    void Bind(Binder& binder) override;

private:
    Ref<GenericMenuViewBtn> btn_ok;
};

// No tool is left: the shop has some. Outside stages too.
class NotItemLeftPanel : public GenericMenuViewComponent {
public:
    void OnBeginShow() override;
    void OnBack() override;  // no report
    void OnEnter() override { m_keys.PressMain(); }
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    static void Buy();

    Ref<GenericMenuViewBtn> btn_close, btn_buy;
    Ref<LocalizedLabel> lbl_tool;  // what the missing tool does
};

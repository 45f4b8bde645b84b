#pragma once

#include "engine/widgets/Label.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

// Notice that the player has won the first ticket for a new theme, or has enough tickets to buy one.
class KeshTicketComponent : public GenericMenuViewComponent {
public:
    static inline Ref<KeshTicketComponent> Instance;

    // ticketCount: the price of a theme in tickets.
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

// Shown once, before the first stage that unlocks a building of the world map.
class Kesh_UnlockTip : public GenericMenuViewComponent {
public:
    void OnCreate() override;
    void OnEnter() override { OnBack(); }
    bool WaitsForChoice() const override { return false; }
    void Bind(Binder& binder) override;

private:
    Ref<GenericMenuViewBtn> btn_ok;
};

// The player has no tools left and can buy some in the shop. Also used outside stages.
class NotItemLeftPanel : public GenericMenuViewComponent {
public:
    void OnBeginShow() override;
    void OnBack() override;  // without analytics
    void OnEnter() override { m_keys.PressMain(); }
    bool WaitsForChoice() const override { return false; }
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    static void OpenShop();

    Ref<GenericMenuViewBtn> btn_close, btn_buy;
    Ref<LocalizedLabel> lbl_tool;  // what the missing tool does
};

#pragma once

#include "engine/net/Http.h"
#include "engine/scene/Component.h"
#include "game/model/services/EventRecorder.h"

#include <future>

// Sends the events that the player has consented to from the log to the address in the setting "reports.address".
// Without an address or consent, nothing is sent.
//
// POST ADDRESS/reports: {"version":"4.1.0","lines":[...]}. After failures, retries at increasing intervals. The server
// can detect duplicates by the run and number of an event.
class ReportSender : public Component {
public:
    bool IsBusy() const { return b_isSending || m_pendingBatch.valid(); }

    void OnCreate() override;
    void OnFrame() override;

private:
    void HandleConsent(bool isAgreed);
    void SendBeforePause();
    bool HasUnsentEvents() const;
    void Send(const EventRecorder::Batch& batch);
    void HandleResponse(const HttpCall& call, int last);
    void TryLater();

    std::string s_address;
    double d_nextAttempt = 0;  // time of the next attempt, in real time
    double d_retryDelay = 0;   // delay after a failure; 0: the last attempt succeeded
    bool b_isSending = false;
    std::future<EventRecorder::Batch> m_pendingBatch;  // running on a worker thread
};

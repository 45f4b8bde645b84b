#pragma once

#include "engine/net/Http.h"
#include "engine/scene/Component.h"
#include "game/model/services/EventRecorder.h"

#include <future>

// Sends what the player has agreed to, line by line from the log, to the address in the settings
// ("reports.address"). Without an address or without his yes nothing ever leaves this machine.
//
// POST ADDRESS/reports: {"version":"4.1.0","lines":[...]}. A server that doesn't answer is asked less and less
// often; run and number of a line tell it what it has already.
class ReportSender : public Component {
public:
    bool IsBusy() const { return b_isSending || m_reading.valid(); }

    void OnCreate() override;
    void OnFrame() override;

private:
    void HandleAnswer(bool isAgreed);
    void SendBeforePause();
    bool HasSomething() const;
    void Send(const EventRecorder::Batch& batch);
    void TakeAnswer(const HttpCall& call, int last);
    void TryLater();

    std::string s_address;
    double d_next = 0;  // real time
    double d_wait = 0;  // after a failure; 0: the last one went well
    bool b_isSending = false;
    std::future<EventRecorder::Batch> m_reading;  // beside the frame
};

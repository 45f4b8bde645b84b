#include "game/model/services/ReportSender.h"

#include "engine/base/Build.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Settings.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Frame.h"
#include "game/model/services/Purposes.h"
#include "game/model/services/QorvinGDPRUtils.h"

REGISTER_COMPONENT(ReportSender);

namespace {

constexpr double FIRST_DELAY = 10, BATCH_INTERVAL = 30, MAX_RETRY_DELAY = 3600, SEND_TIMEOUT = 10;  // seconds
constexpr size_t MAX_LINES = 200, MAX_BYTES = (64 << 10) - 100, MAX_RECEIPT_BYTES = 1 << 10;

bool MaySend() { return Purposes::REPORTS.a_isAllowed(); }

}  // namespace

void ReportSender::OnCreate() {
    s_address = Settings::Text("reports.address");
    d_nextAttempt = Clock::RealTime() + FIRST_DELAY;
    QorvinGDPRUtils::onGDPRAgreeEvent.Add(this, &ReportSender::HandleConsent);
    Frame::OnPaused.Add(this, &ReportSender::SendBeforePause);
}

// After a refusal, the waiting events are never sent.
void ReportSender::HandleConsent(bool isAgreed) {
    if (isAgreed) return;
    EventRecorder::Acknowledge(EventRecorder::LastNumber());
}

bool ReportSender::HasUnsentEvents() const {
    return !s_address.empty() && !b_isSending && MaySend() &&
           EventRecorder::LastAcknowledged() < EventRecorder::LastNumber();
}

void ReportSender::OnFrame() {
    if (m_pendingBatch.valid()) {
        if (m_pendingBatch.wait_for(std::chrono::seconds(0)) == std::future_status::ready) Send(m_pendingBatch.get());
        return;
    }
    if (Clock::RealTime() < d_nextAttempt || !HasUnsentEvents()) return;
    m_pendingBatch = std::async(std::launch::async, EventRecorder::ReadAfter, EventRecorder::LastAcknowledged(),
                                MAX_LINES, MAX_BYTES);
}

// The answer is handled when the game is resumed. Not used when the game exits, because the answer would be lost.
void ReportSender::SendBeforePause() {
    EventRecorder::Flush();
    if (Platform::IsEnding() || m_pendingBatch.valid() || d_retryDelay > 0 || !HasUnsentEvents()) return;
    Send(EventRecorder::ReadAfter(EventRecorder::LastAcknowledged(), MAX_LINES, MAX_BYTES));
}

void ReportSender::Send(const EventRecorder::Batch& batch) {
    d_nextAttempt = Clock::RealTime() + BATCH_INTERVAL;
    if (!MaySend() || batch.i_lastEvent <= EventRecorder::LastAcknowledged())
        return;  // the player has withdrawn consent
    if (batch.s_lines.empty()) return EventRecorder::Acknowledge(batch.i_lastEvent);

    b_isSending = true;
    Http::Send(HttpRequest::Post(Purposes::REPORTS, s_address + "/reports")
                   .Json(fmt::format(R"({{"version":"{}","lines":[{}]}})", Build::Version(), batch.s_lines))
                   .Timeout(SEND_TIMEOUT)
                   .MaxBytes(MAX_RECEIPT_BYTES)
                   .Quietly(),
               this, [this, last = batch.i_lastEvent](const HttpCall& call) { HandleResponse(call, last); });
}

void ReportSender::HandleResponse(const HttpCall& call, int last) {
    b_isSending = false;
    if (call.WasDisallowed()) return;
    const int status = call.Status();
    const bool isAccepted = status >= 200 && status < 300;
    const bool isRefused = status >= 400 && status < 500 && status != 408 && status != 429;
    if (!isAccepted && !isRefused) return TryLater();

    if (isRefused)
        Log::Warning("reports: rejected with status {}; events up to number {} won't be sent again", status, last);
    if (isAccepted && d_retryDelay > 0) Log::Info("reports: the server is available again");
    d_retryDelay = 0;
    d_nextAttempt = Clock::RealTime() + BATCH_INTERVAL;
    EventRecorder::Acknowledge(last);
}

void ReportSender::TryLater() {
    if (d_retryDelay == 0) Log::Warning("reports: the server isn't available; will try again");
    d_retryDelay = d_retryDelay == 0 ? BATCH_INTERVAL : std::min(2 * d_retryDelay, MAX_RETRY_DELAY);
    d_nextAttempt = Clock::RealTime() + d_retryDelay;
}

#pragma once

#include <openssl/types.h>

#include <atomic>
#include <string>

// The signature takes most of the time of a TLS handshake. This class pauses the handshake before it, so that another
// thread can continue:
//
//   async_handshake(...);           // ends with an error if the handshake is paused
//   while (handshake.IsPaused()) {
//       bytes = handshake.Sign();   // in any thread
//       async_write(bytes), async_handshake(...);
//   }
//
// Clients that resume an earlier session need no signature, and never pause.
class Handshake {
public:
    static void Prepare(SSL_CTX* context);  // each connection of this context needs a Handshake

    Handshake(SSL* connection, bool pauses);
    Handshake(const Handshake&) = delete;
    Handshake& operator=(const Handshake&) = delete;

    bool IsPaused() const;
    std::string Sign();                      // returns the answer for the client
    void Cancel() { b_isCancelled = true; }  // from any thread; Sign then does nothing

private:
    static int BeforeSignature(SSL* connection, void*);

    SSL* const m_connection;
    bool b_pauses;
    std::atomic<bool> b_isCancelled = false;
};

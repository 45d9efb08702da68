#pragma once

#include <sys/types.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/files/temporary_folder.h"

struct evp_pkey_st;
struct x509_st;

// A certificate with its key, generated for the test.
class TestCertificate {
public:
    struct Traits {
        bool signsOthers = false;
        int firstDay = -10, lastDay = 10;  // In days from today.
    };

    // A certificate without an issuer is self-signed.
    TestCertificate(const std::string& name, const TestCertificate* issuer, Traits traits);

    std::string Thumbprint() const;
    std::string Pem() const;
    std::string KeyPem() const;

private:
    std::shared_ptr<evp_pkey_st> _key;
    std::shared_ptr<x509_st> _certificate;
};

// Runs `openssl s_server` on a free port of loopback. It answers every GET with a 200.
class TlsPeer {
public:
    explicit TlsPeer(const std::vector<TestCertificate>& chain);  // Begins with the server's own certificate.
    ~TlsPeer();

    int Port() const { return _port; }

private:
    TemporaryFolder _folder;
    pid_t _process = 0;
    int _output = -1;
    int _port = 0;
};

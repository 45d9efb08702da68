#include "online/platform/http/certificate_chain.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <openssl/x509.h>
#include <openssl/x509_vfy.h>

namespace {

struct ChainError {
    int depth, code;
};

// The errors that NoteChainError has found. OpenSSL calls it on the thread that runs ExamineChain.
thread_local std::vector<ChainError> chainErrors;

int NoteChainError(int passed, X509_STORE_CTX* handshake) {
    if (!passed)
        chainErrors.push_back({X509_STORE_CTX_get_error_depth(handshake), X509_STORE_CTX_get_error(handshake)});
    return 1;
}

bool SaysIssuerIsUnknown(int code) {
    return code == X509_V_ERR_SELF_SIGNED_CERT_IN_CHAIN || code == X509_V_ERR_DEPTH_ZERO_SELF_SIGNED_CERT ||
           code == X509_V_ERR_UNABLE_TO_GET_ISSUER_CERT_LOCALLY || code == X509_V_ERR_UNABLE_TO_GET_ISSUER_CERT ||
           code == X509_V_ERR_UNABLE_TO_VERIFY_LEAF_SIGNATURE;
}

// Checks the dates itself, because OpenSSL may skip the chain's last certificate.
ChainElement DescribeCertificate(const X509* certificate) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    X509_digest(certificate, EVP_sha1(), digest, &size);
    char subject[256] = "";
    X509_NAME_oneline(X509_get_subject_name(certificate), subject, sizeof subject);
    return {.thumbprint = fmt::format("{:02X}", fmt::join(digest, digest + size, "")),
            .subject = subject,
            .expired = X509_cmp_current_time(X509_get0_notAfter(certificate)) <= 0,
            .faulty = X509_cmp_current_time(X509_get0_notBefore(certificate)) >= 0};
}

}  // namespace

std::vector<ChainElement> ExamineChain(X509_STORE_CTX* handshake) {
    chainErrors.clear();
    X509_STORE_CTX_set_verify_cb(handshake, NoteChainError);
    if (X509_verify_cert(handshake) <= 0) return {};

    std::vector<ChainElement> chain;
    const STACK_OF(X509)* certificates = X509_STORE_CTX_get0_chain(handshake);
    for (int i = 0; i < sk_X509_num(certificates); ++i) {
        chain.push_back(DescribeCertificate(sk_X509_value(certificates, i)));
    }
    for (const auto& [depth, code] : chainErrors) {
        if (size_t(depth) >= chain.size()) return {};
        if (code == X509_V_ERR_CERT_HAS_EXPIRED) {
            chain[depth].expired = true;
        } else if (SaysIssuerIsUnknown(code)) {
            chain[depth].unknownToSystem = true;
        } else {
            chain[depth].faulty = true;
        }
    }
    return chain;
}

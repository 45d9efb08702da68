/*
 * Checks which certificate chains HttpStack accepts, with real TLS connections to a peer on
 * loopback. The fixture makes a small world of authorities: some are pinned, some are in the file
 * of public roots, and some have expired. Each check starts a TlsPeer with one chain, and Passes
 * sends it a request in the name of a given host. The pins bind only the hosts they list, and a
 * route can also do without them.
 */
#include "online/platform/http/certificate_pins.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/files/files.h"
#include "online/online_app.h"
#include "online/platform/http/http_stack.h"
#include "online/tls_peer.h"
#include "support/expected_log.h"

namespace certificate_pins_test {

// Days count from today: the expired authority was valid from ten days ago until yesterday.
constexpr TestCertificate::Traits Authority{.signsOthers = true}, ExpiredAuthority{true, -10, -1};

// A leaf has the default traits and so may not sign others, which one of the cases below relies
// on.
TestCertificate Leaf(const TestCertificate& issuer, const std::string& host = "api.maker.test") {
    return {host, &issuer, {}};
}

struct StrictCheck : testing::Test {
    StrictCheck() {
        // The stack trusts just these two as public roots. The pinned root is not among them, so a
        // chain that ends there can pass only by its pin.
        WriteFile(app.folder / "roots.pem", publicRoot.Pem() + expiredPublicRoot.Pem());
        app.Make<HttpStack>(app.Need<MainThread>(), app.folder / "roots.pem").SetPins(pins);
    }

    // Whether the peer, which is on loopback, is accepted as `host`.
    bool Passes(const TlsPeer& peer, const std::string& host, HttpRoute route = {}) {
        const HttpRequest request{.url = fmt::format("https://127.0.0.1:{}/", peer.Port())};
        // The home origin is the loopback address that is really called, while overrideHost is the
        // name that the certificate and the pins are judged by.
        route.home = *WebOrigin::Of(request.url);
        route.overrideHost = host;
        const HttpOutcome outcome = app.Await(app.Need<HttpStack>().Send(request, route));
        if (!outcome.IsOk()) {
            // Only a refusal of the certificate counts as "not accepted". Without this check, a
            // failed connection would look like a correct refusal.
            EXPECT_EQ(outcome.Error().kind, HttpFailure::Kind::Untrusted) << outcome.Error().message;
        }
        return outcome.IsOk();
    }

    // The order of the members matters: an issuer comes before what it signs, and all certificates
    // come before the pins that take their thumbprints.
    const TestCertificate root{"pinned root", nullptr, Authority}, otherRoot{"other root", nullptr, Authority};
    const TestCertificate publicRoot{"public root", nullptr, Authority};
    const TestCertificate expiredPublicRoot{"expired public root", nullptr, ExpiredAuthority};
    const TestCertificate listedExpiredRoot{"listed", nullptr, ExpiredAuthority};
    // Pinned like the first root, but missing from the last list below, so its expiry counts
    // against it.
    const TestCertificate unlistedExpiredRoot{"unlisted", nullptr, ExpiredAuthority};
    const TestCertificate crossSigned{"cross-signed", &listedExpiredRoot, Authority};
    const TestCertificate intermediate{"pinned intermediate", &otherRoot, Authority};
    // The lists are, in order: the hosts that are bound, the pinned roots, the pinned
    // intermediates, and the roots that are accepted though expired. The cross-signed authority is
    // listed as a root although an expired one has signed it.
    const std::shared_ptr<const CertificatePins> pins = std::make_shared<CertificatePins>(
        CertificatePins{{"maker.test"},
                        {root.Thumbprint(), crossSigned.Thumbprint(), unlistedExpiredRoot.Thumbprint()},
                        {intermediate.Thumbprint()},
                        {listedExpiredRoot.Thumbprint(), expiredPublicRoot.Thumbprint()}});
    OnlineApp app;
};

TEST_F(StrictCheck, JudgesChains) {
    // Has the name of the pinned root but another key, so a check that compared names would be
    // deceived.
    const TestCertificate forgedRoot("pinned root", nullptr, Authority);
    const TestCertificate forgedIntermediate("pinned intermediate", &otherRoot, Authority);
    const TestCertificate otherIntermediate("other intermediate", &otherRoot, Authority);
    // A genuine leaf of the pinned root. Below it signs another leaf, which must fail although the
    // chain ends at a pin.
    const TestCertificate customer = Leaf(root, "customer.test");
    const TestCertificate expiredLeaf("api.maker.test", &root, {.lastDay = -1});
    const TestCertificate earlyLeaf("api.maker.test", &root, {.firstDay = 1});
    const struct {
        const char* what;
        std::vector<TestCertificate> chain;
        bool passes;
        // Spelling does not free a host from its pins: capitals and a final dot still mean the
        // bound host. But notmaker.test merely ends in the same letters, is not below maker.test,
        // and so needs only a public root.
        const char* host = "api.maker.test";
    } cases[] = {
        {"good", {Leaf(root), root}, true},
        {"forged leaf sent with the pinned root", {Leaf(forgedRoot), root}, false},
        {"pinned root beside a chain of its own", {Leaf(otherRoot), otherRoot, root}, false},
        {"signed by one that may not sign", {Leaf(customer), customer, root}, false},
        {"wrong name", {Leaf(root, "www.maker.test"), root}, false},
        {"expired leaf", {expiredLeaf, root}, false},
        {"leaf not valid yet", {earlyLeaf, root}, false},
        {"listed expired root", {Leaf(crossSigned), crossSigned, listedExpiredRoot}, true},
        {"pinned root that has expired", {Leaf(unlistedExpiredRoot), unlistedExpiredRoot}, false},
        {"pinned intermediate", {Leaf(intermediate), intermediate, otherRoot}, true},
        {"forged leaf sent with it", {Leaf(forgedIntermediate), intermediate, otherRoot}, false},
        {"other intermediate", {Leaf(otherIntermediate), otherIntermediate, otherRoot}, false},
        {"root left out", {Leaf(root)}, false},
        {"public but not pinned", {Leaf(publicRoot)}, false},
        {"the same in capitals", {Leaf(publicRoot)}, false, "API.Maker.TEST"},
        {"the same from the root", {Leaf(publicRoot)}, false, "api.maker.test."},
        {"other host, public", {Leaf(publicRoot, "notmaker.test")}, true, "notmaker.test"},
        {"other host, listed expired root", {Leaf(expiredPublicRoot, "other.test")}, true, "other.test"},
        {"other host, our pin", {Leaf(root, "other.test"), root}, false, "other.test"},
    };
    // Each case has a new peer on its own port, so no verdict comes from an earlier connection.
    for (const auto& [what, chain, passes, host] : cases) EXPECT_EQ(Passes(TlsPeer(chain), host), passes) << what;
}

TEST_F(StrictCheck, TellsOfARootThatIsNotPinned) {
    const ExpectedLog told("Root Cert");
    EXPECT_FALSE(Passes(TlsPeer({Leaf(otherRoot), otherRoot}), "api.maker.test"));
    // The first line gives the thumbprint of the root that was refused, the second the verdict and
    // the length of the chain: a leaf and its root make 2.
    EXPECT_THAT(told.Lines(),
                testing::ElementsAre("Root Cert(/CN=other root): " + otherRoot.Thumbprint() + ", host: api.maker.test",
                                     "Root Cert:false, ChainElements.Count:2 host: api.maker.test"));
}

TEST_F(StrictCheck, ARouteWithoutPinsStillValidates) {
    // Null pins switch off only the pinning. The public root now suffices for the bound host,
    // while the pinned root fails because it is not in the file of public roots.
    const HttpRoute loose{.pins = nullptr};
    EXPECT_TRUE(Passes(TlsPeer({Leaf(publicRoot)}), "api.maker.test", loose));
    EXPECT_FALSE(Passes(TlsPeer({Leaf(root), root}), "api.maker.test", loose));
}

}  // namespace certificate_pins_test

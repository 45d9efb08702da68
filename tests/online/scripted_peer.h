#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <string>
#include <thread>
#include <vector>

#include "online/platform/http/http_headers.h"

struct PeerRequest {
    std::string method, target;  // The target includes its query.
    HttpHeaders headers;
    std::string body;
    int connection = 0;  // Numbered from 0, in the order of opening.
};

// The peer sends `bytes`, and `then` tells what happens to the connection.
struct PeerAnswer {
    enum class Then { Listens, Closes, Hangs, Drips };

    std::string bytes;
    Then then = Then::Listens;

    static PeerAnswer Status(int status, const std::string& body = "", const HttpHeaders& headers = {});
    static PeerAnswer Ok(const std::string& body = "") { return Status(200, body); }
    static PeerAnswer Redirect(int status, const std::string& to) { return Status(status, "", {{"Location", to}}); }

    static PeerAnswer Hanging() { return {"", Then::Hangs}; }
    static PeerAnswer Closing() { return {"", Then::Closes}; }
    static PeerAnswer Dripping();  // A very long body, a byte at a time.
    static PeerAnswer CutOff();    // Half of a body.
    static PeerAnswer Rubbish();
    static PeerAnswer GzipBomb();  // A few hundred bytes that unpack to 32 MB.
};

// A server on a free port of loopback. The test decides its answers, valid or not.
class ScriptedPeer {
public:
    using Script = std::function<PeerAnswer(const PeerRequest&)>;  // Runs on the connection's thread, and may block.

    ScriptedPeer();
    ~ScriptedPeer();

    // Sets the answer for a path, whatever the query. "" stands for all other paths, which get a 404 by default.
    void On(const std::string& path, Script script);
    void On(const std::string& path, const PeerAnswer& answer);

    int Port() const { return _port; }
    std::string Url(const std::string& path = "") const { return "http://127.0.0.1:" + std::to_string(_port) + path; }

    // All complete requests so far.
    std::vector<PeerRequest> Requests() const;

private:
    void Accept();
    void Serve(int socket, int connection);
    void AnswerRequests(int socket, int connection);
    PeerAnswer AnswerTo(const PeerRequest& request);

    int _listener, _port = 0;
    mutable std::mutex _mutex;  // Guards _scripts, _requests and _open.
    std::map<std::string, Script> _scripts;
    std::vector<PeerRequest> _requests;
    std::set<int> _open;  // Sockets of clients that have not gone yet.
    std::vector<std::thread> _serving;
    std::thread _accepting;
};

// A port of loopback that is in use, but refuses every connection.
class RefusingPeer {
public:
    RefusingPeer();
    ~RefusingPeer();
    RefusingPeer(const RefusingPeer&) = delete;
    RefusingPeer& operator=(const RefusingPeer&) = delete;

    std::string Url(const std::string& path = "") const { return "http://127.0.0.1:" + std::to_string(_port) + path; }

private:
    int _socket, _port = 0;
};

#pragma once

#include <memory>

#include "engine/task/main_thread.h"
#include "online/multiplayer/signaling/peer_connections.h"

// Not used by the game yet.
// Real peer connections, and the sockets to set them up, made with GStreamer and libwebsockets. No ICE servers are
// used: the ends reach each other by their own addresses.
std::unique_ptr<PeerConnections> MakeWebRtc(MainThread& mainThread);

// Opens a WebSocket alone, at "ws://host:port/path" or "wss://...".
std::unique_ptr<WebSocket> OpenWebSocket(MainThread& mainThread, const std::string& url);

#pragma once

#include <memory>

#include "engine/task/main_thread.h"
#include "online/multiplayer/signaling/peer_connections.h"

// Not used by the game yet. Makes peer connections with GStreamer and libwebsockets, without ICE servers.
std::unique_ptr<PeerConnections> MakeWebRtc(MainThread& mainThread);

std::unique_ptr<WebSocket> OpenWebSocket(MainThread& mainThread, const std::string& url);

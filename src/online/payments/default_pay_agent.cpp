/*
 * Looks up the agent for the configured default payment type, and turns the placeholder agent into
 * null so that callers need only one check.
 */
#include "online/payments/default_pay_agent.h"

#include "online/platform/agents/agent_hub.h"
#include "online/services/service_core.h"

BasePayAgent* PaymentService::GetPayAgent(Scope& app) {
    const UniversalSdkType kind = app.Need<PandrelServiceCore>().Config.GetDefaultPayTypeKey();
    BasePayAgent* agent = app.Need<AgentHub>().GetPayAgent(kind);
    return dynamic_cast<EmptyPayAgent*>(agent) ? nullptr : agent;  // An EmptyPayAgent takes no payments.
}

#pragma once

// Stands for scheduled jobs in the signatures of systems. Jobs run to their end when they are scheduled, so there is
// nothing to wait for.
struct JobHandle {};

#pragma once

/// The scripted conversations.
enum class ConversationKind { None, MoneyA, MoneyB, MoneyC, MoneyD, MoneyE, MoneyF, MoneyG, MoneyH, MoneyI };

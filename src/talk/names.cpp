// The names by which data files and clips call things.
#include "platform/enum_members.hpp"
#include "talk/cafe_order.hpp"
#include "talk/conversation_kind.hpp"
#include "talk/sentaku_kind.hpp"

static const RegisterMembers<CafeKind, CafeKind::YuenchiCastle>          tables;
static const RegisterMembers<ConversationKind, ConversationKind::MoneyI> conversations;
static const RegisterMembers<SentakuKind, SentakuKind::SegwayStart>      choices;
